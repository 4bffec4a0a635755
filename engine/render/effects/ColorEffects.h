#pragma once
#include "engine/render/effects/PostEffect.h"
#include "engine/tween/Curve.h"

// Screen effects that give each pixel another colour.

class GrayscaleEffect final : public PostEffect {
 public:
  GrayscaleEffect() : PostEffect("Hidden/Grayscale Effect") {}
  float m_RampOffset = 0;  // added to the grey

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};

/// Makes the dark darker and the bright brighter.
class ContrastEffect final : public PostEffect {
 public:
  ContrastEffect() : PostEffect("Hidden/Contrast Stretch Apply") {}
  float m_LimitMinimum = 0;  // 0 changes nothing, 1 doubles every difference

 private:
  void Render(ScreenPicture& picture, Material& material) override;
};

/// Sends red, green and blue each through a curve, and then drains or deepens the colours.
class CurvesEffect final : public PostEffect {
 public:
  CurvesEffect() : PostEffect("Hidden/ColorCorrectionCurves") {}
  void SetCurves(const Curve& red, const Curve& green, const Curve& blue);
  float m_Saturation = 1;  // 0 is grey

 private:
  void Render(ScreenPicture& picture, Material& material) override;

  std::shared_ptr<Texture> m_Lookup;
};
