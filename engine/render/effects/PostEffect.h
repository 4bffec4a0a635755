#pragma once
#include <optional>

#include "engine/render/Material.h"
#include "engine/render/effects/ScreenEffect.h"

/// A screen effect that draws through one of the content's "Shaders". Without that the picture stays as it is.
class PostEffect : public ScreenEffect {
 public:
  void Apply(ScreenPicture& picture) override;
  /// Whether it has its shader; the log says once that it hasn't.
  bool CheckResources();

 protected:
  explicit PostEffect(std::string shader) : m_ShaderName(std::move(shader)) {}
  virtual void Render(ScreenPicture& picture, Material& material) = 0;

  std::string m_ShaderName;

 private:
  std::optional<Material> m_Material;
  bool m_Missed = false;
};
