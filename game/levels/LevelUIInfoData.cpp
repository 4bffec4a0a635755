/*
 * Fills two stores from CSV texts and answers from them; before that, lookups give an empty entry
 * and an empty tip.
 */
#include "game/levels/LevelUIInfoData.h"

#include "game/core/CSVReader.h"

void LevelUIInfoData::ReadCSV(const std::string& detial) {
  const CSVReader csv(detial);
  csv.EachRow("SaveUIData    Row  : ", [&](int row) {
    const auto info = csv.GetRecord<SLevelUIInfo>(row);
    // A later row with the same tag replaces the earlier one.
    m_DataList[info.tag] = info;
  });
}

void LevelUIInfoData::ReadTipsCSV(const std::string& detial) {
  const CSVReader csv(detial);
  const int text = csv.GetColIndex("loadingText");
  csv.EachRow("TipCSV    Row  : ", [&](int row) { m_TipsList.push_back(csv.GetData(row, text)); });
}

auto LevelUIInfoData::getInfo(const std::string& key) const -> const SLevelUIInfo& {
  // Static, because a reference to it is returned.
  static const SLevelUIInfo none;
  auto found = m_DataList.find(key);
  if (found == m_DataList.end()) found = m_DataList.find(key.find("->") != key.npos ? "1->2" : "1_1");
  return found == m_DataList.end() ? none : found->second;
}

std::string LevelUIInfoData::GetLoadTips() const { return m_TipsList.empty() ? "" : ToolMath::ranSet(m_TipsList); }
