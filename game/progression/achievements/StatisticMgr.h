#pragma once
#include <map>
#include <memory>

#include "game/core/Manager.h"
#include "game/progression/achievements/Statistic.h"

/// Hears what happens, for the achievements. What none of them waits for is forgotten.
class StatisticMgr : public GameMgrBase<StatisticMgr> {
 public:
  bool Init() override;

  /// One more of this type, or as many as the number says. For killMonsterType it is the monster's kind.
  void SendMsg(EStatisticsType type, int data = 1);

  // --- for the achievements
  void OpenStatistic(EStatisticsType type);
  void CloseStatistic(EStatisticsType type);
  KillAllMonsterTypeStatistic& getMonsterTypeStatistic() const;

 private:
  void BuildAll();
  Statistic* Find(EStatisticsType type) const;

  std::map<EStatisticsType, std::unique_ptr<Statistic>> m_StatisticsMap;
};
