/*
 * Moves its object about in short tweens, one step at a time. Shake and ShakeWiggle store their
 * settings through Begin; OnLate starts a step when m_ShakeReady is set, the step clears it, and
 * the end of its tween sets it again while m_CurShakeTimes is above zero. After the last step the
 * object goes back to the origin.
 */
#include "game/presentation/NewCameraShake.h"

#include "engine/scene/Classes.h"
#include "engine/tween/Tween.h"
#include "game/core/Util.h"
#include "game/presentation/AutoCam.h"

COMPONENT(NewCameraShake);

void NewCameraShake::Begin(float offset, int times, int restoreTimes, float intervalTime) {
  Tween::Rewind(&Self());
  m_ShakeOffset = offset;
  m_CurShakeTimes = times;
  m_ShakeRestoreTimes = restoreTimes;
  m_intervalTime = intervalTime;
}

void NewCameraShake::Shake(float offset, int times, int restoreTimes, float intervalTime) {
  if (times < 1 || intervalTime <= 0) return StopShake();
  Begin(offset, times, restoreTimes, intervalTime);
  m_bShake = true;
  m_bShakeWiggle = false;
  m_ShakeReady = false;
  // A lead-in of half an interval: it ends half the offset below zero, where the first swing sets
  // out.
  Tween()
      .Wait(intervalTime / 4)
      .Move(&Self(), {0, -offset / 2, Self().Position().z}, intervalTime / 4, Ease::OutQuart)
      .Then(this, [this] { m_ShakeReady = true; })
      .RealTime();
}

void NewCameraShake::ShakeWiggle(float offset, int times, int restoreTimes, float intervalTime) {
  if (times < 1 || intervalTime <= 0) return;
  // A step lasts a quarter of the interval, so four make up one time: 3 times at 0.2 seconds are
  // 12 steps of 0.05.
  Begin(offset, times * 4, restoreTimes * 4, intervalTime);
  m_bShakeWiggle = m_ShakeReady = true;
}

void NewCameraShake::OnLate() {
  if (!m_ShakeReady) return;
  if (m_bShakeWiggle)
    WiggleOnce();
  else if (m_bShake)
    SwingOnce();
}

void NewCameraShake::SwingOnce() {
  m_ShakeReady = false;
  --m_CurShakeTimes;
  const auto amplitude = [this](int left) {
    return left >= m_ShakeRestoreTimes ? m_ShakeOffset : m_ShakeOffset / std::exp2(float(m_ShakeRestoreTimes - left));
  };
  // Each swing rises to half of now above zero and sinks to half of next below it. With offset 1,
  // 3 times and 2 restoring, the low points are -0.5, -0.25, -0.125 and -0.0625.
  const float now = amplitude(m_CurShakeTimes), next = amplitude(m_CurShakeTimes - 1);
  const Vector3 place = Self().Position(), top = place + Vector3(0, now, 0);
  Tween()
      .Move(&Self(), top, m_intervalTime / 2, Ease::Linear)
      .Move(&Self(), top - Vector3(0, (now + next) / 2, 0), m_intervalTime / 2, Ease::Linear)
      .Then(this,
            [this] {
              m_ShakeReady = m_CurShakeTimes > 0;
              if (!m_ShakeReady) StopShake();
            })
      .RealTime();
}

void NewCameraShake::StopShake() {
  // The last swing ends slightly below zero; this removes the remainder.
  Self().SetPosition({0, 0, 0});
  m_bShake = false;
  if (!m_bShakeWiggle && m_AutoCam) m_AutoCam->SetShake(false);
}

void NewCameraShake::WiggleOnce() {
  m_ShakeReady = false;
  --m_CurShakeTimes;
  // Fades evenly instead of halving: with 8 restoring and 4 left, half the offset remains.
  const float amplitude = m_CurShakeTimes >= m_ShakeRestoreTimes
                              ? m_ShakeOffset
                              : m_ShakeOffset * float(m_CurShakeTimes) / float(m_ShakeRestoreTimes);
  const float y = ToolMath::ran(-amplitude / 2, amplitude / 2), x = ToolMath::ran(-amplitude / 2, amplitude / 2);
  Tween()
      .Move(&Self(), {x, y, Self().Position().z}, m_intervalTime / 4, Ease::Linear)
      .Then(this,
            [this] {
              m_ShakeReady = m_CurShakeTimes > 0;
              if (!m_ShakeReady) StopWiggleShake();
            })
      .RealTime();
}

void NewCameraShake::StopWiggleShake() {
  Tween()
      .Wait(m_intervalTime / 4)
      .Move(&Self(), {0, 0, 0}, m_intervalTime / 4, Ease::OutQuart)
      .Then(this,
            [this] {
              // Cleared only after the way back, so the rig hears of the end once the view is at
              // rest.
              m_bShakeWiggle = false;
              if (!m_bShake && m_AutoCam) m_AutoCam->SetShake(false);
            })
      .RealTime();
}
