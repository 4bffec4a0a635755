#include "game/actors/states/climbing/ActionStateSwing.h"

#include <glm/geometric.hpp>

#include "game/actors/Character.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"

namespace {
constexpr float DrawSpeed = 15;     // from where she reaches for the ring to below it
constexpr float ArmsLength = 0.6f;  // from there she holds it
constexpr float GraspTime = 0.05f;  // for which a press may still mean the way there
constexpr float LongestWay = 0.5f;  // something keeps her from the ring, and she lets go
}

void ActionStateSwing::Begin() {
  ActionStateBase::Begin();
  auto& motion = static_cast<PlayerPhysics2D&>(Motion());
  motion.StopMove();  // or the end of a roll's way would give her her weight back
  motion.Duration(true);
  m_Place.reset();
  m_HeldFor = 0;
  Grasp();
  Other<ActionStatePlayerJump>(EActionState::playerJump).ResetJump();
}

/// She flies there, arms up, and closes her hands when she comes to it.
void ActionStateSwing::DrawTo(Vector2 place) {
  m_Place = place;
  if (glm::distance(place, Vector2(m_Character().Postion())) < ArmsLength) return;
  m_CurState = State::Reach;
  PlaySpine("jumploop", true);
}

void ActionStateSwing::Grasp() {
  m_CurState = State::Begin;
  PlaySpine("ringGrasp", false);
}

bool ActionStateSwing::IsGrasping() const { return m_HeldFor < GraspTime; }

void ActionStateSwing::Excute() {
  m_HeldFor += Elapsed();
  if (!m_Place) return;
  if (m_HeldFor > LongestWay) return ExitSwing();
  const Vector2 way = *m_Place - Vector2(m_Character().Postion());
  const float step = DrawSpeed * Elapsed(), length = glm::length(way);
  Motion().MovePosition(*m_Place - (length > step ? way * (1 - step / length) : Vector2(0, 0)));
  if (m_CurState == State::Reach && length - step < ArmsLength) Grasp();
  if (length <= step) m_Place.reset();
}

void ActionStateSwing::End() {
  ActionStateBase::End();
  if (m_CurState == State::ChangeFace) m_Character().SetActorFace(!m_Character().FaceRight());  // she leaps that way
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
  if (isRight == m_Character().FaceRight() || m_CurState == State::ChangeFace || m_CurState == State::Reach) return;
  m_CurState = State::ChangeFace;
  PlaySpine("ringTurn", false);
}

bool ActionStateSwing::CheckCanBreak(EActionState next) {
  return next == EActionState::playerJump || next == EActionState::dead || next == EActionState::hurt;
}
