#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

class Actor;

/// The heroine clings to a wall.
class ActionStateClimbingWall : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::climbingWall; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override {}
  bool CheckCanBreak(EActionState next) override;

  /// She has reached it.
  void TouchTheWall();
  void ClimbingJump();

  Ref<Actor> ClimbWall;  // set before the change to this state

 private:
  bool m_Hangs = false;
  bool m_IsFaceRight = false;
};
