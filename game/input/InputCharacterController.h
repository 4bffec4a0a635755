#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/core/NotBuilt.h"

/// The player's hand on the heroine: binds what the player can do to her verbs.
class InputCharacterController : public MonoBehaviourEx {
 public:
  void SetLister(bool) { NotBuilt(); }
};
