/*
 * Draws a single slot of a skeleton as one textured quad. Show marks the slot on the skeleton
 * itself, in m_Apart, so showing another slot of that skeleton replaces the mark. Draw and
 * WorldBounds both get their corners afresh through Lay, and so agree on place and lift.
 */
#include "engine/skeleton/SkeletonSlot.h"

#include "engine/render/Batch.h"
#include "engine/render/pictures/Picture.h"

COMPONENT(SkeletonSlot);

void SkeletonSlot::Show(Skeleton& skeleton, std::string_view slot) {
  m_Skeleton = &skeleton;
  skeleton.m_Apart = skeleton.Slot(slot);
}

const Picture* SkeletonSlot::Lay(std::span<Vertex, 4> corners) const {
  const auto* slot = m_Skeleton && m_Skeleton->IsOn() ? m_Skeleton->m_Apart : nullptr;
  const Picture* picture = slot ? m_Skeleton->Lay(*slot, corners) : nullptr;
  if (picture)
    for (Vertex& corner : corners) corner.position.y += m_Lift;
  return picture;
}

void SkeletonSlot::Draw(Batch& batch) {
  Vertex corners[4];
  static constexpr uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
  if (const Picture* picture = Lay(corners))
    batch.Triangles(picture->texture.get(), m_Material.get(), corners, triangles);
}

Bounds SkeletonSlot::WorldBounds() const {
  Vertex corners[4];
  if (!Lay(corners)) return {};
  // Starts from a corner, not from zero: corners from x 5 to 8 give 5 to 8, not 0 to 8.
  Bounds bounds{Vector2(corners[0].position), Vector2(corners[0].position)};
  for (const Vertex& corner : corners) {
    bounds.min = glm::min(bounds.min, Vector2(corner.position));
    bounds.max = glm::max(bounds.max, Vector2(corner.position));
  }
  return bounds;
}
