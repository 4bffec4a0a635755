#pragma once
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/shapes/HasShape.h"
#include "engine/scene/Component.h"

class BoxCollider;
class CircleCollider;
class InteractiveItem;
class PolygonCollider;

/// Shows what a place is made of, in the layer of lines that the Home key switches for developers. Colliders are drawn
/// as the physics has them: turned, scaled and mirrored.
///
///   red line      a floor or a wall             red dot       where a thing, a point, a monster or a sound is placed
///   green line    a platform to drop through    blue outline  a thing, a trigger, any other box
///   green region  where a thing is in reach     yellow line   from a thing to what it switches; white: to its group
///   fighter       green on the ground, else red yellow frame  one screen around the point that the pointer is near
class DebugOutlines : public Component, public HasShape {
 public:
  void OnFrame() override;
  void DrawShape() const override;

 private:
  void Draw(const Object& object) const;
  void DrawLinks(const InteractiveItem& thing) const;
  void DrawViewOfPoint() const;

  mutable Vector2 m_Pointer{-1e6f, -1e6f};  // where it was last, in pixels
};

/// Gives the outline of its object's colliders of one kind another colour:
///
///   <BoxCollider size="1,4"/><DrawBoxCollider2D _drawColor="#FF00FF"/>
template <class TCollider>
class DrawCollider : public Component {
 public:
  Color _drawColor{1, 0, 0, 1};

  void Fields(auto& f) { f("_drawColor", _drawColor); }
};
using DrawBoxCollider2D = DrawCollider<BoxCollider>;
using DrawColliderCircle2D = DrawCollider<CircleCollider>;
using DrawPolygonCollider2D = DrawCollider<PolygonCollider>;

/// The ways that its object has gone.
class PathTracer : public Component, public HasShape {
 public:
  /// In every fifth frame, the line is drawn on to where the object is.
  void Trace();
  void NewLine() { m_Lines.emplace_back(); }

  void DrawShape() const override;

 private:
  std::vector<std::vector<Vector2>> m_Lines{1};
};
