#pragma once
#include <cstdint>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class Actor;
class Bullet;
class Character;

/// A hit: which bullet met whom, and where.
class AttackData {
 public:
  /// None when what was hit is no fighter.
  Character* _hurtCharactor() const;
  /// The bullet's owner, or none when it has left since.
  Actor* Owner() const;
  /// The fighter behind the hit, also when a bullet of theirs fired this one. None for a trap.
  Character* Attacker() const { return FighterBehind(_attackActorID); }
  static Character* FighterBehind(int64_t ownerID);

  Ref<Bullet> _bullet;
  int64_t _attackActorID = 0;
  Ref<Actor> _hurtActor;  // none for floors and walls
  int64_t _hurtActorID = 0;
  Vector3 _hurtPos{0, 0, 0};
  bool _hitGround = false;  // it lay on the ground
};
