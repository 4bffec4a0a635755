/*
 * Gives 1,000 objects a move and a turn each, then measures the time and the allocations of the
 * frames that run them.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/scene/Engine.h"
#include "engine/tween/Tween.h"

/// A frame in which 1,000 objects move and 1,000 turn.
static void RunTweens(benchmark::State& state) {
  Engine engine({});
  for (int i = 0; i < 1000; ++i) {
    Object* object = Object::Create("object");
    Tween().Move(object, {1, 2, 0}, 0.7f).BackAndForth();
    Tween().Turn(object, 90, 1.1f, Ease::InOutSine).BackAndForth();
  }
  // One frame goes ahead, so that its allocations aren't counted.
  engine.Frame(0.01f);
  const int64_t before = Allocations();
  for (auto _ : state) engine.Frame(0.01f);
  state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(RunTweens);
