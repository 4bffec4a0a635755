/*
 * Keeps one statistic for each type and routes reports to it. AchievementMgr opens and closes them
 * as achievements come and go, so BuildAll must have run before the first achievement opens.
 */
#include "game/progression/achievements/StatisticMgr.h"

#include "game/core/SingletonMaking.h"

SINGLETON(StatisticMgr);

bool StatisticMgr::Init() {
  BuildAll();
  return true;
}

void StatisticMgr::BuildAll() {
  for (const auto& [name, type] : NamesOf(EStatisticsType())) {
    // The kinds of monsters need their own class, and tag gets no statistic, so messages for it
    // end in Find.
    if (type == EStatisticsType::killMonsterType)
      m_StatisticsMap[type] = std::make_unique<KillAllMonsterTypeStatistic>();
    else if (type != EStatisticsType::tag)
      m_StatisticsMap[type] = std::make_unique<Statistic>(type);
  }
}

Statistic* StatisticMgr::Find(EStatisticsType type) const {
  const auto found = m_StatisticsMap.find(type);
  return found == m_StatisticsMap.end() ? nullptr : found->second.get();
}

void StatisticMgr::SendMsg(EStatisticsType type, int data) {
  // Zero is let through; only negative numbers are refused.
  if (data < 0) return Log::Error("the statistic {} can't count {}", ToText(type), data);
  if (Statistic* statistic = Find(type)) statistic->ReceiveMsg(data);
}

void StatisticMgr::OpenStatistic(EStatisticsType type) {
  if (Statistic* statistic = Find(type)) statistic->OpenStatistic();
}

void StatisticMgr::CloseStatistic(EStatisticsType type) {
  if (Statistic* statistic = Find(type)) statistic->CloseStatistic();
}

KillAllMonsterTypeStatistic& StatisticMgr::getMonsterTypeStatistic() const {
  // The cast holds because BuildAll puts this class under this type. Before BuildAll, at() throws.
  return static_cast<KillAllMonsterTypeStatistic&>(*m_StatisticsMap.at(EStatisticsType::killMonsterType));
}
