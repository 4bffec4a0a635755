/*
 * Reads, for each crystal id, a list of possible results with their odds, which
 * CrystalMgr::ChangeToOther later draws from.
 */
#include "game/progression/runes/CrystalChangeData.h"

#include "game/core/CSVReader.h"

namespace {
constexpr int Outcomes = 18;
}

void CrystalChangeData::ReadCSV(const std::string& detial) {
  CSVReader csv(detial);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row) {
    const int id = csv.GetDataInt(row, csv.GetColIndex("ID"));
    std::vector<CrystalVariat> outcomes;
    for (int k = 1; k <= Outcomes; ++k) {
      // The entry is added before it is read, so a failed pair still takes its place with Odds 0,
      // and next3 stays at index 2.
      CrystalVariat& outcome = outcomes.emplace_back();
      const bool read = Guard("CrystalChange", [&] {
        outcome.TargetID = csv.GetDataInt(row, csv.GetColIndex(fmt::format("next{}", k)));
        outcome.Odds = csv.GetDataFloat(row, csv.GetColIndex(fmt::format("rand{}", k)));
      });
      if (!read) Log::Error("CrystalData :   Row : {}     Col : {}", row, k);
    }
    // A repeated ID replaces the earlier row.
    m_DataList[id] = std::move(outcomes);
  }
}

auto CrystalChangeData::GetInfo(int id) const -> const std::vector<CrystalVariat>* {
  const auto found = m_DataList.find(id);
  return found == m_DataList.end() ? nullptr : &found->second;
}
