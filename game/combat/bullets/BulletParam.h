#pragma once
#include <memory>

#include "engine/skeleton/Skeleton.h"
#include "game/actors/ActorParm.h"
#include "game/combat/BulletBaseData.h"

class Actor;
class BulletEffectBase;

/// What a bullet is made from. Its AssetID is the id of its template.
struct BulletParam : ActorParm {
  enum class BulletType {
    Normal,             // a shape of its own that stands or flies
    BordingBox,         // an outline of its owner's skeleton
    BordingBoxBySpine,  // an outline of an effect's skeleton
    Appoint             // no shape: it hits at once whom it is meant for
  };
  enum class AppointEnum { EnemyInCamera, EnemyInCameraBefore, TargetEnemy };

  /// With the template's life, weapon and flags, at the place of its owner, whom it spares.
  static std::shared_ptr<BulletParam> From(const BulletBaseData& data, const Actor& owner);

  BulletType _Type = BulletType::Normal;
  int64_t _ownerID = 0;
  int _ownerLayer = 0;
  int _index = 0;                  // among its owner's bullets of this template; 0 takes the lowest free one
  std::vector<int64_t> _immuneID;  // whom it doesn't hit, or not again
  float _disappearTime = 1;
  bool _notTick = false;  // its time doesn't run
  std::vector<std::shared_ptr<BulletEffectBase>> _dicEffects;

  // --- Normal. The angle is measured from where its owner looks; the offset is as in the world.
  EPhysicsShape _shape = EPhysicsShape::actor;
  Vector3 _offset{0, 0, 0};
  Vector3 _size{1, 1, 1};  // of a circle, x is the radius
  std::vector<Vector2> _points;
  float _speed = 0, _angle = 0, _gravityScale = 0;
  std::string _spineAsset;  // the effect that is seen of it, playing "idle"

  // --- on a skeleton
  int _order = 0;  // of the slot "BoundingBox_…"
  Ref<Skeleton> _skAnima;

  // --- Appoint
  AppointEnum _appointType = AppointEnum::EnemyInCamera;
  int64_t _targetID = 0;

  // --- from the template
  WeaponType _weaponType = WeaponType::DualBlade;
  bool _attach = false;     // it sticks in what it hits first
  bool _control = false;    // its effects wait until they are set off
  bool _hitGround = false;  // it reaches who lies on the ground
  bool _tag = false;        // it marks its victim for the heroine's leap, and sticks in nothing but actors
  bool _rebound = false;    // a perfect block throws it back
  bool _ignoreSuperArmor = false;
  bool _attackUp = false;
  bool _ignoreInvincible = false;
};
ENUM_NAMES(BulletParam::AppointEnum, EnemyInCamera, EnemyInCameraBefore, TargetEnemy)
