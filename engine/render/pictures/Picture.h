#pragma once
#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/files/Assets.h"

/// How many pixels of a picture are one unit of the world. On the canvas one is a unit.
constexpr float PixelsPerUnit = 100;

/// A picture by path ("ui/arrow"): a part of a texture that several may share.
///
/// The content file "Pictures", which the build writes (cmake/atlas.cpp), says where each one lies, in pixels from the
/// texture's lower left corner:
///
///   <pictures>
///     <picture name="ui/arrow" texture="atlas/0" rect="2,2,64,32" border="8,8,8,8"/>
///   </pictures>
///
/// One that isn't listed there is the texture of its own path. "white" is always there, for plain areas.
struct Picture {
  std::string name;
  std::shared_ptr<Texture> texture;  // none is plain white
  Bounds uv{{0, 0}, {1, 1}};         // y up, like everything
  Vector2 size{0, 0};                // in pixels
  Vector4 border{0, 0, 0, 0};        // left, bottom, right, top: what a sliced image does not stretch
};
