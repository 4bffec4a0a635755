/*
 * One shared state is stepped by each draw, and the result is scaled to a range.
 */
#include "engine/base/Random.h"

namespace {
uint64_t s_State = 1;
}

void Random::Seed(uint64_t seed) { s_State = seed; }

// SplitMix64
uint64_t Random::Next() {
  uint64_t z = s_State += 0x9e3779b97f4a7c15;
  z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
  z = (z ^ z >> 27) * 0x94d049bb133111eb;
  return z ^ z >> 31;
}

// The upper 32 bits times the range stay within 64 bits; 0x80000000 with 0 to 10 gives 5. An empty
// range draws nothing.
int Random::Int(int min, int max) {
  if (max <= min) return min;
  const uint64_t range = uint64_t(int64_t(max) - min);
  return int(min + int64_t((Next() >> 32) * range >> 32));
}

float Random::Float(float min, float max) {
  constexpr uint64_t steps = (1 << 24) - 1;
  return float(min + (double(max) - min) * (double(Next() >> 40) / steps));
}
