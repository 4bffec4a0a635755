#pragma once
#include "engine/render/effects/PostEffect.h"

// Screen effects that let pixels run into each other.

/// What happens to the picture towards its corners.
class VignetteEffect final : public PostEffect {
 public:
  VignetteEffect() : PostEffect("Hidden/Vignette") {}

  float m_Intensity = 0;            // 1 makes them black
  float m_Blur = 0;                 // 1 shows nothing sharp there
  float m_BlurSpread = 0;           // in hundredths of the picture's height
  float m_ChromaticAberration = 0;  // how far red and blue part, in thousandths of it

  void Fields(auto& f) {
    f("intensity", m_Intensity);
    f("blur", m_Blur);
    f("blurSpread", m_BlurSpread);
    f("chromaticAberration", m_ChromaticAberration);
  }

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};

/// Adds a blurred copy of all that is brighter than the threshold.
class BloomEffect final : public PostEffect {
 public:
  BloomEffect() : PostEffect("Hidden/FastBloom") {}

  float m_Threshold = 0;
  float m_Intensity = 0;

 private:
  void Render(ScreenPicture& picture, Material& material) override;

  std::shared_ptr<DrawnTexture> m_Across, m_Glow;
};

/// Leaves a part of each picture in the next.
class MotionBlurEffect final : public PostEffect {
 public:
  MotionBlurEffect() : PostEffect("Hidden/MotionBlur") {}
  float m_BlurAmount = 0.9f;

  void OnDisable() override { m_Last = nullptr; }

 private:
  void Render(ScreenPicture& picture, Material& material) override;

  std::shared_ptr<DrawnTexture> m_Last;
};
