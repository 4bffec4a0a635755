#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/render/Light.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Task.h"

/// Dims the sun's glow as far as the sun is hidden. It looks from its middle and from the corners of the polygon beside
/// it; what can hide it has a collider on the layer Parallax, at its own depth.
class SunShield final : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;
  void Fields(auto& f) { f("SunSprite", SunSprite); }

 private:
  bool IsHidden(Vector3 point, Vector3 eye) const;

  Ref<Sprite> SunSprite;
  std::vector<Vector3> m_RayPoints;  // from the sun's middle, since it travels with the camera
};

/// Lets a light flare up now and then, with its thunder.
class Lightning final : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

  bool m_Strikes = false;  // without it, the next flash is the last
  void Fields(auto& f) {
    f("TargetLight", TargetLight);
    f("Enabled", m_Strikes);
    f("MinWaitTime", MinWaitTime);
    f("MaxWaitTime", MaxWaitTime);
    f("Sound", Sound);
  }

 private:
  Task Storm();

  Ref<Light> TargetLight;
  float MinWaitTime = 0, MaxWaitTime = 0;
  Ref<AudioSource> Sound;
};
