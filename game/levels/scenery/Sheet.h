#pragma once
#include <array>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/render/Batch.h"
#include "engine/render/pictures/Picture.h"

using Outline = std::vector<Vector2>;

/// Closed outlines as files write them, with a semicolon between two: "0,0 0,2 9,2 9,0; 12,0 13,4 14,0". Each is turned
/// to run clockwise, so that its upper side runs to the right.
struct Outlines : std::vector<Outline> {};
bool FromText(std::string_view text, Outlines& outlines);

/// A colour that changes with the height.
struct Shading {
  Shading(Color all) : high(all), low(all) {}
  Shading(Color above, float upper, Color below, float lower) : high(above), low(below), top(upper), foot(lower) {}
  Color At(float y) const { return top > foot ? Lerp(low, high, (y - foot) / (top - foot)) : high; }

  Color high, low;
  float top = 0, foot = 0;
};

/// A part of an area between two upright cuts: its corners from the lower left, counter-clockwise.
using Slice = std::array<Vector2, 4>;
/// The area inside the outlines. One inside another is a hole.
std::vector<Slice> SlicesOf(std::span<const Outline> outlines);

/// Paper that is cut once and drawn many times. What is added later lies on top. Plain areas take their colour from the
/// texture of the scenery's pictures, so that a whole place is a few calls to the graphics card.
class Sheet {
 public:
  /// Empties it. What comes now is given in the units of this place.
  void Begin(const Matrix& place);

  /// With soft edges, since nothing else smooths them.
  void Fill(std::span<const Outline> outlines, const Shading& shading);
  void Fill(const Outline& clockwise, const Shading& shading) { Fill({&clockwise, 1}, shading); }
  /// A band on the right of a line, as seen along it.
  void Stroke(std::span<const Vector2> line, float width, Color color);
  /// With hard edges, and a colour for each corner.
  void Patch(const Slice& corners, const std::array<Color, 4>& colors);
  /// A picture, or the part of its width between two fractions.
  void Stamp(const Picture& picture, const Slice& corners, Color color, bool glows = false, Vector2 part = {0, 1});

  void Draw(Batch& batch) const;
  const Bounds& WorldBounds() const { return m_Bounds; }

 private:
  void Soften(Vector2 from, Vector2 to, const Shading& shading);
  void Add(const Picture& picture, const Slice& corners, const Bounds& uv, const std::array<Color, 4>& colors,
           float glow);

  /// Quads of one texture.
  struct Run {
    const Texture* texture;
    size_t first, count;  // among the vertices
  };
  std::vector<Run> m_Runs;
  std::vector<Vertex> m_Vertices;
  Matrix m_Place{1};
  Bounds m_Bounds;
  std::shared_ptr<Picture> m_Plain;
};
