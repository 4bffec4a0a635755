/*
 * Turns elapsed time into a strength from 0 to 1. UpdateTime adds the time up, Set changes the
 * lengths without starting over, and the getters work out the rest on request.
 */
#include "game/presentation/MyEffectFadeInOutCtrl.h"

#include <algorithm>

void MyEffectFadeInOutCtrl::Set(float fadeInTime, float fadeOutTime, float keepTime, bool isPingPongMod) {
  m_FadeInTime = fadeInTime;
  m_FadeOutTime = fadeOutTime;
  m_KeepTime = keepTime;
  m_IsPingPong = isPingPongMod;
}

void MyEffectFadeInOutCtrl::UpdateTime(float deltaTime) {
  m_PlayTime += deltaTime;
  if (m_IsPingPong && m_PlayTime > LiveTime()) m_PlayTime = 0;
}

float MyEffectFadeInOutCtrl::GetFadePersent() const {
  if (LiveTime() <= 0) return 1;
  // With 1 second in, 0 kept and 1.5 out, a play time of 1.75 makes this 0.75 and the strength
  // 0.5.
  const float after = m_PlayTime - m_FadeInTime - m_KeepTime;
  if (m_PlayTime < m_FadeInTime) return std::clamp(m_PlayTime / m_FadeInTime, 0.0f, 1.0f);
  if (after < 0) return 1;
  return m_FadeOutTime > 0 ? std::clamp(1 - after / m_FadeOutTime, 0.0f, 1.0f) : 0;
}

float MyEffectFadeInOutCtrl::GetTimePersent() const {
  return LiveTime() > 0 ? std::clamp(m_PlayTime / LiveTime(), 0.0f, 1.0f) : 1;
}
