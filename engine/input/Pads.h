#pragma once
#include <string>
#include <vector>

#include "engine/base/Enum.h"

union SDL_Event;

/// The buttons, sticks and triggers of a gamepad.
enum class PadControl {
  None,
  Action1,  // the four actions lie south, east, west and north
  Action2,
  Action3,
  Action4,
  LeftBumper,
  RightBumper,
  LeftTrigger,
  RightTrigger,
  DPadUp,
  DPadDown,
  DPadLeft,
  DPadRight,
  LeftStickX,  // −1 to 1; right and up are positive
  LeftStickY,
  RightStickX,
  RightStickY,
  LeftStickUp,  // 0 to 1
  LeftStickDown,
  LeftStickLeft,
  LeftStickRight,
  RightStickUp,
  RightStickDown,
  RightStickLeft,
  RightStickRight,
  LeftStickButton,
  RightStickButton,
  Select,  // left of the middle; whatever is written on it
  Start,   // right of it
  System,
  Share,
  TouchPadButton,
  // Names that some pads have for their middle buttons. Here those are always Select and Start.
  Back,
  Menu,
  View,
  // Pads of the make BETOP report these and nothing else.
  Button0,
  Button1,
  Button2,
  Button3,
  Button4,
  Button5,
  Button6,
  Button7,
  Button8,
  Button9,
  Analog0,
  Analog1,
  Analog2,
  Analog5,  // the directional pad, right and up positive
  Analog6
};
ENUM_NAMES(PadControl, None, Action1, Action2, Action3, Action4, LeftBumper, RightBumper, LeftTrigger, RightTrigger,
           DPadUp, DPadDown, DPadLeft, DPadRight, LeftStickX, LeftStickY, RightStickX, RightStickY, LeftStickUp,
           LeftStickDown, LeftStickLeft, LeftStickRight, RightStickUp, RightStickDown, RightStickLeft, RightStickRight,
           LeftStickButton, RightStickButton, Select, Start, System, Share, TouchPadButton, Back, Menu, View, Button0,
           Button1, Button2, Button3, Button4, Button5, Button6, Button7, Button8, Button9, Analog0, Analog1, Analog2,
           Analog5, Analog6)

/// Gamepads. The one that was used last speaks for all.
class Pads {
 public:
  /// Of all that are connected.
  static const std::vector<std::string>& Names();

  /// A trigger or a stick counts as pressed from 0.3 on, and until it is back at 0.25.
  static bool Held(PadControl control);
  /// In this frame.
  static bool WentDown(PadControl control);
  static bool WentUp(PadControl control);
  static bool AnyWentDown();
  static float Value(PadControl control);

  /// Plays a control as if the player had; it is heard in the next frame.
  static void Set(PadControl control, float value);
  /// Pretends that pads of these names are connected, besides the real ones.
  static void Connect(std::vector<std::string> names);

 private:
  friend class InputSystem;
  static void Reset();
  static void NextFrame();
  static void Hear(const SDL_Event& event);
};
