#pragma once
#include "game/actors/Character.h"
#include "game/combat/SuppressRule.h"
#include "game/core/NotBuilt.h"
#include "game/monsters/EMonsterType.h"

enum class EMonsterGrade { Ordinary, Elite, SmallBOSS, BigBOSS };
ENUM_NAMES(EMonsterGrade, Ordinary, Elite, SmallBOSS, BigBOSS)

struct MonsterParam : CharacterParam {
  EMonsterType _monsterType = EMonsterType::unknown;
  ESuppressMonsterType _suppressMonsterType = ESuppressMonsterType::Unknown;  // how it takes heavy hits
  ESuppressMonsterType _breakType = ESuppressMonsterType::Unknown;            // once its shield is broken
  EMonsterGrade _grade = EMonsterGrade::Ordinary;
};

/// An enemy. There is none yet: this is what fighters ask of one.
class Monster : public Character {
 public:
  /// Takes its other set of weapons, or the first one again.
  void ChangeAniName() { NotBuilt(); }

  ESuppressMonsterType _suppressMonsterType = ESuppressMonsterType::Unknown;
};
