#pragma once

/// What only developers switch on.
struct MacroDetermine {
  static inline bool OpenTest = false;  // test keys, and figures over the game
};

struct CheckMacro {
  static constexpr bool IsEditor = false;  // the game has no editor to run in
};
