/*
 * Filters incoming reports, keeps a count for this run and hands each accepted report to
 * AchievementMgr with the id 0, meaning whoever waits for it.
 */
#include "game/progression/achievements/Statistic.h"

#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchievementMgr.h"

void Statistic::ReceiveMsg(int data) {
  if (m_IsOpen) CallNotify(data);
}

void Statistic::CallNotify(int n) {
  m_Count = AsCount(int64_t(m_Count) + n);
  AchievementMgr::Instance().checkStatisticsFinish(m_Type, n, 0);
}

void Statistic::clear() {
  m_Count = 0;
  CloseStatistic();
}

void KillAllMonsterTypeStatistic::OpenStatistic() {
  m_NeedCountType.clear();
  m_CountType.clear();
  Statistic::OpenStatistic();
}

void KillAllMonsterTypeStatistic::CloseStatistic() {
  // The base is called by name, as it alone can change the private open flag.
  Statistic::CloseStatistic();
  m_NeedCountType.clear();
  m_CountType.clear();
  m_Count = 0;
}

void KillAllMonsterTypeStatistic::CallNotify(int n) {
  const auto kind = EMonsterType(n);
  if (std::ranges::count(m_NeedCountType, kind) == 0) return;
  if (std::ranges::count(m_CountType, kind) == 0) m_CountType.push_back(kind);
  // Three kills of one kind leave this at 1.
  m_Count = int(m_CountType.size());
  AchievementMgr::Instance().checkStatisticsFinish(Type(), n, 0);
}
