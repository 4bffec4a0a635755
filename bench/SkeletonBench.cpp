/*
 * Compares the cost of whole skeletons with that of the matrix products alone. HundredSkeletons
 * writes a figure as text to a temporary folder, loads it, plays its clip on every skeleton and
 * asks for a bone's place after each frame. BareMatrices multiplies matrices for the same number
 * of bones with the same parents, without engine or clip.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/scene/Engine.h"
#include "engine/scene/files/Files.h"
#include "engine/skeleton/Skeleton.h"

namespace {

constexpr int Figures = 100;
// Five chains of five. Bones 5, 10, 15 and 20 begin a limb and hang on 0, 1, 2 and 3; the others
// hang on the bone before them.
constexpr int Bones = 25;

/// A trunk with four limbs, each bone of which moves.
int Parent(int bone) { return bone < 5 ? bone - 1 : bone % 5 == 0 ? bone / 5 - 1 : bone - 1; }

// Bone 7 gives the line "bone b7 b6 0.1,0.2", with 17 in the pose up and -27 in the pose down.
// Bone 0 has neither parent nor offset.
std::string Figure() {
  std::string bones, up, down;
  for (int i = 0; i < Bones; ++i) {
    const std::string name = " b" + std::to_string(i);
    bones += "bone" + name + (i > 0 ? " b" + std::to_string(Parent(i)) + " 0.1,0.2" : "") + "\n";
    up += name + " " + std::to_string(10 + i);
    down += name + " -" + std::to_string(20 + i);
  }
  return bones + "pose up" + up + "\npose down" + down + "\nclip wave 40 loop 0 up 15 rest 20 down\n";
}

}

/// The bones of 100 skeletons, each frame anew.
static void HundredSkeletons(benchmark::State& state) {
  // The process number keeps runs at the same time from removing each other's folder.
  const auto folder = std::filesystem::temp_directory_path() / ("skeletons" + std::to_string(getpid()));
  Files::Write(folder / "Figure.skeleton", Figure());
  {
    Engine engine({.content = {folder}, .user = folder});
    const auto data = Assets::Load<SkeletonData>("Figure");
    std::vector<Skeleton*> all;
    for (int i = 0; i < Figures; ++i) {
      all.push_back(Object::Create("figure")->Add<Skeleton>());
      all.back()->SetData(data);
      all.back()->Play("wave", true);
    }
    auto frame = [&] {
      engine.Frame(0.01f);
      // The last bone has the longest way to the root: 24 to 20, then 3 to 0.
      for (const Skeleton* skeleton : all) benchmark::DoNotOptimize(skeleton->PlaceOf(data->bones.back()));
    };
    // Ten frames go ahead, so that allocations at the start aren't counted.
    for (int i = 0; i < 10; ++i) frame();
    const int64_t before = Allocations();
    for (auto _ : state) frame();
    state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(HundredSkeletons);

/// The bare products of as many matrices.
static void BareMatrices(benchmark::State& state) {
  std::vector<Matrix> local(Figures * Bones, Matrix(0.9f)), world(local.size());
  for (auto _ : state) {
    for (size_t figure = 0; figure < local.size(); figure += Bones)
      for (int i = 0; i < Bones; ++i) {
        const size_t bone = figure + size_t(i);
        // A parent's number is lower than its child's, so its product is already there.
        world[bone] = i > 0 ? world[figure + size_t(Parent(i))] * local[bone] : local[bone];
      }
    benchmark::DoNotOptimize(world.data());
    // Makes the compiler treat the written matrices as read, or it could drop the work.
    benchmark::ClobberMemory();
  }
}
BENCHMARK(BareMatrices);
