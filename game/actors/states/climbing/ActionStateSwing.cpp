#include "game/actors/states/climbing/ActionStateSwing.h"

#include <glm/geometric.hpp>

#include "game/actors/Character.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

namespace {
constexpr float DrawSpeed = 20;    // from where she got hold of the ring to below it
constexpr float GraspTime = 0.2f;  // for which a press may still mean the way there
}

void ActionStateSwing::Begin() {
  ActionStateBase::Begin();
  auto& motion = static_cast<PlayerPhysics2D&>(Motion());
  motion.StopMove();  // or the end of a roll's way would give her her weight back
  motion.Duration(true);
  m_Place.reset();
  m_HeldFor = 0;
  m_CurState = State::Begin;
  PlaySpine("ringGrasp", false);
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
}

bool ActionStateSwing::IsGrasping() const { return m_HeldFor < GraspTime; }

void ActionStateSwing::Excute() {
  m_HeldFor += Elapsed();
  if (!m_Place) return;
  const Vector2 way = *m_Place - Vector2(m_Character().Postion());
  const float step = DrawSpeed * Elapsed(), length = glm::length(way);
  Motion().MovePosition(*m_Place - (length > step ? way * (1 - step / length) : Vector2(0, 0)));
  if (length <= step) m_Place.reset();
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
