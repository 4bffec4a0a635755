/*
 * Answers whether one effect of a bullet may run on what the bullet met. For an actor, a guard is
 * dealt with first; then the effect's target group becomes a few tag questions, which checkActive
 * answers from the tags of the bullet's owner and its victim. Whatever isn't an actor goes to the
 * second overload, which has no hit data and judges by the touched object's tags alone.
 */
#include "game/combat/bullets/BulletFilterBase.h"

#include <bit>

#include "game/actors/Character.h"
#include "game/combat/bullets/Bullet.h"
#include "game/combat/effects/BulletEffectBase.h"

using enum EBulletCollideGroup;
using Tag = EObjStateTag;

bool BulletFilterBase::checkBulletActive(const BulletEffectBase& bulletEffect, const AttackData& atkData) {
  // Settled ahead of the guard, so such an effect reaches a guarding victim and DefBeHit isn't
  // called for it.
  if (bulletEffect.TargetGroup() == bullet_hitall) return true;

  const EBulletEffect type = bulletEffect.EffectType();
  const bool onlyShows = type == EBulletEffect::playSpineEffect || type == EBulletEffect::playAudioEffect;
  if (Character* victim = atkData._hurtCharactor(); victim && victim->isDefence && !onlyShows) {
    // Asking has a side effect here: three refused effects call DefBeHit three times, so don't ask
    // just to look.
    if (atkData._bullet->BtParam()._weaponType != WeaponType::GreatSword) {
      victim->DefBeHit();
      return false;
    }
    if (type == EBulletEffect::suppress) return false;
  }

  const auto is = [&](Tag tag) { return checkActive(tag, atkData); };
  switch (bulletEffect.TargetGroup()) {
    case bullet_sword_hit:
      return is(Tag::Enemy) || is(Tag::Trap) || is(Tag::Dead);
    case bullet_sword_miss:
      return is(Tag::Floor) || is(Tag::Build);
    case bullet_grenade:
      return is(Tag::Alive);
    case bullet_heal:
      return is(Tag::Alive) && is(Tag::Organic) && (is(Tag::Self) || is(Tag::Ally));
    case bullet_enemy_buff:
      return is(Tag::Alive) && is(Tag::Enemy) && is(Tag::Organic);
    case bullet_weapon_destory:
      return is(Tag::WeaponDestory);
    case bullet_special:
      return is(Tag::Special);
    case bullet_withoutDead:
      return is(Tag::Enemy) && is(Tag::Alive);
    // bullet_non ends here and is refused for actors, while the other overload lets it through.
    default:
      return false;
  }
}

bool BulletFilterBase::checkBulletActive(const BulletEffectBase& bulletEffect, const Object& touched) {
  const EBulletCollideGroup group = bulletEffect.TargetGroup();
  if (group == bullet_hitall || group == bullet_non) return true;
  const auto* tags = touched.TryGet<ObjStateTags>();
  return group == bullet_sword_miss && tags && (tags->ContainedTag(Tag::Floor) || tags->ContainedTag(Tag::Build));
}

bool BulletFilterBase::checkActive(EObjStateTag tag, const AttackData& atkData) {
  const Actor *owner = atkData.Owner(), *victim = atkData._hurtActor.Get();
  const auto* atk_Tags = owner ? owner->Self().TryGet<ObjStateTags>() : nullptr;
  const auto* hurt_Tags = victim ? victim->Self().TryGet<ObjStateTags>() : nullptr;
  // Even Self needs both sides, so once the owner is gone a healing effect is refused.
  if (!atk_Tags || !hurt_Tags) return false;

  const auto are = [&](Tag ownerIs, Tag victimIs) {
    return atk_Tags->ContainedTag(ownerIs) && hurt_Tags->ContainedTag(victimIs);
  };
  switch (tag) {
    case Tag::Enemy:
      return are(Tag::Monster, Tag::Player) || are(Tag::Player, Tag::Monster);
    case Tag::Ally:
      return are(Tag::Monster, Tag::Monster) || are(Tag::Trap, Tag::Trap) || are(Tag::Player, Tag::Player);
    case Tag::Self:
      return victim == owner;
    case Tag::Others:
      return victim != owner;
    case Tag::unknown:
    case Tag::Neutral:
      return false;
    default:
      // Any other tag is asked of the victim alone and must be one bit: 4 is looked up, while 6
      // (two bits) and 0 give false.
      return std::has_single_bit(unsigned(tag)) && hurt_Tags->ContainedTag(tag);
  }
}
