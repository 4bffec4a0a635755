/*
 * Rolls a monster in three parts: a clip to start, a loop that moves it for a set time, a clip to
 * end. The first and last give way when their clip ends, the loop when Excute has counted
 * m_MaxTime. SetTime has to come before the state is entered, since Begin reads m_isHurt.
 */
#include "game/actors/states/air/ActionStateRoll.h"

#include "game/actors/Character.h"
#include "game/monsters/AIController.h"

namespace {
constexpr float RollSpeed = 6;
}

void ActionStateRoll::Begin() {
  ActionStateBase::Begin();
  ClearAttackBullets();
  ChangeFace();
  m_Character().EnterInvincible();
  m_Character().CanBePush = false;
  m_Character().PushByCollider(false);
  ChangeState(m_isHurt ? State::Step_1_1 : State::Step_1_2);
}

void ActionStateRoll::ChangeState(State state) {
  m_CurState = state;
  switch (state) {
    case State::Step_1_1:
    case State::Step_1_2:
      StopMove();
      PlaySpine(ESpineAni::Roll, false, "_1");
      break;
    case State::Step_2:
      PlaySpine(ESpineAni::Roll, true, "_2");
      m_Time = 0;
      m_MoveSpeed = RollSpeed;
      break;
    case State::Step_3:
      PlaySpine(ESpineAni::Roll, false, "_3");
      StopMove();
      break;
  }
}

void ActionStateRoll::Excute() {
  if (m_CurState != State::Step_2) return;
  ActiveMove();
  if ((m_Time += Elapsed()) >= m_MaxTime) ChangeState(State::Step_3);
}

void ActionStateRoll::OnAnimationEnd() {
  if (m_CurState == State::Step_3) {
    StopMove();
    SetFinished(true);
  } else if (m_CurState != State::Step_2) {
    // The looping Step_2 is left out above, or each round of its clip would start it anew and set
    // its clock to zero.
    ChangeState(State::Step_2);
  }
}

void ActionStateRoll::End() {
  ActionStateBase::End();
  m_Character().QuitInvincible();
  // Begin turned pushing off for everybody; only those who may push others get it back.
  if (m_Character().ActorParm()._canPushOther) m_Character().PushByCollider(true);
  if (m_Character().AI()) m_Character().AI()->resumeAI();
}

void ActionStateRoll::SetTime(float time, bool isHurt) {
  m_MaxTime = time;
  m_isHurt = isHurt;
}

bool ActionStateRoll::CheckCanBreak(EActionState next) {
  return next == EActionState::dead || next == EActionState::hurt || next == EActionState::stun;
}
