#pragma once
#include "engine/render/effects/PostEffect.h"
#include "game/presentation/screen/TimedEffect.h"

// Blurs around a centre, which is given in parts of the screen. Their time passes as their camera draws.

/// Streaks, as of great speed.
class MyRadialBlur final : public TimedEffect<PostEffect> {
 public:
  MyRadialBlur() : TimedEffect("Hidden/MyRadialBlur") { SetTimes(1, 0, 1.5f); }

  float SampleDist = 2, SampleKeepDist = 0.1f, SampleStrength = 2;
  float SampleCenterX = 0, SampleCenterY = 0;

  void Apply(ScreenPicture& picture) override;

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};

/// A double picture that swings round once. The centre's y counts from the top.
class MyStunBlur final : public TimedEffect<PostEffect> {
 public:
  MyStunBlur() : TimedEffect("Hidden/MyStunBlur") { SetTimes(1, 0, 1.5f); }

  float SampleStrength = 2;
  float SampleCenterX = 0, SampleCenterY = 0;

  void Apply(ScreenPicture& picture) override;

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};

/// Streaks that stay, for a scene to put on its camera.
class MyRadialBlur2 final : public PostEffect {
 public:
  MyRadialBlur2() : PostEffect("Hidden/MyRadialBlur2") {}

  float SampleDist = 0, SampleStrength = 0;
  float SampleCenterX = 0, SampleCenterY = 0;

  void Fields(auto& f) {
    f("SampleDist", SampleDist);
    f("SampleStrength", SampleStrength);
    f("SampleCenterX", SampleCenterX);
    f("SampleCenterY", SampleCenterY);
  }

 private:
  void Render(ScreenPicture& picture, Material& material) override;

  std::shared_ptr<DrawnTexture> m_Streaks;
};
