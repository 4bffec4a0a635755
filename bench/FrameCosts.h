#pragma once
#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "bench/Allocations.h"
#include "engine/audio/AudioDevice.h"
#include "engine/base/Log.h"

/// Runs frames of the game until the benchmark has seen enough, and counts for each:
///
///   allocations     how often memory is asked for
///   allocating      the part of all frames in which that happens at all
///   without_mixing  microseconds of the processor, less those in which sound was mixed
///
/// The benchmark's own time has the mixing in it, since the silent device mixes within the frame. For a player's
/// speakers OpenAL does that on a thread of its own.
template <class F>
void CountFrameCosts(benchmark::State& state, F frame) {
  const auto device = AudioDevice::Get();
  Log::SetOn(false);
  const int64_t allocations = Allocations();
  const auto mixing = device->MixingTime();
  const auto start = std::chrono::steady_clock::now();
  const std::clock_t processor = std::clock();
  int64_t allocating = 0;
  for (auto _ : state) {
    const int64_t before = Allocations();
    frame();
    allocating += Allocations() != before;
  }
  const double microseconds = 1e6 * double(std::clock() - processor) / CLOCKS_PER_SEC;
  const double mixingPart = (device->MixingTime() - mixing) / (std::chrono::steady_clock::now() - start);
  const double asked = double(Allocations() - allocations), frames = double(state.iterations());
  Log::SetOn(true);
  state.counters["allocations"] = asked / frames;
  state.counters["allocating"] = double(allocating) / frames;
  state.counters["without_mixing"] = microseconds * (1 - mixingPart) / frames;
}
