#pragma once
#include <fmt/ranges.h>

#include <algorithm>
#include <initializer_list>

#include "engine/base/Log.h"

/// Whether a command can go by these seconds. With one below 0 it does nothing, and the log says why.
inline bool PossibleTimes(std::initializer_list<float> seconds) {
  const bool possible = std::ranges::all_of(seconds, [](float time) { return time >= 0; });
  if (!possible) Log::Error("nothing can take less than no time: {}", fmt::format("{}", fmt::join(seconds, ", ")));
  return possible;
}
