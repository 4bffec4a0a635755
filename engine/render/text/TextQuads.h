#pragma once
#include <utility>
#include <vector>

#include "engine/render/Batch.h"
#include "engine/render/text/TextLayout.h"

/// The corners of a rectangle that shows a part of a texture.
inline std::array<Vertex, 4> Corners(const Bounds& rect, const Bounds& uv, Color color) {
  return {{{{rect.min, 0}, uv.min, color},
           {{rect.max.x, rect.min.y, 0}, {uv.max.x, uv.min.y}, color},
           {{rect.max, 0}, uv.max, color},
           {{rect.min.x, rect.max.y, 0}, {uv.min.x, uv.max.y}, color}}};
}

/// The letters of a text as quads, by the texture that shows them; there is seldom more than one.
struct TextQuads {
  std::vector<std::pair<const Texture*, std::vector<Vertex>>> parts;

  /// Adds some letters of one line, which begins here on its base. They are drawn for a screen on which one unit takes
  /// so many pixels. Letters without a colour of their own have the text's, and all are as transparent as that.
  void Add(const TextLayout& layout, size_t begin, size_t end, Vector2 place, float pixelsPerUnit, Color color);
};
