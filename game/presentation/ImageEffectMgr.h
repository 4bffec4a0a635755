#pragma once
#include <array>
#include <cmath>

#include "game/core/Manager.h"

/// Effects over the whole picture; the pages lie above them. There is one of each kind: played again, it begins anew.
/// Times are seconds of the game's clock. As a test, an effect keeps the strength and times that it has.
class ImageEffectMgr : public GameMgrBase<ImageEffectMgr> {
 public:
  void PlayRadialBlur(float centerX, float centerY, float keepDist, float SampleDist, float SampleStrenth,
                      float fadeInTime, float keepTime, float fadeOutTime, bool bTest);
  void PlayStunBlur(float centerX, float centerY, float SampleStrenth, float fadeInTime, float keepTime,
                    float fadeOutTime, bool bTest);
  void PlayBloom(float strength, float fadeInTime, float keepTime, float fadeOutTime, bool bTest);
  void PlayContrast(float strength, float fadeInTime, float keepTime, float fadeOutTime, bool bTest);
  void PlayeSaturation(float value, float fadeInTime, float keepTime, float fadeOutTime, bool bTest);
  void PlayeGrayscale(float keepTime, bool bTest);
  void PlayInvert(float keepTime, bool bTest);
  /// It stays until it is switched off.
  void PlayeMotionBlur(bool isOn, float strength);
  /// These and the dark corners.
  void StopAll();

  /// Whatever lights up the whole screen asks first, and is left out when it would be the fourth flash within a second,
  /// since flicker makes some people ill. All that begins in one frame is one flash. Bloom, contrast and invert ask.
  bool MayFlash();

  /// The camera that draws last, and so carries them; none in a scene without cameras.
  static Object* EffectCamera();

  void Update() override { MyTest(); }
  /// For developers, F1 to F12 try the effects: radial blur, bloom, contrast, grey, saturation, motion blur on and off,
  /// invert, stun blur, her hurt flash, her ghost trail, all off.
  void MyTest();

 private:
  bool testSetGhost = false;
  std::array<double, 3> m_Flashes{-INFINITY, -INFINITY, -INFINITY};  // by the real clock, the newest last
};
