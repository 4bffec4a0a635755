#pragma once
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"

/// Gives its object the outline that a slot of a skeleton holds as a collider, and keeps it where the slot's bone has
/// it, whatever the slot shows at the moment.
class SelfBoundingBoxFollower : public Component {
 public:
  /// Makes its colliders anew, one for each outline that any skin has in the slot. A missing slot is logged.
  void HandleRebuild(Skeleton* renderer);
  /// Destroys every polygon on its object.
  void ClearColliders();
  /// Moves the outline of the first skin with its bone.
  void CheckCollider();
  void OnLate() override { CheckCollider(); }

  /// False once the skeleton is destroyed or put away.
  bool HasSkeleton() const { return skeletonRenderer && skeletonRenderer->Self().ActiveInTree(); }
  const SkeletonData::Slot* Slot() const { return skeletonRenderer ? skeletonRenderer->Slot(slotName) : nullptr; }
  PolygonCollider* CurrentCollider() const { return currentCollider.Get(); }

  std::string slotName;
  bool isTrigger = false;

 private:
  void Shape(PolygonCollider& collider, const SkeletonData::Slot& slot, const std::vector<Vector2>& outline);

  Ref<Skeleton> skeletonRenderer;
  Ref<PolygonCollider> currentCollider;  // the last one made
  std::vector<Vector2> m_Points;         // kept for its memory
};
