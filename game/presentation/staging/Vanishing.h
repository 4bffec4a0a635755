#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/Task.h"

class Character;

/// Lets the skeleton of its actor fade away and come back. A fade ends with the actor's life.
class Vanishing final : public Component {
 public:
  static constexpr int Steps = 25;  // one a frame

  /// Nothing for an object without a skeleton. A fade that still runs goes on beside it.
  static void Fade(Object& actor, bool isFadeIn);
  static void ShowShadow(const Object& actor, bool visible);
  /// At once it looks as ever: opaque, with its shadow and without a ghost trail.
  static void Undo(Character& who);

 private:
  Task Run(bool isFadeIn);
};
