/*
 * Draws repeatable random numbers from a seed; the other draws go through Below, whose count must
 * be above zero.
 */
#pragma once
#include <iterator>
#include <random>

/// A test's own chance, apart from the game's.
class Chance {
 public:
  explicit Chance(uint64_t seed) : m_Numbers(seed) {}

  size_t Below(size_t count) { return size_t(m_Numbers() % count); }
  bool OneIn(size_t count) { return Below(count) == 0; }
  // Between 2 and 4, a draw of 5000 gives 3.
  float Between(float least, float most) { return least + (most - least) * float(Below(10000)) / 10000; }
  const auto& Pick(const auto& list) { return list[Below(std::size(list))]; }

 private:
  std::mt19937_64 m_Numbers;
};
