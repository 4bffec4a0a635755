/*
 * Gathers strokes and discs for one frame and draws them over the world. Paths and circles are
 * broken down into single lines, which wait in one shared list while discs wait in another. Draw
 * first walks the object tree so that shapes can add theirs, then makes triangles of the discs and
 * thin rectangles of the strokes, flushes the batch and empties both lists.
 */
#include "engine/render/shapes/Lines.h"

#include "engine/base/Log.h"
#include "engine/render/Batch.h"
#include "engine/render/Camera.h"
#include "engine/render/shapes/HasShape.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"

namespace {

constexpr float Thickness = 2;  // pixels of the window
constexpr int DiscCorners = 24, CircleCorners = 32;

struct Spot {
  Vector2 center;
  float radius;
  Color color;
};
bool s_On = false;
std::vector<Lines::Stroke> s_Strokes;
std::vector<Spot> s_Spots;

const bool linesRegistered = Engine::AtEnd([] { Lines::SetOn(false); });

// An inactive object ends the walk for its whole branch, children included.
void Show(const Object& object) {
  if (!object.ActiveInTree()) return;
  for (const Component* component : object.Components())
    if (auto* shape = dynamic_cast<const HasShape*>(component); shape && component->Enabled())
      Guard(component->Class().name, [&] { shape->DrawShape(); });
  for (const Object* child : object.Children()) Show(*child);
}

}

bool Lines::On() { return s_On; }
const std::vector<Lines::Stroke>& Lines::Strokes() { return s_Strokes; }

// Switching either way drops what still waits, so no strokes from before turn up later.
void Lines::SetOn(bool on) {
  s_On = on;
  s_Strokes.clear();
  s_Spots.clear();
}

void Lines::Line(Vector2 from, Vector2 to, Color color) {
  if (s_On) s_Strokes.push_back({from, to, color});
}

void Lines::Path(std::span<const Vector2> points, bool closed, Color color) {
  for (size_t i = 1; i < points.size(); ++i) Line(points[i - 1], points[i], color);
  // Two points are joined already, and closing them would draw the same line twice.
  if (closed && points.size() > 2) Line(points.back(), points.front(), color);
}

void Lines::Circle(Vector2 center, float radius, Color color) {
  std::array<Vector2, CircleCorners> corners;
  for (size_t i = 0; i < corners.size(); ++i) {
    const float angle = 2 * Pi * float(i) / CircleCorners;
    corners[i] = center + radius * Vector2(std::cos(angle), std::sin(angle));
  }
  Path(corners, true, color);
}

void Lines::Disc(Vector2 center, float radius, Color color) {
  if (s_On) s_Spots.push_back({center, radius, color});
}

void Lines::Draw(Batch& batch, const Camera& camera) {
  for (const Object* object : Object::Roots()) Show(*object);

  batch.SetView(camera.ToScreen());
  // Turns pixels into units, with 2 * m_Size as the height that the camera shows: at size 5 and
  // 1000 pixels it is 2 * 2 * 5 / 1000 = 0.02.
  const float thickness = Thickness * 2 * camera.m_Size / camera.PixelSize().y;
  for (const auto& [center, radius, color] : s_Spots) {
    std::array<Vertex, DiscCorners> corners;
    std::array<uint16_t, (DiscCorners - 2) * 3> triangles;
    for (uint16_t i = 0; i < DiscCorners; ++i) {
      const float angle = 2 * Pi * i / DiscCorners;
      corners[i] = {{center + radius * Vector2(std::cos(angle), std::sin(angle)), 0}, {}, color};
      // A fan around corner 0: from the third corner on, each adds a triangle with the one before
      // it, so 24 corners make 22 triangles.
      if (i >= 2) std::ranges::copy(std::array<uint16_t, 3>{0, uint16_t(i - 1), i}, &triangles[(i - 2) * 3]);
    }
    batch.Triangles(nullptr, nullptr, corners, triangles);
  }
  for (const auto& [from, to, color] : s_Strokes) {
    const Vector2 along = to - from;
    const float length = glm::length(along);
    // A stroke without length has no direction, and the division below would fill the matrix with
    // invalid numbers.
    if (length == 0) continue;
    // x points along the stroke and y is x turned left by 90 degrees. With these as axes the
    // rectangle can be given flat, from 0 to the length and half the thickness to either side.
    const Vector2 x = along / length, y(-x.y, x.x);
    const Matrix place(Vector4(x, 0, 0), Vector4(y, 0, 0), Vector4(0, 0, 1, 0), Vector4(from, 0, 1));
    batch.Quad(nullptr, nullptr, place, {{0, -thickness / 2}, {length, thickness / 2}}, color);
  }
  batch.Flush();
  s_Spots.clear();
  s_Strokes.clear();
}
