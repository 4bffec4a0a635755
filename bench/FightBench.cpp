#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include "bench/Allocations.h"
#include "bench/FrameCosts.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// What a crowd costs: so many Watchmen around a heroine who strikes, and the same bodies without a game.

namespace {

constexpr float Length = 150;  // of the floor, to each side
constexpr float Apart = 1.2f;
constexpr int WarmUp = 600;  // frames
constexpr int StepsToCompare = 1000;

/// By the number of enemies, how many bare steps of the same bodies a frame may take. Beyond that a fight has become
/// too dear.
const std::map<int64_t, double> MostSteps = {{10, 7}, {60, 5}, {100, 6}};

float PlaceOf(int monster) { return (3 + float(monster / 2) * Apart) * (monster % 2 ? 1.0f : -1.0f); }

/// The bodies of such a fight, in Box2D alone. As in the game, each fighter has a box that others hit and two shapes
/// for the ground, floats just above the floor, never sleeps and passes through the others.
class BareFight {
 public:
  explicit BareFight(int enemies) {
    b2BodyDef definition;
    b2EdgeShape edge;
    edge.SetTwoSided({-Length, 0}, {Length, 0});
    AddShape(m_World.CreateBody(&definition), edge, Floor, Feet);

    const b2Vec2 legs[] = {{-0.4f, 2}, {0.4f, 2}, {0.4f, 0.69f}, {0, 0}, {-0.2f, 0.69f}};
    const b2Vec2 soles[] = {{-0.14f, 0.75f}, {0.14f, 0.75f}, {0.14f, 0.25f}, {0, 0}, {-0.07f, 0.25f}};
    definition.type = b2_dynamicBody;
    definition.fixedRotation = true;
    definition.allowSleep = false;
    definition.gravityScale = 0;
    for (int i = 0; i <= enemies; ++i) {
      definition.position = {i == enemies ? 0 : PlaceOf(i), 0.05f};
      b2Body* body = m_Bodies.emplace_back(m_World.CreateBody(&definition));
      b2PolygonShape shape;
      shape.SetAsBox(0.4f, 1, {0, 1}, 0);
      AddShape(body, shape, Figure, Blow);
      shape.Set(legs, 5);
      AddShape(body, shape, Feet, Floor);
      shape.Set(soles, 5);
      AddShape(body, shape, Feet, Platform);
    }
  }

  void Step() {
    // each in turn stands, walks on, stands and walks back
    constexpr float speeds[] = {0, 1.5f, 0, -1.5f};
    ++m_Step;
    for (size_t i = 0; i < m_Bodies.size(); ++i) m_Bodies[i]->SetLinearVelocity({speeds[(m_Step / 25 + i) % 4], 0});
    m_World.Step(0.02f, 8, 3);
  }

 private:
  enum Category : uint16 { Floor = 1, Platform = 2, Blow = 4, Figure = 8, Feet = 16 };

  static void AddShape(b2Body* body, const b2Shape& shape, uint16 category, uint16 meets) {
    b2FixtureDef fixture;
    fixture.shape = &shape;
    fixture.density = 1;
    fixture.friction = 0;
    fixture.filter.categoryBits = category;
    fixture.filter.maskBits = meets;
    body->CreateFixture(&fixture);
  }

  b2World m_World{{0, -9.81f}};
  std::vector<b2Body*> m_Bodies;
  size_t m_Step = 0;
};

}

/// A whole frame but for the picture. All are healed before they can die.
static void FrameOfAFight(benchmark::State& state) {
  TestGame game(EGameState_Exit);
  game.Write("Scenes/95.xml", R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  game.Write("ScenePart/95/Part_1.xml", fmt::format(R"(<object name="Part_1">
    <object name="BornPoint" position="0,0.1"/>
    <object name="SceneRoot"><object name="Collider">
      <object name="Edge"><EdgeCollider points="-{0},-8 -{0},30 {0},30 {0},-8"/></object>
      <object name="Ground" layer="Floor"><EdgeCollider points="-{0},0 {0},0"/><ObjStateTags/></object>
    </object></object>
  </object>)",
                                                    Length));
  game.Restart(EGameState_LogIn, {"--level=95"});
  if (!game.RunTo(EGameState_Loading) || !game.RunTo(EGameState_Run)) return state.SkipWithError("there is no place");
  game.Run(3);

  std::vector<Character*> fighters{MyPlayer::Instance()};
  const auto* watchman = BaseDataMananger::Instance().GetCharacterData("QJSwordman");
  for (int i = 0; i < state.range(0); ++i)
    fighters.push_back(Monster::CreateMonsterTemp(i + 1, watchman, {PlaceOf(i), 0.05f, 0}, PlaceOf(i) < 0));
  game.Frames(1);

  int frame = 0, wounds = 0;
  const auto run = [&] {
    if (frame % 12 == 0) Input::Press(Key::J);
    if (frame % 12 == 4) Input::Release(Key::J);
    // she turns round now and then, and stays where the crowd is
    if (frame % 120 == 0) fighters[0]->SetActorFace(fighters[0]->Postion().x < 0);
    if (++frame % 10 == 0)
      for (const Character* fighter : fighters) {
        if (fighter->Property()->getCurHPPercent() == 1) continue;
        fighter->Property()->addCurHPToMax();
        wounds += fighter != fighters[0];
      }
    game.Frames(1);
  };
  while (frame < WarmUp) run();
  if (!game.m_Errors.empty()) return state.SkipWithError("the game reports an error");
  if (wounds == 0) return state.SkipWithError("she hits nobody");

  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  CountFrameCosts(state, run);
  const auto frames = (Clock::now() - start) / double(state.iterations());
  if (EnemyMgr::Instance().getAmount() != state.range(0)) return state.SkipWithError("not all are fighting");

  BareFight bare(int(state.range(0)));
  const auto bareStart = Clock::now();
  for (int i = 0; i < StepsToCompare; ++i) bare.Step();
  const double steps = frames / ((Clock::now() - bareStart) / double(StepsToCompare));
  const double most = MostSteps.at(state.range(0));
  state.SetLabel(fmt::format("{}{:.2f} bare steps; it may take {}", steps > most ? "TOO DEAR: " : "", steps, most));
}
BENCHMARK(FrameOfAFight)->Arg(10)->Arg(60)->Arg(100)->Unit(benchmark::kMicrosecond);

/// One step of the same bodies without a game.
static void BareStepOfAFight(benchmark::State& state) {
  BareFight fight(int(state.range(0)));
  const int64_t before = Allocations();
  for (auto _ : state) fight.Step();
  state.counters["allocations"] = double(Allocations() - before) / double(state.iterations());
}
BENCHMARK(BareStepOfAFight)->Arg(10)->Arg(60)->Arg(100)->Unit(benchmark::kMicrosecond);
