#pragma once
#include <functional>

/// Tells, tick by tick, which part of a time has passed. The last tick always tells exactly 1.
class AniCor {
 public:
  AniCor(float total, std::function<void(float)> tick, std::function<void()> finish = {})
      : m_Total(total), m_Tick(std::move(tick)), m_Finish(std::move(finish)) {}

  void Tick(float time) {
    if (m_Finished) return;
    m_Elapsed += time;
    m_Finished = m_Elapsed > m_Total;
    if (m_Tick) m_Tick(m_Elapsed < m_Total ? m_Elapsed / m_Total : 1);
    if (m_Finished && m_Finish) m_Finish();
  }

 private:
  float m_Total;
  float m_Elapsed = 0;
  bool m_Finished = false;
  std::function<void(float)> m_Tick;
  std::function<void()> m_Finish;
};
