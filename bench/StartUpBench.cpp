/*
 * Times, in each iteration, the building of an engine on the content sources, the Init of the
 * tables and the engine's end.
 */
#include <benchmark/benchmark.h>

#include "ContentFolders.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "game/tables/BaseDataMananger.h"

/// From the files to the tables.
static void ReadAllTables(benchmark::State& state) {
  Log::SetOn(false);
  for (auto _ : state) {
    const Engine engine({.content = {ContentSources}, .user = {}});
    BaseDataMananger::Instance().Init();
  }
  Log::SetOn(true);
}
BENCHMARK(ReadAllTables)->Unit(benchmark::kMillisecond);
