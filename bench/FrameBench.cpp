#include <benchmark/benchmark.h>

#include <memory>

#include "bench/Allocations.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Task.h"

namespace {

/// Passes its hooks on under other names, as the game's own base class does.
class Base : public Component {
 public:
  virtual void DoFrame() {}
  virtual void DoLate() {}
  void OnFrame() override { DoFrame(); }
  void OnLate() override { DoLate(); }

  template <class T>
  static constexpr unsigned HooksOf() {
    return Differ(&T::DoFrame, &Base::DoFrame) * HookFrame | Differ(&T::DoLate, &Base::DoLate) * HookLate;
  }
};

class Counter : public Base {
 public:
  void DoFrame() override { ++m_Count; }
  int m_Count = 0;
};
COMPONENT(Counter);

/// Of two kinds, so that the calls stay virtual.
struct Bare {
  virtual ~Bare() = default;
  virtual void Frame() { ++m_Count; }
  int m_Count = 0;
};
struct OtherBare : Bare {
  void Frame() override { m_Count += 2; }
};

class Sleeper : public Component {
 public:
  void OnStart() override { Sleep(); }
  Task Sleep() {
    for (;;) co_await NextFrame();
  }
};
COMPONENT(Sleeper);

}

/// A frame over 10,000 components with one hook.
static void FrameOfComponents(benchmark::State& state) {
  Engine engine({});
  for (int i = 0; i < 10000; ++i) Object::Create("counter")->Add<Counter>();
  engine.Frame(0);
  for (auto _ : state) engine.Frame(0);
}
BENCHMARK(FrameOfComponents);

/// The same calls by a bare loop.
static void BareLoop(benchmark::State& state) {
  std::vector<std::unique_ptr<Bare>> all(10000);
  for (size_t i = 0; i < all.size(); ++i)
    if (i % 100)
      all[i] = std::make_unique<Bare>();
    else
      all[i] = std::make_unique<OtherBare>();
  for (auto _ : state) {
    for (auto& one : all) one->Frame();
    benchmark::ClobberMemory();
  }
}
BENCHMARK(BareLoop);

/// Copies of a template of 50 objects, with two components each.
static void CopyTemplate(benchmark::State& state) {
  Engine engine({});
  Object* original = Object::Create("original");
  for (int i = 0; i < 49; ++i) {
    Object* child = Object::Create("child", original);
    child->Add<Counter>();
    child->Add<Counter>();
  }
  for (auto _ : state) {
    original->Clone()->Destroy();
    engine.Frame(0);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(CopyTemplate);

/// A frame in which nothing happens, with 1,000 components and 100 tasks that wait.
static void IdleFrame(benchmark::State& state) {
  Engine engine({});
  for (int i = 0; i < 1000; ++i) Object::Create("counter")->Add<Counter>();
  for (int i = 0; i < 100; ++i) Object::Create("sleeper")->Add<Sleeper>();
  for (int i = 0; i < 10; ++i) engine.Frame(0.02f);
  const int64_t before = Allocations();
  for (auto _ : state) engine.Frame(0.02f);
  state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(IdleFrame);
