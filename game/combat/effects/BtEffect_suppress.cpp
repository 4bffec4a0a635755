/*
 * Turns a hit into the victim's reaction: which one it is, whether it applies, and the state and
 * motion that go with it. OnHit asks Reaction first, which may also replace height and distance in
 * m_Parm, then sorts out victims by their footing, and calls React only once the victim is in the
 * hurt state. React and PushEnenmy read the same m_Parm, so Reaction has to run before them.
 */
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/SuppressRule.h"
#include "game/combat/bullets/Bullet.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"

namespace {

constexpr float TintTime = 0.2f;
constexpr float PushSpread = 0.2f;  // a push is this much shorter or longer, by chance
constexpr float ArmsLength = 1.2f;  // who hops out of reach is first brought this far from the attacker

float Sign(bool right) { return right ? 1.0f : -1.0f; }

/// Makes the victim flinch, stagger, fly or fall.
class BtEffect_suppress : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    Character* victim = hit._hurtCharactor();
    if (!victim || victim->ActorParm()._state == ActorState::Invincible) return;
    const EHurt reaction = Reaction(hit, *victim);

    // a record is either for those on their feet or for the others
    auto& hurt = victim->State<ActionStateHurt>(EActionState::hurt);
    // B2 false takes victims on their feet, B2 true the others; one in flight counts as off the
    // ground even where the physics says grounded.
    const bool grounded = victim->ActionPhysicsEx()->_IsGrounded && !hurt.IsFlying();
    if (grounded == m_Parm.B2) return;

    victim->Animation()->StartColorChange("Curves/ColorQJHurt", TintTime);
    // This is the side on which the bullet lies as seen from the victim, not the way it flies:
    // bullet at 5, victim at 3 gives true.
    const bool bulletDirRight = hit._bullet->Postion().x > victim->Postion().x;
    if (m_Parm.B1) victim->_behaviorData.FaceRight = bulletDirRight;
    // Set before the return below, so that a hit without a reaction also takes back an earlier
    // true.
    victim->CanBePush = reaction != EHurt::none && !victim->ActorParm()._canPushOther;
    if (reaction == EHurt::none) return;

    hurt.AttackUp = hit._bullet->BtParam()._attackUp;
    if (!victim->ActionStateSystem().ChangeState(EActionState::hurt)) return;
    if (victim->CurActionState() != EActionState::hurt) return;
    if (hit._hitGround)
      hurt.HitGround();
    else
      React(reaction, hit, bulletDirRight);
  }

  /// The heroine's blows go by the monster's class; all others by super armour.
  EHurt Reaction(const AttackData& hit, const Character& victim) {
    const BulletParam& bullet = hit._bullet->BtParam();
    const auto asked = EHurt(m_Parm.SubType);
    const auto* monster = dynamic_cast<const Monster*>(&victim);
    if (!monster || !MyPlayer::IsMySelf(hit._attackActorID))
      return victim.m_bSuperArmor && !bullet._ignoreSuperArmor ? EHurt::none : asked;

    const SuppressRuleInfo* rules = BaseDataMananger::Instance().GetSuppressRule(monster->_suppressMonsterType);
    const auto* rule = rules ? rules->findRule(bullet._weaponType, asked) : nullptr;
    if (!rule) return asked;
    // Only positive values replace those of the record; React and PushEnenmy then use them.
    if (rule->height > 0) m_Parm.H = rule->height;
    if (rule->distance > 0) m_Parm.Distance = rule->distance;
    return victim.isArmor ? rule->armorState : rule->switchState;
  }

  void React(EHurt reaction, const AttackData& hit, bool bulletDirRight) const {
    Character& victim = *hit._hurtCharactor();
    auto& hurt = victim.State<ActionStateHurt>(EActionState::hurt);
    ActionPhysics2DEX& motion = *victim.ActionPhysicsEx();
    const Actor& source = hit.Owner() ? *hit.Owner() : *hit._bullet;
    const auto apart = [&](const Actor& other) { return std::abs(other.Postion().x - victim.Postion().x); };

    switch (reaction) {
      case EHurt::hurt:
        PushEnenmy(hit, bulletDirRight, true);
        break;
      case EHurt::retreat:
        PushEnenmy(hit, bulletDirRight, true);
        hurt.Retreat();
        break;
      case EHurt::flyFall:
      case EHurt::fluFalling: {
        motion.EnableGravity(true);
        const float distance = PushEnenmy(hit, bulletDirRight, false);
        // Distance and time are copied, since the callback may run after this call has returned; a
        // victim that is dead by then isn't moved.
        const auto drift = [&victim, distance, time = m_Parm.Time] {
          if (victim.Property()->getCurHP() > 0) victim.ActionPhysicsEx()->Move(distance, time);
        };
        motion.FluByCurves(m_Parm.Speed, m_Parm.FlyTime, m_Parm.Str, Callback<>(&victim, drift));
        hurt.FluFall(m_Parm.FlyTime, reaction == EHurt::flyFall);
        break;
      }
      case EHurt::hit_fall:
        hurt.HitFall();
        motion.AngleMove(m_Parm.Angle, m_Parm.Speed, Sign(source.LocalScale().x > 0));
        break;
      case EHurt::hurtTowing:
        // Away from the bullet, with what is missing to ArmsLength added: 0.5 apart and Distance 2
        // give 0.7 + 2 = 2.7, while at 1.5 apart it is just 2.
        motion.Parabolic(-Sign(bulletDirRight) * (std::max(ArmsLength - apart(source), 0.0f) + m_Parm.Distance),
                         m_Parm.H);
        break;
      case EHurt::retreatTowing:
        // Towards the bullet, but Distance short of it: 3 apart and Distance 1 give 2. A victim
        // nearer than Distance gets the opposite sign and goes back.
        motion.Parabolic(Sign(bulletDirRight) * (apart(*hit._bullet) - m_Parm.Distance), m_Parm.H);
        hurt.Retreat();
        break;
      default:
        break;
    }
  }

  /// Away from the attacker, or the way it looks. Returns how far.
  float PushEnenmy(const AttackData& hit, bool bulletDirRight, bool isRandom) const {
    const Actor* owner = hit.Owner();
    if (!owner) return 0;
    Character& victim = *hit._hurtCharactor();
    float side = Sign(owner->LocalScale().x > 0);
    // An attacker at 5 that looks right has a victim at 3 behind it: (3 - 5) * 1 < 0. The victim
    // is then pushed left, away from the attacker, unless B1 keeps the push along the look.
    const bool behind = (victim.Postion().x - owner->Postion().x) * side < 0;
    if (behind && !m_Parm.B1) side = -side;
    victim.SetActorFace(bulletDirRight);
    // Without a time there is no push, but the victim has already been turned to the bullet.
    if (m_Parm.Time <= 0) return 0;

    const float distance = side * m_Parm.Distance * (isRandom ? Random::Float(1 - PushSpread, 1 + PushSpread) : 1);
    victim.ActionPhysicsEx()->Move(distance, m_Parm.Time);
    if (const float rise = ActionPhysics2DEX::SpeedFor(m_Parm.H, m_Parm.Time); rise != 0)
      victim.ActionPhysicsEx()->Jump(rise);
    return distance;
  }
};
BULLET_EFFECT(suppress);

}
