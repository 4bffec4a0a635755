#include "game/actors/Character.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/buffs/ModifierBuff.h"

// What the heroine's weapons earn her, in three stages each: A counts her hits, B is what a full count turns into, and
// C raises a property by P1. While she has any B or C, nothing is counted. The table decides what is made for the id of
// B; ours has it make C at once.

namespace {

using enum EBuffType;
using enum EBuffPropertyOperator;

class HitCounter : public BaseBuff {
 public:
  HitCounter(Character& owner, EBuffType type, BuffID::Passive ids) : BaseBuff(owner, type, ids.A), m_Reward(ids.B) {}

  void addTimes(int times) override {
    BaseBuff::addTimes(times);
    if (m_times != m_maxTimes) return;
    Owner->Buff()->addBuff(m_Reward);
    removeBuff();
  }

 private:
  const int m_Reward;
};

// --- dual blades

struct BuffDoubleSwordPassive_A : HitCounter {
  explicit BuffDoubleSwordPassive_A(Character& owner) : HitCounter(owner, DoubleSwordPassive_A, BuffID::DualBlade) {}
};
BUFF(BuffDoubleSwordPassive_A);

struct BuffDoubleSwordPassive_B : BaseBuff {
  explicit BuffDoubleSwordPassive_B(Character& owner) : BaseBuff(owner, DoubleSwordPassive_B, BuffID::DualBlade.B) {}
};
BUFF(BuffDoubleSwordPassive_B);

struct BuffDoubleSwordPassive_C : ModifierBuff {
  explicit BuffDoubleSwordPassive_C(Character& owner)
      : ModifierBuff(owner, DoubleSwordPassive_C, BuffID::DualBlade.C, EActorProperty::CritRate, plus) {}
};
BUFF(BuffDoubleSwordPassive_C);

// --- great sword

struct BuffBigSwordPassive_A : HitCounter {
  explicit BuffBigSwordPassive_A(Character& owner) : HitCounter(owner, BigSwordPassive_A, BuffID::GreatSword) {}
};
BUFF(BuffBigSwordPassive_A);

struct BuffBigSwordPassive_B : BaseBuff {
  explicit BuffBigSwordPassive_B(Character& owner) : BaseBuff(owner, BigSwordPassive_B, BuffID::GreatSword.B) {}
};
BUFF(BuffBigSwordPassive_B);

struct BuffBigSwordPassive_C : ModifierBuff {
  explicit BuffBigSwordPassive_C(Character& owner)
      : ModifierBuff(owner, BigSwordPassive_C, BuffID::GreatSword.C, EActorProperty::Damage, multi) {}
};
BUFF(BuffBigSwordPassive_C);

// --- bow

struct BuffBowPassive_A : HitCounter {
  explicit BuffBowPassive_A(Character& owner) : HitCounter(owner, BowPassive_A, BuffID::LongBow) {}
};
BUFF(BuffBowPassive_A);

struct BuffBowPassive_B : BaseBuff {
  explicit BuffBowPassive_B(Character& owner) : BaseBuff(owner, BowPassive_B, BuffID::LongBow.B) {}
};
BUFF(BuffBowPassive_B);

struct BuffBowPassive_C : ModifierBuff {
  explicit BuffBowPassive_C(Character& owner)
      : ModifierBuff(owner, BowPassive_C, BuffID::LongBow.C, EActorProperty::CritDamage, multi) {}
};
BUFF(BuffBowPassive_C);

}
