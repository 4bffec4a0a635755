#pragma once
#include "engine/render/pictures/DrawnTexture.h"
#include "engine/scene/Component.h"

/// Everything that the cameras have drawn so far.
class ScreenPicture {
 public:
  const Texture& Now() const { return *m_Now; }
  Vector2 Size() const { return m_Now->Size(); }
  /// Draws it anew through a material.
  void Pass(const Material& material);

 private:
  friend class Drawing;
  std::shared_ptr<DrawnTexture> m_Now, m_Next;
};

/// Changes the whole picture once its camera has drawn, as a component beside that camera. Several run in their order:
///
///   const Shader s_Gray("Gray", {{"_Brighter", 0.0f}}, R"(
///     vec4 Paint() {
///       vec4 c = texture(picture, uv);
///       return vec4(vec3(dot(c.rgb, vec3(0.3, 0.6, 0.1)) + _Brighter), c.a);
///     }
///   )");
///
///   void Grayscale::Apply(ScreenPicture& picture) {
///     m_Material.Set("_Brighter", m_Offset);
///     picture.Pass(m_Material);
///   }
class ScreenEffect : public Component {
 public:
  /// In each frame in which it and its camera are on, even when there is no window.
  virtual void Apply(ScreenPicture& picture) = 0;
};
