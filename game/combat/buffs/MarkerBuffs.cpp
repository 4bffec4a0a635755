#include "game/actors/Character.h"
#include "game/combat/BuffSystem.h"

// Buffs that act on other buffs, and those that are only there to be found.

namespace {

using enum EBuffType;

// --- A remover acts as it comes. While it lasts, another of its kind does nothing.

struct BuffRemoveAllDeBuff : BaseBuff {
  explicit BuffRemoveAllDeBuff(Character& owner) : BaseBuff(owner, RemoveAllDeBuff, 106026) {}
  void init() override { Owner->Buff()->removeAllDeBuff(); }
};
BUFF(BuffRemoveAllDeBuff);

struct BuffRemoveAllBuff : BaseBuff {
  explicit BuffRemoveAllBuff(Character& owner) : BaseBuff(owner, RemoveAllBuff, 106027) {}
  void init() override { Owner->Buff()->removeAllBuff(); }
};
BUFF(BuffRemoveAllBuff);

struct BuffRemoveAll : BaseBuff {
  explicit BuffRemoveAll(Character& owner) : BaseBuff(owner, RemoveAll, 106028) {}
  void init() override { Owner->Buff()->removeAll(); }
};
BUFF(BuffRemoveAll);

// --- marks

/// No new debuff gets past it.
struct BuffImmuneDeBuff : BaseBuff {
  explicit BuffImmuneDeBuff(Character& owner) : BaseBuff(owner, ImmuneDeBuff, 106025) {}
};
BUFF(BuffImmuneDeBuff);

struct BuffInvincible : BaseBuff {
  explicit BuffInvincible(Character& owner) : BaseBuff(owner, Invincible, 106020) {}
};
BUFF(BuffInvincible);

struct BuffBloodlust : BaseBuff {
  explicit BuffBloodlust(Character& owner) : BaseBuff(owner, Bloodlust, 106021) {}
};
BUFF(BuffBloodlust);

struct BuffSuckBlood : BaseBuff {
  explicit BuffSuckBlood(Character& owner) : BaseBuff(owner, SuckBlood, 106014) {}
  float SuckRate() const { return P1(); }
};
BUFF(BuffSuckBlood);

struct BuffAddHealingRate : BaseBuff {
  explicit BuffAddHealingRate(Character& owner) : BaseBuff(owner, AddHealingRate, 106013) {}
};
BUFF(BuffAddHealingRate);

/// It has no row of its own, so it is over at once.
struct BuffPotionAddCrit : BaseBuff {
  explicit BuffPotionAddCrit(Character& owner) : BaseBuff(owner, PotionAddCrit, 0) {}
};
BUFF(BuffPotionAddCrit);

using BuffPotionAddToughness = BuffPotionAddCrit;
BUFF(BuffPotionAddToughness);

}
