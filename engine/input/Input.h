#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

enum class Key : int;  // engine/input/Keys.h

/// One thing that a finger or the mouse did in this frame. Places are pixels of the window, from its lower left corner.
struct PointerEvent {
  enum class Kind { Down, Move, Up, Wheel };
  Kind kind;
  int pointer;  // each finger has its own number; the mouse is 0
  Vector2 position;
  Vector2 wheel{0, 0};
};

/// What the player does, collected at the start of each frame.
class Input {
 public:
  static bool Held(Key key);
  /// In this frame. A tap inside one frame gives both.
  static bool WentDown(Key key);
  static bool WentUp(Key key);
  static bool AnyWentDown();

  static const std::vector<PointerEvent>& Pointers();

  /// Plays a key or a pointer as if the player had; it is heard in the next frame.
  static void Press(Key key);
  static void Release(Key key);
  static void Point(const PointerEvent& event);
};
