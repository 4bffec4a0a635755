#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

enum class EBulletCollideGroup : int;  // game/combat

/// How hits meet an actor.
enum class ActorState { Normal, Invincible, FallOnGround, Rebound, God, Noob };
ENUM_NAMES(ActorState, Normal, Invincible, FallOnGround, Rebound, God, Noob)

/// What an actor is made from. It keeps this for its whole life.
struct ActorParm {
  virtual ~ActorParm() = default;

  int64_t ID = 0;   // its key in the registry
  int AssetID = 0;  // an actor that ended is used again for the same asset
  Vector3 _postion{0, 0, 0};
  Vector3 _localScale{1, 1, 1};
  Vector3 _eulerAngles{0, 0, 0};
  std::string _assetPath;  // of the template; its last part is the model's name
  std::string _assetTempletPath;
  std::vector<std::string> _spineName;  // clip names by ESpineAni
  std::set<EBulletCollideGroup> _bulletCollideGroup;
  std::string _materialType;  // "Flesh", "Metal": how a hit sounds and looks
  float _baseGravity = 0;
  ActorState _state = ActorState::Normal;
  Vector2 _pushOffset{0, 0};        // the box that pushes others: how far ahead, and how high
  Vector2 _pushCenterOffset{0, 0};  // of the own middle when others push
  float _pushLength = 0;
  bool _canPushOther = false;
  int _reboundBulletId = 0;
};
