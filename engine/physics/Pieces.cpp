#include "engine/physics/Pieces.h"

namespace {

constexpr float Flattest = 1e-4f;  // a corner that stands out by less is one by roundings only

/// A convex ring of points, counter-clockwise.
struct Ring {
  b2Vec2 points[b2_maxPolygonVertices];
  int count = 0;
};

/// Twice the area of a triangle; positive when it runs counter-clockwise.
float Area(b2Vec2 a, b2Vec2 b, b2Vec2 c) { return b2Cross(b - a, c - a); }

/// Roundings differ between processors, and Box2D may end the program over a corner that is none for it.
bool IsConvex(std::span<const b2Vec2> ring) {
  for (size_t i = 0; i < ring.size(); ++i) {
    const b2Vec2 before = ring[i], after = ring[(i + 2) % ring.size()];
    if (Area(before, ring[(i + 1) % ring.size()], after) < Flattest * b2Distance(before, after)) return false;
  }
  return true;
}

/// Drops points that add nothing, and turns the outline counter-clockwise.
void Tidy(std::vector<b2Vec2>& outline) {
  for (size_t i = 0; i < outline.size() && outline.size() >= 3;) {
    const b2Vec2 before = outline[(i + outline.size() - 1) % outline.size()], after = outline[(i + 1) % outline.size()];
    const float base = b2Distance(before, after);
    const bool idle = b2Distance(before, outline[i]) < Thinnest ||
                      (base > Thinnest && b2Abs(Area(before, outline[i], after)) < Flattest * base);
    if (!idle) {
      ++i;
      continue;
    }
    outline.erase(outline.begin() + long(i));
    i = i > 0 ? i - 1 : 0;
  }
  float area = 0;
  for (size_t i = 2; i < outline.size(); ++i) area += Area(outline[0], outline[i - 1], outline[i]);
  if (area < 0) std::reverse(outline.begin(), outline.end());
}

/// Whether the corner can be cut off without cutting into the rest.
bool IsEar(const std::vector<b2Vec2>& outline, size_t corner) {
  const size_t count = outline.size();
  const b2Vec2 a = outline[(corner + count - 1) % count], b = outline[corner], c = outline[(corner + 1) % count];
  if (Area(a, b, c) <= 0) return false;
  for (const b2Vec2 p : outline)
    if (p != a && p != b && p != c && Area(a, b, p) >= 0 && Area(b, c, p) >= 0 && Area(c, a, p) >= 0) return false;
  return true;
}

/// Joins the second ring to the first where they share a side and stay convex together.
bool Join(Ring& ring, const Ring& other) {
  const int total = ring.count + other.count - 2;
  if (total > b2_maxPolygonVertices) return false;
  for (int i = 0; i < ring.count; ++i)
    for (int j = 0; j < other.count; ++j) {
      if (ring.points[i] != other.points[(j + 1) % other.count]) continue;
      if (ring.points[(i + 1) % ring.count] != other.points[j]) continue;
      Ring joined;
      for (int k = 1; k <= ring.count; ++k) joined.points[joined.count++] = ring.points[(i + k) % ring.count];
      for (int k = 2; k < other.count; ++k) joined.points[joined.count++] = other.points[(j + k) % other.count];
      if (!IsConvex({joined.points, size_t(total)})) return false;
      ring = joined;
      return true;
    }
  return false;
}

/// Box2D ends the program over a polygon without an area, so slivers are left out.
void AddRing(const Ring& ring, std::vector<Piece>& pieces) {
  float area = 0, length = 0;
  for (int i = 0; i < ring.count; ++i) {
    if (i >= 2) area += Area(ring.points[0], ring.points[i - 1], ring.points[i]);
    for (int j = 0; j < i; ++j) length = b2Max(length, b2Distance(ring.points[i], ring.points[j]));
  }
  if (length < Thinnest || area < Thinnest * length) return;
  pieces.emplace_back().form.emplace<b2PolygonShape>().Set(ring.points, ring.count);
}

}

void AddArea(std::span<const b2Vec2> points, std::vector<Piece>& pieces) {
  static std::vector<b2Vec2> outline;
  static std::vector<Ring> rings;
  outline.assign(points.begin(), points.end());
  rings.clear();
  Tidy(outline);
  if (outline.size() <= size_t(b2_maxPolygonVertices) && IsConvex(outline)) {
    Ring ring;
    for (const b2Vec2 point : outline) ring.points[ring.count++] = point;
    return AddRing(ring, pieces);
  }
  while (outline.size() >= 3) {
    size_t corner = 0;
    while (corner < outline.size() && !IsEar(outline, corner)) ++corner;
    const size_t count = outline.size();
    if (corner < count)
      rings.push_back({{outline[(corner + count - 1) % count], outline[corner], outline[(corner + 1) % count]}, 3});
    else
      corner = 0;  // the outline crosses itself
    outline.erase(outline.begin() + long(corner));
  }
  for (size_t i = 0; i < rings.size(); ++i)
    for (size_t j = i + 1; j < rings.size();)
      if (Join(rings[i], rings[j])) {
        rings.erase(rings.begin() + long(j));
        j = i + 1;
      } else {
        ++j;
      }
  for (const Ring& ring : rings) AddRing(ring, pieces);
}

void AddLine(std::span<const b2Vec2> points, std::vector<Piece>& pieces) {
  if (points.empty()) return;
  b2Vec2 last = points[0];
  for (const b2Vec2 point : points) {
    if (b2Distance(last, point) < Thinnest) continue;
    pieces.emplace_back().form.emplace<b2EdgeShape>().SetTwoSided(last, point);
    last = point;
  }
}

void AddDisc(b2Vec2 center, float radius, std::vector<Piece>& pieces) {
  if (radius < Thinnest) return;
  auto& disc = pieces.emplace_back().form.emplace<b2CircleShape>();
  disc.m_p = center;
  disc.m_radius = radius;
}
