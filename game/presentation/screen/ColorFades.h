#pragma once
#include "engine/render/effects/ColorEffects.h"
#include "engine/render/effects/LensEffects.h"
#include "engine/scene/Object.h"
#include "game/presentation/screen/TimedEffect.h"

/// Times one of the engine's effects, which is on as long as it is. Without that effect beside it nothing is seen.
template <class Effect>
class EffectDriver : public TimedEffect<Component> {
 public:
  void OnEnable() override { Switch(true); }
  void OnDisable() override { Switch(false); }
  void OnFrame() override {
    const float fade = Advance();
    if (auto* effect = Self().template TryGet<Effect>()) Drive(*effect, fade);
  }

 protected:
  virtual void Drive(Effect& effect, float fade) = 0;

 private:
  void Switch(bool on) {
    auto* effect = Self().template TryGet<Effect>();
    if (!effect) return;
    effect->SetEnabled(on);
    Drive(*effect, 0);
  }
};

/// A flood of light.
class MyBloomFadeInOut final : public EffectDriver<BloomEffect> {
 public:
  MyBloomFadeInOut() { SetTimes(0.5f, 0, 0.5f); }
  float Strength = 2;

 private:
  void Drive(BloomEffect& bloom, float fade) override { bloom.m_Intensity = Strength * fade * fade; }
};

class MyContrastImageEffect final : public EffectDriver<ContrastEffect> {
 public:
  MyContrastImageEffect() { SetTimes(0.5f, 0, 0.5f); }
  float Strength = 1;

 private:
  void Drive(ContrastEffect& contrast, float fade) override { contrast.m_LimitMinimum = Strength * fade * fade; }
};

class MyGrayscale final : public EffectDriver<GrayscaleEffect> {
 public:
  MyGrayscale() { SetTimes(0, 2, 0); }
  float RampOffset = 0;

 private:
  void Drive(GrayscaleEffect& gray, float fade) override { gray.m_RampOffset = RampOffset * fade; }
};

// These two share their effect with the grading of the place: the first to end switches all of it off.

class MySaturation final : public EffectDriver<CurvesEffect> {
 public:
  MySaturation() { SetTimes(0.5f, 0, 0.5f); }
  float Saturation = 2;  // 0 is grey, 1 the picture as it is

  void OnWake() override { Self().GetOrAdd<CurvesEffect>(); }

 private:
  void Drive(CurvesEffect& curves, float fade) override { curves.m_Saturation = Lerp(1.0f, Saturation, fade); }
};

class MyInvert final : public EffectDriver<CurvesEffect> {
 public:
  MyInvert() { SetTimes(0, 2, 0); }

  void OnWake() override { Self().GetOrAdd<CurvesEffect>(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Drive(CurvesEffect&, float) override {}
  void SetAllCurves(const Curve& curve) const;
};
