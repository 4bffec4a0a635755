/*
 * Tries whether the engine endures callbacks that do whatever they like to the scene while it is
 * calling them. Imp and ImpTask call Mischief::Do from their hooks, which now and then changes an
 * object, and that may set off further hooks and so further mischief, until a budget is spent. Imp
 * checks the order of its hooks meanwhile, and the main test checks the whole tree after each
 * frame. Smaller tests settle single promises on destruction, late hooks, messages and bad
 * content.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ContactEvents.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "engine/scene/files/Template.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeAsset.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/support/Seeds.h"
#include "tests/support/TestEngine.h"

namespace {

/// Does something at random to anything at all, from wherever it is called.
class Mischief {
 public:
  // Hooks have no way to be handed the mischief, so they find it through s_Current. There can be
  // one at a time, and without one Do has no effect.
  explicit Mischief(int seed) : m_Random(seed) { s_Current = this; }
  ~Mischief() { s_Current = nullptr; }

  /// Half of the time it meddles with the caller's own object or those next to it, which is where it hurts.
  static void Do(Object* near = nullptr) {
    // One call in three acts, as long as the budget lasts. An action can run hooks that come back
    // here, so the budget is what ends the chain.
    if (s_Current && s_Current->m_Budget > 0 && s_Current->Pick(3) == 0) s_Current->Act(near);
  }
  void Act(Object* near);

  int m_Budget = 0;

 private:
  // The count must not be zero; callers look for empty lists first.
  int Pick(size_t count) { return int(m_Random() % count); }
  Object* Somebody(Object* near);

  static inline Mischief* s_Current = nullptr;
  std::mt19937 m_Random;
  // These three are shared by all actions, so one call may stop or replace what another has begun,
  // even while it is running.
  Task m_Task;
  Tween m_Tween;
  Callback<> m_Callback;
};

/// Meddles from every hook, and checks that its hooks come in order.
class Imp : public Component, public ContactEvents {
 public:
  // Whoever woke must have had its end, and whoever never woke must not have had one.
  ~Imp() override {
    EXPECT_FALSE(m_IsOn);
    EXPECT_EQ(m_Ends, m_Wakes);
  }
  void OnWake() override {
    EXPECT_EQ(++m_Wakes, 1);
    Meddle();
  }
  void OnEnable() override {
    // The exchange tells the old state and sets the new, so two enables in a row fail, as do two
    // disables.
    EXPECT_FALSE(std::exchange(m_IsOn, true));
    Living();
  }
  void OnDisable() override {
    EXPECT_TRUE(std::exchange(m_IsOn, false));
    // Not Living here: a component that is going away is switched off as well, and that is no
    // fault.
    Meddle();
  }
  void OnDestroy() override {
    EXPECT_FALSE(m_IsOn);
    ++m_Ends;
    // Meddles twice, since a change made while being destroyed is the hardest to bear.
    Meddle();
    Meddle();
  }
  void OnStart() override { Living(); }
  void OnFixedStep() override { Living(); }
  void OnFrame() override { Living(); }
  void OnLate() override { Living(); }
  void OnKey(Key) override { Living(); }
  void OnQuit() override { Living(); }
  void OnTriggerEnter(Collider&) override { Living(); }
  void OnTriggerStay(Collider&) override { Living(); }
  void OnTriggerExit(const Ref<Collider>&) override { Living(); }
  void OnCollisionEnter(Collider&) override { Living(); }
  void OnCollisionExit(const Ref<Collider>&) override { Living(); }

  void Meddle() { Mischief::Do(&Self()); }
  void Living() {
    EXPECT_EQ(m_Ends, 0) << "a call after the end";
    Meddle();
  }
  // Passes through each kind of waiting, with mischief between. Stopping it, or the end of its
  // component, may come at any of these points, and Living would notice if it were resumed after
  // that.
  Task Linger(int depth) {
    struct AtItsEnd {
      Imp* imp;
      ~AtItsEnd() {
        // Runs when the coroutine ends or is stopped. Mischief may throw, and an exception that
        // leaves a destructor ends the program, so Guard keeps it in.
        Guard("imp", [this] { imp->Meddle(); });
      }
    } end{this};
    Living();
    co_await NextFrame();
    Living();
    if (depth > 0) co_await Linger(depth - 1);
    co_await NextFixedStep();
    Living();
    co_await Seconds(0.05);
    Living();
  }

 private:
  int m_Wakes = 0, m_Ends = 0;
  bool m_IsOn = false;
};
COMPONENT(Imp).Message("Poke", &Imp::Meddle);

class ImpTask : public TreeTask {
 public:
  void OnWake() override { Mischief::Do(&Self()); }
  void OnStart() override { Mischief::Do(&Self()); }
  void OnEnd() override { Mischief::Do(&Self()); }
  void OnPause() override { Mischief::Do(&Self()); }
  void OnResume() override { Mischief::Do(&Self()); }
  TreeStatus OnTick() override {
    Mischief::Do(&Self());
    // Three ticks run and the fourth succeeds. The counter is touched after the mischief, so a
    // task must stay in memory through its own tick even if its tree was dropped meanwhile.
    return ++m_Ticks % 4 ? TreeStatus::Running : TreeStatus::Success;
  }

 private:
  int m_Ticks = 0;
};
TREE_TASK(ImpTask);

// Mixes what has a body, a trigger, a tree and a canvas at several depths, so that a random change
// mostly hits something that others depend on.
constexpr char Nest[] = R"(<object name="A"><Imp/><Body/><BoxCollider/><Imp/>
  <object name="B"><Imp/><CircleCollider trigger="true"/><object name="C"><Imp/><BehaviorTree/></object></object>
  <object name="D"><Canvas/><Imp/><object name="E"><Image/><Imp/></object></object></object>)";

std::vector<Object*> Everybody() {
  std::vector<Object*> all = Object::Roots();
  // The list grows while it is walked, hence the index: iterators would not survive the insertion.
  // Parents come before their children.
  for (size_t i = 0; i < all.size(); ++i) all.insert(all.end(), all[i]->Children().begin(), all[i]->Children().end());
  return all;
}

Object* Mischief::Somebody(Object* near) {
  // Half of the time someone near: the parent in a third of the cases, if there is one, then
  // perhaps a child, else the object itself. Otherwise it is anybody, and in an empty world a new
  // object, so the result is never null.
  if (near && Pick(2)) {
    if (Pick(3) == 0 && near->Parent()) return near->Parent();
    if (Pick(3) == 0 && !near->Children().empty()) return near->Children()[Pick(near->Children().size())];
    return near;
  }
  const auto all = Everybody();
  return all.empty() ? Object::Create("F") : all[Pick(all.size())];
}

void Mischief::Act(Object* near) {
  // Paid before acting, since the hooks set off below may come back here before this call is done.
  --m_Budget;
  Object& object = *Somebody(near);
  Component* component = object.Components().empty() ? nullptr : object.Components()[Pick(object.Components().size())];
  Imp* imp = object.TryGet<Imp>();
  BehaviorTree* tree = object.TryGet<BehaviorTree>();
  // Clones and nests stop at 40 objects, or the world would grow from frame to frame.
  const bool room = Everybody().size() < 40;
  // clang-format off
  switch (Pick(26)) {
    case 0: case 1: return object.Destroy();
    case 2: return object.DestroyAfter(0.02f);
    case 3: case 4: case 5: return object.SetActive(Pick(3));
    // One time in four it becomes a root. Otherwise the new parent may be anyone, even the object
    // itself or one below it.
    case 6: case 7: return object.SetParent(Pick(4) ? Somebody(near) : nullptr);
    case 8: if (room) object.Clone(Somebody(near)); return;
    case 9: if (room) Assets::Load<Template>("Nest")->Instantiate(Pick(2) ? &object : nullptr); return;
    case 10: object.Add<Imp>(); return;
    case 11: object.Add(*ClassInfo::Find(std::array{"Body", "BoxCollider", "Canvas", "Image"}[Pick(4)])); return;
    case 12: if (component) Object::Destroy(*component); return;
    case 13: if (component) component->SetEnabled(Pick(2)); return;
    case 14: if (imp) m_Task = imp->Linger(1); return;
    case 15: return Pick(2) && imp ? imp->StopTasks() : m_Task.Stop();
    case 16: if (imp) imp->Delay(0.02f, &Imp::Living); return;
    case 17: m_Tween.Move(&object, {Pick(3), Pick(3), 0}, 0.05f).Then(&object, [at = &object] { Do(at); }); return;
    case 18: m_Tween.Stop(); return Tween::Rewind(&object);
    case 19:
      tree = object.GetOrAdd<BehaviorTree>();
      tree->SetTree(Assets::Load<TreeAsset>("Imps"), "Imps");
      return tree->Enable();
    case 20: if (tree) Pick(3) == 0 ? tree->DropTree() : Pick(2) ? tree->Restart() : tree->Disable(Pick(2)); return;
    case 21: if (Pick(4) == 0) Scenes::Load("Imps"); return object.KeepAcrossScenes();
    case 22: object.Send("Poke"); Canvas::At({0, 0}); return;
    case 23:
      // The callback empties its own holder while it runs and then reads what it captured. The
      // name is too long to be stored within the string itself, so the read would touch freed
      // memory if the running function were not kept alive until it returns.
      m_Callback = {&object, [this, at = &object, name = std::string(40, 'x')] {
        m_Callback = nullptr;
        EXPECT_EQ(name.back(), 'x');
        Do(at);
      }};
      return;
    case 24: return m_Callback();
    // Reached by the one number of 26 that has no case. Hooks may throw, and the frames must go on
    // all the same.
    default: throw std::runtime_error("mischief");
  }
  // clang-format on
}

TEST(Callbacks, MayDoAnything) {
  for (int seed = 1; seed <= Seeds(150) && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    // Declared before the engine and so destroyed after it: the hooks that run at the engine's end
    // still find their mischief.
    Mischief mischief(seed);
    TestEngine engine;
    engine.Write("Nest.xml", Nest);
    engine.Write("Scenes/Imps.xml",
                 R"(<scene><object name="A" template="Nest"/><object name="G" template="Nest"/></scene>)");
    engine.Write("Imps.xml", "<tree><Parallel><ImpTask/><Sequence><ImpTask/><ImpTask/></Sequence></Parallel></tree>");
    ASSERT_TRUE(Assets::Load<TreeAsset>("Imps"));
    for (int frame = 0; frame < 40; ++frame) {
      mischief.m_Budget = 40;
      if (Everybody().size() < 15) Assets::Load<Template>("Nest")->Instantiate();
      // This call comes from no hook, so the test itself must catch what may be thrown.
      Guard("test", [&] { mischief.Act(nullptr); });
      engine.Frames(1);
      // However wild the frame was, an object is active in the tree just if it and its parent are,
      // and a component is on just if it is enabled and its object is active there.
      for (const Object* object : Everybody()) {
        ASSERT_EQ(object->ActiveInTree(), object->Active() && (!object->Parent() || object->Parent()->ActiveInTree()));
        for (const Component* component : object->Components())
          ASSERT_EQ(component->IsOn(), component->Enabled() && object->ActiveInTree());
      }
    }
    mischief.m_Budget = 40;  // for the engine's end
  }
}

TEST(Callbacks, WhatIsDestroyedTakesOnNothingNew) {
  TestEngine engine;
  Object* object = Object::Create("gone");
  Imp* imp = object->Add<Imp>();
  Event<> event;
  event.Add(imp, &Imp::Living);
  // The object and the imp are still used after this, up to the next frames, so destruction must
  // mark them dead at once but free them later.
  object->Destroy();
  EXPECT_TRUE(event.Empty());
  EXPECT_FALSE(Ref(object));
  // Adding to a dead object still gives something that can be called, but it is dead from the
  // start, and so is a child created below it.
  EXPECT_FALSE(Ref(object->Add<Body>()));
  EXPECT_FALSE(Ref(Object::Create("below", object)));
  imp->Delay(0, &Imp::Living);
  EXPECT_FALSE(imp->IsDelayed(&Imp::Living));
  EXPECT_FALSE(imp->Linger(0).Running());
  engine.Frames(2);
  EXPECT_TRUE(Object::Roots().empty());
}

class Latecomer : public Component {
 public:
  void OnLate() override { ++m_Lates; }
  int m_Lates = 0;
};
COMPONENT(Latecomer);

class Inviter : public Component {
 public:
  // Adds it in the first frame only, in the midst of the frame hooks; the late hooks of that same
  // frame must already include it.
  void OnFrame() override { Self().GetOrAdd<Latecomer>(); }
};
COMPONENT(Inviter);

TEST(Callbacks, AComponentAddedDuringTheFrameGetsItsLateHook) {
  TestEngine engine;
  Object* object = Object::Create("host");
  object->Add<Inviter>();
  engine.Frames(1);
  EXPECT_EQ(object->Get<Latecomer>().m_Lates, 1);
}

TEST(Callbacks, ALookUpThatFailsNamesThePath) {
  TestEngine engine;
  const Object* object = Object::Create("HP", Object::Create("Page"));
  // The failed look-up throws, and Guard turns that into a line in the log, which must give the
  // path from the root and not just the name.
  Guard("test", [&] { object->Child("bar/fill"); });
  EXPECT_TRUE(engine.Logged("Page/HP has no child bar/fill"));
  Guard("test", [&] { object->Get<Image>(); });
  EXPECT_TRUE(engine.Logged("Page/HP has no Image"));
}

class Reloader : public Component {
 public:
  void OnWake() override { Scenes::Load("Again"); }
};
COMPONENT(Reloader);

TEST(HostileContent, IsRefusedWithItsLine) {
  for (const std::string inside :
       {"<Body/><Body/>", R"(<CircleCollider radius="1e-9"/>)", R"(<PolygonCollider points="0,0 1,0 1,0 1,1"/>)",
        R"(<Particles rate="2e9"/>)", R"(<object name="self" template="Bad"/>)"}) {
    TestEngine engine;
    engine.Write("Bad.xml", "<object name='a'>\n" + inside + "</object>");
    EXPECT_FALSE(Assets::Load<Template>("Bad")) << inside;
    EXPECT_TRUE(engine.Logged("Bad.xml:2")) << inside;
  }
  TestEngine engine;
  engine.Write("Empty.xml", "<scene/>");
  EXPECT_FALSE(Assets::Load<Template>("Empty"));
  EXPECT_TRUE(engine.Logged("Empty.xml:1"));
}

// Each load wakes a Reloader that asks for the next load. If that were done on the spot it would
// never return, so it has to wait, and the old scene must make way: one root is left, not three.
TEST(HostileContent, ASceneThatLoadsItselfLetsTheFramesGoOn) {
  TestEngine engine;
  engine.Write("Scenes/Again.xml", "<scene><object name='a'><Reloader/></object></scene>");
  Scenes::Load("Again");
  engine.Frames(3);
  EXPECT_EQ(Object::Roots().size(), 1u);
}

TEST(HostileContent, NoShapeKeepsABodyFromFalling) {
  TestEngine engine;
  // A fixed seed, so that a failing round can be run again with the same shapes.
  std::mt19937 random(1);
  for (int round = 0; round < Seeds(150) * 10; ++round) {
    const float step = std::array{0.002f, 0.006f, 0.1f, 3.0f}[random() % 4];
    const Vector2 offset(std::array{0.0f, 5.0f, 900.0f}[random() % 3], 0);
    Object* object = Object::Create("odd");
    object->Add<Body>();
    if (round % 5 == 0) {
      object->Add<CircleCollider>()->SetRadius(step);
    } else {
      std::vector<Vector2> points(3 + random() % 9);
      // Corners fall on a grid of four by four, scaled by the step, so repeated points, flat
      // outlines and crossing edges come up often.
      for (Vector2& point : points) point = step * Vector2(random() % 4, random() % 4);
      object->Add<PolygonCollider>()->SetPoints(points);
    }
    object->Get<Collider>().SetOffset(offset);
    engine.Frames(2, 0.02f);
    // Tiny or empty shapes, and those 900 units off the centre, must not spoil the body's motion:
    // it has to have moved down after two frames.
    ASSERT_LT(object->Position().y, 0) << round;
    object->Destroy();
  }
}

}
