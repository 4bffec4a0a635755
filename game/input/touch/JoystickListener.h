#pragma once
#include "engine/ui/controls/Joystick.h"
#include "game/input/InputMapData.h"

/// Turns the stick beside it into one held direction. Up and down are narrow, so that a thumb which means to run does.
class JoystickListener : public Component {
  using Action = InputMapData::EEventFunctionType;

 public:
  void Init();
  /// The base shows while the stick does.
  void DoUpdate();
  void OnMoveEnd() { SwitchTo(Action::Max); }

  void OnEnable() override;

 private:
  void OnUp() { SwitchTo(Action::Up); }
  void OnDown() { SwitchTo(Action::Down); }
  void OnLeft() { SwitchTo(Action::Left); }
  void OnRight() { SwitchTo(Action::Right); }
  void OnMove(Vector2 push);
  void SwitchTo(Action way);
  void ShowLights() const;

  Ref<Joystick> joystick;
  Ref<Object> background;
  Action m_Way = Action::Max;  // none
};
