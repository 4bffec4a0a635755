#pragma once
#include <memory>
#include <string>

#include "engine/base/Math.h"

class Texture;

/// A picture by path ("ui/arrow"): a part of a texture that several may share.
struct Picture {
  std::string name;
  std::shared_ptr<Texture> texture;
  Bounds uv{{0, 0}, {1, 1}};  // y up, like everything
  Vector2 size{0, 0};         // in pixels; 100 of them are one unit of the world, one is a unit of the canvas
  Vector4 border{0, 0, 0, 0}; // left, bottom, right, top: what a sliced image does not stretch
};
