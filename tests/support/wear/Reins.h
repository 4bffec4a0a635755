#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <tuple>

/// Sees whether she goes where she is steered, and nowhere else. Nothing is said of the first moments after a change or
/// after frames that it hasn't seen, or while she does anything but stand and run.
class Reins {
 public:
  /// Once a frame, with the side that the hands hold alone, −1 or 1, or 0 while they hold nothing at all. What is wrong
  /// with her, or nothing.
  std::string Look(std::optional<int> side);

 private:
  std::tuple<bool, std::optional<int>> m_Seen;  // whether she was the player's, and the side
  float m_Seconds = 0;                          // for which that has lasted
  float m_X = 0;
  int64_t m_Frame = 0;  // of the last look
};
