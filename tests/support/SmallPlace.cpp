/*
 * Composes a two-part level from snippets of markup, then plays the heroine through it. Floor,
 * Wall, Thing, Controls and Region return text that a test gathers in a Layout; Furnish writes it
 * as a part, and Begin starts a new save and loads part 1. Each way into a part ends in Arrive,
 * which returns once she can be steered. The movement helpers hold keys while frames run, and
 * ExpectForGood repeats a check across a change of part and a restart.
 */
#include "tests/support/SmallPlace.h"

#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/markers/InteractBaseObject.h"
#include "game/ui/UIManager.h"

namespace {
// Seconds that pass after the Run state is reached, before a test may act.
constexpr float ArrivalTime = 1.7f;
}

std::string SmallPlace::Floor(std::string_view points) {
  return fmt::format(R"(<object name="Floor" layer="Floor"><EdgeCollider points="{}"/><ObjStateTags/></object>)",
                     points);
}

std::string SmallPlace::Wall(std::string_view points) {
  return fmt::format(R"(<object name="Wall"><EdgeCollider points="{}"/><ObjStateTags/></object>)", points);
}

// The component's tag is the class found on the template's root, so the ID and the fields go to
// that component and the caller needn't name it. The template must exist and have an
// InteractBaseObject. Markup in beside follows as a sibling of the component.
std::string SmallPlace::Thing(std::string_view name, int id, std::string_view position, std::string_view fields,
                              std::string_view beside) {
  const auto placement = Assets::Load<Template>(fmt::format("Things/{}", name));
  return fmt::format(R"(<object name="{0}" template="Things/{0}" position="{1}"><{2} ID="{3}" {4}/>{5}</object>)", name,
                     position, placement->Root().Get<InteractBaseObject>().Class().name, id, fields, beside);
}

std::string SmallPlace::Controls(std::string_view ids) {
  return fmt::format(R"(<RelatedObject ControlID="{}"/>)", ids);
}

// The box is 2 wide and 4 high and is raised by 2, so it stands on its position: at "5,0" it
// covers x 4 to 6 and y 0 to 4.
std::string SmallPlace::Region(int id, std::string_view position, std::string_view fields) {
  return fmt::format(
      R"(<object name="Region" position="{}"><BoxCollider size="2,4" offset="0,2"/><SceneTrigger ID="{}" {}/></object>)",
      position, id, fields);
}

void SmallPlace::Furnish(int part, const Layout& layout) {
  // Remembers that the test has written part 2 itself, so that Begin doesn't replace it with an
  // empty one.
  m_SecondIsFurnished |= part == 2;
  // The object and its component share the factory's name. Without markers the factory is left out
  // altogether.
  const auto below = [](const char* factory, const std::string& markers) {
    return markers.empty() ? "" : fmt::format(R"(<object name="{0}"><{0}/>{1}</object>)", factory, markers);
  };
  m_Game.Write(fmt::format("ScenePart/{}/Part_{}.xml", Level, part),
               fmt::format(R"(<object name="Part_{}">
    <object name="BornPoint" position="0,0.1"/>
    <object name="SceneRoot"><object name="Collider">
      <object name="Edge" layer="IgnoreRaycast"><EdgeCollider points="-30,-5 30,20"/></object>{}
    </object></object>{}{}{}
  </object>)",
                           part, layout.ground, below("NewInteractFactory", layout.things),
                           below("TriggerRoot", layout.triggers), below("MonsterFactory", layout.monsters)));
}

void SmallPlace::Begin(const Layout& layout) {
  m_Game.Write(fmt::format("Scenes/{}.xml", Level),
               R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  Furnish(1, layout);
  // Part 2 has to exist even when a test doesn't care about it, because ExpectForGood travels
  // there and back.
  if (!m_SecondIsFurnished) Furnish(2, {});
  m_Game.Frames(2);
  GameSaveMgr::Instance().StartNewSave(0);
  LevelMgr::Instance().Load(Level, 1, 0, UIPage::BeginPage);
  Arrive();
}

void SmallPlace::TearDown() { EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty()); }

// --- travelling

void SmallPlace::Enter(int part, int bornId) {
  LevelMgr::Instance().Load(Level, part, bornId, UIPage::MainPage);
  Arrive();
}

// The two frames come first because Enter calls this while the game is still in Run, and the load
// needs a chance to begin. The weapons are given on each arrival, so they are there after a
// restart too, whatever the save holds.
void SmallPlace::Arrive() {
  m_Game.Frames(2);
  UIManager::Instance().Close(UIPage::BeginPage);
  if (!m_Game.RunTo(EGameState_Run)) throw std::runtime_error("she doesn't arrive");
  Wait(ArrivalTime);
  WeaponMgr::Instance().AcquireAll();
}

void SmallPlace::SaveAndBeginAnew() {
  GameSaveMgr::Instance().SaveAll();
  m_Game.Restart(EGameState_LogIn);
  m_Game.Frames(2);
  GameSaveMgr::Instance().LoadAll(0);
  LevelMgr& levels = LevelMgr::Instance();
  // Level and part are read only after LoadAll, so they are the ones it left in LevelMgr, not
  // those of the run before.
  levels.Load(levels.m_Level, levels.m_Part, -1, UIPage::BeginPage);
  Arrive();
}

// The check runs three times and must not use up what it looks at. The trace names the round in
// which it failed.
void SmallPlace::ExpectForGood(const std::function<void()>& check) {
  const auto expect = [&](const char* when) {
    SCOPED_TRACE(when);
    check();
  };
  expect("at once");
  const int part = LevelMgr::Instance().m_Part;
  // The other part of the two: 3 - 1 is 2, and 3 - 2 is 1.
  Enter(3 - part);
  Enter(part);
  expect("as she comes back");
  SaveAndBeginAnew();
  expect("in a fresh run");
}

// --- her

float SmallPlace::HP() { return She().Property()->getCurHP(); }

bool SmallPlace::ReachIsEmpty() { return She()._interactStateDic.empty() && She()._triggerList.empty(); }

void SmallPlace::Put(Vector2 place) {
  She().SetPostion({place.x, place.y + 0.1f, 0});
  She().Self().Get<Body>().SetVelocity({0, 0});
  Wait(0.3f);
}

// The frame after the release lets the game notice it before another key follows.
void SmallPlace::Hold(Key key, float seconds) {
  Input::Press(key);
  Wait(seconds);
  Input::Release(key);
  m_Game.Frames(1);
}

void SmallPlace::Tap(Key key, float thenWait) {
  Hold(key, 0.05f);
  Wait(thenWait);
}

// The direction is fixed at the start. From 2 to 5 she holds D until x is at least 5; from 2 to -3
// she holds A until x is below -3. The key is released on a timeout too, and the result tells
// whether she got there before the final 0.3 seconds of slowing down.
bool SmallPlace::RunTo(float x, float seconds) {
  const bool right = x > Here().x;
  Input::Press(right ? Key::D : Key::A);
  const bool there = Until([&] { return right == (Here().x >= x); }, seconds);
  Input::Release(right ? Key::D : Key::A);
  Wait(0.3f);
  return there;
}

// The condition is asked before each frame and again at the end, so with 0 seconds it is still
// tested, without a frame.
bool SmallPlace::Until(const std::function<bool()>& condition, float seconds) {
  for (int frames = int(seconds * 60); frames > 0 && !condition(); --frames) m_Game.Frames(1);
  return condition();
}

InteractiveItem& SmallPlace::Item(int id) { return *Ref(ActorObjectMgr::Instance().Get<InteractiveItem>(id)); }
