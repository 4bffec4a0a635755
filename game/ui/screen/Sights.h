#pragma once
#include "engine/base/Math.h"

class Object;

/// What the player must see of the world, the most urgent first.
enum class Sight {
  Star,    // that announces a blow
  Key,     // that a sign or a thing shows
  Figure,  // she, and whoever else is there
  Thing    // that she can use, read or run into
};

/// Whatever lies over the picture asks here whether it hides one of them: words look for another place, and what can't
/// move lets it be seen (SeeThrough.h).
class Sights {
 public:
  /// Something that counts as much as this, or more, is behind a box of the canvas. Figures and things of these layers
  /// don't count.
  static bool Behind(const Bounds& box, Sight least = Sight::Figure, unsigned butLayers = 0);
  /// The same for a box of the world.
  static bool Within(const Bounds& world, Sight least, unsigned butLayers = 0);
  /// The height at which this box of the canvas covers no key: its own, or higher.
  static float OverKeys(Bounds box);
  /// What a sign takes of the world; empty when it shows nothing.
  static Bounds BoundsOf(const Object& sign);
};
