/*
 * Measures the script system in two ways: one line of text run over and over, and a hundred
 * started lists that are updated while they wait. Each benchmark registers a command of its own,
 * holds an engine while it runs, and compares Allocations before and after its loop.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/scene/Engine.h"
#include "game/script/ScriptMgr.h"

/// Lines as clips run them: what it costs to find the command and its arguments.
static void RunScriptLines(benchmark::State& state) {
  [[maybe_unused]] static float sum = 0;
  // The library may call this function several times while it looks for a fitting number of
  // iterations; the static registers the command in the first call only.
  static const bool registered = ScriptMgr::Register({{"sum", [](const ScriptCaller&, const ScriptParams& param) {
                                                         // Arguments count from 0: in the line below, 2 is 17
                                                         // and 3 is 0.35, so each run adds 17.35.
                                                         sum += param.Float(2) + param.Float(3);
                                                         return param.Text(1).empty();
                                                       }}});
  if (!registered) return;
  Engine engine({});
  auto& scripts = ScriptMgr::Instance();
  const int64_t before = Allocations();
  for (auto _ : state) scripts.RunScript("sum(this,JumpUp,17,0.35)");
  state.counters["lines"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
  state.counters["allocations a line"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(RunScriptLines);

/// A frame of a hundred lists, each with a condition that doesn't hold yet.
static void StepScriptLists(benchmark::State& state) {
  // The lists ask never(1), and 1 > 1 is false, so they still stand at their waitFor after any
  // number of updates.
  static const bool registered =
      ScriptMgr::Register({{"never", [](const ScriptCaller&, const ScriptParams& param) { return param.Int(0) > 1; }}});
  if (!registered) return;
  Engine engine({});
  auto& scripts = ScriptMgr::Instance();
  for (int i = 0; i < 100; ++i) {
    const auto list = scripts.CreateScriptList(nullptr);
    list->AddText("waitFor(never(1))->never(0)");
    list->Start();
  }
  // Taken after the lists are made, so that only the updates count.
  const int64_t before = Allocations();
  for (auto _ : state) scripts.Update();
  state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(StepScriptLists);
