/*
 * Batches its picture centred on the object, scaled by PixelsPerUnit; without a picture it draws
 * nothing and its bounds are empty.
 */
#include "engine/render/Sprite.h"

#include "engine/render/Batch.h"
#include "engine/scene/Classes.h"

COMPONENT(Sprite);

namespace {

Bounds RectOf(const Picture& picture) {
  const Vector2 half = picture.size * (0.5f / PixelsPerUnit);
  return {-half, half};
}

}

void Sprite::Draw(Batch& batch) {
  if (m_Picture)
    batch.Quad(m_Picture.get(), m_Material.get(), Place(), RectOf(*m_Picture), m_Color, m_Glows ? 1.0f : 0.0f);
}

Bounds Sprite::WorldBounds() const { return m_Picture ? BoundsOf(Place(), RectOf(*m_Picture)) : Bounds{}; }
