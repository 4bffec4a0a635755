#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

/// The nearest number that a count can be: never below nothing, and never running over.
inline int AsCount(int64_t number, int most = std::numeric_limits<int>::max()) {
  return int(std::max<int64_t>(std::min<int64_t>(number, most), 0));
}
