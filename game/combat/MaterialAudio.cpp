/*
 * Reads lists of sound paths by material into a map by id. A lookup that misses gets a shared
 * empty row.
 */
#include "game/combat/MaterialAudio.h"

#include "game/core/CSVReader.h"

void MaterialAudio::SetBaseData(const std::string& text) {
  m_MaterialList.clear();
  CSVReader csv(text);
  csv.SetKeyRow(1);
  // Row 1 holds the column names, so the data begins at row 2.
  for (int row = 2; row < csv.MaxRow(); ++row) {
    const auto list = [&](const char* column) {
      // Cuts at semicolons only: "a;b|c" becomes "a" and "b|c", and the bar is left for whoever
      // picks a sound.
      const auto entries = Split(csv.GetData(row, csv.GetColIndex(column)), ';');
      return std::vector<std::string>(entries.begin(), entries.end());
    };
    const Data data{csv.GetDataInt(row, csv.GetColIndex("ID")), list("Flesh"), list("Metal"), list("Wood"),
                    list("Crit")};
    if (!m_MaterialList.emplace(data.ID, data).second)
      throw ContentError(fmt::format("there are two rows {}", data.ID));
  }
}

const MaterialAudio::Data& MaterialAudio::GetDataByID(int id) const {
  static const Data none;
  const auto found = m_MaterialList.find(id);
  return found == m_MaterialList.end() ? none : found->second;
}
