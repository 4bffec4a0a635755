#include <benchmark/benchmark.h>

#include <array>
#include <chrono>

#include "bench/FrameCosts.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// What fighters cost in a frame of the real game, in microseconds by part. No picture is drawn, but the figures are
// posed as for one.

namespace {

constexpr int Fighters = 60;
constexpr float Length = 120;

enum class Part { Rest, States, Motion, Physics, Animation, Max };
ENUM_NAMES(Part, Rest, States, Motion, Physics, Animation, Max)

/// Gives the time since the last call to the part that was running, and lets another one run.
class PartTimes {
 public:
  static void Begin(Part next) {
    const auto now = std::chrono::steady_clock::now();
    s_Spent[size_t(s_Running)] += std::chrono::duration<double, std::micro>(now - s_Since).count();
    s_Running = next;
    s_Since = now;
  }
  static void Clear() {
    Begin(Part::Rest);
    s_Spent = {};
  }
  static void Report(benchmark::State& state) {
    Begin(Part::Rest);
    for (size_t i = 0; i < s_Spent.size(); ++i)
      state.counters[ToText(Part(i))] = s_Spent[i] / double(state.iterations());
  }

 private:
  static inline std::array<double, size_t(Part::Max)> s_Spent{};
  static inline Part s_Running = Part::Rest;
  static inline std::chrono::steady_clock::time_point s_Since;
};

// Made after all others, these stand at the end of their rank: the first behind the main component, the second behind
// the animations, the last behind the fighters.

class BeforeAnimations : public Component {
 public:
  void OnFixedStep() override { PartTimes::Begin(Part::Motion); }
  void OnFrame() override { PartTimes::Begin(Part::Animation); }
};
COMPONENT(BeforeAnimations).Before(2);

class BeforeStates : public Component {
 public:
  void OnFrame() override { PartTimes::Begin(Part::States); }
};
COMPONENT(BeforeStates).Before(1);

class AfterFighters : public Component {
 public:
  void OnStart() override {
    for (Object* root : Object::Roots())
      for (Skeleton* skeleton : root->GetAllBelow<Skeleton>())
        if (skeleton->Data()) m_Skeletons.emplace_back(skeleton);
  }
  void OnFixedStep() override { PartTimes::Begin(Part::Physics); }
  void OnFrame() override { PartTimes::Begin(Part::Rest); }
  void OnLate() override {
    PartTimes::Begin(Part::Animation);
    for (const auto& skeleton : m_Skeletons)
      if (skeleton) benchmark::DoNotOptimize(skeleton->PlaceOf(skeleton->Data()->bones.front()));
    PartTimes::Begin(Part::Rest);
  }

 private:
  std::vector<Ref<Skeleton>> m_Skeletons;
};
COMPONENT(AfterFighters);

/// A player's fighter without a player.
class Sparrer : public Player {};
COMPONENT(Sparrer);

/// Runs frames, each after a look at what the fighters shall do, until the benchmark has seen enough.
template <class F>
void Measure(benchmark::State& state, TestGame& game, F steer) {
  Object* marks = Object::Create("marks");
  marks->Add<BeforeAnimations>();
  marks->Add<BeforeStates>();
  marks->Add<AfterFighters>();
  int frame = 0;
  auto run = [&] {
    PartTimes::Begin(Part::States);
    steer(frame++);
    PartTimes::Begin(Part::Rest);
    game.Frames(1);
  };
  while (frame < 600) run();
  if (!game.m_Errors.empty()) return state.SkipWithError("the game reports an error");
  PartTimes::Clear();
  CountFrameCosts(state, run);
  PartTimes::Report(state);
}

Vector3 PlaceOf(int fighter) { return {Length * (float(fighter) + 0.5f) / Fighters, 0.05f, 0}; }

void MakeFloor() {
  Object* floor = Object::Create("Ground");
  floor->m_Layer = Layers::Number("Floor");
  floor->Add<EdgeCollider>()->SetPoints({{-Length, 9}, {-Length, 0}, {2 * Length, 0}, {2 * Length, 9}});
}

}

/// Sixty fighters at once: a third runs to and fro, a third jumps as it runs, a third strikes.
static void FrameOfFighters(benchmark::State& state) {
  TestGame game(EGameState_LogIn);
  game.Frames(3);
  MakeFloor();
  WeaponMgr::Instance().AcquireWeapon(20001);
  std::vector<Sparrer*> fighters;
  for (int i = 0; i < Fighters; ++i) {
    auto parm = std::make_shared<PlayerParam>();
    BaseDataMananger::Instance().GetCharacterData("MC")->Fill(*parm);
    parm->_spineName = MyPlayer::Instance()->ActorParm()._spineName;
    parm->_postion = PlaceOf(i);
    fighters.push_back(ActorObjectMgr::Instance().Create<Sparrer>(ActorObjectMgr::BuildID(1, i), parm));
  }
  game.Frames(1);
  Measure(state, game, [&](int frame) {
    for (int i = 0; i < Fighters; ++i) {
      Sparrer& fighter = *fighters[size_t(i)];
      const int moment = frame + i * 7;
      if (i % 3 == 2) {
        if (moment % 20 == 0) fighter.PlayerAttack(AttackType::J, PlayerAttackFormsData::Trigger::down);
        continue;
      }
      if (moment % 90 < 20)
        fighter.MoveOver();
      else
        moment / 90 % 2 ? fighter.LeftKeeping() : fighter.RightKeeping();
      if (i % 3 == 1 && moment % 60 == 0) fighter.Jump();
    }
  });
}
BENCHMARK(FrameOfFighters)->Unit(benchmark::kMicrosecond);

/// As many bodies of the same size that slide over such a floor, and nothing else.
static void StepOfBareBodies(benchmark::State& state) {
  TestEngine engine;
  MakeFloor();
  for (int i = 0; i < Fighters; ++i) {
    Object* object = Object::Create("body");
    object->m_Layer = Layers::Number("GroundCollition");
    object->SetPosition(PlaceOf(i));
    auto* box = object->Add<BoxCollider>();
    box->SetSize({0.8f, 2});
    box->SetOffset({0, 1});
    box->SetFriction(0);
    box->SetBounciness(1);
    auto* body = object->Add<Body>();
    body->FreezeRotation(true);
    body->SetVelocity({i % 2 ? 6.0f : -6.0f, 0});
  }
  engine.Frames(60, 0.02f);
  for (auto _ : state) engine.Frames(1, 0.02f);
}
BENCHMARK(StepOfBareBodies)->Unit(benchmark::kMicrosecond);

/// The first level as it is played: she runs to and fro, after she has gone ahead for some seconds.
static void RunInFirstLevel(benchmark::State& state, float ahead) {
  TestGame game;
  game.Restart(EGameState_CG, {"--level=1"});
  if (!game.RunTo(EGameState_Run, 20)) return state.SkipWithError("the level doesn't begin");
  game.Run(3);
  game.LeaveOutTheStory();
  Input::Press(Key::D);
  game.Run(ahead);
  Measure(state, game, [](int frame) {
    if (frame % 120 == 0) {
      Input::Release(Key::A);
      Input::Press(Key::D);
    } else if (frame % 120 == 60) {
      Input::Release(Key::D);
      Input::Press(Key::A);
    }
  });
}

/// Where she begins, she passes a lantern, which saves the game each time.
static void FrameOfFirstLevel(benchmark::State& state) { RunInFirstLevel(state, 0); }
BENCHMARK(FrameOfFirstLevel)->Unit(benchmark::kMicrosecond);

static void FrameBeyondTheLantern(benchmark::State& state) { RunInFirstLevel(state, 1.5f); }
BENCHMARK(FrameBeyondTheLantern)->Unit(benchmark::kMicrosecond);
