#pragma once
#include "game/core/NotBuilt.h"

class Object;

/// The spot of shade under whoever stands on the ground.
class Shadow {
 public:
  /// Gives the object one, unless it has it.
  static void Create(Object&) { NotBuilt(); }
};
