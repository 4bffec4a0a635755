#pragma once
#include <span>
#include <vector>

#include "engine/base/Math.h"

class Batch;
class Camera;

/// The layer of lines over the world that shows colliders, markers and whatever else a developer wants to see.
class Lines {
 public:
  static bool On();
  static void SetOn(bool on);

  /// In the world's units, for this frame. Does nothing while the layer is off.
  static void Line(Vector2 from, Vector2 to, Color color);
  static void Path(std::span<const Vector2> points, bool closed, Color color);
  static void Circle(Vector2 center, float radius, Color color);
  static void Disc(Vector2 center, float radius, Color color);

  struct Stroke {
    Vector2 from, to;
    Color color;
  };
  /// What waits to be drawn.
  static const std::vector<Stroke>& Strokes();

 private:
  friend class Drawing;
  static void Draw(Batch& batch, const Camera& camera);
};
