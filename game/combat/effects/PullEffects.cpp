#include <optional>

#include "engine/skeleton/Skeleton.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateTow.h"
#include "game/combat/effects/BulletEffectBase.h"

// Hits that pull their victim to the bullet's owner for a time: to a point near one of its bones, where the pull ends,
// or without a bone just along the ground.

namespace {

class PullEffect : public BulletEffectBase {
 protected:
  struct Pull {
    Vector2 speed;
    Vector2 destination;
    bool toBone;
  };

  /// None without an owner or a fighter to pull. Without a speed of its own it takes just the time it has.
  std::optional<Pull> Plan(const AttackData& hit, bool mirrored) const {
    const Actor* owner = hit.Owner();
    const Character* victim = hit._hurtCharactor();
    if (!owner || !victim) return std::nullopt;
    const float ahead = mirrored && owner->LocalScale().x < 0 ? -m_Parm.Point.x : m_Parm.Point.x;
    const Vector2 place(victim->Postion());

    Pull pull{{0, 0}, {owner->Postion().x - ahead, place.y}, false};
    const Skeleton* skeleton = m_Parm.Slot.empty() ? nullptr : owner->Animation()->Skeleton();
    if (const auto* bone = skeleton ? owner->Animation()->GetBone(m_Parm.Slot) : nullptr) {
      const Vector2 joint(skeleton->Self().ToWorld({skeleton->PlaceOf(*bone).position, 0}));
      pull.destination = joint + Vector2(ahead, m_Parm.Point.y);
      pull.toBone = true;
    }
    const Vector2 way = pull.destination - place;
    pull.speed = {ActionPhysics2DEX::SpeedFor(way.x, m_Parm.Time), ActionPhysics2DEX::SpeedFor(way.y, m_Parm.Time)};
    if (m_Parm.Speed != 0) pull.speed.x = way.x < 0 ? -m_Parm.Speed : m_Parm.Speed;
    return pull;
  }

  void Begin(const Pull& pull, const Character& victim) const {
    if (m_Parm.Time > 0)
      victim.ActionPhysicsEx()->Traction(pull.speed.x, pull.speed.y, m_Parm.Time, pull.destination, pull.toBone);
  }
};

/// Its point lies the way the owner looks.
class BtEffect_attract : public PullEffect {
  void OnHit(AttackData& hit) override {
    if (const auto pull = Plan(hit, true)) Begin(*pull, *hit._hurtCharactor());
  }
};
BULLET_EFFECT(attract);

/// Its point lies where it lies.
class BtEffect_magnet : public PullEffect {
  void OnHit(AttackData& hit) override {
    if (const auto pull = Plan(hit, false)) Begin(*pull, *hit._hurtCharactor());
  }
};
BULLET_EFFECT(magnet);

/// The victim can do nothing meanwhile, and isn't lifted off the ground.
class BtEffect_tow : public PullEffect {
  void OnHit(AttackData& hit) override {
    auto pull = Plan(hit, true);
    if (!pull) return;
    Character& victim = *hit._hurtCharactor();
    if (m_Parm.Speed < 0) pull->speed.x = -pull->speed.x;  // it never pushes
    if (m_Parm.Speed == 0 && !pull->toBone) pull->speed.x = 0;
    if (victim.ActionPhysicsEx()->_IsGrounded) pull->speed.y = 0;
    victim._behaviorData.FaceRight = pull->speed.x > 0;
    Begin(*pull, victim);
    victim.ActionStateSystem().ChangeState(EActionState::beTow);
    victim.State<ActionStateTow>(EActionState::beTow).EnterTow(m_Parm.Time);
  }
};
BULLET_EFFECT(tow);

}
