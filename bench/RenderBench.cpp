#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/window/Window.h"

namespace {

/// A window so small that filling its pixels costs nothing, and pictures that share four textures, each with an order
/// of its own.
class Sprites {
 public:
  Sprites(int count, Vector2 where) {
    Window::Open({.title = "benchmark", .size = {16, 9}, .offscreen = true});
    m_Engine = std::make_unique<Engine>(Engine::Options{});
    auto* camera = Object::Create("camera")->Add<Camera>();
    camera->Self().SetPosition({0, 0, -60});
    std::vector<std::shared_ptr<Picture>> pictures(4);
    for (auto& picture : pictures) {
      picture = std::make_shared<Picture>();
      picture->texture = std::make_shared<Texture>(64, 64);
      picture->size = {64, 64};
    }
    // Every tenth is carried by a body that moves.
    Object* carrier = nullptr;
    for (int i = 0; i < count; ++i) {
      if (i % 100 == 0) {
        carrier = Object::Create("carrier");
        carrier->Add<Body>()->SetType(BodyType::Kinematic);
        carrier->Get<Body>().SetVelocity({0.01f, 0});
      }
      auto* sprite = Object::Create("sprite", i % 100 < 10 ? carrier : nullptr)->Add<Sprite>();
      sprite->m_Picture = pictures[size_t(i % 4)];
      sprite->m_Order = i % 4;
      sprite->Self().SetPosition({where.x + float(i % 100) * 0.1f, where.y + float(i / 100) * 0.1f, float(i % 7)});
    }
  }
  ~Sprites() {
    m_Engine.reset();
    Window::Close();
  }

  void Measure(benchmark::State& state) {
    for (int i = 0; i < 10; ++i) m_Engine->Frame(0.017f);
    const int64_t before = Allocations();
    for (auto _ : state) m_Engine->Frame(0.017f);
    state.counters["allocations a frame"] = double(Allocations() - before) / double(state.iterations());
    state.counters["calls a frame"] = Drawing::Counts().calls;
  }

 private:
  std::unique_ptr<Engine> m_Engine;
};

}

/// A whole frame in which all these sprites are seen.
static void SpritesInView(benchmark::State& state) { Sprites(int(state.range()), {-5, -3}).Measure(state); }
BENCHMARK(SpritesInView)->Arg(2000)->Arg(5000)->Unit(benchmark::kMicrosecond);

/// The same with all of them outside: what it costs to find that out.
static void SpritesElsewhere(benchmark::State& state) { Sprites(int(state.range()), {100, 0}).Measure(state); }
BENCHMARK(SpritesElsewhere)->Arg(2000)->Unit(benchmark::kMicrosecond);

/// Only the triangles of as many sprites, without a graphics card.
static void BareQuads(benchmark::State& state) {
  Batch batch;
  Picture picture;
  for (auto _ : state) {
    for (int i = 0; i < state.range(); ++i) batch.Quad(&picture, nullptr, Matrix(1), {{0, 0}, {1, 1}}, {});
    batch.Flush();
  }
}
BENCHMARK(BareQuads)->Arg(2000)->Unit(benchmark::kMicrosecond);
