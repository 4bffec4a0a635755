/*
 * Describes shapes and reports their changes to the Simulation. Each kind of collider gives its
 * points in Trace, in the object's own space; TraceInWorld brings them into the world, and
 * WorldBounds and WorldOutline build on that. Setters go through Set, which has a live collider
 * reshaped, except for SetTrigger, which has it retyped.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Simulation.h"
#include "engine/scene/Classes.h"

COMPONENT(BoxCollider);
COMPONENT(CircleCollider);
COMPONENT(PolygonCollider);
COMPONENT(EdgeCollider);

namespace {

// Counts up with each collider constructed, so a lower age means an earlier one.
uint32_t s_LastAge = 0;

// These give Set one name to call for all its types of value; a list is sound when all its points
// are.
bool IsSound(const Component& who, bool& warned, Vector2 value) { return IsSound(who, warned, {value.x, value.y}); }
bool IsSound(const Component& who, bool& warned, float value) { return IsSound(who, warned, {value}); }
bool IsSound(const Component& who, bool& warned, const std::vector<Vector2>& points) {
  return std::all_of(points.begin(), points.end(), [&](Vector2 point) { return IsSound(who, warned, point); });
}

}

Collider::Collider() : m_Age(++s_LastAge) {}
Collider::~Collider() = default;

void Collider::OnEnable() { Simulation::Get().Add(*this); }
void Collider::OnDisable() { Simulation::Get().Remove(*this); }

template <class T, class U>
void Collider::Set(T& field, const U& value) {
  // An equal value ends here, which spares a live collider the reshaping.
  if (field == value || !IsSound(*this, m_Warned, value)) return;
  field = value;
  if (m_Live) Simulation::Get().Reshape(*this);
}

void Collider::SetOffset(Vector2 offset) { Set(m_Offset, offset); }
// Negative values become 0 before Set compares them. A NaN as the first argument passes through
// max, so IsSound still gets to see it.
void Collider::SetFriction(float friction) { Set(m_Friction, std::max(friction, 0.0f)); }
void Collider::SetBounciness(float bounciness) { Set(m_Bounciness, std::max(bounciness, 0.0f)); }
void BoxCollider::SetSize(Vector2 size) { Set(m_Size, size); }
void CircleCollider::SetRadius(float radius) { Set(m_Radius, radius); }
void PointsCollider::SetPoints(const std::vector<Vector2>& points) { Set(m_Points, points); }

std::string CircleCollider::Flaw() const { return m_Radius < Thinnest ? "the circle is too small to be touched" : ""; }

std::string PointsCollider::Flaw() const {
  // Compares all pairs, not just neighbours, but only for an area: an open line may come back to a
  // point.
  for (size_t i = 0; m_Kind == Kind::Area && i < m_Points.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (glm::distance(m_Points[i], m_Points[j]) < Thinnest)
        return fmt::format("the point {},{} stands twice in the outline", m_Points[i].x, m_Points[i].y);
  return {};
}

void Collider::SetTrigger(bool trigger) {
  if (m_Trigger == trigger) return;
  m_Trigger = trigger;
  if (m_Live) Simulation::Get().Retype(*this);
}

bool Collider::Touches(unsigned layers) const {
  if (!m_Live) return false;
  return std::any_of(m_Live->pairs.begin(), m_Live->pairs.end(), [&](const Pair* pair) {
    // A pair holds both colliders, so the other is at 1 when this one is at 0, and the reverse.
    const LiveCollider& other = *pair->live[pair->live[0] == m_Live.get() ? 1 : 0];
    return pair->solid && pair->touching && (layers & other.bit);
  });
}

Collider::Kind Collider::TraceInWorld(std::vector<Vector2>& points, float& radius) const {
  points.clear();
  const Kind kind = Trace(points);
  const Matrix& toWorld = Self().ToWorld();
  // The offset is added before the matrix, so it turns and scales with the object; the 1 lets the
  // object's position count.
  for (Vector2& point : points) point = toWorld * Vector4(point + m_Offset, 0, 1);
  radius = Radius() * LongestSide(toWorld);
  return kind;
}

Bounds Collider::WorldBounds() const {
  // Keeps its memory between calls, so two threads must not be in here at once.
  static std::vector<Vector2> points;
  float radius = 0;
  TraceInWorld(points, radius);
  // Without points there is no first one to start from, so the bounds shrink to the object's
  // position.
  if (points.empty()) return {Self().Position(), Self().Position()};
  Bounds bounds{points[0], points[0]};
  for (const Vector2 point : points) bounds = {glm::min(bounds.min, point), glm::max(bounds.max, point)};
  // A disc at 3,4 with radius 0.5 has one point and gets the bounds 2.5,3.5 to 3.5,4.5.
  return {bounds.min - radius, bounds.max + radius};
}

std::pair<std::vector<Vector2>, bool> Collider::WorldOutline() const {
  std::vector<Vector2> points;
  float radius = 0;
  const Kind kind = TraceInWorld(points, radius);
  // A disc has only its centre, which is no outline.
  if (kind == Kind::Disc) points.clear();
  return {std::move(points), kind == Kind::Area};
}

Collider::Kind BoxCollider::Trace(std::vector<Vector2>& points) const {
  const Vector2 half = m_Size * 0.5f;
  // Counter-clockwise from the lower left: a size of 2,1 gives -1,-0.5 1,-0.5 1,0.5 -1,0.5.
  points.insert(points.end(), {-half, {half.x, -half.y}, half, {-half.x, half.y}});
  return Kind::Area;
}

Collider::Kind CircleCollider::Trace(std::vector<Vector2>& points) const {
  points.emplace_back(0, 0);
  return Kind::Disc;
}

Collider::Kind PointsCollider::Trace(std::vector<Vector2>& points) const {
  points.insert(points.end(), m_Points.begin(), m_Points.end());
  return m_Kind;
}

bool FromText(std::string_view text, PointList& points) {
  // Read into a list of its own, so that a bad part leaves the caller's points as they were.
  // Repeated spaces are skipped, and a text without points gives an empty list and true.
  PointList read;
  for (const auto part : Split(text, ' ')) {
    if (Trim(part).empty()) continue;
    if (!FromText(part, read.emplace_back())) return false;
  }
  points = std::move(read);
  return true;
}
