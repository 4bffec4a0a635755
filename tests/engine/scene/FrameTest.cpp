/*
 * Tracer writes its object's name and the hook into s_Trace, and the first test compares that list
 * with the expected order of hooks, tasks and delayed calls in a frame and over a life. Reading
 * the list through Trace empties it, so the tests also call it just to drop what they don't care
 * about. The later tests feed the engine pictures of uneven length, count the frames by
 * Time::Frame, and look at what a lost focus stops.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/scene/Classes.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "engine/scene/Time.h"
#include "engine/scene/files/Template.h"
#include "tests/support/RealTime.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> s_Trace;
// Hands out what was written so far and leaves the list empty, so a check sees what happened since
// the last call.
std::vector<std::string> Trace() { return std::exchange(s_Trace, {}); }

/// Writes down each of its hooks.
class Tracer : public Component {
 public:
  void OnWake() override { Say("wake"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override {
    Say("start");
    if (m_Creates) Object::Create("child")->Add<Tracer>();
    Wait();
    Delay(0.001f, &Tracer::Delayed);
  }
  void OnFixedStep() override { Say("fixed step"); }
  void OnFrame() override { Say("frame"); }
  void OnLate() override { Say("late"); }
  void OnKey(Key) override { Say("key"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override {
    Say("destroy");
    // Destroying what is already being destroyed must do nothing more: the test expects a single
    // "a destroy".
    Self().Destroy();
  }
  Task Wait() {
    Say("task begins");
    co_await NextFrame();
    Say("task goes on");
  }
  void Delayed() { Say("delayed"); }
  void Say(const char* what) { s_Trace.push_back(Self().Name() + " " + what); }

  void Fields(auto& f) { f("m_Creates", m_Creates); }
  bool m_Creates = false;
};
COMPONENT(Tracer);

class Wrapper : public Tracer {};
// Puts Wrapper ahead of Tracer in the recurring hooks: w is created after a, yet comes first in
// key, fixed step, frame and late. Starts, tasks and delayed calls keep the order of creation.
COMPONENT(Wrapper).Before(1);

}

TEST(Frame, OrderOfAFrameAndOfALife) {
  TestEngine engine;
  Object* a = Object::Create("a");
  auto* tracer = a->Add<Tracer>();
  tracer->m_Creates = true;
  Object* sleeper = Object::Create("sleeper", nullptr, false);
  sleeper->Add<Tracer>();
  Object::Create("w")->Add<Wrapper>();
  EXPECT_THAT(Trace(), ElementsAre("a wake", "a enable", "w wake", "w enable"));

  // 0.021 s are enough for one fixed step, and the 0.01 s of the next frame bring none. The child
  // made in a's start still starts and runs within this same frame.
  engine.Frames(1, 0.021f);
  EXPECT_THAT(Trace(), ElementsAre("a start", "child wake", "child enable", "a task begins", "w start", "w task begins",
                                   "child start", "child task begins",                  //
                                   "w fixed step", "a fixed step", "child fixed step",  //
                                   "w frame", "a frame", "child frame", "w late", "a late", "child late"));
  engine.Frames(1, 0.01f);
  EXPECT_THAT(Trace(), ElementsAre("w key", "a key", "child key",                             //
                                   "w frame", "a frame", "child frame",                       //
                                   "a task goes on", "w task goes on", "child task goes on",  //
                                   "a delayed", "w delayed", "child delayed",                 //
                                   "w late", "a late", "child late"));

  Object::Find("child")->Destroy();
  Object::Find("w")->Destroy();
  Trace();
  a->SetActive(false);
  sleeper->SetActive(true);
  a->SetActive(true);
  EXPECT_THAT(Trace(), ElementsAre("a disable", "sleeper wake", "sleeper enable", "a enable"));

  const Ref<Object> kept = a;
  a->Destroy();
  EXPECT_FALSE(kept);
  EXPECT_THROW(kept->Name(), std::runtime_error);
  EXPECT_THAT(Trace(), ElementsAre("a disable", "a destroy"));
  sleeper->SetActive(false);
  Trace();
  engine.Frames(1);
  EXPECT_THAT(Trace(), IsEmpty());
}

TEST(Frame, APictureHoldsAsManyFramesAsItTakes) {
  const struct {
    float perSecond;
    int fewest, most;
  } displays[] = {{60, 1, 1}, {59.94f, 1, 1}, {60.3f, 1, 1}, {30, 2, 2},
                  {50, 1, 2}, {75, 0, 1},     {144, 0, 1},   {4, 6, 6}};
  // A picture of 1/30 s holds two frames. One of 1/4 s would hold 15, but no more than 0.1 s of it
  // counts, which leaves six.
  for (const auto& [perSecond, fewest, most] : displays) {
    SCOPED_TRACE(perSecond);
    TestEngine engine;
    constexpr int Pictures = 6000;
    // The error of the last reading. It is taken off again with the next picture, so errors don't
    // pile up: after 6000 pictures the sum is off by 0.001 s at most.
    float late = 0;
    for (int i = 0; i < Pictures; ++i) {
      const int64_t before = Time::Frame();
      // the clock is never read in the very moment in which the picture is shown
      const float reading = 0.001f * std::sin(float(i) * 2);
      (*engine).Picture(1 / perSecond + reading - std::exchange(late, reading));
      const int frames = int(Time::Frame() - before);
      ASSERT_GE(frames, fewest) << i;
      ASSERT_LE(frames, most) << i;
    }
    EXPECT_NEAR(Time::Now() / (std::min(1 / perSecond, 0.1f) * Pictures), 1, 0.01);
  }
}

TEST(Frame, AfterASlowPictureTheNextOnesComeEvenly) {
  // Whatever part of a frame the slow picture leaves over must not make a later one hold no frame
  // or two.
  for (float slow = 0.02f; slow < 0.1f; slow += 0.001f) {
    TestEngine engine;
    (*engine).Picture(slow);
    const int64_t before = Time::Frame();
    for (int i = 1; i <= 100; ++i) {
      (*engine).Picture(Engine::UsualFrame);
      ASSERT_EQ(Time::Frame() - before, i) << slow;
    }
  }
}

TEST(Frame, WithoutTheFocusAPlayersGameStandsStill) {
  for (const bool player : {true, false}) {
    const auto realTime = player ? std::make_unique<RealTimeLoads>() : nullptr;
    TestEngine engine;
    Object::Create("a")->Add<Tracer>();
    // Gets the start, the task and the delayed call over with, so that the last trace holds
    // recurring hooks alone.
    engine.Frames(3, 0.02f);
    Trace();
    const double before = Time::Now();
    Engine::SetFocus(false);
    engine.Frames(100, 0.02f);
    EXPECT_EQ(Trace().empty(), player);
    EXPECT_EQ(Time::Now() == before, player);

    Engine::SetFocus(true);
    Trace();
    engine.Frames(1, 0.02f);
    EXPECT_THAT(Trace(), ElementsAre("a key", "a fixed step", "a frame", "a late"));
  }
}
