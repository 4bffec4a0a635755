/*
 * Reads the table of hit effects into a map by id, each row through the Fields of Data. The cells
 * stay whole, with their semicolons and bars, and a lookup that misses gets a shared empty row.
 */
#include "game/combat/MaterialEffectData.h"

#include "game/core/CSVReader.h"

void MaterialEffectData::SetBaseData(const std::string& text) {
  m_MaterialList.clear();
  CSVReader csv(text);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row) {
    const auto data = csv.GetRecord<Data>(row);
    if (!m_MaterialList.emplace(data.ID, data).second)
      throw ContentError(fmt::format("there are two rows {}", data.ID));
  }
}

const MaterialEffectData::Data& MaterialEffectData::GetDataByID(int id) const {
  static const Data none;
  const auto found = m_MaterialList.find(id);
  return found == m_MaterialList.end() ? none : found->second;
}
