/*
 * Runs a climb as a small machine of sub-states, each with its own clip. Climbing, ClimbingStop,
 * ClimbingJump and ClimbingAttack choose the sub-state, ChangeRunState plays its clip, Excute sets
 * the vertical speed that goes with it, and OnAnimationEnd passes on to the next one. Gravity is
 * off from Begin to End, so the body hangs where it is while no speed is set. Going to none
 * finishes the state.
 */
#include "game/actors/states/climbing/ActionStateClimbing.h"

#include "game/actors/heroine/Player.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/levels/interactables/InteractiveItem.h"

namespace {
constexpr float ClimbingSpeed = 1.5f;
constexpr float FirstStep = 4;    // times as fast, to get off the ground
constexpr float UpperEnd = 1.9f;  // so far below the top her head is above it
}

void ActionStateClimbing::Begin() {
  ActionStateBase::Begin();
  StopMove();
  StopJump();
  Motion().EnableGravity(false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
  Motion().CanStandOnStep = Motion().CanMoveJumpDown = false;
}

// Both end in none when their clip is over. Until then Climbing, ClimbingStop and ExitClimbing
// leave them alone.
bool ActionStateClimbing::IsLeaving() const {
  return m_curState == SubState::climbingJump || m_curState == SubState::climbingTouchGround;
}
bool ActionStateClimbing::IsAttacking() const {
  return m_curState == SubState::climbingAttackUp || m_curState == SubState::climbingAttackDown;
}

void ActionStateClimbing::ChangeRunState(SubState state) {
  // None has no clip, so it returns before the table is used. It also gets through in the middle
  // of a strike.
  if (state == SubState::none) {
    m_curState = state;
    return SetFinished(true);
  }
  // A strike plays to its end: until OnAnimationEnd asks for climbingIdle, the other sub-states
  // are refused, a second strike too.
  if (IsAttacking() && state != SubState::climbingIdle) return;
  struct Clip {
    const char* name;
    bool loop = false;
  };
  // Indexed by the value of SubState, so the order has to be that of the enum: climbingIdle is 5
  // and finds ladderIdle2.
  static constexpr Clip clips[] = {{""},
                                   {"ladderUp_1"},
                                   {"ladderUp_2"},
                                   {"ladderDown_1"},
                                   {"ladderDown_2"},
                                   {"ladderIdle2", true},
                                   {"ladderOC_1"},
                                   {"jumped", true},
                                   {"ladderAttackUp"},
                                   {"ladderAttackDown"}};
  const Clip& clip = clips[size_t(state)];
  // A Player's clips have no prefix; another character plays W1_ladderUp_1 where she plays
  // ladderUp_1.
  PlaySpine((dynamic_cast<Player*>(&m_Character()) ? "" : "W1_") + std::string(clip.name), clip.loop);
  // The direction sets this, off on the way up and on on the way down. Idle and strikes keep what
  // the last direction left.
  if (state == SubState::climbingUp_1 || state == SubState::climbingUp_2) Motion().CanStandOnStep = false;
  if (state == SubState::climbingDown_1 || state == SubState::climbingDown_2) Motion().CanStandOnStep = true;
  m_curState = state;
}

void ActionStateClimbing::Excute() {
  switch (m_curState) {
    case SubState::climbingIdle:
      Motion().EnableGravity(false);
      StopJump();
      break;
    case SubState::climbingUp_1:
    case SubState::climbingUp_2:
      // On the ground that is 4 * 1.5 = 6, and 1.5 once she is off it.
      Motion().Jump(Motion()._IsGrounded ? FirstStep * ClimbingSpeed : ClimbingSpeed);
      break;
    case SubState::climbingDown_1:
    case SubState::climbingDown_2:
      Motion().Jump(-ClimbingSpeed);
      // The ground ends a climb down without a way through none; End puts m_curState back.
      if (Motion()._IsGrounded) SetFinished(true);
      break;
    default:
      break;
  }
}

void ActionStateClimbing::OnAnimationEnd() {
  switch (m_curState) {
    case SubState::climbingUp_1:
      // The two halves call each other in turn, as neither clip loops, and so the climb goes on
      // until another sub-state is asked for.
      return ChangeRunState(SubState::climbingUp_2);
    case SubState::climbingUp_2:
      return ChangeRunState(SubState::climbingUp_1);
    case SubState::climbingDown_1:
      return ChangeRunState(SubState::climbingDown_2);
    case SubState::climbingDown_2:
      return ChangeRunState(SubState::climbingDown_1);
    case SubState::climbingJump:
    case SubState::climbingTouchGround:
      return ChangeRunState(SubState::none);
    case SubState::climbingAttackUp:
    case SubState::climbingAttackDown:
      return ChangeRunState(SubState::climbingIdle);
    default:
      return;
  }
}

void ActionStateClimbing::End() {
  ActionStateBase::End();
  StopMove();
  StopJump();
  Motion().EnableGravity(true);
  m_curState = SubState::none;
  m_IsAsked = false;
  Motion().CanStandOnStep = true;
}

void ActionStateClimbing::Climbing(bool isUp) {
  // Noted even when the request is refused below, because GetsOff has to know that a direction is
  // being asked for.
  m_IsAsked = true;
  if (IsLeaving()) return;
  const auto first = isUp ? SubState::climbingUp_1 : SubState::climbingDown_1;
  const auto second = isUp ? SubState::climbingUp_2 : SubState::climbingDown_2;
  // Either half counts as climbing that way already, so repeated calls don't start the clip over.
  if (m_curState != first && m_curState != second) ChangeRunState(first);
}

void ActionStateClimbing::ClimbingStop() {
  m_IsAsked = false;
  if (!IsLeaving() && !IsAttacking() && m_curState != SubState::climbingIdle) ChangeRunState(SubState::climbingIdle);
}

void ActionStateClimbing::ClimbingJump() {
  if (m_curState != SubState::climbingJump) ChangeRunState(SubState::climbingJump);
}

bool ActionStateClimbing::GetsOff() const {
  if (m_IsAsked) return false;
  if (m_curState == SubState::climbingJump) return true;  // half over it
  const auto* ladder = dynamic_cast<const InteractiveItem*>(m_Character().InReach(EInteractState::InLadder));
  if (!ladder || m_curState != SubState::climbingIdle) return false;
  const float top = ladder->Postion().y + ladder->BaseData.BaseObj.ObjPhy.height / 2;
  // For a ladder at y 10 with height 6 the top is 13, and she can get off from above 11.1.
  return m_Character().Postion().y > top - UpperEnd;
}

void ActionStateClimbing::ExitClimbing() {
  if (!IsLeaving()) ChangeRunState(SubState::none);
}

void ActionStateClimbing::ClimbingAttack(bool isUp) {
  // Excute sets no speed during a strike, so what is left of the climb's speed is taken away
  // first.
  StopJump();
  ChangeRunState(isUp ? SubState::climbingAttackUp : SubState::climbingAttackDown);
}

bool ActionStateClimbing::CheckCanBreak(EActionState next) {
  if (m_curState == SubState::none || IsAttacking()) return false;
  switch (next) {
    case EActionState::jump:
    case EActionState::playerJump:
    case EActionState::dead:
    case EActionState::attack:
    case EActionState::hurt:
    case EActionState::stun:
      return true;
    case EActionState::playerAttack:
    case EActionState::attackSky:
      // These two break in only while she is leaving; on the ladder itself ClimbingAttack strikes
      // instead.
      return IsLeaving();
    default:
      return false;
  }
}
