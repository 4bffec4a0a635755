#pragma once
#include "game/actors/ObjStateTags.h"

class AttackData;
class BulletEffectBase;

/// Whether an effect is meant for what a bullet has met.
struct BulletFilterBase {
  /// An actor. One that guards turns away all but sounds and sparks, and hears of each; the great sword gets through,
  /// but doesn't move it.
  static bool checkBulletActive(const BulletEffectBase& bulletEffect, const AttackData& atkData);
  /// Anything else.
  static bool checkBulletActive(const BulletEffectBase& bulletEffect, const Object& touched);

  /// Whether the victim has this tag, or is this to the bullet's owner: Enemy, Ally, Self, Others. False unless both
  /// are there and have tags.
  static bool checkActive(EObjStateTag tag, const AttackData& atkData);
};
