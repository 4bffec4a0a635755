#include "tests/support/bot/Newcomer.h"

#include <cmath>

#include "engine/scene/Time.h"

namespace {

// in frames
constexpr int Reaction = 18;
constexpr float Unsteadiness = 6;  // the standard deviation of his timing
constexpr int OutOfSight = 20;     // what shows again after so long is another attack
constexpr int FramesATap = 12;

constexpr double AtHisBest = 0.85;  // the part of the attacks that he answers in the end
constexpr double Lesson = 0.2;      // the part of the way there that each meeting takes him

}

std::optional<float> Newcomer::Reads(const std::string& kind, int64_t whose, bool announced) {
  const auto now = int64_t(Time::Frame());
  const auto [entry, isFirst] = m_Sightings.try_emplace({kind, whose});
  Sighting& sighting = entry->second;
  if (isFirst || now - sighting.last > OutOfSight) {
    sighting = {now, now, std::nullopt};
    if (std::bernoulli_distribution(AtHisBest * (1 - std::pow(1 - Lesson, m_Met[kind]++)))(m_Chance))
      sighting.error = std::normal_distribution<float>(0, Unsteadiness)(m_Chance);
  }
  sighting.last = now;
  return !announced && now - sighting.first < Reaction ? std::nullopt : sighting.error;
}

bool Newcomer::Taps() { return Time::Frame() % FramesATap < FramesATap / 3; }
