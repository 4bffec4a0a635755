#pragma once
#include "engine/base/Math.h"

/// For a window that is narrower than its picture may be. The picture is drawn beside it, and shown in its middle with
/// nothing above and below.
class Letterbox {
 public:
  /// The framebuffer for a picture of this size.
  unsigned Frame(Vector2 picture, int context);
  void Show(Vector2 window) const;

 private:
  Vector2 m_Size{0, 0};
  int m_Context = 0;
  unsigned m_Frame = 0, m_Pixels = 0;
};
