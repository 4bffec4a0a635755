/*
 * Runs the heroine's walk and run as a small machine inside one state: Expedite gathers speed,
 * Uniform keeps it, Turn brings her round, Stop and QuickStop let her run out. Moving and QuitMove
 * steer it, and the ends of clips and the physics events AccFinish and StopFinish carry it on. On
 * each frame Excute pushes or brakes according to the current stage. Once the speed is gone
 * SlowDown calls End, unless a slide clip still has to finish.
 */
#include "game/actors/states/moving/ActionStatePlayerMove.h"

#include "game/actors/Character.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

PlayerPhysics2D& ActionStatePlayerMove::Physics() const { return static_cast<PlayerPhysics2D&>(Motion()); }

void ActionStatePlayerMove::Begin() {
  ActionStateBase::Begin();
  m_bQuickStop = m_bIsSlowDown = false;
  Motion().CanMoveJumpDown = true;
  // End left the stage at None, so after it this picks Expedite or Turn afresh.
  Moving(m_bIsRun);
  m_Character()._behaviorData.isRun = true;
  if (m_CurRunState == State::Turn) ChangeFace();
}

void ActionStatePlayerMove::End() {
  ActionStateBase::End();
  m_CurRunState = State::None;
  Physics().AccFinish.Clear();
  // A handler left behind would let a later halt call End on a state that is no longer running.
  Physics().StopFinish.Clear();
  Motion().CanMoveJumpDown = false;
  Motion().Move(0);  // or she would slide on while she drinks or is stunned
}

void ActionStatePlayerMove::Excute() {
  if (!Motion()._IsGrounded) {
    _stateSystem.ChangeState(EActionState::playerJump);
    return _stateSystem.GetState<ActionStatePlayerJump>(EActionState::playerJump)->Fall();
  }
  const bool right = m_Character().FaceRight();
  const auto runs = [this] { return m_CurRunState == State::Expedite || m_CurRunState == State::Uniform; };
  if (runs() && m_Character()._behaviorData.MoveSpeed == 0) QuitMove();  // as after a turn that came too late
  // Asked anew, because QuitMove may just have changed the stage; then she brakes on this same
  // frame.
  if (runs())
    Physics().PlayerMove(right);
  else if (m_CurRunState != State::None)
    Physics().SlowDown(right);
}

void ActionStatePlayerMove::Moving(bool isRun) {
  m_bIsRun = isRun;
  // Repeated calls while she is under way must not start the clip again. Out of Stop or QuickStop
  // she does set off anew.
  if (m_CurRunState == State::Expedite || m_CurRunState == State::Uniform || m_CurRunState == State::Turn) return;
  // True if she faces the wanted way already. Facing right with left wanted gives false, and so
  // Turn.
  const bool turned = m_Character().FaceRight() == m_Character()._behaviorData.FaceRight;
  ChangeRunState(turned ? State::Expedite : State::Turn);
}

void ActionStatePlayerMove::QuitMove() {
  if (m_CurRunState == State::Expedite || m_CurRunState == State::Uniform)
    ChangeRunState(m_bQuickStop ? State::QuickStop : State::Stop);
  else if (m_CurRunState == State::Turn)
    ChangeRunState(State::Turn);
}

void ActionStatePlayerMove::ChangeRunState(State state) {
  switch (state) {
    case State::None:
      return;
    case State::Expedite:
      if (m_bIsRun)
        PlaySpine("idle2run", false);
      else
        PlaySpine(ESpineAni::Walk, true);
      Physics().AccFinish.Set(this, &ActionStatePlayerMove::EndAcceleration);
      Physics().StopFinish.Set(this, &ActionStatePlayerMove::SlowDown);
      break;
    case State::Uniform:
      PlaySpine(m_bIsRun ? "run" : "walk", true);
      break;
    case State::Turn:
      PlaySpine("turn", false);
      StopMove();
      Physics().StopFinish.Set(this, &ActionStatePlayerMove::SlowDown);
      break;
    case State::Stop:
      PlaySpine("idle", true);
      break;
    case State::QuickStop:
      // Used up by this slide; the clip's event has to come again before the next one.
      m_bQuickStop = false;
      PlaySpine("stop", false);
      break;
  }
  // None has returned above without changing anything; the way back to None is End.
  m_CurRunState = state;
}

void ActionStatePlayerMove::OnAnimationEnd() {
  if (m_CurRunState == State::QuickStop) {
    // Clip and speed both have to be over, and the later of the two ends the move. If the clip is
    // first, she stands in Stop until SlowDown comes.
    if (m_bIsSlowDown)
      End();
    else
      ChangeRunState(State::Stop);
  } else if (m_CurRunState == State::Turn) {
    ChangeFace();
    ChangeRunState(State::Expedite);
  } else if (m_CurRunState == State::Expedite) {
    // The walk clip loops, so here the end of its first round is what leads to Uniform.
    ChangeRunState(State::Uniform);
  }
}

void ActionStatePlayerMove::AniEventPoint(const std::string& point) {
  ActionStateBase::AniEventPoint(point);
  if (point == "idle2runEvent") m_bQuickStop = true;
}

void ActionStatePlayerMove::EndAcceleration() { Physics().AccFinish.Clear(); }

void ActionStatePlayerMove::SlowDown() {
  Physics().StopFinish.Clear();
  if (m_CurRunState == State::QuickStop)
    m_bIsSlowDown = true;
  else
    End();
}
