#pragma once
#include <string_view>
#include <vector>

/// A shape drawn by hand: a value over time, smooth between its keys and level outside of them.
///
/// In files each key is its time, its value and the slopes before and behind it: "0,0,0,1 1,1,1,0" is a straight line.
struct Curve {
  struct Key {
    float time, value;
    float in, out;  // slopes
  };
  std::vector<Key> m_Keys;  // by time

  /// From (0, 0) to (1, 1).
  static Curve Line() { return {{{0, 0, 0, 1}, {1, 1, 1, 0}}}; }

  /// The value at this time; 0 on a curve without keys.
  float At(float time) const;
};

bool FromText(std::string_view text, Curve& curve);
