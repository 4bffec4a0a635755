#pragma once
#include <map>

#include "game/combat/SuppressRule.h"
#include "game/core/BaseData.h"
#include "game/monsters/EMonsterType.h"

enum class GameLevel;

enum class EMonsterWorld { unknown, Normal_Monster, OccultMonster };
ENUM_NAMES(EMonsterWorld, unknown, Normal_Monster, OccultMonster)

/// A big boss has its bar in the HUD, all others over their heads.
enum class EMonsterGrade { unknown, Ordinary, Elite, SmallBOSS, BigBOSS };
ENUM_NAMES(EMonsterGrade, unknown, Ordinary, Elite, SmallBOSS, BigBOSS)

/// The numbers of a kind of monster.
struct MonsterInfo {
  int id = 0;  // the asset id of its character record
  EMonsterType Type{};
  ESuppressMonsterType suppressType{}, breakType{}, stunType{};  // how it takes heavy hits: whole, unshielded, stunned
  EMonsterWorld worldType{};
  EMonsterGrade grade{};
  float hp = 0;
  float shieldValue = 0;
  float brokenDefValue = 0;  // what its guard can take
  float defValue = 0;
  int hp_number = 0;  // segments of its HP
  float damage = 0, critRate = 0, critDamage = 0;
  float walkSpeed = 0, runSpeed = 0;
  float attackRangeX = 0, attackRangeY = 0;
  float sightRange = 0, guardRange = 0;
  float tokenRange = 0;  // within this it belongs to those who crowd her
  float realDamage = 0;
  float toughness = 0;
  bool isOfficial = false;
  float defBuffTime = 0;  // it guards after so many hits within so many seconds, for so long
  int defBuffTimes = 0;
  float defTime = 0;

  void Fields(auto& f) {
    f("ID", id);
    f("Resource", Type);
    f("SuppressType", suppressType);
    f("BreakType", breakType);
    f("StunType", stunType);
    f("World", worldType);
    f("Grade", grade);
    f("HP", hp);
    f("BrokenShield", shieldValue);
    f("DefValue", defValue);
    f("BrokenDef", brokenDefValue);
    f("HpNum", hp_number);
    f("Damage", damage);
    f("Toughness", toughness);
    f("CritRate", critRate);
    f("CritDamage", critDamage);
    f("WalkSpeed", walkSpeed);
    f("MovingSpeed", runSpeed);
    f("Range6", attackRangeX);
    f("Range7", attackRangeY);
    f("Range2", sightRange);
    f("Range4", guardRange);
    f("Range5", tokenRange);
    f("RealDamage", realDamage);
    f("Official", isOfficial);
    f("DefPreTime", defBuffTime);
    f("DefPreTimes", defBuffTimes);
    f("DefTime", defTime);
  }
};

/// The table "Config/Monster/MonsterForm_…" of the difficulty that is played.
class MonsterPropertyData : public BaseData {
 public:
  /// Reads the table of this difficulty in place of the one before. A broken row is logged and ends the reading.
  void load(GameLevel level);
  /// All zero for an unknown id.
  const MonsterInfo& getInfo(int id) const;

 private:
  std::map<int, MonsterInfo> m_MonsterInfo;
};
