/*
 * Measures an engine frame full of contacts and a ray to the ground, with a bare Box2D step to
 * compare. MakeScene fills the current engine, so an Engine must exist before the call.
 * PhysicsStep adds a blade that gets new points before each frame, and reads one trigger's counter
 * to check that contacts happen at all. BareBox2DStep takes its fighters from the same PlaceOf and
 * SpeedOf, which keeps the two comparable.
 */
#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include "ContentFolders.h"
#include "bench/Allocations.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactEvents.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"

// 200 fighters walk to and fro on a floor, through 400 triggers that stand in their way.

namespace {

constexpr int Fighters = 200, Triggers = 400;
constexpr float Length = 200;

// One fighter a unit, from 0.5 to 199.5. A box 2 high, centred at 1.05, starts 0.05 above the
// floor.
Vector2 PlaceOf(int fighter) { return {Length * (float(fighter) + 0.5f) / Fighters, 1.05f}; }
Vector2 SpeedOf(int fighter) { return {float(fighter % 7 - 3) * 1.5f + 0.5f, 0}; }

class Passers : public Component, public ContactEvents {
 public:
  void OnTriggerEnter(Collider&) override { ++m_Enters; }
  void OnTriggerStay(Collider&) override { ++m_Stays; }
  int64_t m_Enters = 0, m_Stays = 0;
};
COMPONENT(Passers);

Object* Make(int layer, Vector2 position) {
  Object* object = Object::Create("object");
  object->m_Layer = layer;
  object->SetPosition({position, 0});
  return object;
}

}

/// Fills the world of the running engine, and answers one of the triggers.
static Passers* MakeScene() {
  Make(23, {0, 0})->Add<EdgeCollider>()->SetPoints({{0, 9}, {0, 0}, {Length, 0}, {Length, 9}});
  Passers* passers = nullptr;
  for (int i = 0; i < Triggers; ++i) {
    Object* trigger = Make(14, {Length * float(i) / Triggers, 1});
    trigger->Add<BoxCollider>()->SetTrigger(true);
    passers = trigger->Add<Passers>();
  }
  for (int i = 0; i < Fighters; ++i) {
    Object* fighter = Make(11, PlaceOf(i));
    auto* box = fighter->Add<BoxCollider>();
    box->SetSize({0.8f, 2});
    box->SetFriction(0);
    // Full bounce without friction lets the walls at both ends turn the fighters round, so that
    // they keep moving for the whole run.
    box->SetBounciness(1);
    auto* body = fighter->Add<Body>();
    body->FreezeRotation(true);
    body->SetVelocity(SpeedOf(i));
  }
  // The last one made, at 199.5, close to the right wall.
  return passers;
}

static void PhysicsStep(benchmark::State& state) {
  Engine engine({.content = {ContentSources}, .user = {}});
  const Passers* passers = MakeScene();
  // Somebody strikes out: a hit box that has another outline in each step.
  Object* blade = Make(13, {Length / 2, 1});
  blade->Add<Body>()->SetType(BodyType::Kinematic);
  auto* edge = blade->Add<PolygonCollider>();
  edge->SetTrigger(true);
  std::vector<Vector2> outline = {{0, 0}, {1, 0.3f}, {2, 0}, {2, 1}, {1, 0.7f}, {0, 1}};
  auto step = [&] {
    // Swings between 0.3 and 0.2, so no step repeats the outline of the one before.
    outline[1].y = 0.5f - outline[1].y;
    edge->SetPoints(outline);
    engine.Frame(0.02f);
  };
  for (int i = 0; i < 3000; ++i) step();
  const int64_t before = Allocations(), enters = passers->m_Enters;
  for (auto _ : state) step();
  state.counters["allocations a step"] = double(Allocations() - before) / double(state.iterations());
  // A short trial run may end before anybody reaches the one watched trigger, so an entry is
  // demanded only beyond 1000 steps, or 20 simulated seconds.
  if (passers->m_Enters == enters && state.iterations() > 1000) state.SkipWithError("nobody passes the triggers");
}
BENCHMARK(PhysicsStep)->Unit(benchmark::kMicrosecond);

/// A fighter looks for the ground below it, in the same scene.
static void PhysicsRay(benchmark::State& state) {
  Engine engine({.content = {ContentSources}, .user = {}});
  MakeScene();
  engine.Frame(0.02f);
  const int64_t before = Allocations();
  float x = 0;
  for (auto _ : state) {
    x = x < Length ? x + 0.7f : 0;
    // Reaches from 0.1 above the floor to 0.1 below it. The start can lie inside a fighter, so the
    // mask admits only layer 23, the floor's.
    benchmark::DoNotOptimize(Physics::Ray({x, 0.1f}, {0, -1}, 0.2f, 1u << 23));
  }
  state.counters["allocations a ray"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(PhysicsRay);

/// The same fighters and floor in Box2D alone, without any trigger.
static void BareBox2DStep(benchmark::State& state) {
  b2World world({0, -9.81f});
  const b2BodyDef still;
  b2Body* floor = world.CreateBody(&still);
  const b2Vec2 corners[] = {{0, 9}, {0, 0}, {Length, 0}, {Length, 9}};
  for (int i = 0; i < 3; ++i) {
    b2EdgeShape edge;
    edge.SetTwoSided(corners[i], corners[i + 1]);
    floor->CreateFixture(&edge, 0);
  }
  for (int i = 0; i < Fighters; ++i) {
    b2BodyDef body;
    body.type = b2_dynamicBody;
    body.position = {PlaceOf(i).x, PlaceOf(i).y};
    body.linearVelocity = {SpeedOf(i).x, 0};
    body.fixedRotation = true;
    body.allowSleep = false;
    b2PolygonShape box;
    box.SetAsBox(0.4f, 1);
    b2FixtureDef fixture;
    fixture.shape = &box;
    fixture.density = 1;
    fixture.friction = 0;
    fixture.restitution = 1;
    // A shared negative group keeps fighters from colliding with each other, while the floor, in
    // group 0, still carries them.
    fixture.filter.groupIndex = -1;
    world.CreateBody(&body)->CreateFixture(&fixture);
  }
  for (int i = 0; i < 1000; ++i) world.Step(0.02f, 8, 3);
  for (auto _ : state) world.Step(0.02f, 8, 3);
}
BENCHMARK(BareBox2DStep)->Unit(benchmark::kMicrosecond);
