/*
 * Decodes the built sound files with libsndfile and checks figures measured from their samples:
 * peak, average level, loudest moment and the jump where a loop closes. The recipes in the source
 * folder decide which files several tests look for, so one that was never built ends its test with
 * an exception. Warnings and hits are compared twice, as recorded and through a filter.
 */
#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <numbers>
#include <regex>
#include <set>
#include <span>
#include <vector>

#include "ContentFolders.h"

// What can be measured of the sounds that the build makes from their recipes.

namespace {

/// Its left side.
struct Recording {
  Recording(const std::string& folder, const std::string& recording) : name(recording) {
    const std::string path = ContentBuilt + ("/Auidio/" + folder + "/") + name + (folder == "SE" ? ".wav" : ".ogg");
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) throw std::runtime_error(path);
    second = size_t(info.samplerate);
    std::vector<float> frame(size_t(info.channels));
    while (sf_readf_float(file, frame.data(), 1) == 1) samples.push_back(frame[0]);  // its length may be unknown
    sf_close(file);
  }

  std::string name;
  size_t second;  // in samples
  std::vector<float> samples;
};

std::vector<Recording> All(const std::string& folder) {
  std::vector<Recording> all;
  for (const auto& recipe :
       std::filesystem::directory_iterator(std::filesystem::path(ContentSources) / "Auidio" / folder))
    if (recipe.path().extension() == ".sox") all.emplace_back(folder, recipe.path().stem().string());
  EXPECT_FALSE(all.empty()) << folder;
  return all;
}

/// The largest step from one sample to the next, around the seam of a loop and at it.
struct Steps {
  // The floor of 0.001 keeps the limit above zero where a loop is silent around its seam.
  float near = 0.001f, seam;
};
Steps StepsOf(const Recording& loop) {
  const auto& samples = loop.samples;
  Steps steps{.seam = std::abs(samples.front() - samples.back())};
  // Covers a twentieth of a second at either end, about 2200 steps at 44100 Hz; the recording must
  // be longer than that, or the unsigned index wraps below zero.
  for (size_t i = 1; i < loop.second / 20; ++i)
    for (const size_t at : {i, samples.size() - i})
      steps.near = std::max(steps.near, std::abs(samples[at] - samples[at - 1]));
  return steps;
}

/// On average, in decibels below the loudest there can be.
double Level(std::span<const float> samples) {
  double sum = 0;
  for (const float sample : samples) sum += sample * sample;
  // The mean of squares needs the factor 10, not 20: a constant 0.5 gives 0.25, about -6 dB.
  // Silence gives minus infinity.
  return 10 * std::log10(sum / double(samples.size()));
}

/// The level of its loudest tenth of a second.
double Loudest(const Recording& sound) {
  std::vector<float> samples = sound.samples;
  const size_t length = sound.second / 10;
  // A shorter sound is filled up with silence, so one of 0.05 seconds is rated 3 dB lower than the
  // same loudness held for the whole tenth.
  samples.resize(std::max(samples.size(), length));
  double loudest = -100;
  for (size_t at = 0; at + length <= samples.size(); at += length / 10)
    loudest = std::max(loudest, Level(std::span(samples).subspan(at, length)));
  return loudest;
}

/// What a small speaker gives of it: little below 450 Hz (two filters of the second order, after Butterworth).
Recording OnAPhone(Recording sound) {
  const double angle = 2 * std::numbers::pi * 450 / double(sound.second), cosine = std::cos(angle);
  // These qualities make the pair a Butterworth filter of the fourth order: at 450 Hz their gains
  // multiply to 0.5412 * 1.3066 = 0.707, or -3 dB.
  for (const double quality : {0.5412, 1.3066}) {
    const double alpha = std::sin(angle) / 2 / quality, gain = (1 + cosine) / 2 / (1 + alpha);
    const double a1 = -2 * cosine / (1 + alpha), a2 = (1 - alpha) / (1 + alpha);
    double first = 0, second = 0;
    for (float& sample : sound.samples) {
      const double in = sample, out = gain * in + first;
      // Has to be computed before second changes, as it needs that value from the previous sample.
      first = -2 * gain * in - a1 * out + second;
      second = gain * in - a2 * out;
      sample = float(out);
    }
  }
  return sound;
}

}

TEST(Recordings, EffectsAreHeardAndLeaveRoomForOthers) {
  for (const Recording& sound : All("SE")) {
    const auto [low, high] = std::ranges::minmax(sound.samples);
    EXPECT_GT(std::max(-low, high), 0.05f) << sound.name;
    EXPECT_LT(std::max(-low, high), 0.8f) << sound.name;
  }
}

TEST(Recordings, TunesAndAmbiencesAreLongAlikeInLoudnessAndGoRoundWithoutAClick) {
  for (const auto& [folder, seconds, level] : {std::tuple("BGM", 75u, -26), {"BSE", 50u, -33}})
    for (const Recording& sound : All(folder)) {
      SCOPED_TRACE(sound.name);
      // Whole seconds, rounded down: 74.9 counts as 74 and fails for BGM.
      EXPECT_GE(sound.samples.size() / sound.second, seconds);
      EXPECT_NEAR(Level(sound.samples), level, 3.5);
      const Steps steps = StepsOf(sound);
      EXPECT_LE(steps.seam, 1.5f * steps.near);
    }
  for (const char* name : {"rain", "wheel", "ui_dying"}) {
    const Steps steps = StepsOf({"SE", name});
    EXPECT_LE(steps.seam, 1.5f * steps.near) << name;
  }
}

TEST(Recordings, AWarningAWoundAndAHitAreHeardBesideEachOtherAlsoOnAPhone) {
  std::set<std::string> names{"glint", "wood_creak", "ui_dying"};
  std::ifstream table(ContentSources + std::string("/Config/MaterialAudioData.csv"));
  const std::string hits(std::istreambuf_iterator<char>(table), {});
  const std::regex sound("SE/(\\w+)");
  for (std::sregex_iterator hit(hits.begin(), hits.end(), sound), end; hit != end; ++hit) names.insert((*hit)[1]);
  // At least eight names must come from the table, so a file that can't be read doesn't pass with
  // the three fixed ones.
  EXPECT_GT(names.size(), 10u);

  std::map<double, std::string> loudness, onAPhone;
  for (const std::string& name : names) {
    const Recording all("SE", name), phone = OnAPhone(all);
    // Keyed by level, the maps sort themselves: begin() is the quietest sound and rbegin() the
    // loudest, and the distance between them is limited below.
    loudness[Loudest(all)] = onAPhone[Loudest(phone)] = name;
    EXPECT_GT(Level(phone.samples), Level(all.samples) - 10) << name;
  }
  for (const auto& heard : {loudness, onAPhone})
    EXPECT_LT(heard.rbegin()->first - heard.begin()->first, 8)
        << heard.begin()->second << " beside " << heard.rbegin()->second;
}
