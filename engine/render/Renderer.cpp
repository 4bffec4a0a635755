/*
 * Keeps the list of all renderers and gives them their bounds, material and drawn place.
 */
#include "engine/render/Renderer.h"

#include "engine/render/Material.h"
#include "engine/render/Motion.h"

Bounds BoundsOf(const Matrix& place, const Bounds& rect) {
  const Vector2 center(place * Vector4(rect.Center(), 0, 1)), half = rect.Size() * 0.5f;
  // A unit square turned by 45 degrees reaches 0.354 + 0.354 = 0.707 each way.
  const Vector2 reach = glm::abs(Vector2(place[0]) * half.x) + glm::abs(Vector2(place[1]) * half.y);
  return {center - reach, center + reach};
}

Renderer::Renderer() : m_Index(All().size()) {
  static uint32_t created = 0;
  m_Created = ++created;
  All().push_back(this);
}

Renderer::~Renderer() {
  // The last one takes over the freed place, which reorders the list; hence m_Created for drawing
  // order.
  All().back()->m_Index = m_Index;
  std::swap(All()[m_Index], All().back());
  All().pop_back();
}

std::vector<Renderer*>& Renderer::All() {
  static std::vector<Renderer*> all;
  return all;
}

Material& Renderer::OwnMaterial() {
  if (!m_Material) m_Material = std::make_shared<Material>();
  return *m_Material;
}

Matrix Renderer::Place() const { return Motion::DrawnPlace(Self()); }
