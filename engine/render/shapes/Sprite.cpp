/*
 * Draws one picture around its object's place and measures its bounds from the same rectangle, so
 * the two agree.
 */
#include "engine/render/shapes/Sprite.h"

#include "engine/render/Batch.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(Sprite);

namespace {

constexpr double TimeRound = 1000;  // a float that grew for days would move pictures by jerks

Bounds RectOf(const Picture& picture) {
  // A picture 200 pixels wide reaches 1 unit to either side.
  const Vector2 half = picture.size * (0.5f / PixelsPerUnit);
  return {-half, half};
}

}

void Sprite::OnWake() {
  // Each sprite has its own material, because Draw writes its picture's corners into it.
  if (m_Shader) m_Material = std::make_shared<Material>(m_Shader);
}

void Sprite::Draw(Batch& batch) {
  if (!m_Picture) return;
  if (m_Material) {
    m_Material->Set("_Time", float(std::fmod(Time::Now(), TimeRound)));
    m_Material->Set("_Rect", Vector4(m_Picture->uv.min, m_Picture->uv.max));
  }
  batch.Quad(m_Picture.get(), m_Material.get(), Place(), RectOf(*m_Picture), m_Color, m_Glows ? 1.0f : 0.0f);
}

Bounds Sprite::WorldBounds() const { return m_Picture ? BoundsOf(Place(), RectOf(*m_Picture)) : Bounds{}; }
