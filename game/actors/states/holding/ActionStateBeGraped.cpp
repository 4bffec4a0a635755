/*
 * Plays the held side of a grip, led by calls to Hurt, Through and QuitBeGrap. Begin and Hurt pass
 * into the looping Idle when their clips end. A throw goes through BeThrough1 to BeThrough3, and
 * its second clip loops until the landing, for which the state puts its own handler into the
 * motion's TouchGroundEvent.
 */
#include "game/actors/states/holding/ActionStateBeGraped.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

void ActionStateBeGraped::Begin() {
  ActionStateBase::Begin();
  ChangeFace();
  m_bAniFinish = false;
  ChangeState(State::Begin);
}

void ActionStateBeGraped::ChangeState(State state) {
  m_CurState = state;
  switch (state) {
    case State::Begin:
      return PlaySpine("W1_beGrab", false);
    case State::Idle:
      return PlaySpine("W1_beGrabIdle", true);
    case State::Hurt:
      return PlaySpine("W1_beGrabHurt", false);
    case State::BeThrough1:
      return PlaySpine("W1_beGrabThrough_1", false);
    case State::BeThrough2:
      PlaySpine("W1_beGrabThrough_2", true);
      // Kept before Set puts this state's handler in its place, or the monster's own would be
      // lost.
      m_TouchGroundEvent = Motion().TouchGroundEvent;
      Motion().TouchGroundEvent.Set(this, &ActionStateBeGraped::TouchGround);
      break;
    case State::BeThrough3:
      StopMove();
      PlaySpine("W1_beGrabThrough_3", false);
      break;
  }
}

void ActionStateBeGraped::OnAnimationEnd() {
  switch (m_CurState) {
    case State::Begin:
    case State::Hurt:
      // A release that came during this clip was only noted, and takes effect now.
      if (m_bAniFinish) return SetFinished(true);
      return ChangeState(State::Idle);
    case State::BeThrough1:
      return ChangeState(State::BeThrough2);
    case State::BeThrough3:
      return SetFinished(true);
    default:
      return;
  }
}

/// A throw that never left the ground has no landing to wait for.
void ActionStateBeGraped::Excute() {
  if (m_CurState == State::BeThrough2 && Motion()._IsGrounded && !Motion().IsSetJumpSpeed()) TouchGround();
}

void ActionStateBeGraped::TouchGround() { ChangeState(State::BeThrough3); }

void ActionStateBeGraped::End() {
  ActionStateBase::End();
  m_Character().ActorParm()._state = ActorState::Normal;
  // Without a flight nothing was kept, and an empty event must not overwrite the motion's handler.
  // The exchange empties the copy, so a later grip can't bring back an old one.
  if (!m_TouchGroundEvent.Empty()) Motion().TouchGroundEvent = std::exchange(m_TouchGroundEvent, {});
}

void ActionStateBeGraped::Through(bool right) {
  m_Character().SetActorFace(right);
  ChangeState(State::BeThrough1);
}

void ActionStateBeGraped::QuitBeGrap() {
  // These clips are played to their end first, while Idle loops and is left at once. A thrown
  // monster ignores the call and goes on to its landing.
  if (m_CurState == State::Begin || m_CurState == State::Hurt) m_bAniFinish = true;
  if (m_CurState == State::Idle) SetFinished(true);
}
