/*
 * Prepares a jump in Begin and starts it only in JumpUp or JumpDown, which have to come after
 * Begin because that sets the phase back to none. A rise hands over to the fall when its clip ends
 * in the air, a drop does so at once.
 */
#include "game/actors/states/air/ActionStateJump.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

void ActionStateJump::Begin() {
  StopMove();
  ClearAttackBullets();
  m_Character().ChangeTouchType(Character::TouchType::Jump);
  m_curState = State::none;
  ActionStateBase::Begin();
  m_MoveSpeed = m_Character()._behaviorData.MoveSpeed;
}

void ActionStateJump::Excute() {
  if (m_curState == State::jumpUp || m_curState == State::jumpDown) ActiveMove();
}

void ActionStateJump::End() {
  ActionStateBase::End();
  StopMove();
}

void ActionStateJump::OnAnimationEnd() {
  ActionStateBase::OnAnimationEnd();
  if (m_curState != State::jumpUp && m_curState != State::jumpDown) return;
  // On the ground the phase goes back to none, which stops the steering in Excute.
  m_curState = Motion()._IsGrounded ? State::none : State::jumping;
  if (m_curState == State::jumping) _stateSystem.ChangeState(EActionState::fall);
}

void ActionStateJump::JumpUp() {
  m_curState = State::jumpUp;
  PlaySpine(ESpineAni::Jump, false, "_1");
  Motion().Jump(JumpSpeed);
}

void ActionStateJump::JumpDown() {
  m_curState = State::jumpDown;
  _stateSystem.ChangeState(EActionState::fall);
  StopMove();
  Motion().JumpDown();
}

bool ActionStateJump::CheckCanBreak(EActionState next) {
  return next != EActionState::stand && next != EActionState::move && next != EActionState::jump &&
         next != EActionState::defence && next != EActionState::roll;
}
