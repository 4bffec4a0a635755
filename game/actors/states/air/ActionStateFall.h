/*
 * Moves the monster on each Excute while it falls; the landing is reported from outside through
 * TouchGround, not looked for here.
 */
#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster falls and lands.
class ActionStateFall : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::fall; }
  void Begin() override;
  void Excute() override { ActiveMove(); }
  void End() override;
  bool CheckCanBreak(EActionState next) override;

  void TouchGround();
};
