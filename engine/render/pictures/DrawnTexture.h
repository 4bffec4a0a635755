#pragma once
#include <memory>

#include "engine/render/pictures/Texture.h"

class Material;

/// A texture that is drawn into: what a camera sees, or a step on the way to an effect.
class DrawnTexture final : public Texture {
 public:
  explicit DrawnTexture(Vector2 size) : Texture(int(size.x), int(size.y)) {}
  ~DrawnTexture();

  /// Makes it, or makes it anew when it has another size.
  static void Fit(std::shared_ptr<DrawnTexture>& texture, Vector2 size);

  /// What is drawn from now on goes into it.
  void Begin() const;
  /// What is drawn from now on goes to the window.
  static void BeginWindow();
  /// Covers all that was drawn there.
  static void Clear(Color color);

  /// Fills it with another texture, drawn through a material.
  void Fill(const Texture& from, const Material& material) const;

 private:
  mutable unsigned m_Frame = 0;
  mutable int m_FrameContext = 0;
};
