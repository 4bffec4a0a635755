#pragma once
#include <map>
#include <vector>

#include "engine/base/Enum.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/core/BaseData.h"

/// How a fighter takes a hit.
enum class EHurt {
  hurt,           // flinches, and is pushed
  flyFall,        // is thrown away
  falldown,       // flinches where it stands
  retreat,        // staggers back
  fluFalling,     // is thrown up
  hit_fall,       // is struck to the ground
  be_block,       // flinches where it stands
  hurtTowing,     // hops out of the attacker's reach
  retreatTowing,  // staggers to a certain distance from the bullet
  stun,           // flinches where it stands
  none
};
ENUM_NAMES(EHurt, hurt, flyFall, falldown, retreat, fluFalling, hit_fall, be_block, hurtTowing, retreatTowing, stun,
           none)

/// How monsters take a heavy hit.
enum class ESuppressMonsterType {
  Unknown,
  FullSup,
  GSFullSupFlu,
  GSFullSupNoFlu,
  GuAoJiBing,
  GSHalfSup,
  NoneSup,
  ZhaoWei,
  Rebel,
  JianLi,
  BaiFuZhang,
  StunFlu,
  ZhongLiNan,
  Shieldman
};
ENUM_NAMES(ESuppressMonsterType, Unknown, FullSup, GSFullSupFlu, GSFullSupNoFlu, GuAoJiBing, GSHalfSup, NoneSup,
           ZhaoWei, Rebel, JianLi, BaiFuZhang, StunFlu, ZhongLiNan, Shieldman)

/// What becomes of the heroine's blows on one class of monsters: a table in "Config/Monster/SuppressRule", called like
/// the class. A blow without a rule acts as its template says.
struct SuppressRuleInfo {
  struct Rule {
    WeaponType wType = WeaponType::DualBlade;
    EHurt original = EHurt::hurt;     // what the blow asks for
    EHurt switchState = EHurt::hurt;  // what it gets
    EHurt armorState = EHurt::hurt;   // and while the monster attacks
    float height = 0, distance = 0;   // in place of the blow's own, when above 0
    void Fields(auto& f) {
      f("WeaponType", wType);
      f("Original", original);
      f("SwitchState", switchState);
      f("ArmorState", armorState);
      f("Height", height);
      f("Distance", distance);
    }
  };

  /// The first that fits, or none.
  const Rule* findRule(WeaponType wt, EHurt h) const;

  ESuppressMonsterType monsterType = ESuppressMonsterType::Unknown;
  std::vector<Rule> Rules;
};

class SuppressRule : public BaseData {
 public:
  void load();
  /// None for a class without a table.
  const SuppressRuleInfo* getInfo(ESuppressMonsterType type) const;

 private:
  std::map<ESuppressMonsterType, SuppressRuleInfo> SuppressRuleDic;
};
