#pragma once
#include "engine/scene/Component.h"

class AutoCam;

/// Shakes the view: moves the parent of the main camera about, by the real clock.
class NewCameraShake : public Component {
 public:
  void OnLate() override;

  /// Up and down; the last ones halve each time. A new shake of either kind ends the one before.
  void Shake(float offset, int times, int restoreTimes, float intervalTime);
  /// To all sides; the last ones grow smaller.
  void ShakeWiggle(float offset, int times, int restoreTimes, float intervalTime);

  Ref<AutoCam> m_AutoCam;

 private:
  void Begin(float offset, int times, int restoreTimes, float intervalTime);
  void SwingOnce();
  void WiggleOnce();
  void StopShake();
  void StopWiggleShake();

  float m_intervalTime = 0, m_ShakeOffset = 0;
  int m_CurShakeTimes = 0, m_ShakeRestoreTimes = 0;
  bool m_ShakeReady = false;
  bool m_bShake = false, m_bShakeWiggle = false;
};
