/*
 * Measures behavior trees: the frames of a hundred objects that each run the tree in Text, and the
 * making of a single copy of it. Below and Count are small tasks registered here so that Text can
 * name them. They follow plain counters instead of chance, so the trees take the same course in
 * each run.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Object.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeAsset.h"

namespace {

class Below : public TreeCondition {
 public:
  // Holds in percent out of 100 calls. With 3 these are the 1st, 2nd and 100th, where the
  // remainder is 1, 2 and 0; with 100 it holds each time.
  bool Holds() override { return ++m_Asked % 100 < percent; }
  // The name is the attribute in Text, which gives a number or, as "$Rarely", a variable of the
  // tree.
  void Fields(auto& f) { f("percent", percent); }

 private:
  Shared<int> percent = 0;
  int m_Asked = 0;
};
TREE_TASK(Below);

class Count : public TreeTask {
 public:
  TreeStatus OnTick() override {
    sum = sum + 1;
    // From 0, the sums 1 to 9 leave a remainder and go on running; 10 succeeds. The sum isn't set
    // back, so the next success comes at 20.
    return int(sum) % 10 ? TreeStatus::Running : TreeStatus::Success;
  }
  void Fields(auto& f) { f("sum", sum); }

 private:
  Shared<float> sum = 0;
};
TREE_TASK(Count);

/// As large as a fighter's.
constexpr char Text[] = R"(<tree>
  <var name="Sum" type="float"/><var name="Rarely" type="int" value="3"/>
  <Selector>
    <Sequence abort="lower"><OnEvent event="Defence"/><Count/></Sequence>
    <Sequence abort="self"><Inverter><Below percent="100"/></Inverter><Count/></Sequence>
    <Sequence>
      <Count/>
      <Repeater><Selector>
        <Sequence abort="lower"><Below percent="$Rarely"/><Below percent="90"/><Count/><Count sum="$Sum"/></Sequence>
        <Sequence abort="both"><Below percent="50"/><Count/></Sequence>
        <Parallel><Count/><Count/></Parallel>
      </Selector></Repeater>
    </Sequence>
  </Selector>
</tree>)";

}

/// A frame of 100 fighters who think.
static void TickTrees(benchmark::State& state) {
  Engine engine({});
  const auto asset = std::make_shared<TreeAsset>("tree", Text);
  for (int i = 0; i < 100; ++i) {
    auto* tree = Object::Create("fighter")->Add<BehaviorTree>();
    tree->SetTree(asset, "tree");
    tree->Restart();
  }
  // The first frames, in which the trees start, stay out of the count.
  for (int i = 0; i < 10; ++i) engine.Frame(0.01f);
  const int64_t before = Allocations();
  for (auto _ : state) engine.Frame(0.01f);
  state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(TickTrees);

/// A new fighter's own copy of the tree.
static void CopyTree(benchmark::State& state) {
  Engine engine({});
  // Made before the loop, so that only Copy is timed.
  const TreeAsset asset("tree", Text);
  for (auto _ : state) benchmark::DoNotOptimize(asset.Copy(nullptr));
}
BENCHMARK(CopyTree);
