#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

enum class EMove { run, walk, backAway, battleWalk, unknown };

/// A monster on its way, at one speed.
class ActionStateMove : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::move; }
  void Begin() override;
  void Excute() override;
  void End() override;

  EMove m_MoveState = EMove::run;  // set by whoever sends it off

 private:
  void TakeKind();
  EMove m_OldMoveState = EMove::run;
};
