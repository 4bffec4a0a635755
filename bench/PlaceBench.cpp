#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/render/Drawing.h"
#include "engine/window/Window.h"
#include "game/levels/LevelMgr.h"
#include "tests/support/RealTime.h"
#include "tests/support/TestGame.h"

namespace {

constexpr int OrdinaryFrames = 30, FramesOfAChange = 150;

/// Milliseconds, from the shortest to the longest.
std::vector<double> TimeFrames(TestGame& game, int count) {
  std::vector<double> times;
  for (int frame = 0; frame < count; ++frame) {
    const auto start = std::chrono::steady_clock::now();
    game.Frames(1);
    times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::sort(times);
  return times;
}

}

/// From one place to the next of a level, with drawing. The longest frame of it should cost at most twice an ordinary
/// one.
static void EnteringAPlace(benchmark::State& state) {
  const RealTimeLoads realTime;
  TestGame game;
  const int level = int(state.range(0));
  game.Restart(EGameState_CG, {fmt::format("--level={}", level)});
  while (!LevelMgr::Instance().HasArrived()) game.Frames(1);
  game.Run(3);
  if (!Window::Open({.title = "", .offscreen = true})) return state.SkipWithError("there is nothing to draw with");
  TimeFrames(game, OrdinaryFrames);  // until the graphics card has all that it needs
  const double ordinary = TimeFrames(game, OrdinaryFrames)[OrdinaryFrames / 2];

  double longest = 0;
  for (auto _ : state) {
    LevelMgr::Instance().Load(level, 2, 0, UIPage::MainPage);
    longest = std::max(longest, TimeFrames(game, FramesOfAChange).back());
  }
  state.counters["ordinary_ms"] = ordinary;
  state.counters["longest_ms"] = longest;
  state.counters["longest_by_ordinary"] = longest / ordinary;
  state.counters["draw_calls"] = Drawing::Counts().calls;
  Window::Close();
}
BENCHMARK(EnteringAPlace)->DenseRange(1, 3)->Iterations(1)->Unit(benchmark::kMillisecond);
