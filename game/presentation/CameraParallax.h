#pragma once
#include "engine/render/Camera.h"
#include "engine/render/pictures/Texture.h"

/// Makes one picture with depth of three cameras. The main one draws the plane of play flat; the far and the near one
/// draw in perspective what lies behind and before it, and see just as much of that plane.
class CameraParallax final : public Component {
 public:
  void InitCameras();
  void UpdateCameras();

  void OnEnable() override { InitCameras(); }
  void OnLate() override { UpdateCameras(); }

  Ref<Camera> mainCamera, farCamera, nearCamera;
  void Fields(auto& f) {
    f("mainCamera", mainCamera);
    f("farCamera", farCamera);
    f("nearCamera", nearCamera);
  }
};

/// Lets the camera beside it draw into a texture, in every frame in which it is on, for a page to show.
class CameraToSprite final : public Component {
 public:
  void OnWake() override;

  std::shared_ptr<Texture> m_Texture2D;  // from its waking on
  int TexWidth = 1366, TexHeight = 768;
  void Fields(auto& f) {
    f("TexWidth", TexWidth);
    f("TexHeight", TexHeight);
  }
  std::string Flaw() const override {
    if (std::min(TexWidth, TexHeight) <= 0) return "the texture has no size";
    return std::max(TexWidth, TexHeight) <= Largest ? "" : "the texture is too large";
  }

 private:
  static constexpr int Largest = 4096;  // every graphics card takes it; one driver dies of widths far beyond
};
