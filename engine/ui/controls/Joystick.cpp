/*
 * Turns one finger's place into a push of at most length 1, a knob position and events.
 * OnPointerDown takes the finger, OnDrag does the work, and Release or OnDisable centres the
 * stick. The finger is remembered while the stick is off, so OnEnable can go on with it.
 */
#include "engine/ui/controls/Joystick.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"

COMPONENT(Joystick);

namespace {

constexpr float Straight = 0.985f;  // the cosine of 10 degrees
constexpr float Middle = 0.2f;      // of the way out; a thumb that rests there pushes nothing

}

void Joystick::OnPointerDown(const Pointer& pointer) {
  if (m_Held || !m_Base || !m_Knob) return;
  m_Held = true;
  m_Finger = pointer;
  if (m_Floating) m_Base->SetPosition(Vector3(pointer.pressedAt, 0));
  OnDrag(pointer);
}

void Joystick::OnDrag(const Pointer& pointer) {
  if (!m_Held || pointer.number != m_Finger.number || !m_Base || !m_Knob) return;
  m_Finger = pointer;
  if (!IsOn()) return;
  const Bounds base = m_Base->LocalBounds();
  const float radius = std::max(base.Size().x / 2, 1.0f);
  Vector2 push = (Vector2(m_Base->ToLocal(Vector3(pointer.position, 0))) - base.Center()) / radius;
  const float length = glm::length(push);
  // With a radius of 50, a finger 100 to the right gives 2, cut to 1, and the knob stops at 50.
  if (length > 1) push /= length;
  m_Knob->SetLocalPosition(Vector3(base.Center() + push * radius, 0));
  if (length < Middle) push = {0, 0};
  if (push == m_Push) return;
  m_Push = push;

  Event<>* direction = nullptr;
  const std::pair<Vector2, Event<>*> ways[] = {
      {{0, 1}, &m_Up}, {{0, -1}, &m_Down}, {{-1, 0}, &m_Left}, {{1, 0}, &m_Right}};
  // A push of (0.1, 0.9) has a cosine of 0.99 and counts as up; (0.3, 0.8) has 0.94 and counts as
  // none. Without a push, 0 > 0 fails for all four.
  for (const auto& [way, event] : ways)
    if (glm::dot(push, way) > Straight * glm::length(push)) direction = event;
  if (std::exchange(m_Direction, direction) != direction && direction) (*direction)();
  if (IsOn()) m_Moved(push);  // unless that has switched it off, and so let go of it
}

void Joystick::OnPointerUp(const Pointer& pointer) {
  if (pointer.number == m_Finger.number) Release();
}

void Joystick::Release() {
  if (std::exchange(m_Held, false) && IsOn()) Centre();  // switched off, it has let go already
}

void Joystick::OnDisable() {
  if (m_Held) Centre();
}

void Joystick::OnEnable() {
  if (m_Held) OnDrag(m_Finger);
}

void Joystick::Centre() {
  // Clearing both makes the same push or direction count as new the next time.
  m_Push = {0, 0};
  m_Direction = nullptr;
  if (m_Base && m_Knob) m_Knob->SetLocalPosition(Vector3(m_Base->LocalBounds().Center(), 0));
  m_Released();
}
