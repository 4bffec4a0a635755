#include <gmock/gmock.h>

#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/boxes/PackageBox.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/bot/Bot.h"

// All that lies about in our own places is fetched by presses, on Hard, which has the most. Then she walks back to
// where she came in, through what her visit has left of the place. Ambushes and scenes are left out.

namespace {

class Finds : public testing::Test {
 protected:
  void Begin(int level, int part) {
    m_Game.Restart(EGameState_CG, {fmt::format("--level={},{}", level, part)});
    ASSERT_TRUE(m_Game.RunTo(EGameState_Run, 20));
    MyPlayer::Instance()->setGameLevel(GameLevel::Hard);
    Arrive();
  }
  void Arrive() {
    constexpr int FirstAmbush = 310, LastAmbush = 319;
    m_Bot.Arrive();
    m_Game.LeaveOutTheStory();
    for (int id = FirstAmbush; id <= LastAmbush; ++id)
      ScriptMgr::Instance().RunScript(fmt::format("removeSceneObject({})", id));
  }

  static int Count(int item) {
    if (const Literature* text = LiteratureMgr::Instance().GetLiteratureInfo(item)) return text->m_isGet;
    return item ? PackageMgr::Instance().Count(item) : 0;
  }

  /// By way of these footholds. She is to have more of the item or text afterwards, if one is named.
  void Fetch(int id, int item, std::initializer_list<Vector2> way = {}) {
    SCOPED_TRACE(id);
    for (const Vector2 step : way) m_Bot.GoTo(step);
    if (item == ItemID::Potion) PackageMgr::Instance().ReduceAmount(item, 3);  // so that she can carry all of it
    const int before = Count(item);
    const float place = ActorObjectMgr::Instance().Get<Actor>(id)->Postion().x;
    m_Bot.Take(id);
    m_Bot.Wait(0.5f);
    if (UIManager::Instance().IsShown(UIPage::ReadLiterature)) {
      m_Bot.Wait(0.1f, {Key::K});
      m_Bot.Wait(0.5f);
    }
    if (item) {
      EXPECT_GT(Count(item), before);
    }
    m_Bot.Wait(0.5f);
    EXPECT_NEAR(GameSaveMgr::Instance().getCurSave()->Pos.x, place, 0.01f) << "it isn't saved";
  }

  /// What the test doesn't name must lie where she can simply walk to.
  void ExpectNothingLeft() {
    for (const PackageBox* find : ActorObjectMgr::Instance().Get<PackageBox>()) {
      PackageMgr::Instance().ReduceAmount(ItemID::Potion, 3);  // with a full pouch she would leave them
      m_Bot.Take(find->BaseData.BaseObj.ID);
      EXPECT_EQ(find->State, InteractiveItem::EState::Die) << find->BaseData.BaseObj.ID;
    }
    EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
  }
  void ExpectTheWayBack(std::initializer_list<Vector2> way = {}) {
    ExpectNothingLeft();
    for (const Vector2 step : way) m_Bot.GoTo(step);
    m_Bot.GoTo(LevelMgr::Instance().CurPartObj()->Child("BornPoint").Position().x);
  }

  TestGame m_Game;
  Bot m_Bot{m_Game};
};

using FindsOfTheFord = Finds;
using FindsOfThePass = Finds;
using FindsOfTheHouse = Finds;

}

TEST_F(FindsOfTheFord, OnTheWayToTheWall) {
  Begin(1, 1);
  Fetch(280, 1, {{25, 6.8f}});
  Fetch(250, 0);
  m_Bot.ClimbLadder(63.65f, 11);
  m_Bot.Break(201);
  Fetch(260, ItemID::Potion);
  ExpectTheWayBack({{64.4f, 11}, {60, 8.2f}, {55.2f, 9.6f}, {52, 7.1f}});
}

TEST_F(FindsOfTheFord, InTheReedsWhereNoPlankIsLeftForTheWayBack) {
  Begin(1, 2);
  Fetch(260, ItemID::Souls);
  Fetch(250, 0);
  m_Bot.GoTo(34);
  m_Bot.HangOnRope({40, 6.4f});
  Fetch(280, 4, {{46, 2.5f}});
  m_Bot.GoTo(46);
  m_Bot.HangOnRope({40, 6.4f});
  ExpectTheWayBack({{34, 2.5f}, {22, 2.5f}});
}

TEST_F(FindsOfTheFord, AtTheMill) {
  Begin(1, 3);
  Fetch(200, 0);
  m_Bot.GoTo(24);
  m_Bot.Push(201, 29.4f);
  Fetch(250, 0, {{50.4f, 4.4f}, {53.8f, 6.6f}});
  Fetch(280, 7, {{61.6f, 5.6f}});
  ExpectTheWayBack();
}

TEST_F(FindsOfThePass, AtTheMountainGate) {
  Begin(2, 1);
  Fetch(200, 0);
  Fetch(260, 41002);
  m_Bot.Shoot(201);
  m_Bot.Shoot(202);
  Fetch(255, 50001);
  m_Bot.GoTo({34, 6});
  m_Bot.Shoot(203);
  m_Bot.Wait(1.5f);
  Fetch(280, 5, {{41.8f, 5.6f}, {44, 9.2f}});
  ExpectTheWayBack({{43.5f, 9.2f}, {41.8f, 5.6f}});
}

TEST_F(FindsOfThePass, InTheCellarAndTheYard) {
  Begin(2, 2);
  m_Bot.GoTo(35);
  m_Bot.Wait(2);
  Fetch(280, 6);
  Fetch(260, 50005);
  m_Bot.GoTo({35, 8.6f});
  for (const float seconds : {0.28f, 0.1f}) {
    m_Bot.Wait(seconds, {Key::Space});
    m_Bot.Frame();
  }
  m_Bot.Wait(0.7f, {Key::D});
  Fetch(261, ItemID::Potion);
  for (int potion = 0; potion < 2; ++potion) {  // she walks into every trap, there and back
    m_Bot.Wait(0.1f, {Key::U});
    m_Bot.Wait(2);
  }
  m_Bot.GoTo(69);
  m_Bot.Wait(0.5f, {Key::A});  // against the boulder, and from there over it
  m_Bot.Wait(0.6f, {Key::A, Key::Space});
  m_Bot.GoTo(37);
  m_Bot.Wait(0.6f, {Key::A, Key::Space});  // over the trapdoor
  ExpectTheWayBack();
}

TEST_F(FindsOfThePass, InTheQuarryAndAboveTheGorge) {
  Begin(2, 3);
  Fetch(280, 2);
  Fetch(260, 50014);
  ExpectTheWayBack();

  Begin(2, 4);
  m_Bot.ClimbWall(13.9f, 9.5f);
  m_Bot.HangOnRope({16, 14.4f});
  m_Bot.HangOnRope({19.4f, 18.2f});
  Fetch(260, 50022, {{22, 18}});
  ExpectTheWayBack();
}

TEST_F(FindsOfTheHouse, TheLampOfTheStairOpensTheStoreRoom) {
  Begin(3, 1);
  Fetch(260, 50023);
  m_Bot.GoTo({21.2f, 11.6f});
  m_Bot.TurnLamp(200);
  m_Bot.GoTo(66);
  ExpectTheWayBack();

  m_Bot.Leave();
  Arrive();
  Fetch(281, 0);
  Fetch(260, 50003, {{19.4f, 5}, {22.8f, 7.4f}});
  Fetch(261, ItemID::Potion);
  Fetch(280, 3);
  ExpectTheWayBack();
}

TEST_F(FindsOfTheHouse, AGateThatTheLampsHaveOpenedLocksNobodyOut) {
  Begin(3, 2);
  m_Bot.PlayPlace();
  m_Bot.Leave(false);
  m_Bot.GoTo(45.5f);
  m_Bot.GoTo(44.3f);
  m_Bot.Frame({Key::J});
  m_Bot.Wait(1.2f);
  EXPECT_EQ(InteractMgr::Instance().GetData(3, 2, 202)->State, 0) << "one blow too many turns the lamp away";
  m_Bot.GoTo({53.4f, 2.5f});
  m_Bot.GoTo({49, 2.5f});
}

TEST_F(FindsOfTheHouse, InThePillarHallAndAtTheBeacon) {
  Begin(3, 3);
  Fetch(260, 50004);
  ExpectTheWayBack();

  Begin(3, 4);
  Fetch(262, ItemID::Potion);
  ExpectNothingLeft();
}
