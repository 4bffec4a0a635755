/*
 * Outlines, lines and pictures all become quads of four vertices here, already in world units,
 * grouped into runs that share a texture. Begin empties the sheet and sets the place; then Fill,
 * Stroke and Stamp bring their quads to Add, the first two by way of Patch, and Draw hands the
 * runs to the batch in the order they were added. SlicesOf does the geometry behind Fill by
 * cutting outlines into upright strips.
 */
#include "game/levels/scenery/Sheet.h"

#include <glm/geometric.hpp>

#include "engine/base/Text.h"
#include "engine/physics/Collider.h"

namespace {

constexpr float SoftEdge = 0.014f;   // a little more than a pixel
constexpr size_t MostInARun = 4096;  // vertices
constexpr size_t MostVertices = 50 * MostInARun;

Vector2 LeftOf(Vector2 from, Vector2 to) {
  const Vector2 way = to - from;
  // Two equal points give a zero vector instead of a division by zero.
  return Vector2(-way.y, way.x) / std::max(glm::length(way), 1e-6f);
}

// Each quad is two triangles: 0 1 2 and 0 2 3, then 4 5 6 and 4 6 7. The list is built once for
// the longest run, and 8 vertices take its first 12 entries. The indices count from the start of a
// run, so they fit in 16 bits however large the sheet is.
std::span<const uint16_t> IndicesOfQuads(size_t vertices) {
  static const auto all = [] {
    std::vector<uint16_t> indices;
    for (size_t first = 0; first < MostInARun; first += 4)
      for (const size_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + corner));
    return indices;
  }();
  return std::span(all).first(vertices / 4 * 6);
}

}

bool FromText(std::string_view text, Outlines& outlines) {
  outlines.clear();
  for (const auto part : Split(text, ';')) {
    std::string line(Trim(part));
    std::ranges::replace(line, '\n', ' ');
    PointList points;
    if (!FromText(line, points) || points.size() < 3) return false;
    float area = 0;
    for (size_t i = 0; i < points.size(); ++i) {
      const Vector2 from = points[i], to = points[(i + 1) % points.size()];
      // This sums twice the area, positive when the points run clockwise: 0,0 0,2 9,2 9,0 gives
      // 36.
      area += (to.x - from.x) * (to.y + from.y);
    }
    if (area < 0) std::ranges::reverse(points);
    outlines.push_back(points);
  }
  return true;
}

// With a cut at the x of every corner, no outline bends inside a gap, so each part between two
// edges has straight sides.
std::vector<Slice> SlicesOf(std::span<const Outline> outlines) {
  std::vector<float> cuts;
  for (const Outline& outline : outlines)
    for (const Vector2 point : outline) cuts.push_back(point.x);
  std::ranges::sort(cuts);
  cuts.erase(std::unique(cuts.begin(), cuts.end()), cuts.end());

  // the heights at which the outlines cross each gap between two cuts, on its left and on its right
  std::vector<std::vector<Vector2>> crossings(cuts.size());
  for (const Outline& outline : outlines)
    for (size_t i = 0; i < outline.size(); ++i) {
      Vector2 from = outline[i], to = outline[(i + 1) % outline.size()];
      if (from.x > to.x) std::swap(from, to);
      const auto height = [&](float x) { return std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x)); };
      // The search can't run past the end, since to.x is itself among the cuts. An upright edge
      // adds nothing, because its first cut is already at to.x.
      for (auto cut = std::ranges::lower_bound(cuts, from.x); *cut < to.x; ++cut)
        crossings[size_t(cut - cuts.begin())].push_back({height(cut[0]), height(cut[1])});
    }

  std::vector<Slice> slices;
  for (size_t gap = 0; gap + 1 < cuts.size(); ++gap) {
    auto& lines = crossings[gap];
    // The sum orders lines by their middle height, so two that meet at one end of the gap still
    // sort rightly.
    std::ranges::sort(lines, {}, [](Vector2 line) { return line.x + line.y; });
    const float left = cuts[gap], right = cuts[gap + 1];
    // Going up, every second line leaves the area again. A square from 0 to 10 with a hole from 3
    // to 6 has lines at 0, 3, 6 and 10, which give slices from 0 to 3 and from 6 to 10.
    for (size_t i = 0; i + 1 < lines.size(); i += 2)
      slices.push_back({{{left, lines[i].x}, {right, lines[i].y}, {right, lines[i + 1].y}, {left, lines[i + 1].x}}});
  }
  return slices;
}

void Sheet::Begin(const Matrix& place) {
  m_Runs.clear();
  m_Vertices.clear();
  m_Place = place;
  m_Bounds = {};
  // Patch reads m_Plain without asking, so Begin must come before anything is added. The picture
  // is kept from one cut to the next.
  if (!m_Plain) m_Plain = Assets::Load<Picture>("Scenery/Paper");
  if (!m_Plain) m_Plain = Assets::Load<Picture>("white");
}

void Sheet::Fill(std::span<const Outline> outlines, const Shading& shading) {
  for (const Slice& slice : SlicesOf(outlines))
    Patch(slice, {shading.At(slice[0].y), shading.At(slice[1].y), shading.At(slice[2].y), shading.At(slice[3].y)});
  for (const Outline& outline : outlines)
    for (size_t i = 0; i < outline.size(); ++i) Soften(outline[i], outline[(i + 1) % outline.size()], shading);
}

void Sheet::Stroke(std::span<const Vector2> line, float width, Color color) {
  // where two stretches meet, their inner edges end in one point
  const auto inner = [&](size_t i) {
    const Vector2 before = i > 0 ? LeftOf(line[i - 1], line[i]) : LeftOf(line[0], line[1]);
    const Vector2 after = i + 1 < line.size() ? LeftOf(line[i], line[i + 1]) : before;
    // On a straight line this is the plain width. At a right angle the point lies 1.41 widths
    // away, and the 0.5 keeps it within 2 widths at sharp turns.
    return line[i] - (before + after) * width / std::max(1 + glm::dot(before, after), 0.5f);
  };
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    Patch({inner(i), inner(i + 1), line[i + 1], line[i]}, {color, color, color, color});
    Soften(line[i], line[i + 1], color);
    // Soften puts its edge on the left, so the inner side is passed backwards to have it fall
    // outside the band.
    Soften(inner(i + 1), inner(i), color);
  }
}

void Sheet::Soften(Vector2 from, Vector2 to, const Shading& shading) {
  if (from.x == to.x || from.y == to.y) return;  // these show no steps
  const Vector2 out = LeftOf(from, to) * SoftEdge;
  // Multiplying by clear white keeps the hue and takes only the alpha to 0, so the edge doesn't
  // darken as it fades.
  const Color first = shading.At(from.y), second = shading.At(to.y), clear{1, 1, 1, 0};
  Patch({from, to, to + out, from + out}, {first, second, second * clear, first * clear});
}

void Sheet::Patch(const Slice& corners, const std::array<Color, 4>& colors) {
  // All four corners read the same point of the texture, so only the vertex colours vary.
  const Vector2 middle = m_Plain->uv.Center();
  Add(*m_Plain, corners, {middle, middle}, colors, 0);
}

void Sheet::Stamp(const Picture& picture, const Slice& corners, Color color, bool glows, Vector2 part) {
  const Bounds& uv = picture.uv;
  Add(picture, corners, {{Lerp(uv.min.x, uv.max.x, part.x), uv.min.y}, {Lerp(uv.min.x, uv.max.x, part.y), uv.max.y}},
      {color, color, color, color}, glows ? 1.0f : 0.0f);
}

void Sheet::Add(const Picture& picture, const Slice& corners, const Bounds& uv, const std::array<Color, 4>& colors,
                float glow) {
  // Vertices come by fours and the limit is a multiple of four, so the count can't step over it.
  if (m_Vertices.size() == MostVertices) throw std::runtime_error("it is too large to be cut");
  // Runs are never merged across another texture, as that would change what lies on top. Pictures
  // that alternate between textures therefore cost a run each time.
  if (m_Runs.empty() || m_Runs.back().texture != picture.texture.get() || m_Runs.back().count == MostInARun)
    m_Runs.push_back({picture.texture.get(), m_Vertices.size(), 0});
  const Slice uvs = {uv.min, {uv.max.x, uv.min.y}, uv.max, {uv.min.x, uv.max.y}};
  for (size_t i = 0; i < 4; ++i) {
    const Vector3 world(m_Place[0] * corners[i].x + m_Place[1] * corners[i].y + m_Place[3]);
    // The first vertex starts the bounds; otherwise the emptied ones would be counted in.
    if (m_Vertices.empty()) m_Bounds = {world, world};
    m_Bounds = {glm::min(m_Bounds.min, Vector2(world)), glm::max(m_Bounds.max, Vector2(world))};
    m_Vertices.push_back({world, uvs[i], colors[i], glow});
  }
  m_Runs.back().count += 4;
}

void Sheet::Draw(Batch& batch) const {
  for (const Run& run : m_Runs)
    batch.Triangles(run.texture, nullptr, std::span(m_Vertices).subspan(run.first, run.count),
                    IndicesOfQuads(run.count));
}
