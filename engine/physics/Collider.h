#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

/// A shape that meets others, on the layer of its object. It moves with the nearest body on its object or above it, and
/// stands still without one. Solid colliders stop bodies; triggers only notice. ContactEvents tell who met whom.
///
///   <BoxCollider size="1,4" offset="0,2" trigger="true"/>
///   <EdgeCollider points="0,1 12,1 16,3"/>
///
/// All of it can change while it runs, and its object may be moved, turned, mirrored and scaled: the shape follows
/// before the next step or cast, and whom it still overlaps then it has not met anew. A shape without extent meets
/// nothing.
class Collider : public Component {
 public:
  ~Collider() override;

  bool IsTrigger() const { return m_Trigger; }
  void SetTrigger(bool trigger);

  Vector2 Offset() const { return m_Offset; }
  void SetOffset(Vector2 offset);

  /// 0 is as smooth as ice; one of two that touch is enough for that.
  void SetFriction(float friction);
  /// 1 throws back what hits it as fast as it came.
  void SetBounciness(float bounciness);

  /// The upright rectangle around it in the world; its Closest() gives the point where something hits it.
  Bounds WorldBounds() const;

  /// Its points in the world, and whether the last leads back to the first. A disc has none.
  std::pair<std::vector<Vector2>, bool> WorldOutline() const;

  /// Whether it touched something solid on one of these layers in the last step.
  bool Touches(unsigned layers) const;

  void OnEnable() override;
  void OnDisable() override;
  void Fields(auto& f) {
    f("offset", m_Offset);
    f("trigger", m_Trigger);
    f("friction", m_Friction);
    f("bounciness", m_Bounciness);
  }

 protected:
  Collider();

  /// The points of its outline in the object's units, and what they mean.
  enum class Kind { Area, Line, Disc };
  virtual Kind Trace(std::vector<Vector2>& points) const = 0;
  virtual float Radius() const { return 0; }

  /// Takes the value if it is a sound one, and reshapes.
  template <class T, class U>
  void Set(T& field, const U& value);

 private:
  friend class Simulation;

  /// The same in the world, with the radius.
  Kind TraceInWorld(std::vector<Vector2>& points, float& radius) const;

  const uint32_t m_Age;  // smaller for the older one
  Vector2 m_Offset{0, 0};
  bool m_Trigger = false;
  float m_Friction = 0.4f;
  float m_Bounciness = 0;
  bool m_Warned = false;
  std::unique_ptr<struct LiveCollider> m_Live;  // while it is on
};

class BoxCollider final : public Collider {
 public:
  Vector2 Size() const { return m_Size; }
  void SetSize(Vector2 size);

  void Fields(auto& f) {
    Collider::Fields(f);
    f("size", m_Size);
  }

 private:
  Kind Trace(std::vector<Vector2>& points) const override;
  Vector2 m_Size{1, 1};
};

class CircleCollider final : public Collider {
 public:
  float Radius() const override { return m_Radius; }
  void SetRadius(float radius);
  std::string Flaw() const override;

  void Fields(auto& f) {
    Collider::Fields(f);
    f("radius", m_Radius);
  }

 private:
  Kind Trace(std::vector<Vector2>& points) const override;
  float m_Radius = 0.5f;
};

/// Points as files write them: "0,1 40,1".
struct PointList : std::vector<Vector2> {
  using vector::vector;
  using vector::operator=;
};
bool FromText(std::string_view text, PointList& points);

/// Its points, one after the other.
class PointsCollider : public Collider {
 public:
  const std::vector<Vector2>& Points() const { return m_Points; }
  void SetPoints(const std::vector<Vector2>& points);
  std::string Flaw() const override;

  void Fields(auto& f) {
    Collider::Fields(f);
    f("points", m_Points);
  }

 protected:
  explicit PointsCollider(Kind kind) : m_Kind(kind) {}

 private:
  Kind Trace(std::vector<Vector2>& points) const override;
  const Kind m_Kind;
  PointList m_Points;
};

/// Any outline, with or without dents, either way round.
class PolygonCollider final : public PointsCollider {
 public:
  PolygonCollider() : PointsCollider(Kind::Area) {}
};

/// A line from point to point, solid from both sides: floors and walls.
class EdgeCollider final : public PointsCollider {
 public:
  EdgeCollider() : PointsCollider(Kind::Line) {}
};
