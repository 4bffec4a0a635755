#pragma once
#include "engine/skeleton/Skeleton.h"

/// Draws one slot of the skeleton beside it apart from the rest: in an order of its own, and without what the
/// skeleton's material does to the figure.
class SkeletonSlot final : public Renderer {
 public:
  /// Takes it out of the skeleton's own picture, until that gets other data. Without such a slot it draws nothing.
  void Show(Skeleton& skeleton, std::string_view slot);

  float m_Lift = 0;  // above its place in the figure

  void Draw(Batch& batch) override;
  /// Of what it shows now; empty when that is nothing.
  Bounds WorldBounds() const override;

 private:
  const Picture* Lay(std::span<Vertex, 4> corners) const;

  Ref<Skeleton> m_Skeleton;
};
