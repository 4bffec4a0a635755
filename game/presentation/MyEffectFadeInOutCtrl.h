#pragma once

/// How strong something is that fades in, stays and fades out.
class MyEffectFadeInOutCtrl {
 public:
  void Stop() { m_PlayTime = 0; }
  /// In ping-pong it begins again when it is over.
  void Set(float fadeInTime, float fadeOutTime, float keepTime, bool isPingPongMod);
  void UpdateTime(float deltaTime);
  /// From 0 to 1.
  float GetFadePersent() const;
  float LiveTime() const { return m_FadeInTime + m_KeepTime + m_FadeOutTime; }
  /// How much of its time is over, from 0 to 1.
  float GetTimePersent() const;

 private:
  float m_FadeInTime = 1, m_FadeOutTime = 1.5f, m_KeepTime = 0, m_PlayTime = 0;
  bool m_IsPingPong = true;
};
