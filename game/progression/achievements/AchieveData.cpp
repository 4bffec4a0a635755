/*
 * Turns the achievement table's text into records, working out a numeric target for each. Rows are
 * appended, so a second read adds to the first.
 */
#include "game/progression/achievements/AchieveData.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/CSVReader.h"

namespace {

int TargetOf(const SStatisticInfo& info) {
  using enum EStatisticsType;
  // For these the written condition is ignored; once is enough.
  for (const auto once : {xu_zhang_1, xu_zhang_2, xu_zhang_3, xu_zhang_4, xu_zhang_5, kill_zhao_wei_100})
    if (info.Type == once) return 1;
  int target = 0;
  // The condition of killMonsterType lists kinds, not a number, so its target stays 0.
  if (info.Type != killMonsterType && !FromText(info.Value, target))
    throw ContentError(fmt::format("the condition \"{}\" is no number", info.Value));
  return target;
}

}

void AchieveData::ReadCSV(const std::string& detial) {
  CSVReader csv(detial);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row) {
    if (csv.GetDataInt(row, csv.GetColIndex("ID")) == 0) continue;
    auto info = csv.GetRecord<AchievementInfo>(row);
    info.Statistics.Number = TargetOf(info.Statistics);
    m_AchieveData.push_back(std::move(info));
  }
}
