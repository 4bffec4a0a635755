#pragma once
#include <map>
#include <optional>
#include <random>
#include <string>

/// The eyes and hands of a person who has never met the boss. He sees things late, makes nothing of an attack until he
/// has met it a few times, and even then mistimes his answer and now and then forgets it. He learns from try to try.
class Newcomer {
 public:
  explicit Newcomer(int seed) : m_Chance(unsigned(seed)) {}

  /// To be asked in every frame in which a threat of this kind shows. None while he makes nothing of it; otherwise by
  /// how many frames his answer comes too early, or below zero too late. What a wind-up has announced, as it has
  /// every shot, doesn't take him by surprise.
  std::optional<float> Reads(const std::string& kind, int64_t whose, bool announced);
  /// Whether his finger is down, when he presses a key again and again.
  static bool Taps();

 private:
  struct Sighting {
    int64_t first = 0, last = 0;  // frames
    std::optional<float> error;
  };

  std::mt19937 m_Chance;
  std::map<std::string, int> m_Met;  // how often, by kind
  std::map<std::pair<std::string, int64_t>, Sighting> m_Sightings;
};
