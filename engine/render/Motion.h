#pragma once
#include "engine/base/Math.h"

class Object;

/// Bodies move in fixed steps, pictures come in between. So what a body carries is drawn where it was on the way from
/// its last place but one to its last, while all code sees the last one only.
class Motion {
 public:
  /// After each fixed step: forget the one before, then say what this one has moved, and by how much.
  static void Forget();
  static void Add(const Object& carrier, Vector2 by, float degrees);

  static Matrix DrawnPlace(const Object& object);
};
