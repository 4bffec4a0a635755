/*
 * Builds its look in a single late step from clones of a piece, and switches itself off first, so
 * that it never builds it twice.
 */
#include "game/levels/interactables/looks/StackedLook.h"

#include "engine/scene/Classes.h"

COMPONENT(StackedLook);

void StackedLook::OnLate() {
  SetEnabled(false);
  const Bounds extent = m_Along->WorldBounds();
  // A height of 3.4 gives 3 pieces of about 1.13 each; below 0.5 it is still one, so nothing is
  // divided by zero.
  const int count = std::max(1, int(std::round(extent.Size().y)));
  const float height = extent.Size().y / float(count);
  for (int i = 0; i < count; ++i) {
    Object* piece = m_Piece->Clone(&Self());
    piece->SetPosition({extent.Center().x, extent.min.y + (float(i) + 0.5f) * height, 0});
    piece->SetRotation(0);
    piece->SetScale(m_Piece->Scale() * Vector3(1, height, 1));
    piece->SetActive(true);
  }
}
