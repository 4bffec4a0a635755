/*
 * Loads what monsters drop into a map by id; without the configuration text the map stays empty.
 */
#include "game/progression/items/MonsterDropData.h"

#include "game/tables/BaseDataMananger.h"

void MonsterDropData::load() {
  const auto text = BaseDataMananger::Instance().GetConfigByPath("Config/Monster/MonsterDropForm");
  if (!text) return;
  CSVReader::EachRecord<MonsterDropInfo>(*text, [&](const auto& info) {
    // emplace doesn't overwrite, so a repeated id shows up here and stops the loading.
    if (!m_MonsterDropData.emplace(info.id, info).second)
      throw ContentError(fmt::format("there are two rows of the monster {}", info.id));
  });
}

const MonsterDropInfo& MonsterDropData::getInfo(int id) const {
  // Shared by all failed lookups, so the returned reference stays valid.
  static const MonsterDropInfo none;
  const auto found = m_MonsterDropData.find(id);
  return found == m_MonsterDropData.end() ? none : found->second;
}
