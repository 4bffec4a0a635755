/*
 * Plays the places of the road in the real game, with a bot that presses the keys, and tries
 * single spots in them where she could get stuck, lose her way or be told the wrong thing. A test
 * calls Begin for a fresh game in one place, often sets her, a thing or a monster down at the spot
 * in question, lets the bot act and then reads the game's state. Play does this for a whole place
 * and expects to arrive in the next one of Road. Positions are those of the places' own layout, so
 * a change to a place can call for new numbers here.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/pictures/Picture.h"
#include "engine/skeleton/SkeletonData.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/LevelUIInfoData.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/GetThings.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIManager.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/Bot.h"

// Our own places, played by presses alone.

namespace {

using Place = std::pair<int, int>;

// The order in which she comes through them, which isn't that of the numbers: {1, 5} is the last
// and follows {3, 4}. After counts along this list.
const std::vector<Place> Road = {{1, 1}, {1, 2}, {1, 3}, {1, 4}, {2, 1}, {2, 2}, {2, 3},
                                 {2, 4}, {3, 1}, {3, 2}, {3, 3}, {3, 4}, {1, 5}};
constexpr Place OfTheGreatSword{1, 3}, OfTheBow{2, 1};

Place Here() { return {LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part}; }
// The place must be in Road, and so must the one that many steps on, since the result is read
// without a check: no step forward from {1, 5}, none back from {1, 1}.
Place After(Place place, int steps = 1) { return *(std::ranges::find(Road, place) + steps); }

// The names further down are aliases of this one fixture; they only sort the tests into groups in
// the report.
class RoadTest : public testing::Test {
 protected:
  /// At the born point, with the weapons that lay on the way there.
  void Begin(Place place) {
    m_Game.Restart(EGameState_CG, {fmt::format("--level={},{}", place.first, place.second)});
    ASSERT_TRUE(m_Game.RunTo(EGameState_Run, 20));
    m_Bot.Arrive();
    WeaponMgr::Instance().Clear();
    // Pairs compare by level first and then by part. For {2, 1} she gets the great sword, as {2,
    // 1} > {1, 3}, but not the bow, as a place isn't greater than itself: she has yet to find it
    // there. The cast to void gives both branches the same type.
    for (const auto& [weapon, where] : {std::pair(ItemID::GreatSword, OfTheGreatSword), {ItemID::LongBow, OfTheBow}})
      place > where ? WeaponMgr::Instance().AcquireWeapon(weapon)
                    : void(PackageMgr::Instance().ReduceAmount(weapon, 1));
  }

  void Play(Place place) {
    // Each seed gets a game of its own. The seed is set after Begin, so that what happens while
    // loading can't use up numbers and shift the play that follows.
    for (int seed = 1; seed <= Seeds(1); ++seed) {
      SCOPED_TRACE(fmt::format("seed {}", seed));
      ASSERT_NO_FATAL_FAILURE(Begin(place));
      Random::Seed(uint64_t(seed));
      EXPECT_NO_THROW(m_Bot.PlayPlace());
      EXPECT_EQ(Here(), After(place));
      EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
    }
  }

  TestGame m_Game;
  // Must stand below m_Game, which it is built from: members are constructed in the order of their
  // declaration.
  Bot m_Bot{m_Game};
};

using RoadOfTheFord = RoadTest;
using RoadOfThePass = RoadTest;
using RoadOfTheHouse = RoadTest;
using RoadBack = RoadTest;

}

TEST_F(RoadOfTheFord, OverTheWall) { Play({1, 1}); }
TEST_F(RoadOfTheFord, ThroughTheReeds) { Play({1, 2}); }

TEST_F(RoadOfTheFord, TheWatchmenAwaitWhoHasDiedAndNotWhoHasBeatenThem) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 1}));
  const auto crossTheirLine = [this] {
    for (const float x : {27.5f, 31.0f}) {
      MyPlayer::Instance()->SetPostion({x, 9.5f, 0});
      m_Bot.Wait(0.5f);
    }
  };
  // In the first round she dies with both watchmen unbeaten, and the second round must find them
  // there again. In that one they fall before the game is saved and she dies, so the crossing
  // after the loop must find nobody.
  for (const bool beats : {false, true}) {
    crossTheirLine();
    ASSERT_TRUE(Monster::Find(1));
    if (beats) {
      for (const char* watchman : {"setHPPercent(1,0)", "setHPPercent(2,0)"}) {
        ScriptMgr::Instance().RunScript(watchman);
        m_Bot.Wait(3);
      }
      ScriptMgr::Instance().RunScript("autoSave()");
    }
    ScriptMgr::Instance().RunScript("setHPPercent(MC,0)");
    m_Bot.Rise();
  }
  crossTheirLine();
  EXPECT_FALSE(Monster::Find(1));
}

TEST_F(RoadOfTheFord, WhoStandsByTheFirstLadderHearsOfItsKeyWhereThatWorks) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 1}));
  const auto& pages = UIManager::Instance();
  // The check comes before each move, so it judges the position of the round before: no tip at
  // 61.5 nor at 62.5. The last position, 62.9, is judged after the loop, where the tip must show
  // and the key must really make her climb.
  for (const float x : {61.5f, 62.5f, 62.9f}) {
    EXPECT_FALSE(pages.IsShown(UIPage::ShowTipsPage));
    MyPlayer::Instance()->SetPostion({x, 3, 0});
    m_Bot.Wait(0.5f);
  }
  EXPECT_TRUE(pages.IsShown(UIPage::ShowTipsPage));
  m_Bot.Wait(0.5f, {Key::W});
  EXPECT_EQ(MyPlayer::Instance()->CurActionState(), EActionState::climbing);
}

TEST_F(RoadOfTheFord, PastTheWaterWheelWithTheGreatSword) {
  Play({1, 3});
  // Begin gave her neither weapon for {1, 3}, so the sword must have been picked up on the way
  // through.
  EXPECT_TRUE(WeaponMgr::Instance().IsHadWeapon(WeaponType::GreatSword));
  EXPECT_FALSE(WeaponMgr::Instance().IsHadWeapon(WeaponType::LongBow));
}

TEST_F(RoadOfTheFord, TheLessonGoesOnThoughTheBoxStandsOnHerMark) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
  ActorObjectMgr::Instance().Get<Actor>(201)->SetPostion({17.5f, 2.6f, 0});
  m_Bot.Take(200);
  EXPECT_NO_THROW(m_Bot.GoTo(27));
}

TEST_F(RoadOfTheFord, WhoIsTooLateForTheSluiceGoesOverIt) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
  m_Bot.GoTo(24);
  m_Bot.Push(201, 29.4f);
  m_Bot.GoTo(48);
  // Long enough for the sluice to come down again. A second of running from 55 then doesn't get
  // her past 57.5, and the three steps below lead up to 8.6 and down on the far side.
  m_Bot.Wait(7);
  m_Bot.GoTo(55);
  m_Bot.Wait(1, {Key::D});
  EXPECT_LT(Bot::She().x, 57.5);
  for (const Vector2 step : {Vector2(53.8f, 6.6f), {57, 8.6f}, {63.5f, 2.5f}}) m_Bot.GoTo(step);
}

/// Whoever treads on its plate opens it, and may step off again at any time.
TEST_F(RoadOfTheFord, TheMillGateShutsNeitherHerNorTheBoxOut) {
  constexpr int Box = 201, Gate = 203;
  // Whether the gate's actor is there at all, which is not the same as its state: a gate in
  // EState::Active is open and can still have an active actor, as in the first part below.
  const auto bars = [] { return ActorObjectMgr::Instance().Get<Actor>(Gate)->Active(); };
  const auto place = [](Actor& actor, float x) { actor.SetPostion({x, 2.6f, 0}); };
  ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
  ActorObjectMgr::Instance().Get<InteractiveItem>(Gate)->ChangeState(InteractiveItem::EState::Active);
  Actor& box = *ActorObjectMgr::Instance().Get<Actor>(Box);
  place(box, 32);
  place(*MyPlayer::Instance(), 30.8f);
  // The short press only turns her towards the box. Then she takes hold of it, and keeps that key
  // down while she pushes. Four seconds would carry it further than 33 if nothing stopped it
  // there.
  m_Bot.Wait(0.1f, {Key::D});
  m_Bot.Wait(0.3f, {Key::H});
  m_Bot.Wait(4, {Key::H, Key::D});
  EXPECT_NEAR(box.Postion().x, 33, 0.2);
  place(*MyPlayer::Instance(), 38);
  m_Bot.Wait(0.5f);
  EXPECT_TRUE(bars()) << "open as it is";

  // who pulls it to the gate isn't shut in between
  ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
  // Now she stands to the right of the box, turns left to take hold of it and walks backwards.
  // That she can still get to 28 afterwards is the check.
  place(*ActorObjectMgr::Instance().Get<Actor>(Box), 31);
  place(*MyPlayer::Instance(), 32.2f);
  m_Bot.Wait(0.1f, {Key::A});
  m_Bot.Wait(0.3f, {Key::H});
  m_Bot.Wait(4, {Key::H, Key::D});
  m_Bot.GoTo(28);

  // Nobody has trodden on the plate in these rounds, so the gate is shut, and whoever is set down
  // at 38 is behind it. It has to give way for either of them.
  for (const bool isBox : {true, false}) {
    SCOPED_TRACE(isBox ? "the box is behind it" : "she is behind it");
    ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
    ASSERT_TRUE(bars());
    place(isBox ? *ActorObjectMgr::Instance().Get<Actor>(Box) : *MyPlayer::Instance(), 38);
    m_Bot.Wait(0.5f);
    EXPECT_FALSE(bars());
  }
}

/// Older versions let her push it right up to the gate, past what stops it now.
TEST_F(RoadOfTheFord, ABoxThatASaveHasBehindItsWallStandsWhereItBegan) {
  constexpr int Box = 201;
  const auto x = [] { return ActorObjectMgr::Instance().Get<Actor>(Box)->Postion().x; };
  ASSERT_NO_FATAL_FAILURE(Begin({1, 3}));
  // Read before a record exists, as this is where the box has to return to. A record at 34.39 lies
  // past the 33 where a pushed box stops, so it is dropped; one at 31 is within her reach and is
  // kept.
  const float first = x();
  for (const auto& [left, found] : {std::pair(34.39f, first), {31.0f, 31.0f}}) {
    InteractMgr::Instance().Record(Box, 0, {left, 2.51f, 0}, InteractiveItem::EState::Orignal);
    LevelMgr::Instance().Load(1, 3, 0, UIPage::MainPage);
    m_Bot.Wait(0.5f);
    m_Bot.Arrive();
    EXPECT_NEAR(x(), found, 0.1);
  }
}

TEST_F(RoadOfTheFord, OneJumpTakesHerToTheRingAndOneToTheOtherBank) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 2}));
  const auto hangs = [] { return MyPlayer::Instance()->CurActionState() == EActionState::swing; };
  // The steering and the wait after it add up to 1.1 s, so with the 0.25 s of the jump she is
  // looked at 1.35 s after take-off in each case. From 36.8 a mere touch of steering has to do,
  // from the others more than half a second.
  for (const auto& [from, steersFor] : {std::pair(35.2f, 0.6f), {36.4f, 0.6f}, {36.8f, 0.1f}, {37.8f, 0.6f}}) {
    SCOPED_TRACE(fmt::format("a jump from {}, steered for {} s", from, steersFor));
    MyPlayer::Instance()->SetPostion({33, 2.6f, 0});
    m_Bot.Wait(0.3f);
    // She is set down at 33 and runs up frame by frame, so that the jump begins on the first frame
    // past the mark and at full speed. The capture copies the mark under a name of its own, as it
    // is a structured binding.
    m_Bot.Until("take off", 3, [&, x = from] {
      m_Bot.Frame({Key::D});
      return Bot::She().x > x;
    });
    m_Bot.Wait(0.25f, {Key::D, Key::Space});
    m_Bot.Wait(steersFor, {Key::D});
    m_Bot.Wait(1.1f - steersFor);
    ASSERT_TRUE(hangs());
    m_Bot.Wait(0.25f, {Key::D, Key::Space});
    m_Bot.Wait(1, {Key::D});
    EXPECT_GT(Bot::She().x, 43.2);
    EXPECT_NEAR(Bot::She().y, 2.5, 0.2);
  }
}

TEST_F(RoadOfTheFord, TheWaterCostsHealthAndOnlyOnHardHerLife) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 2}));
  const auto& health = *MyPlayer::Instance()->Property();
  // One bank and one stretch of water beyond it, twice over: left and right part of the place,
  // each with and without a blow. Each fall costs a fifth of her whole health, so the four of them
  // together cost 0.8 of it.
  for (const auto& [bank, water] : {std::pair(13.6f, 20.f), {34.8f, 42.6f}})
    for (const bool cuts : {false, true}) {  // a blow in the air doesn't save her, nor drown her
      m_Bot.GoTo({bank, 2.5f});
      const float before = health.getCurHPPercent();
      MyPlayer::Instance()->SetPostion({water, 4, 0});
      m_Bot.Wait(0.1f);
      if (cuts) m_Bot.Wait(0.05f, {Key::J});
      m_Bot.Wait(1.5f);
      EXPECT_NEAR(Bot::She().x, bank, 0.5);
      EXPECT_NEAR(Bot::She().y, 2.5, 0.2);
      EXPECT_NEAR(health.getCurHPPercent(), before - 0.2, 0.03);
    }
  // With 3 points left a fifth of the whole would be more than she has, and still she must live.
  MyPlayer::Instance()->Property()->setCurHP(3);
  MyPlayer::Instance()->SetPostion({42.6f, 3, 0});
  m_Bot.Wait(1);
  EXPECT_GT(health.getCurHP(), 0);

  MyPlayer::Instance()->setGameLevel(GameLevel::Hard);
  MyPlayer::Instance()->SetPostion({42.6f, 3, 0});
  // Her death reaches the test as an exception out of Wait.
  EXPECT_THROW(m_Bot.Wait(2), Bot::Stuck);
}

TEST_F(RoadOfTheFord, WhoFallsBetweenThePlanksWakesWhereSheLastStoodAndCanTryAgain) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 2}));
  const auto planksShow = [] {
    return std::ranges::all_of(std::array{200, 201, 202, 203}, [](int id) {
      const auto* plank = ActorObjectMgr::Instance().Get<InteractiveItem>(id);
      return plank && plank->IsOn() && plank->State == InteractiveItem::EState::Orignal;
    });
  };
  // The bank at 13.6 is where she wakes from the first planks, and 22 from those after it. The
  // last case goes back to 20 after two that ended at 22, so a waking place kept from an earlier
  // fall would be noticed.
  for (const auto& [plank, wakes] : {std::pair(18.f, 13.6f), {24, 22}, {26, 22}, {20, 13.6f}}) {
    SCOPED_TRACE(plank);
    MyPlayer::Instance()->SetPostion({plank, 2.6f, 0});
    const float before = MyPlayer::Instance()->Property()->getCurHP();
    m_Bot.Until("fall", 4, [&] {
      m_Bot.Frame();
      return MyPlayer::Instance()->Property()->getCurHP() < before;
    });
    // The key is held from the moment she is hurt, and must not carry her off the spot, or she
    // would run straight into the next fall.
    m_Bot.Wait(0.6f, {Key::D});
    EXPECT_NEAR(Bot::She().x, wakes, 0.3) << "a key that is still held waits";
    EXPECT_TRUE(planksShow());
    m_Bot.Wait(1);
  }
  // The planks carry her whole way, with the key held from the water on.
  MyPlayer::Instance()->SetPostion({20, 1, 0});
  m_Bot.Wait(4, {Key::D});
  EXPECT_GT(Bot::She().x, 27);

  // She dies, and they were down as the game was saved.
  ASSERT_FALSE(planksShow());
  // Saved while planks are down, which the line above makes sure of. Otherwise the check after her
  // rise would prove nothing.
  ScriptMgr::Instance().RunScript("autoSave()");
  ScriptMgr::Instance().RunScript("killCharacter(MC)");
  m_Bot.Rise();
  EXPECT_TRUE(planksShow());
}

TEST_F(RoadOfThePass, UpTheMountainGateWithTheBow) { Play({2, 1}); }
TEST_F(RoadOfThePass, DownTheQuarryRoad) { Play({2, 2}); }
TEST_F(RoadOfThePass, UpTheGorge) { Play({2, 4}); }

/// She waits for the boulder where it comes to rest.
TEST_F(RoadOfThePass, WhoStandsBelowTheChuteIsHitAndNotThrownThroughTheBoulder) {
  constexpr int Boulder = 209;
  ASSERT_NO_FATAL_FAILURE(Begin({2, 2}));
  // The way from here to 67.2 crosses the stretch around 56.8, where the boulder is set off.
  MyPlayer::Instance()->SetPostion({54.6f, 8.6f, 0});
  m_Bot.GoTo(67.2f);
  const float before = MyPlayer::Instance()->Property()->getCurHP();
  float highest = 0;
  // Follows her height through the whole wait, since a throw into the air would be over by the
  // time it ends. It refers to a local variable, so it is taken off again before the test is left.
  m_Bot.m_Watch = [&] { highest = std::max(highest, Bot::She().y); };
  m_Bot.Wait(6);
  m_Bot.m_Watch = nullptr;
  const Vector2 boulder = ActorObjectMgr::Instance().Get<Actor>(Boulder)->Postion(), she = Bot::She();
  EXPECT_NEAR(boulder.x, 67, 0.1);
  EXPECT_NEAR(boulder.y, 5.5, 0.1) << "it lies on the ground";
  EXPECT_LT(MyPlayer::Instance()->Property()->getCurHP(), before);
  EXPECT_GT(std::abs(she.x - boulder.x), 1) << "she is in it";
  EXPECT_LT(highest, 6.4);
  m_Bot.GoTo(71);
}

TEST_F(RoadOfThePass, TheMountainIsHeardOnlyWhenItsBoulderComes) {
  const auto captions = [] { return UIManager::Instance().IsShown(UIPage::CaptionPage); };
  ASSERT_NO_FATAL_FAILURE(Begin({2, 2}));
  MyPlayer::Instance()->SetPostion({58.5f, 8.2f, 0});  // she has leapt over the plate
  m_Bot.Wait(1);
  EXPECT_FALSE(captions());
  // Stops at the first frame with a caption, so the position checked below is the one where it was
  // set off.
  for (int frame = 0; frame < 60 && !captions(); ++frame) m_Bot.Frame({Key::A});
  EXPECT_TRUE(captions());
  EXPECT_NEAR(Bot::She().x, 56.8, 0.8);
}

TEST_F(RoadOfThePass, ABeatenFightByTheDoorStaysBeaten) {
  // The size is unsigned: without the tea seller the difference would wrap round to a huge number
  // and fail the check, not pass it.
  const auto archers = [] { return ActorObjectMgr::Instance().Get<Monster>().size() - 1; };  // but the tea seller
  ASSERT_NO_FATAL_FAILURE(Begin({2, 1}));
  m_Bot.PlayPlace();
  ASSERT_EQ(Here(), Place(2, 2));
  m_Bot.Leave(false);
  ASSERT_EQ(Here(), Place(2, 1));
  m_Bot.GoTo(38);
  m_Bot.Wait(1);
  EXPECT_EQ(archers(), 0u);
}

TEST_F(RoadOfThePass, WhoFallsIntoTheCellarGetsOutAgain) {
  ASSERT_NO_FATAL_FAILURE(Begin({2, 2}));
  m_Bot.GoTo(35);
  m_Bot.Wait(2);
  m_Bot.Wait(1, {Key::A});  // past the flap, which hangs there while she stands beneath it
  EXPECT_LT(Bot::She().x, 33.5f);
  m_Bot.GoTo(39);
  ASSERT_NEAR(Bot::She().y, 6, 0.2);
  m_Bot.GoTo({35, 8.6f});
  // A jump and a second one in the air. The frame without keys between them lets go of the jump
  // key, so that the second press counts as a new one.
  for (const float seconds : {0.28f, 0.1f}) {
    m_Bot.Wait(seconds, {Key::Space});
    m_Bot.Frame();
  }
  m_Bot.Wait(0.7f, {Key::D});
  EXPECT_NEAR(Bot::She().y, 12, 0.2);
}

TEST_F(RoadOfTheFord, WhomSheLeavesBehindComesIntoThePictureAndDoesNotDrown) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 2}));
  MyPlayer::Instance()->SetPostion({61, 4.1f, 0});
  ScriptMgr::Instance().RunScript("createMonsterList(4)");
  m_Bot.Wait(3);
  ASSERT_TRUE(Monster::Find(4));
  // She is then 54 away from him, with water between them at 42.6 and at 20. He has to be counted
  // still after 13 s, and to have come within 4 of her.
  Monster::Find(4)->SetPostion({66, 4.1f, 0});
  MyPlayer::Instance()->SetPostion({12, 2.7f, 0});
  m_Bot.Wait(13);
  ASSERT_EQ(EnemyMgr::Instance().getAmount(), 1);
  EXPECT_NEAR(Monster::Find(4)->Postion().x, Bot::She().x, 4);
}

TEST_F(RoadOfThePass, WhoLeavesTheOxInTheCellarMeetsHimByTheExit) {
  ASSERT_NO_FATAL_FAILURE(Begin({2, 2}));
  MyPlayer::Instance()->SetPostion({71, 4.6f, 0});
  m_Bot.GoTo(74);
  m_Bot.Wait(3);
  ASSERT_TRUE(Monster::Find(1));
  // Down in the cellar, far behind her. She holds the key towards the exit for the whole wait,
  // which must neither let her out nor leave him there; only his death opens the way.
  Monster::Find(1)->SetPostion({38, 6.1f, 0});
  MyPlayer::Instance()->SetPostion({80, 4.6f, 0});
  m_Bot.Wait(12, {Key::D});
  EXPECT_EQ(Here(), Place(2, 2)) << "nobody slips past him";
  EXPECT_GT(Monster::Find(1)->Postion().x, 70);
  ScriptMgr::Instance().RunScript("killCharacter(1)");
  m_Bot.Leave();
  EXPECT_EQ(Here(), Place(2, 3));
}

TEST_F(RoadOfTheHouse, UpTheSnowStair) { Play({3, 1}); }

TEST_F(RoadOfTheHouse, AnExitThatRefusesSaysWhy) {
  ASSERT_NO_FATAL_FAILURE(Begin({3, 1}));
  ScriptMgr::Instance().RunScript("createMonsterList(4)");
  MyPlayer::Instance()->SetPostion({44, 13.6f, 0});
  m_Game.Run(1);  // he has seen her
  // Close to the exit but not in it, so no tip may show yet. It has to come from her running on.
  MyPlayer::Instance()->SetPostion({69, 13.6f, 0});
  m_Bot.Wait(0.2f);
  ASSERT_FALSE(UIManager::Instance().IsShown(UIPage::ShowTipsPage));
  for (int frame = 0; frame < 60; ++frame) m_Bot.Frame({Key::D});
  EXPECT_EQ(Here(), Place(3, 1));
  EXPECT_TRUE(UIManager::Instance().IsShown(UIPage::ShowTipsPage));
}

/// No moth tempts her to cut about beside it. They wait higher up, and come again to who has not driven them off.
TEST_F(RoadOfTheHouse, ALampThatIsRightStaysSoWhenSheDies) {
  const auto lampIsRight = [] {
    return ActorObjectMgr::Instance().Get<InteractiveItem>(200)->State == InteractiveItem::EState::Active;
  };
  const auto moths = [] { return ActorObjectMgr::Instance().Get<Monster>().size(); };
  ASSERT_NO_FATAL_FAILURE(Begin({3, 1}));
  MyPlayer::Instance()->SetPostion({21.2f, 11.7f, 0});
  m_Bot.TurnLamp(200);
  m_Bot.Wait(1);
  EXPECT_TRUE(lampIsRight());
  EXPECT_EQ(moths(), 0u);
  // The first round takes her to the moths and lets her die; the second only goes back to see that
  // both are there again, while the lamp has kept its state.
  for (const bool dies : {true, false}) {
    MyPlayer::Instance()->SetPostion({31, 10, 0});
    m_Bot.Wait(3);
    EXPECT_EQ(moths(), 2u);
    if (!dies) break;
    ScriptMgr::Instance().RunScript("setHPPercent(MC,0)");
    m_Bot.Rise();
    EXPECT_TRUE(lampIsRight());
    EXPECT_NEAR(Bot::She().x, 20.8, 3);
  }
}

/// Wherever she stands in the court when the Watchman falls.
TEST_F(RoadOfTheHouse, WhoJoinsAFightComesOutOfHerReachAndTakesHisTime) {
  for (const float x : {38.0f, 45.0f, 51.0f, 56.0f, 64.0f}) {
    SCOPED_TRACE(x);
    ASSERT_NO_FATAL_FAILURE(Begin({3, 1}));
    ScriptMgr::Instance().RunScriptByJudgeString("3111");
    m_Game.Run(2);
    for (const int first : {3, 4}) ScriptMgr::Instance().RunScript(fmt::format("killCharacter({})", first));
    MyPlayer::Instance()->SetPostion({x, 13.6f, 0});
    // The newcomer bears one of two numbers, and is looked up anew at each call, so no pointer is
    // kept from one frame to the next.
    const auto fanBearer = [] { return Monster::Find(5) ? Monster::Find(5) : Monster::Find(8); };
    m_Bot.Until("see the Fan Bearer come", 5, [&] {
      m_Bot.Frame();
      return fanBearer() && fanBearer()->CurActionState() == EActionState::playAni;
    });
    EXPECT_GT(std::abs(fanBearer()->Postion().x - Bot::She().x), 3.5f);
    // At 60 frames a second the entrance lasts at least 1.3 s more, in which the newcomer does
    // nothing else.
    for (int frame = 0; frame < 80; ++frame) {
      m_Bot.Frame();
      ASSERT_EQ(fanBearer()->CurActionState(), EActionState::playAni);
    }
  }
}

TEST_F(RoadOfTheHouse, ThroughTheWorkshop) { Play({3, 2}); }

TEST_F(RoadOfTheHouse, TheRiddleOfTheThreeLampsIsHersToSolveForAWhile) {
  const auto card = [] { return UIManager::Instance().IsShown(UIPage::NewGuidePage); };
  ASSERT_NO_FATAL_FAILURE(Begin({3, 2}));
  m_Bot.GoTo(17);
  m_Bot.GoTo(42);
  // Looked at each second, so that a card that comes too early is caught and the message says
  // when. Later, time alone doesn't bring it either while she is away at 36; it appears once she
  // is back at 42.
  for (int second = 0; second < 25; ++second) {
    m_Bot.Wait(1);
    ASSERT_FALSE(card()) << second;
  }
  m_Bot.GoTo(36);
  m_Bot.Wait(10);
  EXPECT_FALSE(card());
  MyPlayer::Instance()->SetPostion({42, 2.6f, 0});
  m_Game.Run(1);
  EXPECT_TRUE(card());
}

TEST_F(RoadBack, EachLeftExitLeadsToTheRightEndOfThePlaceBefore) {
  ASSERT_NO_FATAL_FAILURE(Begin({1, 2}));
  // Leaves out the first place, which has none before it, and the last: of the 13 places, those
  // from {1, 2} to {3, 4}.
  for (const Place& place : std::span(Road).subspan(1, Road.size() - 2)) {
    SCOPED_TRACE(testing::PrintToString(place));
    LevelMgr::Instance().Load(place.first, place.second, 0, UIPage::MainPage);
    m_Bot.Arrive();
    m_Bot.Leave(false);
    ASSERT_EQ(Here(), After(place, -1));
    const auto& edge = LevelMgr::Instance().CurPartObj()->Child("SceneRoot/Collider/Edge").Get<EdgeCollider>();
    EXPECT_NEAR(Bot::She().x, edge.WorldBounds().max.x - 4.5, 1);
  }
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(RoadBack, WhatSheGainsOnHerWayOutIsToldOnArrivalAndNotOnTheMap) {
  const auto told = [] {
    const auto notices = UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>();
    return std::ranges::count_if(notices, [](auto* notice) { return notice->Self().Child("neirong").Active(); });
  };
  ASSERT_NO_FATAL_FAILURE(Begin({2, 4}));
  for (const int item : {ItemID::Souls, ItemID::Potion}) PackageMgr::Instance().AddItem(item, 1, true);
  m_Game.Run(0.7f);
  EXPECT_EQ(told(), 2);
  // She leaves 0.7 s after the gain, while both notices are still up. They must be gone while the
  // next place loads, come again once she is there, and end in their own time.
  LevelMgr::Instance().Load(3, 1, 400, UIPage::MainPage);
  ASSERT_TRUE(m_Game.RunTo(EGameState_Loading, 5));
  m_Game.Frames(2);
  EXPECT_EQ(told(), 0);
  ASSERT_TRUE(m_Game.RunTo(EGameState_Run, 20));
  m_Game.Run(2);
  EXPECT_EQ(told(), 2);
  m_Game.Run(4);
  EXPECT_EQ(told(), 0);
}

TEST_F(RoadBack, EachPlaceHasItsNameAndEachChangeOfLevelItsWayOnTheMap) {
  auto& tables = BaseDataMananger::Instance();
  const auto map = Assets::Load<SkeletonData>("Spine/UI_Map");
  for (const Place& place : Road) {
    const std::string key = fmt::format("{}_{}", place.first, place.second);
    EXPECT_EQ(tables.GetSaveUI(key).tag, key);
    EXPECT_NE(tables.LSData().GetText(tables.GetSaveUI(key).posNameStr), "") << key;
    EXPECT_TRUE(Assets::Load<Picture>("UI/Loading/" + tables.GetSaveUI(key).loadingIcon)) << key;
  }
  // The changes of level between neighbours in Road, there and back, and the one from {3, 4} to
  // {1, 5}. In these rows the icon names a clip of the map's skeleton, where a place has a
  // picture.
  for (const char* change : {"1->2", "2->1", "2->3", "3->2", "3->1"}) {
    EXPECT_EQ(tables.GetSaveUI(change).tag, change);
    EXPECT_TRUE(map->FindClip(tables.GetSaveUI(change).loadingIcon)) << change;
  }
}
