#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// On a ladder.
class ActionStateClimbing : public ActionStateBase {
 public:
  enum class SubState {
    none,
    climbingUp_1,
    climbingUp_2,
    climbingDown_1,
    climbingDown_2,
    climbingIdle,
    climbingJump,  // over the top
    climbingTouchGround,
    climbingAttackUp,
    climbingAttackDown
  };

  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::climbing; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  void Climbing(bool isUp);
  void ClimbingStop();
  /// The top is reached; the ladder is left.
  void ClimbingJump();
  /// At its upper end a direction takes her off it, to either side.
  bool GetsOff() const;
  void ExitClimbing();
  void ClimbingAttack(bool isUp);
  void FinishClimb() { ChangeRunState(SubState::none); }
  SubState getCurState() const { return m_curState; }

 private:
  void ChangeRunState(SubState state);
  bool IsLeaving() const;
  bool IsAttacking() const;

  SubState m_curState = SubState::none;
  bool m_IsAsked = false;  // to go up or down
};
