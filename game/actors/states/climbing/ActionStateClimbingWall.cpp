/*
 * Draws the character sideways onto a wall and holds it there until a jump or a hurt breaks in, or
 * ClimbingJump finishes the state. Begin finds out on which side the wall lies, Excute moves that
 * way without gravity, and TouchTheWall ends the pull.
 */
#include "game/actors/states/climbing/ActionStateClimbingWall.h"

#include "engine/physics/Physics.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

namespace {

constexpr float AbsorbSpeed = 3;  // at which she is drawn onto the wall
constexpr float BehindIt = 0.3f;  // there is what it hangs on

/// Who flies over its top may be past it already.
bool LiesRight(const Character& who, const Actor& wall) {
  const Vector2 place(wall.Postion()), way(BehindIt, 0);
  const unsigned ground = who.ActionPhysicsEx()->WhatIsGround;
  const bool right = bool(Physics::Line(place, place + way, ground)),
             left = bool(Physics::Line(place, place - way, ground));
  // A hit on one side only decides it. With both or neither, her own place does: at x 4, with the
  // wall at 5, it lies right.
  return right == left ? who.Postion().x < place.x : right;
}

}

void ActionStateClimbingWall::Begin() {
  ActionStateBase::Begin();
  StopMove();
  StopJump();
  Motion().EnableGravity(false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
  m_Hangs = false;
  m_IsFaceRight = ClimbWall && LiesRight(m_Character(), *ClimbWall);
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
  // Only the first touch after Begin counts, so later ones don't start the idle clip over.
  if (std::exchange(m_Hangs, true)) return;
  PlaySpine("W1_climbIdle", true);
  Motion().EnableGravity(false);
}

void ActionStateClimbingWall::ClimbingJump() { SetFinished(true); }

bool ActionStateClimbingWall::CheckCanBreak(EActionState next) {
  // A jump has to wait until she hangs; a hurt doesn't.
  return next == EActionState::hurt || (m_Hangs && (next == EActionState::jump || next == EActionState::playerJump));
}
