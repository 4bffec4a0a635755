#pragma once
#include "engine/scene/Object.h"

/// For a sign in the world: the upper edge of the picture, or her panel there, pushes it down. It never leaves what it
/// points at; speech hangs above it.
class StaysInView : public Component {
 public:
  /// Where a sign can be read that stands where it belongs.
  static Vector3 PlaceFor(const Object& sign);

  void OnStart() override { m_Home = Self().LocalPosition(); }
  void OnLate() override;

 private:
  Vector3 m_Home{0, 0, 0};
};
