/*
 * Adds player control by speeding up and slowing down over time, hovering, falling slowly and
 * jumping to a given height.
 */
#include "game/actors/motion/PlayerPhysics2D.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(PlayerPhysics2D);

void PlayerPhysics2D::StopMove() {
  ActionPhysics2DEX::StopMove();
  ClearPlayerMove();
}

void PlayerPhysics2D::ClearPlayerMove() {
  m_CurTime = m_SlowTime = 0;
  Move(0);
}

void PlayerPhysics2D::PlayerMove(bool right) {
  if (bSynchronous) Synchronous();
  m_CurTime = std::clamp(m_CurTime + Time::Delta(), 0.0f, m_AccTime);
  // Both times keep the same fraction, so SlowDown takes over where the acceleration got to, and
  // the reverse.
  m_SlowTime = m_SlowDownTime * m_CurTime / m_AccTime;
  m_CurSpeed = std::sqrt(m_Acceleration * m_CurTime);
  Move(right ? m_CurSpeed : -m_CurSpeed);
  // The clamp returns the bound itself, so the exact comparison holds.
  if (m_CurTime == m_AccTime) AccFinish();
}

void PlayerPhysics2D::SlowDown(bool right) {
  if (bSynchronous) Synchronous();
  m_SlowTime = std::clamp(m_SlowTime - Time::Delta(), 0.0f, m_SlowDownTime);
  m_CurTime = m_AccTime * m_SlowTime / m_SlowDownTime;
  m_CurSpeed = m_SlowAcc * m_SlowTime;
  Move(right ? m_CurSpeed : -m_CurSpeed);
  if (m_CurTime == 0) StopFinish();
}

void PlayerPhysics2D::Duration(bool val) {
  if (!val) return EnableGravity(true);
  // A running rise would set its own jump speed again in the next fixed step.
  m_bPickOning = false;
  EnableGravity(false);
  Jump(0);
}

void PlayerPhysics2D::SlowlyFall(float speed, bool val) {
  if (val) Jump(-speed);
  EnableGravity(!val);
}

void PlayerPhysics2D::JumpTo(float height) { Jump(std::sqrt(-2 * Physics::Gravity().y * m_GravityScale * height)); }
