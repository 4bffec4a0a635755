#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// Base of the states in which somebody attacks.
class ActionAttack : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  void Begin() override;
};
