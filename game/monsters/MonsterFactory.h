#pragma once
#include <vector>

#include "engine/base/Math.h"
#include "game/monsters/MonsterObject.h"

class Monster;

/// A monster as a place has it.
struct MonsterCreateData {
  MonsterObject::MonsterType Type;
  MonsterObject::CreateType Create{};
  Vector3 Pos{0, 0, 0};
  int ID = 0;
  bool IsFaceRight = false;
  std::string IntoFightName, IdleName;
  float SkillCD = 0;

  /// Brings it into the scene; none when that fails.
  Monster* Spawn() const;
};

/// The child "MonsterFactory" of a place. As it wakes, the markers below it become records, and are gone.
class MonsterFactory : public Component {
 public:
  void OnWake() override;
  /// In the order of the markers.
  const std::vector<MonsterCreateData>& GetAllMonster() const { return Datas; }

 private:
  std::vector<MonsterCreateData> Datas;
};

/// The same for the child "NPCFactory". Both number from 1, yet an id may stand only once in a place.
class NPCFactory : public MonsterFactory {};
