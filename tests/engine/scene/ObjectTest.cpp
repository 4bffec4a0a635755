/*
 * Meddler counts the calls of its hooks and runs a function of the test's choice from OnEnable and
 * OnFrame, which lets the first test hide, destroy or throw while the engine is in the middle of a
 * walk over the scene. The other tests build small trees by hand and check searching and messages,
 * world places under mirrored parents, and rectangles laid out by anchors and pivots.
 */
#include <gmock/gmock.h>

#include <functional>

#include "engine/scene/Classes.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

/// Does something to the scene in one of its hooks.
class Meddler : public Component {
 public:
  void OnWake() override { ++m_Wakes; }
  void OnEnable() override {
    if (m_OnEnable) m_OnEnable(Self());
  }
  void OnStart() override { ++m_Starts; }
  void OnFrame() override {
    // Counted before the function runs, so a frame counts even if the function throws.
    ++m_Frames;
    if (m_OnFrame) m_OnFrame(Self());
  }
  void Called() { ++m_Called; }

  int m_Wakes = 0, m_Starts = 0, m_Frames = 0, m_Called = 0;
  std::function<void(Object&)> m_OnEnable, m_OnFrame;
};
COMPONENT(Meddler).Message("Called", &Meddler::Called);

}

TEST(Object, HooksMayTurnTheSceneUpsideDown) {
  TestEngine engine;
  Object* box = Object::Create("box", nullptr, false);
  auto* meddler = box->Add<Meddler>();
  Object* inner = Object::Create("inner", box);
  auto* below = inner->Add<Meddler>();
  // The box hides itself while it is being activated. The walk has to notice this before it goes
  // down to the child, which therefore never wakes, and the box's own start doesn't come either.
  meddler->m_OnEnable = [](Object& self) { self.SetActive(false); };
  box->SetActive(true);
  EXPECT_FALSE(box->Active());
  EXPECT_EQ(below->m_Wakes, 0);
  engine.Frames(2);
  EXPECT_EQ(meddler->m_Starts, 0);

  // Without this the box would hide itself again before its child is enabled, and the child's hook
  // would not run.
  meddler->m_OnEnable = nullptr;
  below->m_OnEnable = [](Object& self) { self.Destroy(); };
  const Ref<Object> gone = inner;
  box->SetActive(true);
  EXPECT_FALSE(gone);
  EXPECT_TRUE(box->Children().empty());

  // An error ends one call alone, and who is destroyed in the middle of a frame is not called any more.
  meddler->m_OnFrame = [](Object&) { throw std::runtime_error("no ground"); };
  auto* killer = Object::Create("killer")->Add<Meddler>();
  auto* victim = Object::Create("victim")->Add<Meddler>();
  // The hook comes again in the second frame, when victim points to a destroyed component. The
  // flag, kept inside the function, lets the pointer be used just once.
  killer->m_OnFrame = [victim, done = false](Object&) mutable {
    if (!std::exchange(done, true)) victim->Self().Destroy();
  };
  const Ref<Component> dead = victim;
  engine.Frames(1);
  EXPECT_TRUE(engine.Logged("box:Meddler: no ground"));
  EXPECT_EQ(killer->m_Frames, 1);
  EXPECT_FALSE(dead);
  engine.Frames(1);
  EXPECT_EQ(killer->m_Frames, 2);
}

TEST(Object, FindsActiveOnesAndChildrenOfAnyKind) {
  TestEngine engine;
  Object* a = Object::Create("a");
  Object* b = Object::Create("b", a, false);
  Object* c = Object::Create("c", b);
  c->m_Tag = "Player";
  auto* meddler = c->Add<Meddler>();
  EXPECT_EQ(a->TryChild("b/c"), c);
  // A name leads to a direct child and a path leads further down, through inactive objects too.
  // Nothing is searched: c is below b, so "c" alone finds nothing.
  EXPECT_EQ(a->TryChild("c"), nullptr);
  EXPECT_EQ(Object::Find("c"), nullptr);
  EXPECT_EQ(a->TryGetBelow<Meddler>(), nullptr);
  EXPECT_EQ(a->TryGetBelow<Meddler>(Object::Inactive::Included), meddler);
  // c is active itself but stands under the inactive b, so its component was added without waking.
  // Activating b wakes it.
  EXPECT_EQ(meddler->m_Wakes, 0);
  b->SetActive(true);
  EXPECT_EQ(Object::Find("a/b/c"), c);
  EXPECT_EQ(Object::FindByTag("Player"), c);
  // Asking for the base class finds a component of any kind.
  EXPECT_EQ(a->TryGetBelow<Component>(), meddler);
  EXPECT_EQ(meddler->m_Wakes, 1);

  EXPECT_TRUE(c->Send("Called"));
  EXPECT_FALSE(a->Send("Called"));
  EXPECT_FALSE(c->Send("NobodyKnowsThis"));
  EXPECT_EQ(meddler->m_Called, 1);

  Object* first = Object::Create("first", a);
  first->SetIndex(0);
  EXPECT_THAT(a->Children(), ElementsAre(first, b));
  // An index past the end is cut down to the last place, here 1 of two children.
  first->SetIndex(99);
  EXPECT_EQ(first->Index(), 1);
  a->SetParent(c);  // below itself: refused
  EXPECT_EQ(a->Parent(), nullptr);
}

TEST(Object, PlacesAreKeptUnderMirroredParents) {
  TestEngine engine;
  Object* actor = Object::Create("actor");
  actor->SetPosition({10, 1, 0});
  actor->SetScale({-1, 1, 1});
  Object* child = Object::Create("child", actor);
  child->SetLocalPosition({2, 3, 0});
  // The parent's mirroring turns the child's 2 to the right into 2 to the left: 10 - 2 = 8, and 1
  // + 3 = 4.
  EXPECT_EQ(child->Position(), Vector3(8, 4, 0));

  Object* free = Object::Create("free");
  free->SetPosition({1, 2, 0});
  free->SetRotation(30);
  free->SetScale({2, 1, 1});
  // A point off the pivot shows scale, rotation and place at once: (1,1) is stretched to (2,1),
  // turned by 30 degrees and moved by (1,2), about (2.23, 3.87). Under the mirrored child it must
  // still land there, with the rotation reading 30 and the scale 2, not their mirrored values.
  const Vector3 tip = free->ToWorld(Vector3(1, 1, 0));
  free->SetParent(child, Object::Keep::World);
  EXPECT_NEAR(free->ToWorld(Vector3(1, 1, 0)).x, tip.x, 1e-5);
  EXPECT_NEAR(free->ToWorld(Vector3(1, 1, 0)).y, tip.y, 1e-5);
  EXPECT_NEAR(free->Rotation(), 30, 1e-3);
  EXPECT_NEAR(free->WorldScale().x, 2, 1e-5);
  free->SetRotation(330);
  EXPECT_NEAR(free->Rotation(), 330, 1e-3);
  free->SetParent(nullptr);
  EXPECT_EQ(free->Parent(), nullptr);
}

TEST(Object, RectanglesFollowTheirParents) {
  TestEngine engine;
  Object* canvas = Object::Create("canvas");
  canvas->SetRect({.pivot = {0, 0}, .size = {1920, 1080}});
  struct Case {
    RectPlace rect;
    Vector2 size;
    Vector3 place;  // of its pivot
  };
  // Where the anchors lie apart, size is added to the stretch between them: 1920 - 20 = 1900 in
  // the last case. The place is that of the pivot: 40 right of and 30 below the top left corner
  // gives (40, 1080 - 30). In the last case a pivot of 1 puts it at the right anchor, 1920.
  const Case cases[] = {
      {{}, {100, 100}, {960, 540, 0}},
      {{.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}}, {1920, 1080}, {960, 540, 0}},
      {{.anchorMin = {0, 1}, .anchorMax = {0, 1}, .pivot = {0, 1}, .position = {40, -30}, .size = {400, 24}},
       {400, 24},
       {40, 1050, 0}},
      {{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {1, 0}, .size = {-20, 50}}, {1900, 50}, {1920, 0, 0}},
  };
  for (const auto& [rect, size, place] : cases) {
    Object* widget = Object::Create("widget", canvas);
    widget->SetRect(rect);
    EXPECT_EQ(widget->Size(), size);
    EXPECT_EQ(widget->Position(), place);
    widget->SetLocalPosition({5, 6, 0});
    EXPECT_EQ(widget->Position(), Vector3(5, 6, 0));
  }
  // The second widget is stretched over the whole canvas and must follow the new size without
  // being touched itself.
  canvas->SetRect({.pivot = {0, 0}, .size = {1000, 1000}});
  EXPECT_EQ(canvas->Children()[1]->Size(), Vector2(1000, 1000));
}
