/*
 * Finds the sound of a hit by bullet type, target type and crit, in a table that SetBaseData fills
 * anew from CSV text.
 */
#include "game/combat/BeHitFormData.h"

#include "game/core/CSVReader.h"

void BeHitFormData::SetBaseData(const std::string& text) {
  m_BeHitForm.clear();
  CSVReader csv(text);
  csv.SetKeyRow(1);
  // Row 1 holds the column names, so the data begins at 2.
  for (int row = 2; row < csv.MaxRow(); ++row)
    if (!m_BeHitForm.emplace(csv.GetRecord<Key>(row), csv.GetData(row, csv.GetColIndex("audio"))).second)
      throw ContentError(fmt::format("row {} is for the same hit as an earlier one", row));
}

const std::string* BeHitFormData::GetAudioData(const std::string& bulletType, const std::string& targetType,
                                               bool crit) const {
  const auto found = m_BeHitForm.find({bulletType, targetType, crit});
  // Points into the map, so it holds only until the next SetBaseData; null means no row for this
  // hit.
  return found == m_BeHitForm.end() ? nullptr : &found->second;
}
