#include <gmock/gmock.h>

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

TEST(Frame, WithoutTheFocusAPlayersGameStandsStill) {
  for (const bool player : {true, false}) {
    const auto realTime = player ? std::make_unique<RealTimeLoads>() : nullptr;
    TestEngine engine;
    Object::Create("a")->Add<Tracer>();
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
