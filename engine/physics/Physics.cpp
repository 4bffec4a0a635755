/*
 * Answers line, ray and box queries against the colliders that Simulation's Look hands out for the
 * given layers. The rays all end in CastLine, which lets the layer trees pick candidates by their
 * boxes and then tests the pieces of each one exactly. Box does the same with an overlap test. The
 * trees give no useful order, so RayAll sorts by distance and Box by age.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"

namespace {

/// Who is given another layer leaves the old one at once, and is found on the new one from the next step on.
bool IsOnOneOf(unsigned layers, const LiveCollider& live) {
  const int layer = live.collider->Self().m_Layer;
  // The range is tested before the shift, which is undefined for a negative or too large count.
  // With layers 0b101, layer 2 passes and layer 1 doesn't.
  return layer >= 0 && layer < Layers::Count && (layers >> layer & 1);
}

bool AreSound(Vector2 a, Vector2 b) {
  static bool s_Warned = false;
  if (std::isfinite(a.x) && std::isfinite(a.y) && std::isfinite(b.x) && std::isfinite(b.y)) return true;
  // One warning serves for the whole run; later unsound casts just meet nothing.
  if (!std::exchange(s_Warned, true)) Log::Error("a cast was given a value that is no number");
  return false;
}

/// Meets everything solid along a line, or only the first.
void CastLine(Vector2 from, Vector2 to, unsigned layers, bool all, std::vector<RayHit>& hits) {
  b2RayCastInput line{ToBox(from), ToBox(to), 1};
  const b2Vec2 way = line.p2 - line.p1;
  if (!AreSound(from, to) || way.LengthSquared() == 0) return;
  const b2Vec2 skin(b2_linearSlop, b2_linearSlop);  // for what is only grazed
  const b2AABB bounds{b2Min(line.p1, line.p2) - skin, b2Max(line.p1, line.p2) + skin};
  Simulation::Get().Look(layers).Query(layers, bounds, [&](const LiveCollider& live) {
    if (live.collider->IsTrigger() || !IsOnOneOf(layers, live)) return true;
    b2RayCastInput rest = line;
    b2RayCastOutput nearest{{0, 0}, -1};
    for (const Piece& piece : live.pieces) {
      if (!b2TestOverlap(piece.box, bounds)) continue;
      // Starting inside one piece rules out the whole collider, even if an earlier piece was hit,
      // because hits is filled only after the loop.
      if (piece.Shape().TestPoint(live.place, line.p1)) return true;
      b2RayCastOutput output;
      if (!piece.Shape().RayCast(&output, rest, live.place, 0)) continue;
      nearest = output;
      // Each further piece must be nearer to count: after a hit at 0.5, the next is searched only
      // up to 0.5, and one at 0.3 replaces it.
      rest.maxFraction = output.fraction;
    }
    if (nearest.fraction < 0) return true;
    if (!all) {
      hits.clear();
      // Later colliders are cast against only up to this fraction, so the one entry left in hits
      // at the end is the nearest.
      line.maxFraction = nearest.fraction;
    }
    hits.push_back({live.collider.Get(), FromBox(line.p1 + nearest.fraction * way), FromBox(nearest.normal),
                    nearest.fraction * way.Length()});
    // False ends the search of this layer only. When all are wanted, maxFraction stays 1 and the
    // search goes on.
    return line.maxFraction > 0;  // nothing is nearer than where it begins
  });
}

// The direction may have any length but zero: (3, 4) with length 10 is scaled by 10 / 5 to (6, 8).
// For zero the end is the start, and CastLine then meets nothing.
Vector2 EndOf(Vector2 from, Vector2 direction, float length) {
  const float scale = glm::length(direction);
  return scale > 0 ? from + direction * (length / scale) : from;
}

}

RayHit Physics::Line(Vector2 from, Vector2 to, unsigned layers) {
  // Kept between calls to reuse its memory, so it must be cleared first.
  static std::vector<RayHit> hits;
  hits.clear();
  CastLine(from, to, layers, false, hits);
  return hits.empty() ? RayHit() : hits.front();
}

RayHit Physics::Ray(Vector2 from, Vector2 direction, float length, unsigned layers) {
  return Line(from, EndOf(from, direction, length), layers);
}

std::vector<RayHit> Physics::RayAll(Vector2 from, Vector2 direction, float length, unsigned layers) {
  std::vector<RayHit> hits;
  CastLine(from, EndOf(from, direction, length), layers, true, hits);
  std::sort(hits.begin(), hits.end(), [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
  return hits;
}

std::vector<Collider*> Physics::Box(Vector2 center, Vector2 size, unsigned layers) {
  if (!AreSound(center, size)) return {};
  // A negative size counts like a positive one: (-2, 4) gives the half size (1, 2).
  const Vector2 half = glm::abs(size) * 0.5f;
  const b2AABB bounds{ToBox(center - half), ToBox(center + half)};
  b2PolygonShape box;
  // The center is part of the shape itself, which is why the overlap test below gives the box a
  // transform without shift or turn.
  box.SetAsBox(half.x, half.y, ToBox(center), 0);
  box.m_radius = -b2_polygonRadius;  // makes up for the skin that Box2D gives to the others
  static std::vector<const LiveCollider*> found;
  found.clear();
  Simulation::Get().Look(layers).Query(layers, bounds, [&](const LiveCollider& live) {
    const auto overlaps = [&](const Piece& piece) {
      return b2TestOverlap(piece.box, bounds) &&
             b2TestOverlap(&piece.Shape(), 0, &box, 0, live.place, {{0, 0}, b2Rot(0)});
    };
    if (IsOnOneOf(layers, live) && std::ranges::any_of(live.pieces, overlaps)) found.push_back(&live);
    return true;
  });
  std::ranges::sort(found, {}, &LiveCollider::age);
  std::vector<Collider*> colliders;
  colliders.reserve(found.size());
  for (const LiveCollider* live : found) colliders.push_back(live->collider.Get());
  return colliders;
}
