#pragma once
#include <vector>

#include "engine/physics/Collider.h"

/// Where a ray met a collider.
struct RayHit {
  Collider* collider = nullptr;
  Vector2 point{0, 0};
  Vector2 normal{0, 0};  // away from the surface, toward the side that the ray came from
  float distance = 0;

  explicit operator bool() const { return collider; }
};

/// Questions to the world of bodies and colliders (Body.h, Collider.h), which know every place as it is written now:
///
///   if (const RayHit hit = Physics::Ray(feet, {0, -1}, 0.2f, Layers::Mask({"Floor", "Step"}))) Land(hit.point);
///
/// Rays meet solid colliders only, and not those in which they start.
class Physics {
 public:
  /// All but layer 2, which is there to be overlooked.
  static constexpr unsigned AllLayers = ~(1u << 2);

  static RayHit Ray(Vector2 from, Vector2 direction, float length, unsigned layers = AllLayers);
  static RayHit Line(Vector2 from, Vector2 to, unsigned layers = AllLayers);
  /// Every collider that the ray meets, once, from near to far.
  static std::vector<RayHit> RayAll(Vector2 from, Vector2 direction, float length, unsigned layers = AllLayers);

  /// Every collider that reaches into this upright box, triggers too, the older ones first.
  static std::vector<Collider*> Box(Vector2 center, Vector2 size, unsigned layers = AllLayers);

  static constexpr Vector2 Gravity() { return {0, -9.81f}; }
};
