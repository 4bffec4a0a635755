#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/progression/StatisticMgr.h"

class Achievement;

class AchievementMgr : public GameMgrBase<AchievementMgr> {
 public:
  /// The achievement of this id, or none.
  Achievement* getAchievementByID(int) { return nullptr; }
  void checkStatisticsFinish(EStatisticsType, int, int) { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
