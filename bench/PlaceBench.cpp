#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "engine/render/Drawing.h"
#include "engine/window/Window.h"
#include "game/levels/LevelMgr.h"
#include "tests/support/RealTime.h"
#include "tests/support/TestGame.h"

namespace {

constexpr int OrdinaryFrames = 31, FramesAfterArrival = 60;

/// Milliseconds on the clock, and those of them in which the game's own thread worked, which a busy machine hardly
/// changes.
struct Cost {
  double clock = 0, work = 0;
};

Cost Now() {
  timespec work{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &work);
  return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(),
          double(work.tv_sec) * 1e3 + double(work.tv_nsec) / 1e6};
}

Cost TimeFrame(TestGame& game) {
  const Cost before = Now();
  game.Frames(1);
  const Cost after = Now();
  return {after.clock - before.clock, after.work - before.work};
}

Cost MedianFrame(TestGame& game) {
  std::vector<double> clock, work;
  for (int frame = 0; frame < OrdinaryFrames; ++frame) {
    const Cost cost = TimeFrame(game);
    clock.push_back(cost.clock);
    work.push_back(cost.work);
  }
  std::ranges::sort(clock);
  std::ranges::sort(work);
  return {clock[OrdinaryFrames / 2], work[OrdinaryFrames / 2]};
}

}

/// Into a place from the one before it in its level, with drawing. The longest frame of it should cost at most twice an
/// ordinary one, of whichever of the two places is dearer to draw.
static void EnteringAPlace(benchmark::State& state) {
  const RealTimeLoads realTime;
  TestGame game;
  const int level = int(state.range(0)), part = int(state.range(1));
  game.Restart(EGameState_CG, {fmt::format("--level={},{}", level, part - 1)});
  while (!LevelMgr::Instance().HasArrived()) game.Frames(1);
  game.Run(3);
  if (!Window::Open({.title = "", .offscreen = true})) return state.SkipWithError("there is nothing to draw with");
  MedianFrame(game);  // until the graphics card has all that it needs
  const Cost before = MedianFrame(game);

  Cost longest;
  for (auto _ : state) {
    LevelMgr::Instance().Load(level, part, 0, UIPage::MainPage);
    for (int since = 0; since < FramesAfterArrival; since += LevelMgr::Instance().HasArrived()) {
      const Cost cost = TimeFrame(game);
      longest = {std::max(longest.clock, cost.clock), std::max(longest.work, cost.work)};
    }
  }
  const Cost after = MedianFrame(game);
  state.counters["before_ms"] = before.clock;
  state.counters["after_ms"] = after.clock;
  state.counters["longest_ms"] = longest.clock;
  state.counters["longest_by_ordinary"] = longest.clock / std::max(before.clock, after.clock);
  state.counters["longest_work_ms"] = longest.work;
  state.counters["draw_calls"] = Drawing::Counts().calls;
  Window::Close();
}
BENCHMARK(EnteringAPlace)->ArgsProduct({{1, 2, 3}, {2, 3, 4}})->Iterations(1)->Unit(benchmark::kMillisecond);
