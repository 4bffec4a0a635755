#pragma once
#include "engine/base/Math.h"

/// Without a window the game runs as on a screen of this size (Window::Size), in pixels.
struct ImaginedScreen {
  static constexpr Vector2 Usual{1920, 1080};
  static inline Vector2 s_Size = Usual;
};
