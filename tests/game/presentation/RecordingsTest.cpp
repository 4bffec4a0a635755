#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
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
    std::vector<float> all(size_t(info.frames * info.channels));
    sf_readf_float(file, all.data(), info.frames);
    sf_close(file);
    second = size_t(info.samplerate);
    for (size_t i = 0; i < all.size(); i += size_t(info.channels)) samples.push_back(all[i]);
  }

  std::string name;
  size_t second;  // in samples
  std::vector<float> samples;
};

std::vector<Recording> All(const std::string& folder) {
  std::vector<Recording> all;
  for (const auto& recipe :
       std::filesystem::directory_iterator(std::filesystem::path(ContentSources) / "Auidio" / folder))
    all.emplace_back(folder, recipe.path().stem().string());
  EXPECT_FALSE(all.empty()) << folder;
  return all;
}

/// On average, in decibels below the loudest there can be.
double Level(std::span<const float> samples) {
  double sum = 0;
  for (const float sample : samples) sum += sample * sample;
  return 10 * std::log10(sum / double(samples.size()));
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
    for (const auto& [name, second, samples] : All(folder)) {
      SCOPED_TRACE(name);
      EXPECT_GE(samples.size() / second, seconds);
      EXPECT_NEAR(Level(samples), level, 3.5);
      float steepest = 0.001f;  // just before the seam and just after it
      for (size_t i = 1; i < second / 20; ++i)
        for (const size_t at : {i, samples.size() - i})
          steepest = std::max(steepest, std::abs(samples[at] - samples[at - 1]));
      EXPECT_LE(std::abs(samples.front() - samples.back()), 1.5f * steepest);
    }
}
