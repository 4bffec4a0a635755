#pragma once
#include <string>

#include "engine/base/Math.h"

/// The game's window with its drawing context. An engine without one runs the same and draws nothing.
class Window {
 public:
  struct Options {
    std::string title;
    Vector2 size{1280, 720};
    bool offscreen = false;  // a drawing context without a display
  };
  /// False, with one line in the log, when there is neither a display nor a context without one.
  static bool Open(const Options& options);
  static void Close();
  static bool IsOpen();

  /// In pixels, as they are drawn.
  static Vector2 Size();
  static void SetSize(Vector2 size);
  static void SetFullScreen(bool on);
  static bool HasFocus();

  /// Shows what was drawn.
  static void Show();
};
