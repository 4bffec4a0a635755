#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

enum class Key : int;  // engine/input/Keys.h
union SDL_Event;

/// One thing that a finger or the mouse did in this frame. Places are pixels of the window, from its lower left corner.
struct PointerEvent {
  enum class Kind { Down, Move, Up, Wheel };
  Kind kind;
  int pointer;  // each finger has its own number; the mouse is 0
  Vector2 position;
  Vector2 wheel{0, 0};  // up and right are positive
};

/// What the player does, collected at the start of each frame. Gamepads: engine/input/Pads.h
class Input {
 public:
  static bool Held(Key key);
  /// In this frame. A tap inside one frame gives both; a key that is released and pressed again goes down in the next.
  static bool WentDown(Key key);
  static bool WentUp(Key key);
  /// Any key, control of a pad, finger or button of the mouse.
  static bool AnyWentDown();

  /// What the player's own keyboard has on a key that writes a character. Empty where that is the key's name, and for
  /// all others.
  static std::string Label(Key key);
  /// The one that writes on the player's keyboard what this one writes on an American one.
  static Key KeyOfSign(Key sign);
  /// Another number each time when the player's keyboard gets other labels.
  static int Layout();

  static const std::vector<PointerEvent>& Pointers();

  /// What was written in this frame. The player's writing system is at work only while typing is on; it may keep keys
  /// for itself.
  static const std::string& Typed();
  static void SetTyping(bool on);
  /// Keys are letters now, and not commands.
  static bool Typing();

  /// Plays a key, a pointer or a text as if the player had; it is heard in the next frame.
  static void Press(Key key);
  static void Release(Key key);
  static void Point(const PointerEvent& event);
  static void Type(std::string_view text);

 private:
  friend class InputSystem;
  static void Reset();
  static void NextFrame();
  static void Hear(const SDL_Event& event);
  static void CallKeys();
};
