/*
 * Collects the quads of many graphics in layers, each of which becomes one call. After Clear,
 * Begin sets the place, clip and alpha for the quads that follow; Quads turns them into pixels and
 * lets Join pick a layer, and Finish draws the layers in order. Alpha is worked into the corners,
 * so it doesn't part layers, while another texture or clip does.
 */
#include "engine/ui/Painter.h"

#include <glm/geometric.hpp>

namespace {

constexpr size_t MostCorners = 65536;  // that a call can number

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
  // The length of the upright axis, which stays the same when the graphic is turned.
  m_Scale = glm::length(Vector2(place[1]));
}

void Painter::KeepToPixels() {
  const bool turned = m_Place[0].y != 0 || m_Place[1].x != 0;
  if (turned) return;
  m_Place[3].x = std::round(m_Place[3].x);
  m_Place[3].y = std::round(m_Place[3].y);
}

void Painter::Quads(const Texture* texture, std::span<const Vertex> corners) {
  // The limit is a multiple of four, so no quad is torn apart.
  for (; corners.size() > MostCorners; corners = corners.subspan(MostCorners))
    Quads(texture, corners.first(MostCorners));
  if (corners.empty()) return;
  const Vector2 x(m_Place[0]), y(m_Place[1]), start(m_Place[3]);
  const auto onScreen = [&](Vector3 local) { return x * local.x + y * local.y + start; };

  Bounds own{corners[0].position, corners[0].position};
  for (const Vertex& corner : corners)
    own = {glm::min(own.min, Vector2(corner.position)), glm::max(own.max, Vector2(corner.position))};
  // All four ends are needed, as any of them can be the outermost once the rectangle is turned.
  const Vector2 ends[] = {onScreen({own.min, 0}), onScreen({own.max, 0}), onScreen({own.min.x, own.max.y, 0}),
                          onScreen({own.max.x, own.min.y, 0})};
  const Bounds part{glm::min(glm::min(ends[0], ends[1]), glm::min(ends[2], ends[3])),
                    glm::max(glm::max(ends[0], ends[1]), glm::max(ends[2], ends[3]))};

  auto& all = Join(texture, part, corners.size()).corners;
  const size_t first = all.size();
  all.insert(all.end(), corners.begin(), corners.end());
  for (Vertex& corner : std::span(all).subspan(first)) {
    corner.position = Vector3(onScreen(corner.position), 0);
    corner.color.a *= m_Around.alpha;
  }
}

/// The lowest layer that this part can go into without coming to lie below something that it should cover. So cards
/// that stand side by side share their layers.
Painter::Layer& Painter::Join(const Texture* texture, const Bounds& part, size_t corners) {
  const auto covers = [&](const Bounds& other) { return Overlap(other, part); };
  Layer* lowest = nullptr;
  // Goes from the top down to the first layer with something beneath this part. That layer may
  // still take it, as later quads of a call cover earlier ones. The background of a second card
  // thus passes the text layer of the card beside it and joins the background layer.
  for (size_t i = m_Count; i-- > 0;) {
    Layer& layer = m_Layers[i];
    if (layer.texture == texture && layer.clip == m_Around.clip && layer.corners.size() + corners <= MostCorners)
      lowest = &layer;
    if (i > 0 && covers(layer.whole) && std::any_of(layer.parts.rbegin(), layer.parts.rend(), covers)) break;
  }
  if (lowest) {
    lowest->parts.push_back(part);
    lowest->whole = {glm::min(lowest->whole.min, part.min), glm::max(lowest->whole.max, part.max)};
    return *lowest;
  }
  // Layers left over from before Clear are used again with their memory. The reference is taken
  // only after emplace_back, which may move them all.
  if (m_Count == m_Layers.size()) m_Layers.emplace_back();
  Layer& layer = m_Layers[m_Count++];
  layer.texture = texture;
  layer.clip = m_Around.clip;
  layer.corners.clear();
  layer.parts.assign(1, part);
  layer.whole = part;
  return layer;
}

void Painter::Finish(Batch& batch) const {
  // Made once for all layers: each takes as much of the pattern as it has quads, so 8 corners use
  // 12 indices.
  static const auto indices = [] {
    std::vector<uint16_t> all;
    for (size_t quad = 0; quad < MostCorners; quad += 4)
      for (const size_t corner : {0, 1, 2, 0, 2, 3}) all.push_back(uint16_t(quad + corner));
    return all;
  }();
  for (size_t i = 0; i < m_Count; ++i) {
    const Layer& layer = m_Layers[i];
    batch.SetClip(layer.clip ? &*layer.clip : nullptr);
    batch.Triangles(layer.texture, nullptr, layer.corners, std::span(indices).first(layer.corners.size() / 4 * 6));
  }
  batch.SetClip(nullptr);
}
