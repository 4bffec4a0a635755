#include "game/actors/states/climbing/ActionStateClimbingWall.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

namespace {
constexpr float AbsorbSpeed = 3;  // at which she is drawn onto the wall
}

void ActionStateClimbingWall::Begin() {
  ActionStateBase::Begin();
  StopMove();
  StopJump();
  Motion().EnableGravity(false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
  m_Hangs = false;
  m_IsFaceRight = ClimbWall && m_Character().Postion().x < ClimbWall->Postion().x;
  PlaySpine("W1_climb", false);
}

void ActionStateClimbingWall::Excute() {
  Motion().EnableGravity(false);
  if (m_Hangs) return Motion().Move(0);
  StopJump();
  m_Character().SetActorFace(m_IsFaceRight);
  Motion().Move(m_IsFaceRight ? AbsorbSpeed : -AbsorbSpeed);
}

void ActionStateClimbingWall::End() {
  ActionStateBase::End();
  Motion().EnableGravity(true);
}

void ActionStateClimbingWall::TouchTheWall() {
  if (std::exchange(m_Hangs, true)) return;
  PlaySpine("W1_climbIdle", true);
  Motion().EnableGravity(false);
}

void ActionStateClimbingWall::ClimbingJump() { SetFinished(true); }

bool ActionStateClimbingWall::CheckCanBreak(EActionState next) {
  return next == EActionState::hurt || (m_Hangs && (next == EActionState::jump || next == EActionState::playerJump));
}
