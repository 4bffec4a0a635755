/*
 * Moves her between places and checks what goes, what stays and what is complained of. Travel
 * furnishes two places joined by exits, and TakeExit walks through them while ExpectFree makes
 * sure that one place is left and she can move in it. Other tests cut transitions short, change
 * saves, count objects and memory over many trips, or feed in broken places. Those expect exact
 * complaints in m_Errors and take them out again, so that a later check starts with an empty list.
 */
#include <malloc.h>

#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterProperty.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/RealTime.h"
#include "tests/support/SmallPlace.h"

// From place to place, and what is kept on the way.

/// There only in a build with sanitizers, whose heap is their own.
extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

namespace {

using testing::Contains;
using testing::HasSubstr;

template <class T>
size_t CountOf() {
  // Inactive objects are counted too, or something that was merely switched off and never removed
  // would go unnoticed.
  size_t count = 0;
  for (const Object* root : Object::Roots()) count += root->GetAllBelow<T>(Object::Inactive::Included).size();
  return count;
}

size_t BytesInUse() {
  // The name of a weak function that nothing defines has a null address, so the test picks the
  // sanitizer's count where it exists and glibc's otherwise.
  return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
}

class Travel : public SmallPlace {
 protected:
  // The script goes into StayMsg as it is, inside double quotes, so it must not contain any
  // itself.
  static std::string Exit(const char* name, const char* position, const char* script) {
    return fmt::format(
        R"(<object name="Exit" template="Things/{}" position="{}"><SceneTrigger ID="301" StayMsg="{}"/></object>)",
        name, position, script);
  }
  static std::string Spot(int id, const char* position) {
    return fmt::format(R"(<object name="Spot" position="{}"><ScenePoint ID="{}"/></object>)", position, id);
  }
  /// Two places, with an exit at x 3 and one at x −3 between them.
  void BeginWithExits(const std::string& things = "") {
    // The second place is furnished before Begin starts the first. Its exit leads to spot 401 of
    // the first at x 1, and the first's exit leads to spot 400 here at x -1, so she arrives clear
    // of the way back.
    Furnish(2,
            {.things = things, .triggers = Exit("ExitLeft", "-3,0", "leaveFor(401,false,94,1)") + Spot(400, "-1,0.1")});
    Begin({.things = things, .triggers = Exit("ExitRight", "3,0", "leaveFor(400,true,94,2)") + Spot(401, "1,0.1")});
  }
  void TakeExit() {
    // The part is read once, because it changes during the wait and the key to release must be the
    // one that was pressed.
    const int part = LevelMgr::Instance().m_Part;
    Input::Press(part == 1 ? Key::D : Key::A);
    ASSERT_TRUE(Until([&] { return LevelMgr::Instance().m_Part != part; }));
    Input::Release(part == 1 ? Key::D : Key::A);
  }

  static size_t Places() { return Object::Find("Scene") ? Object::Find("Scene")->Children().size() : 0; }
  static bool Wipes() {
    const auto* page = UIManager::Instance().GetUIPage<UIPageBase>(UIPage::TransitionPage);
    return page && !page->IsClose;
  }
  // Walking from -10 to -12 is part of the check: a place may look settled while she is still held
  // by something. The ground must therefore reach that far.
  void ExpectFree() {
    EXPECT_EQ(Places(), 1u);
    EXPECT_FALSE(Wipes());
    EXPECT_TRUE(ReachIsEmpty());
    Put({-10, 0});
    EXPECT_TRUE(RunTo(-12));
  }
  void ExpectComplaints(std::initializer_list<const char*> lines) {
    for (const char* line : lines) EXPECT_THAT(m_Game.m_Errors, Contains(HasSubstr(line)));
    // The lines may come in any order, but their number must match, so an unexpected complaint
    // fails as well. The exchange empties the list for the next check.
    EXPECT_EQ(std::exchange(m_Game.m_Errors, {}).size(), lines.size());
  }
};

class BadPlaces : public Travel {};
class LongTravel : public Travel {};

}

TEST_F(Travel, AnExitLeadsBehindTheWipeToItsPoint) {
  BeginWithExits();
  // The reference turns empty once the object is destroyed, which shows when the old place really
  // goes.
  const Ref<Object> old = LevelMgr::Instance().CurPartObj();
  Put({3, 0});
  // Without a direction key she may stand in the exit as long as she likes.
  Wait(1);
  EXPECT_FALSE(Wipes()) << "she only stands there";
  Put({1, 0});
  TakeExit();
  Wait(0.2f);
  EXPECT_TRUE(Wipes());
  EXPECT_TRUE(old) << "it stands until it is covered";
  Arrive();
  EXPECT_FALSE(old);
  EXPECT_NEAR(Here().x, -1, 0.01);
  TakeExit();
  Arrive();
  EXPECT_NEAR(Here().x, 1, 0.01);
  EXPECT_FALSE(She().FaceRight());
  ExpectFree();
}

TEST_F(Travel, SheArrivesWhereTheBornIdSaysAndTheViewKeepsWithinTheEdge) {
  Begin({});
  // The nested positions add up to 105,20 for the edge, so it spans x from 85 to 125 and has its
  // lowest point at y 17.
  m_Game.Write("ScenePart/94/Part_3.xml", fmt::format(R"(<object name="Far" position="100,20">
    <object name="BornPoint" position="1,0.1"/>
    <object name="SceneRoot" position="0,-2"><object name="Collider" position="4,2">
      <object name="Edge" layer="IgnoreRaycast" position="1,0"><EdgeCollider points="20,-1 -20,30 0,-3"/></object>{}
    </object></object>
    <object name="TriggerRoot"><TriggerRoot/>{}</object></object>)",
                                                      Floor("-30,0 30,0"), Spot(400, "24,0.1")));
  LevelMgr::Instance().m_MCSavePos = {86, 20.1f, 0};
  struct Case {
    int bornId;
    float she, view;
  };
  // The view is 9.6 wide and 5.4 high to each side of its middle. At 124 it stops at 125 - 9.6 =
  // 115.4 and at 86 at 85 + 9.6 = 94.6, while at 101 it can follow her. Id -1 takes the saved
  // position; 0 and -2 both end at the BornPoint.
  for (const Case& c : {Case{0, 101, 101}, {400, 124, 125 - 9.6f}, {-1, 86, 85 + 9.6f}, {-2, 101, 101}}) {
    SCOPED_TRACE(c.bornId);
    Enter(3, c.bornId);
    EXPECT_NEAR(Here().x, c.she, 0.01);
    EXPECT_NEAR(Camera::Main()->Self().Position().x, c.view, 0.05);
    EXPECT_NEAR(Camera::Main()->Self().Position().y, 17 + 5.4, 0.05);
  }
}

TEST_F(Travel, APlaceThatIsLoadedBesideTheFramesStandsWhole) {
  const RealTimeLoads realTime;
  m_Game.Restart(EGameState_CG, {"--level=2,1"});
  // The load runs in real time, so the number of frames is unknown; the clock only keeps a load
  // that never ends from hanging the test.
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
  while (!LevelMgr::Instance().HasArrived() && std::chrono::steady_clock::now() < end) m_Game.Frames(1);
  ASSERT_TRUE(LevelMgr::Instance().HasArrived());
  EXPECT_TRUE(Monster::Find(110)) << "the tea seller";
  EXPECT_TRUE(LevelMgr::Instance().Monsterdatas().contains(3)) << "the last archer";
}

TEST_F(Travel, TheOldPlaceGoesThoughTheWipeIsSlow) {
  // The Out clip is a hundred times as long as In, so the old place would linger if its removal
  // waited for that clip to end.
  m_Game.Write("Spine/UI_Pass.skeleton", "bone root\nclip Out 300  0 rest\nclip In 3  0 rest\n");
  BeginWithExits();
  Enter(2);
  ExpectFree();
}

TEST_F(Travel, WhateverCrossesATransitionLeavesHerFreeInOnePlace) {
  BeginWithExits(Thing("Ladder", 201, "20,3"));
  // The title and death cases load save 0 afterwards, so it has to be written before the first of
  // them.
  GameSaveMgr::Instance().SaveAll();
  // The delays cut into the transition to the second place at different stages, each with every
  // one of the three scripts.
  for (const float delay : {0.02f, 0.45f, 0.53f, 0.8f, 1.15f})
    for (const std::string_view script : {"initScene(94,1,true)", "backToTitle()", "death"}) {
      SCOPED_TRACE(fmt::format("{} after {} s", script, delay));
      LevelMgr::Instance().Load(Level, 2, 400, UIPage::MainPage);
      Wait(delay);
      if (script == "death")
        She().Property()->setCurHP(0);
      else
        ScriptMgr::Instance().RunScript(script);
      if (script == "backToTitle()") {
        ASSERT_TRUE(m_Game.RunTo(EGameState_LogIn));
        Wait(2);
        // Back at the title nothing of the place that was being loaded may turn up late.
        EXPECT_EQ(ActorObjectMgr::Instance().Get<InteractiveItem>().size(), 0u);
        EXPECT_FALSE(Object::Find("Part_2"));
      }
      // initScene leads to the first place by itself; after the other two the save is loaded and
      // the place asked for here.
      if (script != "initScene(94,1,true)") {
        Wait(2);
        UIManager::Instance().CloseAllUI();
        GameSaveMgr::Instance().LoadAll(0);
        LevelMgr::Instance().Load(Level, 1, -1, UIPage::BeginPage);
      }
      Arrive();
      EXPECT_TRUE(LevelMgr::Instance().IsCurrent(Level, 1));
      ExpectFree();
    }
}

TEST_F(Travel, FirstVisitsOutlastADeathButNotAChangeOfGames) {
  Begin({});
  auto& levels = LevelMgr::Instance();
  auto& saves = GameSaveMgr::Instance();
  EXPECT_TRUE(levels.IsFirstIn(Level, 1));
  Enter(1);
  saves.SaveAll();
  saves.LoadAll(0);
  EXPECT_FALSE(levels.IsFirstIn(Level, 1));

  // Another save knows nothing of the visit. The second Enter uses up its first visit too, so the
  // last check fails if that record is carried over into save 0.
  saves.StartNewSave(1);
  Enter(1);
  EXPECT_TRUE(levels.IsFirstIn(Level, 1));
  Enter(1);
  saves.LoadAll(0);
  EXPECT_TRUE(levels.IsFirstIn(Level, 1));
}

TEST_F(Travel, WhoFallsOutOfThePlaceIsPutBack) {
  Begin({.things = Thing("Box", 201, "-3,0"), .ground = Floor("-30,0 2,0")});
  RunTo(4);
  // The comparison is exact because she is set to x 0 and not led there.
  EXPECT_TRUE(Until([] { return Here().x == 0; }));
  Wait(1);
  EXPECT_NEAR(Here().y, 0, 0.1);

  Item(201).SetPostion({5, 0, 0});
  // As a dynamic body at x 5, beyond the floor's end at 2, the box has nothing under it and falls.
  Item(201).Self().Get<Body>().SetType(BodyType::Dynamic);
  Wait(3);
  EXPECT_NEAR(Item(201).Postion().x, -3, 0.01);
  EXPECT_NEAR(Item(201).Postion().y, 0, 0.1);
}

TEST_F(Travel, RecordsAddUpUsesAndKeepPlacesApart) {
  Begin({});
  auto& records = InteractMgr::Instance();
  // Two records of one use each make ShowTimes 2, while state and position are those of the later
  // one. The third goes to level 0, part 5 and must not touch them.
  records.Record(7, 1, {1, 2, 0}, EState::Active);
  records.Record(7, 1, {3, 4, 0}, EState::Die);
  records.Record(7, 0, {5, 6, 0}, EState::Orignal, 0, 5);
  records.Record(8, EState::Die);
  SaveAndBeginAnew();
  const auto* record = InteractMgr::Instance().GetData(Level, 1, 7);
  ASSERT_TRUE(record);
  EXPECT_EQ(record->ShowTimes, 2);
  EXPECT_EQ(record->State, 7);
  EXPECT_EQ(InteractMgr::Instance().GetDataPos(7), Vector3(3, 4, 0));
  EXPECT_TRUE(InteractMgr::Instance().GetData(0, 5, 7));
  // The short form gives no uses and no position, and id 8 has no record after the save.
  EXPECT_FALSE(InteractMgr::Instance().GetData(Level, 1, 8));
}

TEST_F(LongTravel, AHundredTimesBackAndForthNothingPilesUp) {
  BeginWithExits(Thing("Plate", 201, "-8,0", "", Controls("202")) + Thing("Gate", 202, "-12,0") +
                 Thing("Box", 203, "-8,0") + Thing("Ladder", 204, "8,3") + Thing("Bramble", 205, "12,3") +
                 Thing("BoatLamp", 206, "15,0", R"(RotateTag="1")"));
  size_t components = 0, bodies = 0, bytes = 0;
  for (int trip = 1; trip <= 100; ++trip) {
    for (int way = 0; way < 2; ++way) {
      // A fatal failure inside a helper only leaves the helper, so it has to be passed on here to
      // end the test.
      ASSERT_NO_FATAL_FAILURE(TakeExit()) << trip;
      m_Game.Frames(18, 0.1f);
    }
    // The log is emptied, or its own growth would count as memory that is not given back.
    m_Game.m_Log.clear();
    // Ten trips let caches and pools fill before the measure is taken. Each trip ends in the first
    // place, so like is compared with like; one component lost per trip would make 90 by the end,
    // far over the 5 allowed.
    if (trip != 10) continue;
    components = CountOf<Component>();
    bodies = CountOf<Body>();
    bytes = BytesInUse();
  }
  EXPECT_LE(CountOf<Component>(), components + 5);
  EXPECT_LE(CountOf<Body>(), bodies + 1);
  EXPECT_LT(BytesInUse(), bytes + 50'000);
  // The box still rests on the plate at -8, so the gate must be active after all those loads.
  EXPECT_EQ(Item(202).State, EState::Active);
}

// --- bad input

TEST_F(BadPlaces, WhatIsWrongIsNamedAndTheRestStands) {
  Begin({.things = R"(<object name="Bare"/>
           <object name="Unseen"><InteractBaseObject Type="Door" ID="201"/></object>)" +
                   Thing("Door", 202, "9,0", "", R"(<at path="Spine"><Skeleton data="Things/Skeletons/Rope"/></at>)") +
                   Thing("Plate", 203, "3,0", "", Controls("277,204")) + Thing("Gate", 204, "12,0") +
                   Thing("Box", 204, "15,0") + Thing("Ladder", 205, "20,3", "", "<RotateInteractObject/>"),
         .triggers = R"(<object name="Stray"/><object name="Shapeless"><SceneTrigger ID="300"/></object>)" +
                     Spot(203, "0,0") + Spot(400, "-7,0.1")});
  // Things and spots share their ids, which is why spot 203 clashes with plate 203.
  ExpectComplaints({"place 94-1: Bare:", "place 94-1: Ladder: it is said to be of several kinds",
                    "place 94-1: 201: it has no skeleton", "place 94-1: 202: Actor/Door has no",
                    "place 94-1: 203: it names 277", "place 94-1: 204: this id is given twice",
                    "place 94-1: Stray:", "place 94-1: 300:", "place 94-1: 203: this id is given twice"});
  RunTo(3);
  // The plate also names the unknown 277, and the gate it names after that still has to answer.
  EXPECT_EQ(Item(204).State, EState::Active);
  const Object& place = *LevelMgr::Instance().CurPartObj();
  EXPECT_TRUE(place.Child("NewInteractFactory").Children().empty() && place.Child("TriggerRoot").Children().empty());

  // An unknown spot is complained of, and she is set down at x 0 instead.
  Enter(2, 444);
  ExpectComplaints({"place 94-2: 444:"});
  EXPECT_NEAR(Here().x, 0, 0.01);
}

TEST_F(BadPlaces, ARecordOfAnImpossibleStateIsLeftOut) {
  Begin({.things = Thing("Door", 201, "5,0") + Thing("Door", 202, "9,0")});
  // 41 is forced into the enum and is no state a door can take. The record of 202 is a proper one
  // and must be followed although its neighbour's is dropped.
  InteractMgr::Instance().Record(201, 1, {}, EState(41));
  InteractMgr::Instance().Record(202, 1, {}, EState::Die);
  SaveAndBeginAnew();
  ExpectComplaints({"place 94-1: 201:", "could not be taken in whole"});
  EXPECT_EQ(Item(201).State, EState::Orignal);
  EXPECT_FALSE(Shows(202));
}

TEST_F(BadPlaces, APlaceOrALevelThatIsMissingLeadsToTheTitle) {
  Begin({});
  // One load names a part that the level lacks, the other a level that does not exist; both must
  // end at the title, from where a proper load works again.
  for (const auto& [level, line] : {std::pair(Level, "there is no place"), std::pair(95, "there is no level 95")}) {
    LevelMgr::Instance().Load(level, 7, 0, UIPage::MainPage);
    Wait(0.1f);
    ASSERT_TRUE(m_Game.RunTo(EGameState_LogIn, 20)) << line;
    Wait(1);
    EXPECT_EQ(Scenes::Active(), "CG");
    EXPECT_FALSE(Wipes() || UIManager::Instance().GetUIPage<UIPageBase>(UIPage::LoadingPage));
    EXPECT_FALSE(Object::Find("SpineMapRoot")->TryGetBelow<Skeleton>()) << "the map lies over the title";
    EXPECT_THAT(std::exchange(m_Game.m_Errors, {}), Contains(HasSubstr(line)));
    UIManager::Instance().CloseAllUI();
    LevelMgr::Instance().Load(Level, 1, 0, UIPage::BeginPage);
    Arrive();
    ExpectFree();
  }
}
