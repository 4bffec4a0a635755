#pragma once
#include <cstdint>

/// What the program holds. Blocks and bytes are known only under the address sanitizer, and only their changes mean
/// something.
struct Memory {
  int64_t objects = 0;  // in the scene
  int64_t blocks = 0;
  int64_t bytes = 0;

  static Memory Now();
};
