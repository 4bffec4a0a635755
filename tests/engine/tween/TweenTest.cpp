/*
 * Tests chained steps that change an object or a member over time, and the curves and easings that
 * shape them. The tests build chains with Tween, let a TestEngine pass frames of a chosen length,
 * then compare what the target shows with values worked out from the time passed. Lamp is a target
 * outside the scene and counts the calls that chains make to it. Progress comes from the frames,
 * so their number and length before a reading decide what it should be.
 */
#include <gmock/gmock.h>

#include "engine/scene/Time.h"
#include "engine/tween/Tween.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

namespace {

// Offers its light both as a field and as a getter with a setter, because Tween::To takes either.
// The base Tracked is what lets a chain find out that a lamp is gone.
struct Lamp : Tracked {
  float m_Light = 0;
  Color m_Color{0, 0, 0, 1};
  int m_Done = 0;
  float Light() const { return m_Light; }
  void SetLight(float light) { m_Light = light; }
  void Done() { ++m_Done; }
};

}

// The object stays at 0 within its new parent, so a local move to x = 4 under a parent at 4 reads
// 5, 6, 7, 8 in the world.
static void PutInto(Vector3 place, Object* object) {
  Object* parent = Object::Create("parent");
  parent->SetPosition(place);
  object->SetParent(parent);
}

TEST(Tween, ChangesOverTime) {
  using Begin = void (*)(Object*, Lamp*);
  using Read = float (*)(Object*, Lamp*);
  // The values used by the table are static because its lambdas become plain function pointers,
  // which can't capture anything.
  static constexpr Ease even = Ease::Linear;
  static const Vector3 home(0, 0, 0), there(4, 0, 0), twice(2, 2, 2), twoTurns(0, 0, 720);
  static const Vector2 aside(4, 0);
  static const Curve hill{{{0, 0, 0, 0}, {0.5f, 1, 0, 0}, {1, 0, 0, 0}}};
  static const Color red{1, 0, 0, 0};
  const Read x = [](Object* o, Lamp*) { return o->Position().x; };
  const Read size = [](Object* o, Lamp*) { return o->Scale().x; };
  // Brings the angle into -180 to 180, so that 345 degrees reads as -15.
  const Read angle = [](Object* o, Lamp*) { return std::remainder(o->Rotation(), 360.0f); };
  const Read ownAngle = [](Object* o, Lamp*) { return o->LocalRotation().z; };
  const Read light = [](Object*, Lamp* l) { return l->m_Light; };
  // Puts two channels into one number. A quarter of the way from black to red, r is 0.25 and a is
  // 0.75, which gives 2.5 + 0.75 = 3.25.
  const Read color = [](Object*, Lamp* l) { return 10 * l->m_Color.r + l->m_Color.a; };
  // Position, scale and calls take different decimal places, so 124 means x = 4, scale 2 and one
  // call.
  const Read both = [](Object* o, Lamp* l) { return o->Position().x + 10 * o->Scale().x + 100 * float(l->m_Done); };

  // Linear rows follow from the elapsed share: a quarter of 4 is 1. Without an ease the move slows
  // down, so the first reading is 4 * (1 - 0.75 * 0.75) = 1.75. Turn passes through 0 from -30 to
  // 30, while TurnLocal keeps both full turns up to 720. A repeated move of half a second reads 0
  // when a run ends and the next begins, but the last of a counted Repeat stays at 4, from where
  // the following step starts.
  const struct {
    Begin begin;
    Read read;
    std::vector<float> after;  // each quarter of a second
  } cases[] = {
      {[](auto* o, auto*) { Tween().Move(o, there, 1, even); }, x, {1, 2, 3, 4, 4}},
      {[](auto* o, auto*) { Tween().Move(o, there, 1); }, x, {1.75f, 3, 3.75f, 4, 4}},
      {[](auto* o, auto*) { Tween().Move(o, there, 1, hill); }, x, {2, 4, 2, 0, 0}},
      {[](auto* o, auto*) { Tween().Move(o, there, 0); }, x, {4, 4}},
      {[](auto* o, auto*) { PutInto(there, o), Tween().MoveLocal(o, there, 1, even); }, x, {5, 6, 7, 8}},
      {[](auto* o, auto*) { o->SetRect({}), Tween().MoveAnchored(o, aside, 1, even); }, x, {1, 2, 3, 4}},
      {[](auto* o, auto*) { Tween().Scale(o, twice, 1, even); }, size, {1.25f, 1.5f, 1.75f, 2}},
      {[](auto* o, auto*) { o->SetRotation(-30), Tween().Turn(o, 30, 1, even); }, angle, {-15, 0, 15, 30}},
      {[](auto* o, auto*) { Tween().TurnLocal(o, twoTurns, 1, even); }, ownAngle, {180, 360, 540, 720}},
      {[](auto*, auto* l) { Tween().To(l, &Lamp::m_Light, 1, 1, even); }, light, {0.25f, 0.5f, 0.75f, 1}},
      {[](auto*, auto* l) { Tween().To(l, &Lamp::Light, &Lamp::SetLight, 1, 1, even); }, light, {0.25f, 0.5f}},
      {[](auto*, auto* l) { Tween().To(l, &Lamp::m_Color, red, 1, even); }, color, {3.25f, 5.5f, 7.75f, 10}},
      {[](auto* o, auto*) { Tween().Move(o, there, 0.5f, even).Repeat(); }, x, {2, 0, 2, 0, 2, 0}},
      {[](auto* o, auto*) { Tween().Move(o, there, 0.5f, even).BackAndForth(); }, x, {2, 4, 2, 0, 2, 4, 2}},
      {[](auto* o, auto*) { Tween().Move(o, there, 0.5f, even).BackAndForth(2); }, x, {2, 4, 2, 0, 0}},
      {[](auto* o, auto*) { Tween().Move(o, there, 0.5f, even).Repeat(2).Move(o, home, 0.5f, even); },
       x,
       {2, 0, 2, 4, 2, 0, 0}},
      // A chain with a call at its end, and another tween beside it.
      {[](auto* o, auto* l) {
         // The scale is done after the first quarter, giving 20. The move starts at half a second,
         // so the third reading is 2 + 20, and the call arrives together with the end of the move.
         Tween().Wait(0.5f).Move(o, there, 0.5f, even).Then(l, &Lamp::Done);
         Tween().Scale(o, twice, 0.25f);
       },
       both,
       {20, 20, 22, 124, 124}},
  };
  for (const auto& [begin, read, after] : cases) {
    SCOPED_TRACE(testing::PrintToString(after));
    TestEngine engine;
    Object* object = Object::Create("object");
    Lamp lamp;
    engine.Frames(1);
    begin(object, &lamp);
    // A frame without length adds no time, so the first reading still falls a quarter of a second
    // after the start.
    engine.Frames(1, 0);
    std::vector<float> values;
    for (size_t i = 0; i < after.size(); ++i) {
      engine.Frames(5, 0.05f);
      values.push_back(read(object, &lamp));
    }
    EXPECT_THAT(values, Pointwise(FloatNear(1e-3f), after));
    EXPECT_THAT(engine.m_Log, testing::IsEmpty());
  }
}

TEST(Tween, EachStepStartsWhereThingsAreThen) {
  TestEngine engine;
  Object* box = Object::Create("box");
  // The move must take its start when the wait is over, not when the chain is built. Halfway from
  // 2 to 4 is 3, whereas a start remembered from the beginning would give 2.
  Tween().Wait(0.1f).Move(box, {4, 0, 0}, 0.1f, Ease::Linear);
  engine.Frames(1, 0.05f);
  box->SetPosition({2, 0, 0});
  engine.Frames(1, 0.05f);
  EXPECT_NEAR(box->Position().x, 2, 1e-3);
  engine.Frames(1, 0.05f);
  EXPECT_NEAR(box->Position().x, 3, 1e-3);
}

TEST(Tween, RunsByTheGamesClockOrTheRealOne) {
  TestEngine engine;
  Lamp game, real;
  Tween().To(&game, &Lamp::m_Light, 1, 1, Ease::Linear);
  Tween().To(&real, &Lamp::m_Light, 1, 1, Ease::Linear).RealTime();
  engine.Frames(1, 0);
  // With the game's clock at a standstill, five frames of 0.1 still bring the real one to 0.5.
  Time::SetScale(0);
  engine.Frames(5, 0.1f);
  EXPECT_EQ(game.m_Light, 0);
  EXPECT_NEAR(real.m_Light, 0.5f, 1e-3);
}

TEST(Tween, EndsWithoutACall) {
  TestEngine engine;
  Lamp lamp;
  const auto begin = [&](Object* object) {
    return Tween().Wait(0.1f).Move(object, {4, 0, 0}, 0.2f, Ease::Linear).Then(&lamp, &Lamp::Done);
  };
  Object* object = Object::Create("object");
  Object* other = Object::Create("other");

  Tween stopped = begin(object);
  begin(other);
  // After 0.2 seconds the wait of 0.1 is over and half of the move is done, so the object stands
  // at 2. Stopping leaves it there.
  engine.Frames(4, 0.05f);
  EXPECT_TRUE(stopped.Playing());
  stopped.Stop();
  EXPECT_FALSE(stopped.Playing());
  other->Destroy();
  engine.Frames(10, 0.05f);
  EXPECT_NEAR(object->Position().x, 2, 1e-3);

  // A target's tweens count as its own while they still wait.
  begin(object);
  // The new chain is still waiting here and hasn't touched the object, yet it has to be found by
  // its target.
  Tween::StopAll(object);
  engine.Frames(10, 0.05f);
  EXPECT_NEAR(object->Position().x, 2, 1e-3);

  // Back to where the running steps began, the newest first.
  Tween().Move(object, {10, 0, 0}, 1).Then(&lamp, &Lamp::Done);
  engine.Frames(2, 0.05f);
  Tween().Move(object, {0, 10, 0}, 1).Then(&lamp, &Lamp::Done);
  engine.Frames(2, 0.05f);
  // The second move began where the first had already carried the object. Undoing it first and the
  // older one afterwards leads back to x = 2; the other order would end at the start of the second
  // move.
  Tween::Rewind(object);
  EXPECT_NEAR(object->Position().x, 2, 1e-3);
  EXPECT_NEAR(object->Position().y, 0, 1e-3);
  // These 1.5 seconds outlast both moves, so a call left over from a rewound chain would show in
  // the count.
  engine.Frames(30, 0.05f);
  EXPECT_EQ(lamp.m_Done, 0);

  // Nor is anybody called who is gone.
  auto gone = std::make_unique<Lamp>();
  // The first call counts on the living lamp although its target is the dead one. A total of 1
  // therefore proves that the first was skipped and that the chain still went on to the second.
  Tween().Then(gone.get(), [&] { lamp.Done(); }).Then(&lamp, &Lamp::Done);
  gone.reset();
  engine.Frames(1);
  EXPECT_EQ(lamp.m_Done, 1);
  EXPECT_THAT(engine.m_Log, testing::IsEmpty());
}

TEST(Tween, CallsMayBeginAndStopTweens) {
  TestEngine engine;
  Object* object = Object::Create("object");
  Lamp lamp;
  Tween chain;
  // The chain is declared beforehand so that the call can reach it by reference and add steps to
  // it while it is running.
  chain = Tween().Then(&lamp, [&] {
    for (int i = 0; i < 100; ++i) Tween().Scale(object, {2, 2, 2}, 0);
    chain.Wait(0).Then(&lamp, &Lamp::Done);
  });
  // An exception in a call is logged under the name of the tween's object, and the steps behind it
  // still run.
  Tween().Scale(object, {1, 1, 1}, 0).Then(&lamp, [] { throw std::runtime_error("no lamp"); }).Then(&lamp, &Lamp::Done);
  engine.Frames(1);
  EXPECT_EQ(lamp.m_Done, 1);
  // Tweens begun within a call have their first turn in the next frame, so the scale is 1 now and
  // 2 after another frame. By then both chains have reached their Done, which makes 2.
  EXPECT_EQ(object->Scale().x, 1);
  engine.Frames(1);
  EXPECT_EQ(object->Scale().x, 2);
  EXPECT_EQ(lamp.m_Done, 2);
  EXPECT_TRUE(engine.Logged("tween of object: no lamp"));
}

TEST(Tween, CurvesAndEasings) {
  const Curve line = Curve::Line();
  // Outside its keys a curve keeps the value of the nearest end.
  EXPECT_THAT((std::vector{line.At(-1), line.At(0), line.At(0.25f), line.At(1), line.At(2)}),
              ElementsAre(0, 0, 0.25f, 1, 1));
  Curve hill;
  ASSERT_TRUE(FromText("0,0,0,0  2,4,0,0 4,0,0,0", hill));
  EXPECT_THAT((std::vector{hill.At(1), hill.At(2), hill.At(3)}), ElementsAre(2, 4, 2));
  EXPECT_EQ(Curve().At(1), 0);
  // Keys must come in the order of their times, and each needs all four numbers.
  EXPECT_FALSE(FromText("1,0,0,0 0,1,0,0", hill));
  EXPECT_FALSE(FromText("1,0", hill));

  for (const auto& [name, ease] : NamesOf(Ease())) {
    SCOPED_TRACE(name);
    const Easing easing(ease);
    EXPECT_EQ(easing.At(0), 0);
    EXPECT_EQ(easing.At(1), 1);
    // These easings may leave the range from 0 to 1 on their way; the others may not.
    const bool overshoots = name.find("Back") != name.npos || name.find("Elastic") != name.npos;
    for (float t = 0; t < 1; t += 0.01f) {
      EXPECT_NEAR(easing.At(t + 0.01f), easing.At(t), 0.2f) << t;
      EXPECT_TRUE(overshoots || (easing.At(t) >= 0 && easing.At(t) <= 1)) << t;
    }
    const float early = easing.At(0.4f), late = easing.At(0.6f);
    // Asked before the plain "In", since "InOut" begins with it too. Such an easing mirrors itself
    // around the middle, so its values at 0.4 and 0.6 add up to 1.
    if (name.starts_with("InOut")) {
      EXPECT_NEAR(early + late, 1, 1e-5);
    } else if (ease != Ease::Linear) {
      // An easing that starts slowly lags behind the time and one that ends slowly runs ahead of
      // it. Squared time, for example, gives 0.16 at 0.4 and 0.36 at 0.6.
      EXPECT_EQ(name.starts_with("In"), early < 0.4f);
      EXPECT_EQ(name.starts_with("Out"), late > 0.6f);
    }
  }
}
