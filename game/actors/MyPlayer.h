#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/core/NotBuilt.h"

/// The heroine.
class MyPlayer : public MonoBehaviourEx {
 public:
  /// None before she is created.
  static MyPlayer* Instance() { return nullptr; }

  /// Gives the player control over her, or takes it.
  void HandleControler(bool) { NotBuilt(); }
};
