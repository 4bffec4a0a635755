/*
 * Holds the rows of the rune table by id, for single lookup or as lists, one of them filtered and
 * sorted for the pages.
 */
#include "game/progression/runes/XueYinData.h"

#include "game/core/CSVReader.h"

void XueYinData::ReadCSV(const std::string& detial) {
  CSVReader::EachRecord<SXueYinInfo>(detial, [&](const auto& info) { m_DataList[info.templateId] = info; });
}

const SXueYinInfo& XueYinData::getInfo(int id) const {
  // Static, so the reference returned for an unknown id stays valid.
  static const SXueYinInfo none;
  const SXueYinInfo* info = m_DataList.Find(id);
  return info ? *info : none;
}

std::vector<int> XueYinData::GetAllID() const {
  std::vector<int> ids;
  for (const auto& [id, info] : m_DataList) ids.push_back(id);
  return ids;
}

std::vector<SXueYinInfo> XueYinData::GetAllData() const {
  std::vector<SXueYinInfo> runes;
  for (const auto& [id, info] : m_DataList) runes.push_back(info);
  return runes;
}

// Equals can change places: with 2a, 2b, 1c as tiers of one kind, the first swap brings 1c to the
// front and sends 2a to the end, giving 1c, 2b, 2a.
std::vector<SXueYinInfo> XueYinData::GetNormalData() const {
  auto runes = GetAllData();
  std::erase_if(runes, [](const auto& rune) { return !rune.IsNormal(); });
  // Sorted by hand: the player sees the order of equals, which a library's sort doesn't promise.
  for (auto i = runes.begin(); i != runes.end(); ++i)
    for (auto j = i; j != runes.end(); ++j)
      if (std::pair(j->color, j->type) < std::pair(i->color, i->type)) std::iter_swap(i, j);
  return runes;
}
