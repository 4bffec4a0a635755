#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Time.h"
#include "game/presentation/MyEffectFadeInOutCtrl.h"

/// A screen effect that fades in, stays, fades out and switches itself off, by the game's clock. When all three times
/// are 0 it stays until somebody stops it.
class IMyImageEffect {
 public:
  virtual ~IMyImageEffect() = default;
  virtual void Stop(float time) = 0;
  virtual void Stop() = 0;

  float FadeInTime = 0, KeepTime = 0, FadeOutTime = 0;
  void SetTimes(float fadeIn, float keep, float fadeOut) {
    FadeInTime = fadeIn, KeepTime = keep, FadeOutTime = fadeOut;
  }
};

/// That, for a kind of component.
template <class Base>
class TimedEffect : public Base, public IMyImageEffect {
 public:
  void Stop(float time) final { this->Delay(time, static_cast<void (TimedEffect::*)()>(&TimedEffect::Stop)); }
  void Stop() final {
    _fadeCtrl.Stop();
    this->SetEnabled(false);
  }

 protected:
  using Base::Base;

  /// Lets this frame's time pass. Returns how strong it is now; at 0 it has stopped.
  float Advance() {
    _fadeCtrl.Set(FadeInTime, FadeOutTime, KeepTime, false);
    _fadeCtrl.UpdateTime(Time::Delta());
    const float fade = _fadeCtrl.GetFadePersent();
    if (fade == 0 && Time::Delta() > 0) Stop();  // while the clock stands, one that fades in hasn't begun yet
    return fade;
  }

  MyEffectFadeInOutCtrl _fadeCtrl;
};
