/*
 * Describes an achievement by id, difficulty and the kind of statistic it counts, and keeps the
 * list of them, which callers can read but not change.
 */
#pragma once
#include <vector>

#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

// Declared without their enumerators, which is enough to store a value.
enum class EStatisticsType;
enum class GameLevel;

struct SStatisticInfo {
  EStatisticsType Type{};
};

struct AchievementInfo {
  int ID = 0;
  GameLevel GLevel{};  // the difficulty at which it counts; None: at each
  SStatisticInfo Statistics;
};

class AchieveData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  const std::vector<AchievementInfo>& getInfo() const { return m_AchieveData; }

 private:
  std::vector<AchievementInfo> m_AchieveData;
};
