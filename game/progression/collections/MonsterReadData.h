#pragma once
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "game/core/BaseData.h"

enum class MonsterReadType { Monster, Boss };
ENUM_NAMES(MonsterReadType, Monster, Boss)

/// Something that a monster does, as three language keys. An empty slot has no name.
struct MonsterSkillInfo {
  std::string name;
  std::string type;
  std::string detial;
};

/// What the bestiary says of a monster.
struct MonsterReadInfo {
  int id = 0;
  std::string name;  // a language key, and the name of its actor's template too
  MonsterReadType type{};
  std::string detial;
  float scale = 0;                      // of its figure on the page
  std::vector<MonsterSkillInfo> skill;  // MONSTER_SKILL_MAX slots
  void Fields(auto& f) {
    f("ID", id);
    f("Type", type);
    f("Name", name);
    f("Detial", detial);
    f("Scale", scale);
  }
};

/// The table MonsterReadForm. From the column "skill1" on, a row has three cells for each of four skills.
class MonsterReadData : public BaseData {
 public:
  static constexpr int MONSTER_SKILL_MAX = 10;

  void load();
  /// All zero and without slots for an unknown id.
  const MonsterReadInfo& getInfo(int64_t id) const;

 private:
  std::unordered_map<int64_t, MonsterReadInfo> m_MonsterInfo;
};
