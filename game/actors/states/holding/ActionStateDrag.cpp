/*
 * Moves an actor along with a box, at DragSpeed in the direction DragingDir has set, until
 * DragStop. Begin notes the distance to the box, and Excute measures against it so that a pull
 * doesn't leave the box behind.
 */
#include "game/actors/states/holding/ActionStateDrag.h"

#include "game/actors/heroine/Player.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

namespace {
constexpr float DragSpeed = 1.5f;
constexpr float Slack = 0.15f;  // how far her arms give
}

void ActionStateDrag::Begin() {
  ActionStateBase::Begin();
  StopMove();
  StopJump();
  DragStop();
  m_Grip = DistanceToBox();
}

float ActionStateDrag::DistanceToBox() const {
  const Actor* box = m_Character().InReach(EInteractState::InBox);
  // Without a box the distance is 0, which is never beyond the grip, so a pull isn't held up.
  return box ? std::abs(box->Postion().x - m_Character().Postion().x) : 0;
}

void ActionStateDrag::Play(const char* clip) {
  PlaySpine((dynamic_cast<Player*>(&m_Character()) ? "" : "W1_") + std::string(clip), true);
}

void ActionStateDrag::DragingDir(bool isRight) {
  const int direction = isRight ? 1 : -1;
  // The same direction again must not start the looping clip anew.
  if (m_Direction == direction) return;
  m_Direction = direction;
  Play(m_Character().FaceRight() == isRight ? "push" : "pull");
}

void ActionStateDrag::DragStop() {
  m_Direction = 0;
  Play("pushIdle");
}

void ActionStateDrag::Excute() {
  // Facing right with direction -1 is a pull. Gripped at 0.8, she waits while the box is more than
  // 0.95 away.
  const bool pulls = (m_Direction > 0) != m_Character().FaceRight();
  if (m_Direction == 0 || (pulls && DistanceToBox() > m_Grip + Slack))  // the box is slower than she is
    StopMove();
  else
    Motion().Move(DragSpeed * float(m_Direction));
}

void ActionStateDrag::End() {
  ActionStateBase::End();
  StopMove();
  StopJump();
}
