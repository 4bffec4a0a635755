#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/shapes/Sprite.h"

/// A sprite that shows what a camera of its own sees. That camera draws only while the sprite is on the screen, and
/// should leave out the sprite's layer.
class GrabMirror final : public Component {
 public:
  void OnStart() override;
  void OnLate() override;
  void OnDisable() override;
  std::string Flaw() const override { return SpriteTex && MirrorShader ? "" : "a mirror has a picture and a shader"; }

  Vector2 Offset{0, 0};  // of the sprite in what the camera sees; it is kept within that
  float MirAlpha = 1;
  void Fields(auto& f) {
    f("MirrorCamera", MirrorCamera);
    f("MirrorShader", MirrorShader);
    f("SpriteTex", SpriteTex);
    f("mRender", mRender);
    f("AreaTex", AreaTex);
    f("Offset", Offset);
    f("MirAlpha", MirAlpha);
  }

 private:
  Ref<Camera> MirrorCamera;
  std::shared_ptr<Shader> MirrorShader;
  std::shared_ptr<Picture> SpriteTex;
  Ref<Sprite> mRender;
  std::shared_ptr<Picture> AreaTex;  // it mirrors where this is opaque; none: where its own picture is
  std::shared_ptr<Material> m_CurMaterial;
};
