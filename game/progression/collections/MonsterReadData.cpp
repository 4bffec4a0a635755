/*
 * Fills the bestiary's table from its configuration text, one entry for each row, and answers
 * lookups by id. Without that text the map stays empty, and each lookup then gets the same blank
 * entry.
 */
#include "game/progression/collections/MonsterReadData.h"

#include "game/tables/BaseDataMananger.h"

namespace {
constexpr int SkillsInARow = 4, CellsOfASkill = 3;
}

void MonsterReadData::load() {
  const auto text = BaseDataMananger::Instance().GetConfigByPath("Config/Monster/MonsterReadForm");
  if (!text) return;
  CSVReader csv(*text);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row) {
    auto info = csv.GetRecord<MonsterReadInfo>(row);
    // The slots beyond the four in a row exist too, but stay blank.
    info.skill.resize(MONSTER_SKILL_MAX);
    for (int k = 0; k < SkillsInARow; ++k) {
      // Skill k begins 3 * k cells after "skill1": for k = 2 its name, type and detail are 6, 7
      // and 8 cells further on.
      const int col = csv.GetColIndex("skill1") + k * CellsOfASkill;
      if (!csv.GetData(row, col).empty())
        info.skill[size_t(k)] = {csv.GetData(row, col), csv.GetData(row, col + 1), csv.GetData(row, col + 2)};
    }
    if (!m_MonsterInfo.emplace(info.id, info).second)
      throw ContentError(fmt::format("there are two rows of the monster {}", info.id));
  }
}

const MonsterReadInfo& MonsterReadData::getInfo(int64_t id) const {
  static const MonsterReadInfo none;
  const auto found = m_MonsterInfo.find(id);
  return found == m_MonsterInfo.end() ? none : found->second;
}
