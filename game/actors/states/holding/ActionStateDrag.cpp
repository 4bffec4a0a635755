#include "game/actors/states/holding/ActionStateDrag.h"

#include "game/actors/Player.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

namespace {
constexpr float DragSpeed = 1.5f;
}

void ActionStateDrag::Begin() {
  ActionStateBase::Begin();
  StopMove();
  StopJump();
  DragStop();
}

void ActionStateDrag::Play(const char* clip) {
  PlaySpine((dynamic_cast<Player*>(&m_Character()) ? "" : "W1_") + std::string(clip), true);
}

void ActionStateDrag::DragingDir(bool isRight) {
  const int direction = isRight ? 1 : -1;
  if (m_Direction == direction) return;
  m_Direction = direction;
  Play(m_Character().FaceRight() == isRight ? "push" : "pull");
}

void ActionStateDrag::DragStop() {
  m_Direction = 0;
  Play("pushIdle");
}

void ActionStateDrag::Excute() {
  if (m_Direction == 0)
    StopMove();
  else
    Motion().Move(DragSpeed * float(m_Direction));
}

void ActionStateDrag::End() {
  ActionStateBase::End();
  StopMove();
  StopJump();
}
