#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"

namespace {

/// By the layer that its object has right now.
bool IsOnOneOf(unsigned layers, const LiveCollider& live) {
  const int layer = live.collider->Self().m_Layer;
  return layer >= 0 && layer < Layers::Count && (layers >> layer & 1);
}

bool IsSound(Vector2 a, Vector2 b) {
  static bool s_Warned = false;
  if (std::isfinite(a.x) && std::isfinite(a.y) && std::isfinite(b.x) && std::isfinite(b.y)) return true;
  if (!std::exchange(s_Warned, true)) Log::Error("a cast was given a value that is no number");
  return false;
}

/// Meets everything solid along a line. b2BroadPhase calls it for each collider whose box the line crosses, and goes on
/// as far as it answers.
struct Cast {
  const b2BroadPhase& places;
  unsigned layers;
  bool all;
  std::vector<RayHit>& hits;

  float RayCastCallback(const b2RayCastInput& line, int proxy) {
    const LiveCollider& live = *static_cast<LiveCollider*>(places.GetUserData(proxy));
    if (live.collider->IsTrigger() || !IsOnOneOf(layers, live)) return line.maxFraction;
    b2RayCastInput rest = line;
    b2RayCastOutput nearest{{0, 0}, -1};
    for (const Piece& piece : live.pieces) {
      if (piece.Shape().TestPoint(live.place, line.p1)) return line.maxFraction;
      b2RayCastOutput output;
      if (!piece.Shape().RayCast(&output, rest, live.place, 0)) continue;
      nearest = output;
      rest.maxFraction = output.fraction;
    }
    if (nearest.fraction < 0) return line.maxFraction;
    if (!all) hits.clear();
    const b2Vec2 way = line.p2 - line.p1;
    hits.push_back({live.collider.Get(), FromBox(line.p1 + nearest.fraction * way), FromBox(nearest.normal),
                    nearest.fraction * way.Length()});
    return all ? line.maxFraction : nearest.fraction;
  }
};

void CastLine(Vector2 from, Vector2 to, unsigned layers, bool all, std::vector<RayHit>& hits) {
  Simulation& simulation = Simulation::Get();
  const b2RayCastInput line{ToBox(from), ToBox(to), 1};
  if (!IsSound(from, to) || b2DistanceSquared(line.p1, line.p2) == 0) return;
  simulation.Follow();
  Cast cast{simulation.Places(), layers, all, hits};
  simulation.Places().RayCast(&cast, line);
}

Vector2 EndOf(Vector2 from, Vector2 direction, float length) {
  const float scale = glm::length(direction);
  return scale > 0 ? from + direction * (length / scale) : from;
}

}

RayHit Physics::Line(Vector2 from, Vector2 to, unsigned layers) {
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
  struct Search {
    const b2BroadPhase& places;
    unsigned layers;
    b2PolygonShape box;
    b2AABB bounds;
    std::vector<const LiveCollider*> found;

    bool QueryCallback(int proxy) {
      const auto* live = static_cast<LiveCollider*>(places.GetUserData(proxy));
      if (!IsOnOneOf(layers, *live)) return true;
      for (const Piece& piece : live->pieces)
        if (b2TestOverlap(piece.box, bounds) &&
            b2TestOverlap(&piece.Shape(), 0, &box, 0, live->place, {{0, 0}, b2Rot(0)})) {
          found.push_back(live);
          break;
        }
      return true;
    }
  };
  Simulation& simulation = Simulation::Get();
  if (!IsSound(center, size)) return {};
  simulation.Follow();
  const Vector2 half = glm::abs(size) * 0.5f;
  Search search{simulation.Places(), layers, {}, {ToBox(center - half), ToBox(center + half)}, {}};
  search.box.SetAsBox(half.x, half.y, ToBox(center), 0);
  search.box.m_radius = -b2_polygonRadius;  // makes up for the skin that Box2D gives to the others
  simulation.Places().Query(&search, search.bounds);
  std::sort(search.found.begin(), search.found.end(), [](const auto* a, const auto* b) { return a->age < b->age; });
  std::vector<Collider*> colliders;
  for (const LiveCollider* live : search.found) colliders.push_back(live->collider.Get());
  return colliders;
}
