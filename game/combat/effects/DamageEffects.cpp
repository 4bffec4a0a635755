/*
 * Works out a blow's damage, deals it and records what follows from it, and applies the hits that
 * add buffs or wear down shield, guard and things. Normal and real damage share DamageEffect and
 * differ by EffectType alone. Its OnHit calls Roll before BeHit, because Roll also leaves BeCrit
 * on the victim, which BeHit receives and other effects can read. What the hit means to the
 * heroine, as attacker or as victim, is settled after the damage is dealt.
 */
#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/DamageFormula.h"
#include "game/combat/bullets/Bullet.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"

// What a hit takes from its victim and leaves on it: HP, shield, guard, buffs.

namespace {

constexpr float TestDamage = 1, GodDamage = 1000;
constexpr float FlashStay = 1, FlashFade = 1;
constexpr float ThroughAMask = 0.36f, ThroughACrack = 0.08f;  // what is left of her blows

/// Its tree tells of the mask, and how often it has cracked.
float PartThrough(const Character& victim) {
  const auto* monster = dynamic_cast<const Monster*>(&victim);
  if (!monster || !monster->AI() || !monster->AI()->getVariable<bool>("Masked")) return 1;
  // With 2 cracks, 0.36 + 0.08 * 2 = 0.52 of a blow gets through.
  return ThroughAMask + ThroughACrack * float(monster->AI()->getVariable<int>("Cracks"));
}

/// The two kinds of damage. "Real" damage knows no defence, and counts toward the heroine's weapon passives.
class DamageEffect : public BulletEffectBase {
 protected:
  void OnHit(AttackData& hit) override {
    Character* victim = hit._hurtCharactor();
    if (!victim) {
      if (auto* thing = dynamic_cast<InteractiveItem*>(hit._hurtActor.Get())) thing->BeHit(m_Parm.Damage);
      return;
    }
    const Ref<Character> attacker = hit.Attacker();
    const BulletParam& bullet = hit._bullet->BtParam();
    const float value = Roll(attacker.Get(), *victim);
    if (!IsReal() && EnemyMgr::Instance().outputBulletLog)
      Log::Error("Bullet Damage,bullet AssetId = '{}',bullet ID = '{}',other id = '{}',Damage = '{}',curTime = '{}'",
                 bullet.AssetID, bullet.ID, hit._hurtActorID, value, Time::RealNow());
    // Set before BeHit, so that it already names this bullet if the blow kills.
    victim->DeadBulletID = bullet.AssetID;
    victim->BeHit(value, victim->BeCrit);

    if (MyPlayer::IsMySelf(hit._attackActorID)) {
      if (IsReal()) CountForPassive();
      const bool light = bullet._weaponType == WeaponType::DualBlade || bullet._weaponType == WeaponType::LongBow;
      if (light && CanGetReadyToGuard(*victim)) victim->Buff()->addBuff(BuffID::ReadyDef);
    }
    // Both kinds of damage tell the monster of its success and note its type, but only normal
    // damage sets the fight going.
    if (MyPlayer::IsMySelf(hit._hurtActorID)) {
      if (const auto* monster = dynamic_cast<Monster*>(attacker.Get())) {
        if (monster->AI()) monster->AI()->setVariable("AttackSuccess", true);
        MyPlayer::Instance()->LastBeHurtMonster = monster->ParmAs<MonsterParam>()->_monsterType;
        if (!IsReal()) EnemyMgr::Instance().SetInFight(true);
      }
    }
    victim->CharShader->PlayHurtEffect(FlashStay, FlashFade);
  }

 private:
  bool IsReal() const { return EffectType() == EBulletEffect::realDamage; }

  /// How much it is. Whether it is critical stays on the victim.
  float Roll(Character* attacker, Character& victim) const {
    float value = m_Parm.Damage;
    if (attacker) {
      const auto &own = attacker->Property()->getProperty(), &other = victim.Property()->getProperty();
      // At a rate of 0.25 about one hit in four is critical. This is drawn before the fixed
      // damages below, so BeCrit is set for those too.
      victim.BeCrit = Random::Float(0, 1) < DamageFormula::caculateCrit(own, other);
      value *=
          IsReal() ? DamageFormula::realDamage(own, victim.BeCrit) : DamageFormula::damage(own, other, victim.BeCrit);
      value *= attacker->Property()->getDamageScale();
    }
    // God comes before the test mode, and both skip mask and Rage. Otherwise the two multiply: 50
    // from the heroine on a mask with 2 cracks is 26, and 52 if the victim has Rage.
    if (attacker && attacker->ActorParm()._state == ActorState::God) return GodDamage;
    if (MyPlayer::Instance()->isTest) return TestDamage;
    if (attacker == MyPlayer::Instance()) value *= PartThrough(victim);
    return victim.Buff()->findBuffById(BuffID::Rage) ? 2 * value : value;
  }

  /// Hits count only while she has none of their rewards.
  static void CountForPassive() {
    BuffSystem& buffs = *MyPlayer::Instance()->Buff();
    // B or C of any entry stops the count, not just those of the weapon in hand.
    for (const auto& passive : BuffID::Passives)
      if (buffs.findBuffById(passive.B) || buffs.findBuffById(passive.C)) return;
    const WeaponType weapon = WeaponMgr::Instance().CurWeapon();
    // The weapon's number is the index, so Passives must keep the order of WeaponType; AW never
    // gets to the lookup.
    if (weapon != WeaponType::AW) buffs.addBuff(BuffID::Passives[size_t(weapon)].A);
  }

  bool CanGetReadyToGuard(const Character& victim) const {
    if (victim.CurActionState() == EActionState::monsterDefence) return false;
    // Real damage looks at the stun state and accepts victims in the air; normal damage looks at
    // the Stun buff and wants them on the ground.
    if (IsReal()) return victim.CurActionState() != EActionState::stun;
    return !victim.Buff()->findBuffById(BuffID::Stun) && victim.ActionPhysicsEx()->_IsGrounded;
  }
};

// Empty, because BULLET_EFFECT needs a class of this name for the type; IsReal tells the two kinds
// apart.
class BtEffect_normalDamage : public DamageEffect {};
BULLET_EFFECT(normalDamage);

class BtEffect_realDamage : public DamageEffect {};
BULLET_EFFECT(realDamage);

class BtEffect_addBuff : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    const Character* victim = hit._hurtCharactor();
    if (!victim) return;
    const Character* attacker = hit.Attacker();
    // Only RuneBleed with an attacker goes on to the terms below; without one it is added like the
    // other buffs, with the hit.
    if (m_Parm.BuffId != BuffID::RuneBleed || !attacker) return victim->Buff()->addBuff(m_Parm.BuffId, &hit);
    const float damage = attacker->Property()->getProperty().getValue(EActorProperty::Dot_Damage);
    victim->Buff()->addBuff(m_Parm.BuffId, BleedingTerms{m_Parm.Time, m_Parm.Speed, damage});
  }
};
BULLET_EFFECT(addBuff);

// Works on monsters alone, and only when the hit has an owner; destroyDef has the same conditions.
class BtEffect_destroyShield : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    const auto* monster = dynamic_cast<Monster*>(hit._hurtActor.Get());
    if (monster && hit.Owner()) monster->Property()->reduceCurShieldValue(m_Parm.Value);
  }
};
BULLET_EFFECT(destroyShield);

class BtEffect_destroyDef : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    auto* monster = dynamic_cast<Monster*>(hit._hurtActor.Get());
    if (monster && hit.Owner()) monster->DestoryDef(m_Parm.Value);
  }
};
BULLET_EFFECT(destroyDef);

class BtEffect_weaponDestory : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    if (auto* thing = dynamic_cast<InteractiveItem*>(hit._hurtActor.Get())) thing->BeHit(m_Parm.Damage);
  }
};
BULLET_EFFECT(weaponDestory);

}
