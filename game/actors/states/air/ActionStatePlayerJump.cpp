/*
 * Runs the heroine's flight as a chain of clips: take-off, rise, loop, landing. Jump chooses
 * between the first and the second take-off, OnAnimationEnd moves on to the next phase, and Excute
 * steers her and watches the ground. The flags of the used jumps outlive the state: only ResetJump
 * clears them. A fall starts differently: Fall arms a short ground check, and Excute decides from
 * it between the falling loop and standing.
 */
#include "game/actors/states/air/ActionStatePlayerJump.h"

#include "engine/scene/Object.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerRoll.h"
#include "game/actors/states/moving/ActionStateStand.h"
#include "game/progression/achievements/StatisticMgr.h"

namespace {
// In seconds: ground that is still there after this long hasn't gone.
constexpr float GroundCheckTime = 0.1f;
constexpr float TakeOffTime = 0.1f;  // after this long on the ground there was no jump
constexpr float LateRise = 9;        // of the 20 that a jump begins with, and the 14 of a second one
}

void ActionStatePlayerJump::Begin() {
  StopMove();
  ClearAttackBullets();
  ActionStateBase::Begin();
  m_Character()._behaviorData.isRun = false;
  // A take-off or a landing that something else has cut short must not swallow the next press.
  m_CurState = State::None;
  // In the air the used jumps stay used, so that coming back from a roll or an attack doesn't give
  // her another one.
  if (Motion()._IsGrounded) ResetJump();
}

void ActionStatePlayerJump::End() {
  ActionStateBase::End();
  m_bBackToStand = m_bReadyDown = false;
  // With a speed set and no ground below her nothing is stopped, so that her flight carries over
  // into the next state.
  if (m_Character()._behaviorData.MoveSpeed == 0)
    StopMove();
  else if (Motion()._IsGrounded)
    Motion().Move(0);
}

bool ActionStatePlayerJump::LiftsHigher() const {
  if ((TakesOff() && !ISFinished()) || Motion().IsPause()) return false;
  // At a rise of 12 a new jump would cost her the rest of this one, so the answer is no; at 5, or
  // falling at -3, it is yes.
  return m_Character().Self().Get<Body>().Velocity().y <= LateRise;
}

void ActionStatePlayerJump::Jump(bool allowAir) {
  SetFinished(false);
  m_bReadyDown = false;  // or a jump in the very moment of leaving a ledge would be taken for a fall
  // Off the ground without allowAir the first jump counts as used, and this press becomes the
  // second: Jumpre2. With allowAir the same press still gets Jumpre. With both used, no phase is
  // begun.
  if (!allowAir && !Motion()._IsGrounded) m_bIsJump1 = true;
  m_Character().ChangeTouchType(Character::TouchType::Jump);
  if (!m_bIsJump1) {
    if (MyPlayer::IsMySelf(m_Character().ActorParm().ID)) StatisticMgr::Instance().SendMsg(EStatisticsType::tiao_yue);
    ChangeState(State::Jumpre);
  } else if (!m_bIsJump2) {
    ChangeState(State::Jumpre2);
  }
}

void ActionStatePlayerJump::JumpDown(bool fromStand) {
  Fall();
  // Set after Fall, which clears it.
  m_bChangeByStand = fromStand;
  Motion().JumpDown();
}

// Nothing changes to the eye yet: this only arms the check that Excute carries out.
void ActionStatePlayerJump::Fall() {
  m_ReadyTime = GroundCheckTime;
  m_bReadyDown = true;
  m_bChangeByStand = false;
}

/// Whoever jumps again just above the ground takes off from there.
void ActionStatePlayerJump::TouchedGround() {
  // Ground touched during the first take-off is no landing; if she stays on it, the clock in
  // Excute ends the jump.
  if (m_CurState == State::Jumpre) return;
  // Read before ResetJump sets the phase to None. The new phase in turn has to come after the
  // reset, as Jumpre marks the first jump as used again.
  const bool takesOff = m_CurState == State::Jumpre2;
  ResetJump();
  ChangeState(takesOff ? State::Jumpre : State::Jumped);
}

void ActionStatePlayerJump::ResetJump() {
  ChangeState(State::None);
  m_bIsJump1 = m_bIsJump2 = m_FliesOn = false;
  Other<ActionStatePlayerRoll>(EActionState::PlayerRoll).ResetAirRoll();
}

void ActionStatePlayerJump::ChangeState(State state) {
  m_CurState = state;
  switch (state) {
    case State::None:
      break;
    case State::Jumpre:
      m_bIsJump1 = true;
      PlaySpine("jumpre", false);
      m_PreTime = 0;
      break;
    case State::Jumping:
      PlaySpine("jumping", false);
      break;
    case State::Jumpre2:
      m_bIsJump2 = true;
      Motion().Jump(0);
      PlaySpine("jumpre2", false);
      static_cast<PlayerPhysics2D&>(Motion()).ClearPlayerMove();
      m_PreTime = 0;
      break;
    case State::Jumping2:
      PlaySpine("jumping2", false);
      break;
    case State::Jumploop:
    case State::Jumploop2:
      PlaySpine("jumploop", true);
      break;
    case State::Jumped:
      PlaySpine("jumped", false);
      break;
  }
}

void ActionStatePlayerJump::Excute() {
  auto& motion = static_cast<PlayerPhysics2D&>(Motion());
  if (m_bReadyDown) {
    // With frames of 0.03 seconds three leave 0.01 and the check goes on; the fourth makes it
    // -0.02, and she stands again.
    m_ReadyTime -= Elapsed();
    if (!motion._IsGrounded) {
      m_bReadyDown = false;
      ChangeState(State::Jumploop);
    } else if (m_ReadyTime < 0) {
      m_bReadyDown = false;
      // CheckCanBreak answers for stand with this flag, so it is raised before the change is asked
      // for; End lowers it.
      m_bBackToStand = true;
      if (m_bChangeByStand) Other<ActionStateStand>(EActionState::stand).m_bInSit = true;
      _stateSystem.ChangeState(EActionState::stand);
      return;
    }
  } else if (m_Character()._behaviorData.MoveSpeed > 0) {
    // steering in the air
    if (m_Character().FaceRight() != m_Character()._behaviorData.FaceRight) {
      ChangeFace();
      motion.ClearPlayerMove();
    }
    motion.PlayerMove(m_Character().FaceRight());
  } else if (m_FliesOn) {
    motion.PlayerMove(m_Character().FaceRight());
  } else {
    motion.SlowDown(m_Character().FaceRight());
  }

  // The clock is in the last operand, so it runs only while a take-off is still on the ground.
  // Three frames of 0.04 seconds make 0.12, and the jump ends.
  if ((m_CurState == State::Jumpre || m_CurState == State::Jumpre2) && motion._IsGrounded &&
      (m_PreTime += Elapsed()) > TakeOffTime)
    Landed();
  // she landed while something else was told of it
  if ((m_CurState == State::Jumploop || m_CurState == State::Jumploop2) && motion._IsGrounded && !m_bReadyDown)
    TouchedGround();
}

// Ends the jump without a landing clip: she never left the ground, or was back on it before the
// rising clip was over.
void ActionStatePlayerJump::Landed() {
  ResetJump();
  SetFinished(true);
}

void ActionStatePlayerJump::OnAnimationEnd() {
  const bool grounded = Motion()._IsGrounded;
  switch (m_CurState) {
    case State::Jumpre:
      return ChangeState(State::Jumping);
    case State::Jumpre2:
      return ChangeState(State::Jumping2);
    case State::Jumping:
      return grounded ? Landed() : ChangeState(State::Jumploop);
    case State::Jumping2:
      return grounded ? Landed() : ChangeState(State::Jumploop2);
    case State::Jumped:
      SetFinished(true);
      m_CurState = State::None;
      break;
    default:
      break;
  }
}

// Standing gets through only after the ground check has found the ground still there, and a
// direction never ends the flight.
bool ActionStatePlayerJump::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::stand:
      return m_bBackToStand;
    case EActionState::playerBlock:
      return m_bCanChangeBlock;
    case EActionState::playerMove:
    case EActionState::defence:
    case EActionState::roll:
      return false;
    default:
      return true;
  }
}
