/*
 * Turns the box outlines of one skeleton slot into polygon colliders on this object. HandleRebuild
 * takes the skeleton and builds them, and OnLate has CheckCollider reshape one as the bone moves.
 * slotName has to be set before HandleRebuild, which otherwise only remembers the skeleton.
 */
#include "game/combat/bullets/SelfBoundingBoxFollower.h"

#include "engine/base/Log.h"

COMPONENT(SelfBoundingBoxFollower);

void SelfBoundingBoxFollower::HandleRebuild(Skeleton* renderer) {
  skeletonRenderer = renderer;
  if (slotName.empty()) return;
  // Cleared before the slot is looked up, so a missing slot or an inactive object ends with no new
  // collider.
  ClearColliders();
  const auto* slot = Slot();
  if (!slot) return Log::Error("{}: {} has no slot {}", Name(), renderer ? renderer->Name() : "its owner", slotName);
  if (!Self().ActiveInTree()) return;
  for (const auto& skin : renderer->Data()->skins)
    for (const auto& attachment : skin.slots[size_t(slot->index)]) {
      if (attachment.box.empty()) continue;
      currentCollider = Self().Add<PolygonCollider>();
      Shape(*currentCollider, *slot, attachment.box);
    }
}

void SelfBoundingBoxFollower::ClearColliders() {
  for (PolygonCollider* collider : Self().GetAll<PolygonCollider>()) Object::Destroy(*collider);
}

void SelfBoundingBoxFollower::CheckCollider() {
  const auto* slot = Slot();
  auto* collider = Self().TryGet<PolygonCollider>();
  if (!slot || !collider) return;
  for (const auto& attachment : skeletonRenderer->Data()->skins.front().slots[size_t(slot->index)])
    if (!attachment.box.empty()) Shape(*collider, *slot, attachment.box);
}

/// By way of the world, so that it fits a figure that is scaled, or turns round in the middle of its blow.
void SelfBoundingBoxFollower::Shape(PolygonCollider& collider, const SkeletonData::Slot& slot,
                                    const std::vector<Vector2>& outline) {
  const auto& bone = skeletonRenderer->PlaceOf(slot);
  m_Points.clear();
  // From bone to world to this object: without scale or turn, a point at x 1 on a skeleton at 5 is
  // 6 in the world, and 2 for an object at 4.
  for (const Vector2 point : outline)
    m_Points.emplace_back(Self().ToLocal(skeletonRenderer->Self().ToWorld({bone(point), 0})));
  collider.SetTrigger(isTrigger);
  collider.SetPoints(m_Points);
}
