#pragma once
#include <optional>

#include "engine/navigation/Navigation.h"

class Character;

/// How monsters get about in the place that stands. A collider on the layer "PathFinder_obstructor" keeps them out of
/// its bounds: deep water, thorns.
struct Ways {
  /// Learns the ground of a place that has just been put together.
  static void Survey();
  static void FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way);
  /// From where one can come to the heroine, over ground that carries him: from beyond the picture, and rather on this
  /// side, or else from above. None while she is in the air.
  static std::optional<Vector2> Entrance(const Character& who, bool right);

  /// Its next step to this side would be into something that nobody comes out of.
  static bool IsAbyss(const Character& who, bool right);
  /// A wall stands before it on this side, nearer than this and than an arm's length.
  static bool WallAhead(const Character& who, bool right, float within = INFINITY);
};
