#include "engine/ui/Painter.h"

#include <glm/geometric.hpp>

namespace {

bool Overlap(const Bounds& a, const Bounds& b) {
  return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

}

void Painter::Clear(float canvasScale) {
  m_CanvasScale = canvasScale;
  m_Count = 0;
}

void Painter::Begin(const Matrix& place, const Surroundings& around) {
  m_Place = place;
  m_Around = around;
  m_Scale = glm::length(Vector2(place[1]));
}

void Painter::KeepToPixels() {
  const bool turned = m_Place[0].y != 0 || m_Place[1].x != 0;
  if (turned) return;
  m_Place[3].x = std::round(m_Place[3].x);
  m_Place[3].y = std::round(m_Place[3].y);
}

void Painter::Quad(const Texture* texture, const Bounds& rect, const Bounds& uv, Color color) {
  static constexpr uint16_t indices[] = {0, 1, 2, 0, 2, 3};
  const Vertex vertices[] = {{{rect.min, 0}, uv.min, color},
                             {{rect.max.x, rect.min.y, 0}, {uv.max.x, uv.min.y}, color},
                             {{rect.max, 0}, uv.max, color},
                             {{rect.min.x, rect.max.y, 0}, {uv.min.x, uv.max.y}, color}};
  Triangles(texture, vertices, indices);
}

void Painter::Triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
  if (indices.empty()) return;
  const Vector2 x(m_Place[0]), y(m_Place[1]), start(m_Place[3]);
  const auto onScreen = [&](Vector3 local) { return x * local.x + y * local.y + start; };

  Bounds part{onScreen(vertices[0].position), onScreen(vertices[0].position)};
  for (const Vertex& vertex : vertices) {
    const Vector2 place = onScreen(vertex.position);
    part = {glm::min(part.min, place), glm::max(part.max, place)};
  }
  Layer& layer = Join(texture, part, vertices.size());
  const auto first = uint16_t(layer.vertices.size());
  for (Vertex vertex : vertices) {
    vertex.position = Vector3(onScreen(vertex.position), 0);
    vertex.color.a *= m_Around.alpha;
    layer.vertices.push_back(vertex);
  }
  for (const uint16_t index : indices) layer.indices.push_back(uint16_t(first + index));
}

/// The topmost layer that this part can go into without coming to lie below something that it should cover.
Painter::Layer& Painter::Join(const Texture* texture, const Bounds& part, size_t vertices) {
  for (size_t i = m_Count; i-- > 0;) {
    Layer& layer = m_Layers[i];
    const bool fits = layer.texture == texture && layer.clip == m_Around.clip;
    if (fits && layer.vertices.size() + vertices <= UINT16_MAX) {
      layer.parts.push_back(part);
      layer.whole = {glm::min(layer.whole.min, part.min), glm::max(layer.whole.max, part.max)};
      return layer;
    }
    if (fits || (Overlap(layer.whole, part) &&
                 std::ranges::any_of(layer.parts, [&](const Bounds& other) { return Overlap(other, part); })))
      break;
  }
  if (m_Count == m_Layers.size()) m_Layers.emplace_back();
  Layer& layer = m_Layers[m_Count++];
  layer.texture = texture;
  layer.clip = m_Around.clip;
  layer.vertices.clear();
  layer.indices.clear();
  layer.parts.assign(1, part);
  layer.whole = part;
  return layer;
}

void Painter::Finish(Batch& batch) const {
  for (size_t i = 0; i < m_Count; ++i) {
    const Layer& layer = m_Layers[i];
    batch.SetClip(layer.clip ? &*layer.clip : nullptr);
    batch.Triangles(layer.texture, nullptr, layer.vertices, layer.indices);
  }
  batch.SetClip(nullptr);
}
