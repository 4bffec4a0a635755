#include "game/actors/Character.h"
#include "game/combat/DamageFormula.h"
#include "game/combat/buffs/BaseBuff.h"
#include "game/combat/bullets/AttackData.h"
#include "game/core/MessageManager.h"
#include "game/monsters/EnemyMgr.h"

// Wounds and poisons: they hurt again and again.

namespace {

using enum EBuffType;

constexpr float BleedInterval = 1, PoisonInterval = 0.5f;
constexpr float ShareAtRest = 0.5f;  // of the heroine's bleeding, outside of a fight

/// Bites as it comes, and then at its interval.
class WoundBuff : public BaseBuff {
 public:
  using BaseBuff::BaseBuff;

  void init() override { buffEffect(); }
  void update(float dt) override {
    if ((m_time += dt) < m_CD) return;
    m_time = 0;
    buffEffect();
  }

 protected:
  virtual float Bite() const = 0;

  float m_CD = 0;      // the interval
  float m_Damage = 0;  // what its bites are measured by

 private:
  void buffEffect() { Owner->Suffer(Bite(), false); }

  float m_time = 0;
};

/// What a plain blow of the hit's attacker does to this victim.
float BlowOf(const BuffValue& value, const Character& victim) {
  const auto* hit = std::get_if<const AttackData*>(&value);
  const Character* attacker = hit ? (*hit)->Attacker() : nullptr;
  if (!attacker) throw std::runtime_error("only a fighter's hit can cause this");
  return DamageFormula::damage(attacker->Property()->getProperty(), victim.Property()->getProperty(), false);
}

/// Each stack takes the share P1 of the first blow.
struct BuffBleed : WoundBuff {
  BuffBleed(Character& owner, const BuffValue& value) : WoundBuff(owner, Bleed, 106019) {
    m_CD = BleedInterval;
    m_Damage = BlowOf(value, owner);
  }
  float Bite() const override { return float(m_times) * P1() * m_Damage; }
};
BUFF(BuffBleed);

/// Each stack takes a share between P1 and P2 of the first blow.
struct BuffPoisoning : WoundBuff {
  BuffPoisoning(Character& owner, const BuffValue& value) : WoundBuff(owner, Poisoning, 106024) {
    m_CD = PoisonInterval;
    m_Damage = BlowOf(value, owner);
  }
  float Bite() const override { return float(m_times) * m_Damage * Random::Float(P1(), P2()); }
};
BUFF(BuffPoisoning);

/// A rune's: on the terms of the bullet that brought it.
struct BuffXueYinBleed : WoundBuff {
  BuffXueYinBleed(Character& owner, const BuffValue& value) : WoundBuff(owner, XueYinBleed, BuffID::RuneBleed) {
    const auto* terms = std::get_if<BleedingTerms>(&value);
    if (!terms) throw std::runtime_error("only a fighter's hit can cause this");
    m_deadline = terms->time;
    m_CD = terms->interval;
    m_Damage = terms->damage;
  }
  float Bite() const override { return m_Damage; }
};
BUFF(BuffXueYinBleed);

/// The heroine's, on the hard difficulties, until she is healed: every P1 seconds each stack takes the share P2 of her
/// full HP.
struct BuffMCBleed : WoundBuff {
  explicit BuffMCBleed(Character& owner) : WoundBuff(owner, MCBleed, BuffID::MCBleed) {
    m_CD = P1();
    m_Damage = owner.Property()->getMaxHP();
  }
  void init() override { MessageManager::Instance().SendMsg("Bleed", {true}); }
  void onRemove() override { MessageManager::Instance().SendMsg("Bleed", {false}); }
  float Bite() const override {
    return float(m_times) * P2() * m_Damage * (EnemyMgr::Instance().isInFight() ? 1 : ShareAtRest);
  }
};
BUFF(BuffMCBleed);

}
