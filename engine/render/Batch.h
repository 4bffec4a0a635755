#pragma once
#include <cstdint>
#include <span>

#include "engine/base/Math.h"

class Material;
class Texture;
struct Picture;

struct Vertex {
  Vector3 position;
  Vector2 uv{0, 0};
  Color color;
};

/// Collects triangles and draws them in order, in as few calls as texture, material and clipping allow.
class Batch {
 public:
  /// How positions become places on the screen. Counts for what is added from now on.
  void SetView(const Matrix& toScreen);
  /// Leaves out all that lies outside of this rectangle of screen pixels; none lifts it.
  void SetClip(const Bounds* pixels);

  /// No texture means plain white; no material means the ordinary one.
  void Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                 std::span<const uint16_t> indices);
  /// A picture over a rectangle that a matrix places.
  void Quad(const Picture* picture, const Material* material, const Matrix& place, const Bounds& rect, Color color);
  void Flush();
};
