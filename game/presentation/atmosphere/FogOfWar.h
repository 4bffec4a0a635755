#pragma once
#include "engine/render/effects/PostEffect.h"
#include "engine/scene/Object.h"

/// On the main camera: keeps the fog on the heroine, just before the plane of play, and knows the sun.
class FogOfWar final : public Component {
 public:
  void FollowToTarget();

  void OnStart() override;
  void OnLate() override { FollowToTarget(); }

  Ref<Object> _fog, _sun;
  void Fields(auto& f) {
    f("_fog", _fog);
    f("_sun", _sun);
    f("_targetName", _targetName);
  }

 private:
  Ref<Object> _target;
  std::string _targetName = "MC";
};

/// Darkens the picture outside of a circle, for a scene to put on its camera.
class FogOfWarColorMask final : public PostEffect {
 public:
  FogOfWarColorMask() : PostEffect("FogMask") {}

  float _radius = 0.2f;
  Vector2 _center{0, 0};
  float _lerpDis = 0.2f;  // the width of its soft edge
  float _alpha = 0.2f;

  void Fields(auto& f) {
    f("shader", m_ShaderName);
    f("_radius", _radius);
    f("_center", _center);
    f("_lerpDis", _lerpDis);
    f("_alpha", _alpha);
  }

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};
