#include "game/actors/states/climbing/ActionStateSwing.h"

#include "game/actors/Character.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

void ActionStateSwing::Begin() {
  ActionStateBase::Begin();
  auto& motion = static_cast<PlayerPhysics2D&>(Motion());
  motion.Duration(true);
  motion.ClearPlayerMove();
  m_CurState = State::Begin;
  PlaySpine("ringGrasp", false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
}

void ActionStateSwing::End() {
  ActionStateBase::End();
  static_cast<PlayerPhysics2D&>(Motion()).Duration(false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
}

void ActionStateSwing::OnAnimationEnd() {
  if (m_CurState == State::Swing) return;
  if (m_CurState == State::ChangeFace) m_Character().SetActorFace(!m_Character().FaceRight());
  m_CurState = State::Swing;
  PlaySpine("ringHang", true);
}

void ActionStateSwing::ChangeDir(bool isRight) {
  if (isRight == m_Character().FaceRight() || m_CurState == State::ChangeFace) return;
  m_CurState = State::ChangeFace;
  PlaySpine("ringTurn", false);
}

bool ActionStateSwing::CheckCanBreak(EActionState next) {
  return next == EActionState::playerJump || next == EActionState::dead || next == EActionState::hurt;
}
