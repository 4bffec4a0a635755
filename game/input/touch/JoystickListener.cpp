/*
 * Boils an analog stick down to one held action at a time. Direction events and pushes alike end
 * in SwitchTo, which compares the new way with m_Way, sends CheckKeyboardInput the release of the
 * old action and then the press of the new one, and lights the child that belongs to it. Init has
 * to run before DoUpdate, since it finds the stick and the base.
 */
#include "game/input/touch/JoystickListener.h"

#include <glm/trigonometric.hpp>

#include "engine/scene/Classes.h"
#include "game/input/CheckKeyboardInput.h"

COMPONENT(JoystickListener);

namespace {

constexpr float RightUpTo = 80, LeftFrom = 100;  // degrees from the right, up and down alike

using Action = InputMapData::EEventFunctionType;
constexpr std::pair<const char*, Action> Lights[] = {{"up/Light", Action::Up},
                                                     {"down/Light", Action::Down},
                                                     {"left/Light", Action::Left},
                                                     {"right/Light", Action::Right}};

}

void JoystickListener::Init() {
  joystick = &Self().Get<Joystick>();
  joystick->m_Up.Add(this, &JoystickListener::OnUp);
  joystick->m_Down.Add(this, &JoystickListener::OnDown);
  joystick->m_Left.Add(this, &JoystickListener::OnLeft);
  joystick->m_Right.Add(this, &JoystickListener::OnRight);
  joystick->m_Moved.Add(this, &JoystickListener::OnMove);
  joystick->m_Released.Add(this, &JoystickListener::OnMoveEnd);
  background = &Self().Child("Background");
  OnEnable();
}

void JoystickListener::OnEnable() {
  // Before Init has found the base there is nothing to hide; Init calls this again once it has.
  if (!background) return;
  background->SetActive(false);
  ShowLights();
}

void JoystickListener::DoUpdate() { background->SetActive(joystick->Visible()); }

void JoystickListener::OnMove(Vector2 push) {
  // A centred stick would give an angle of 0 and so count as right.
  if (push == Vector2(0)) return OnMoveEnd();
  const float angle = glm::degrees(std::atan2(push.y, push.x));
  // A push of (1, 1) is 45 degrees and goes right, (0.1, 1) is about 84 and goes up, (-1, -1) is
  // -135 and goes left.
  if (angle >= -RightUpTo && angle < RightUpTo)
    OnRight();
  else if (angle >= LeftFrom || angle < -LeftFrom)
    OnLeft();
  else
    angle > 0 ? OnUp() : OnDown();
}

/// It goes down once however the thumb trembles: each press is a letter of a combo.
void JoystickListener::SwitchTo(Action way) {
  const Action held = std::exchange(m_Way, way);
  if (held == way) return;
  ShowLights();
  if (held != Action::Max) CheckKeyboardInput::Instance().MobileKeyUpTrigger(held);
  // If the release above has led back here and changed m_Way, this press is out of date and isn't
  // sent.
  if (way != Action::Max && way == m_Way) CheckKeyboardInput::Instance().MobileKeyDownTrigger(way);
}

void JoystickListener::ShowLights() const {
  for (const auto& [path, way] : Lights) background->Child(path).SetActive(way == m_Way);
}
