/*
 * Joins an achievement's data, which callers can only read, to a state that they can set, and
 * declares the manager that is asked for achievements by id and told of statistics.
 */
#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/progression/AchieveData.h"
#include "game/progression/StatisticMgr.h"

class Achievement {
 public:
  enum class EAchievementState { original, going, onWay, done };

  const AchievementInfo& Info() const { return m_Info; }
  EAchievementState State() const { return m_State; }
  // Checks no order: any state may follow any other.
  void SetState(EAchievementState state) { m_State = state; }
  void OpenAchievement() { NotBuilt(); }
  void CloseAchievement() { NotBuilt(); }

 private:
  AchievementInfo m_Info;
  EAchievementState m_State = EAchievementState::original;
};

class AchievementMgr : public GameMgrBase<AchievementMgr> {
 public:
  /// The achievement of this id, or none.
  Achievement* getAchievementByID(int) { return nullptr; }
  void checkStatisticsFinish(EStatisticsType, int, int) { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
