#pragma once
#include "engine/input/Keys.h"
#include "engine/ui/controls/Joystick.h"

/// Turns the stick beside it into one held key of W, A, S and D. Up and down are narrow, so that a thumb which means
/// to run does.
class JoystickListener : public Component {
 public:
  void Init();
  /// The base shows while the stick does.
  void DoUpdate();
  void OnMoveEnd() { SwitchTo(Key::None); }

  void OnEnable() override;

 private:
  void OnUp() { SwitchTo(Key::W); }
  void OnDown() { SwitchTo(Key::S); }
  void OnLeft() { SwitchTo(Key::A); }
  void OnRight() { SwitchTo(Key::D); }
  void OnMove(Vector2 push);
  void SwitchTo(Key key);
  void ShowLights() const;

  Ref<Joystick> joystick;
  Ref<Object> background;
  Key mKeyCode = Key::None;
};
