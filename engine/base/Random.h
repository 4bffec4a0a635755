#pragma once
#include <cstdint>

/// The one source of chance. The same seed gives the same game.
class Random {
 public:
  static void Seed(uint64_t seed);
  static int Int(int min, int max);          // max excluded; min when there is nothing between them
  static float Float(float min, float max);  // both included

 private:
  static uint64_t Next();
};
