/*
 * Reads the monster table of one difficulty into a map by id, from which getInfo answers; without
 * the text of the table the map stays empty.
 */
#include "game/monsters/MonsterPropertyData.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/CSVReader.h"
#include "game/tables/BaseDataMananger.h"

void MonsterPropertyData::load(GameLevel level) {
  m_MonsterInfo.clear();
  const std::string path = "Config/Monster/MonsterForm_" + ToText(level);
  const auto text = BaseDataMananger::Instance().GetConfigByPath(path);
  if (!text) return;
  Guard(path, [&] {
    CSVReader csv(*text);
    csv.SetKeyRow(1);
    for (int row = 2; row < csv.MaxRow(); ++row) {
      auto info = csv.GetRecord<MonsterInfo>(row);
      if (info.Type == EMonsterType::end) info.Type = EMonsterType::unknown;  // a name, but of no kind
      // The first row of an id stays in the map; a second one ends the reading.
      if (!m_MonsterInfo.emplace(info.id, info).second) throw ContentError(fmt::format("{} stands twice", info.id));
    }
  });
}

const MonsterInfo& MonsterPropertyData::getInfo(int id) const {
  // Static, so that the reference given back outlives the call.
  static const MonsterInfo none;
  const auto found = m_MonsterInfo.find(id);
  return found == m_MonsterInfo.end() ? none : found->second;
}
