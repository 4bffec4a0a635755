#pragma once
#include <string>
#include <vector>

#include "game/core/BaseData.h"
#include "game/progression/achievements/EStatisticsType.h"

enum class GameLevel;

/// A special one is listed only when it is done.
enum class EAchievementType { normal, special };
ENUM_NAMES(EAchievementType, normal, special)

/// What an achievement asks for.
struct SStatisticInfo {
  EStatisticsType Type{};
  int Number = 0;        // the target
  std::string Value;     // as it is written: a number, or kinds of monsters joined by ";"
  std::string TextInfo;  // the language key that tells the player
};

/// A row of the table Achievement.
struct AchievementInfo {
  int ID = 0;
  std::string Name;
  GameLevel GLevel{};    // the easiest difficulty at which it counts; None: at each
  std::string Icon;      // with "_Gray" behind it until something is counted
  int RequireProID = 0;  // must be done before this one opens; 0: none
  int ShowNum = 0;
  EAchievementType type{};
  SStatisticInfo Statistics;
  int Integral = 0;  // the points that it pays
  void Fields(auto& f) {
    f("ID", ID);
    f("Cname", Name);
    f("GameLevel", GLevel);
    f("showType", type);
    f("Icon", Icon);
    f("Num", ShowNum);
    f("Hide", RequireProID);
    f("Type", Statistics.Type);
    f("Condition", Statistics.Value);
    f("Text", Statistics.TextInfo);
    f("Integral", Integral);
  }
};

class AchieveData : public BaseData {
 public:
  void ReadCSV(const std::string& detial);
  const std::vector<AchievementInfo>& getInfo() const { return m_AchieveData; }

 private:
  std::vector<AchievementInfo> m_AchieveData;
};
