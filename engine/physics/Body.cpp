/*
 * Keeps the settings of a body and passes them on to its Box2D body while there is a frame.
 * Without one they wait in the fields, the velocity in m_Velocity. Simulation does the actual
 * adding, removing and retyping.
 */
#include "engine/physics/Body.h"

#include "engine/base/Log.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Classes.h"

COMPONENT(Body);

Body::Body() = default;
Body::~Body() = default;

std::string Body::Flaw() const { return Self().TryGet<Body>() == this ? "" : "an object has one body at the most"; }

void Body::OnEnable() {
  if (const std::string flaw = Flaw(); !flaw.empty()) return Log::Error("{}: {}", Name(), flaw);
  Simulation::Get().Add(*this);
}

void Body::OnDisable() {
  // A second body on an object was refused in OnEnable and has no frame to remove.
  if (m_Frame) Simulation::Get().Remove(*this);
}

void Body::SetType(BodyType type) {
  if (m_Type == type) return;
  m_Type = type;
  if (m_Frame) Simulation::Get().Retype(*this);
}

Vector2 Body::Velocity() const { return m_Frame ? FromBox(m_Frame->body->GetLinearVelocity()) : m_Velocity; }

void Body::SetVelocity(Vector2 velocity) {
  if (!IsSound(*this, m_Warned, {velocity.x, velocity.y})) return;
  if (m_Frame)
    m_Frame->body->SetLinearVelocity(ToBox(velocity));
  else
    m_Velocity = velocity;
}

void Body::SetGravityScale(float scale) {
  if (!IsSound(*this, m_Warned, {scale})) return;
  m_GravityScale = scale;
  if (m_Frame) m_Frame->body->SetGravityScale(scale);
}

void Body::FreezeRotation(bool freeze) {
  m_FreezeRotation = freeze;
  if (m_Frame) m_Frame->body->SetFixedRotation(freeze);
}

void Body::FreezePosition(bool x, bool y) {
  // Only noted here; unlike the rotation, nothing is passed to the Box2D body.
  m_FreezeX = x;
  m_FreezeY = y;
}

void Body::MovePosition(Vector2 position) {
  // Nothing moves yet, and a later call replaces the goal.
  if (IsSound(*this, m_Warned, {position.x, position.y})) m_Goal = position;
}
