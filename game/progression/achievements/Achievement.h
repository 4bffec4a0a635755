#pragma once
#include <vector>

#include "game/monsters/EMonsterType.h"
#include "game/progression/achievements/AchieveData.h"

/// A goal: so many reports of one statistic.
class Achievement {
 public:
  /// Not open yet; open; something is counted; reached and paid.
  enum class EAchievementState { original, going, onWay, done };

  /// How far it has come.
  class Require {
   public:
    Require(const SStatisticInfo& info, Achievement& parent);

    EStatisticsType Type() const { return m_Info.Type; }
    int GetMaxStatisticNum() const { return m_Info.Number; }
    /// Never more than the target.
    int GetCurStatisticNum() const;

    /// Begins or ends waiting for reports.
    void SetActive(bool isActive);
    /// False for a kind of monster that it doesn't ask for, or has already.
    bool Counts(int n) const;
    void AddStatisticNum(int n);
    /// With anything counted, its achievement is on its way from now on.
    bool IsFinished();

    int m_count = 0;
    std::vector<EMonsterType> m_NeedCountType;  // of killMonsterType: the kinds to kill
    std::vector<EMonsterType> m_CountType;      // and those of them that she has killed

   private:
    SStatisticInfo m_Info;
    Achievement& m_Parent;
  };

  explicit Achievement(const AchievementInfo& info) : m_Info(info), m_Require(info.Statistics, *this) {}
  Achievement(const Achievement&) = delete;

  int ID() const { return m_Info.ID; }
  const AchievementInfo& Info() const { return m_Info; }
  EAchievementType Type() const { return m_Info.type; }
  bool CountsAt(GameLevel level) const;
  Require& Requires() { return m_Require; }
  EAchievementState State() const { return m_State; }
  void SetState(EAchievementState state) { m_State = state; }
  /// Going or on its way.
  bool IsOpen() const { return m_State == EAchievementState::going || m_State == EAchievementState::onWay; }

  /// Begins to count: from nothing, or from where a prerequisite that counts the same has stopped.
  void OpenAchievement();
  /// Stops counting. An open one is done, and pays its points.
  void CloseAchievement();
  /// Closes it when its target is reached, and says whether it is.
  bool CheckFinish();

 private:
  AchievementInfo m_Info;
  EAchievementState m_State = EAchievementState::original;
  Require m_Require;
};
