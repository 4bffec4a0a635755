/*
 * Loops the clip that goes with m_MoveState and moves the monster on, until it loses the ground
 * and changes to fall.
 */
#include "game/actors/states/moving/ActionStateMove.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

void ActionStateMove::Begin() {
  ActionStateBase::Begin();
  Motion().CanMoveJumpDown = true;
  TakeKind();
}

void ActionStateMove::TakeKind() {
  static constexpr ESpineAni clips[] = {ESpineAni::Run, ESpineAni::Walk, ESpineAni::BackAway, ESpineAni::BattleWalk};
  // The clips stand in the order of EMove, so backAway, which is 2, takes BackAway. The value
  // unknown has no entry and must not be used as an index.
  if (m_MoveState != EMove::unknown) PlaySpine(clips[size_t(m_MoveState)], true);
  m_MoveSpeed = m_Character()._behaviorData.MoveSpeed;
  m_OldMoveState = m_MoveState;
}

void ActionStateMove::Excute() {
  if (m_MoveState != m_OldMoveState) TakeKind();
  ActiveMove();
  if (!Motion()._IsGrounded) _stateSystem.ChangeState(EActionState::fall);
}

void ActionStateMove::End() {
  ActionStateBase::End();
  StopMove();
  Motion().CanMoveJumpDown = false;
}
