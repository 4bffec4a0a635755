/*
 * Builds small levels from text, moves the heroine in and out of trigger regions and checks what
 * that sets off. In the region tests Visit() goes in, presses the key and comes out, and Paid()
 * tells how far the purse has grown since it was last asked. That mark lives in m_Counted, so the
 * order of calls matters: one call uses up what the next would have counted. The lantern tests
 * look instead at her health and at the position in the current save.
 */
#include "game/actors/CharacterProperty.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/SmallPlace.h"

namespace {

/// Their scripts give her a coin, so that her purse counts how often they ran.
class Triggers : public SmallPlace {
 protected:
  static std::string Pays(std::string_view script) { return fmt::format(R"x( {}="getItem(10001,1)" )x", script); }
  // Moves the mark as it reads: with 3 coins in the purse and 2 counted it returns 1, and asked
  // again at once it returns 0.
  int Paid() { return Purse() - std::exchange(m_Counted, Purse()); }
  static int Purse() { return PackageMgr::Instance().Count(ItemID::Coins); }
  /// Into a region, a press of the key, and out again.
  int Visit(float x) {
    // The way out leads to the origin, so a region under test must not cover x = 0, or she would
    // never leave it and ExitMsg would not run.
    Put({x, 0});
    Tap(Key::H);
    Put({0, 0});
    return Paid();
  }

  int m_Counted = 0;
};

}

TEST_F(Triggers, ModesSayHowOftenAScriptRuns) {
  struct Case {
    const char *times, *script;
    bool key;
    int second, nextVisit;  // runs, after one at the first time
  };
  const Case cases[] = {{"Always", "EnterMsg", false, 1, 1},   {"Always", "ExitMsg", false, 1, 1},
                        {"Always", "StayMsg", true, 1, 1},     {"ResetOnce", "EnterMsg", false, 0, 1},
                        {"ResetOnce", "StayMsg", false, 0, 1}, {"ResetOnce", "ExitMsg", false, 0, 1},
                        {"ResetOnce", "StayMsg", true, 0, 1},  {"OnlyOnce", "EnterMsg", false, 0, 1},
                        {"OnlyOnce", "StayMsg", false, 0, 1},  {"OnlyOnce", "ExitMsg", false, 0, 0},
                        {"OnlyOnce", "StayMsg", true, 0, 0}};
  // Works only on a reference into cases, since the index comes from the address. The eleven
  // regions stand 5 apart from -27.5 to 22.5, and the two nearest to the origin, at -2.5 and 2.5,
  // leave it free.
  const auto xOf = [&](const Case& c) { return float(&c - cases) * 5 - 27.5f; };
  std::string regions;
  for (const Case& c : cases)
    regions += Region(300 + int(&c - cases), fmt::format("{},0", xOf(c)),
                      Pays(c.script) + fmt::format(R"(Times="{}" IsKey="{}")", c.times, c.key));
  Begin({.triggers = regions});
  for (const Case& c : cases) {
    EXPECT_EQ(Visit(xOf(c)), 1) << &c - cases;
    EXPECT_EQ(Visit(xOf(c)), c.second) << &c - cases;
    EXPECT_TRUE(ReachIsEmpty()) << &c - cases;
  }
  // m_Counted is not reset here, so the first visit afterwards also relies on the purse coming
  // back from the save with the coins it had.
  SaveAndBeginAnew();
  for (const Case& c : cases) EXPECT_EQ(Visit(xOf(c)), c.nextVisit) << &c - cases;
}

TEST_F(Triggers, AConditionIsAskedUntilItHasHeldOnce) {
  Begin({.triggers = Region(300, "4,0", Pays("EnterMsg") + R"x(ConditionMsg="isHaveItem(10002,1)")x")});
  EXPECT_EQ(Visit(4), 0);
  ScriptMgr::Instance().RunScript("getItem(10002,1)");
  EXPECT_EQ(Visit(4), 1);
  ScriptMgr::Instance().RunScript("getItem(10002,-1)");
  EXPECT_EQ(Visit(4), 1);
}

TEST_F(Triggers, OnlyAnOpenOneNoticesABox) {
  Begin({.things = Thing("Box", 201, "4,0") + Thing("Box", 202, "10,0"),
         .triggers = Region(300, "4,0", Pays("EnterMsg")) + Region(301, "10,3", Pays("EnterMsg") + R"(IsMC="false")")});
  EXPECT_EQ(Paid(), 0);
  Item(202).SetPostion({10, 4, 0});
  Wait(0.2f);
  EXPECT_EQ(Paid(), 1);
}

TEST_F(Triggers, AHiddenOneWaitsAndAPolygonKeepsItsShape) {
  // The wedge's corners lie at (4,6), (12,6) and (12,0) in the level. At x = 4 it begins 6 above
  // the ground, at x = 11 only 0.75, so she meets it at 11 alone; a box round the same points
  // would catch her at both.
  Begin({.triggers = Region(300, "-4,0", Pays("StayMsg") + R"(Create="NoCreate" IsKey="true")") +
                     R"(<object name="Wedge" position="4,0"><PolygonCollider points="0,6 8,6 8,0"/>
                        <SceneTrigger ID="301")" +
                     Pays("EnterMsg") + "/></object>"});
  EXPECT_EQ(Visit(4), 0);
  EXPECT_EQ(Visit(11), 1);
  EXPECT_EQ(Visit(-4), 0);
  Item(300).Self().SetActive(true);
  EXPECT_EQ(Visit(-4), 1);

  Put({-4, 0});
  Item(300).Self().SetActive(false);
  EXPECT_TRUE(ReachIsEmpty());
}

TEST_F(Triggers, ALanternHealsHerAndSavesButNotWhenSheIsDead) {
  Begin({.triggers = R"(<object name="L" template="Things/Lantern" position="5,0"><SceneTrigger ID="300"/></object>)"});
  const float whole = HP();
  She().Property()->setCurHP(10);
  RunTo(7);
  EXPECT_EQ(HP(), whole);
  ASSERT_TRUE(GameSaveMgr::Instance().getCurSave());
  const float saved = GameSaveMgr::Instance().getCurSave()->Pos.x;
  EXPECT_NEAR(saved, 4.2, 0.8);

  She().Property()->setCurHP(0);
  Put({5.5f, 0});
  EXPECT_EQ(HP(), 0);
  EXPECT_EQ(GameSaveMgr::Instance().getCurSave()->Pos.x, saved);
}

TEST_F(Triggers, ALanternSavesWhatSheHasChangedInHerBookInItsLight) {
  Begin({.triggers = R"(<object name="L" template="Things/Lantern" position="5,0"><SceneTrigger ID="300"/></object>)"});
  const auto read = [this](bool finds) {
    Tap(Key::C, 0.6f);
    ASSERT_TRUE(UIManager::Instance().IsShown(UIPage::MenuPage));
    if (finds) PackageMgr::Instance().AddItem(ItemID::Coins, 1, false);
    Tap(Key::C, 0.6f);
    ASSERT_FALSE(UIManager::Instance().IsShown(UIPage::MenuPage));
  };
  const auto saved = [] { return GameSaveMgr::Instance().getCurSave()->Pos.x; };
  ASSERT_TRUE(RunTo(5));
  const float entered = saved();
  // Unless she stands clear of the place of the first save, a second one could not be told from
  // it.
  ASSERT_GT(std::abs(Here().x - entered), 0.2f);
  read(false);
  EXPECT_EQ(saved(), entered);
  // From the lantern at 5 these are 0 and 3 away and count as near; 13, further down, is 8 away
  // and does not.
  for (const float x : {5, 8}) {
    ASSERT_TRUE(RunTo(x));
    read(true);
    EXPECT_NEAR(saved(), Here().x, 0.01f);
  }
  const float there = saved();
  ASSERT_TRUE(RunTo(13));
  read(true);
  EXPECT_EQ(saved(), there) << "no lantern is near";
}

TEST_F(Triggers, ALanternIsOutInAFightAndLightsUpForWhoIsNearWhenThatIsOver) {
  // At 8 she is 3 from the lantern and is healed where she stands; at 14 she is 9 away and must
  // run back to it.
  for (const auto& [x, isNear] : {std::pair(8, true), {14, false}}) {
    SCOPED_TRACE(x);
    Begin(
        {.triggers = R"(<object name="L" template="Things/Lantern" position="5,0"><SceneTrigger ID="300"/></object>)"});
    const float whole = HP();
    She().Property()->setCurHP(10);
    ScriptMgr::Instance().RunScript("mcFightState(true)");
    RunTo(float(x));
    Wait(2);
    EXPECT_EQ(HP(), 10);
    ScriptMgr::Instance().RunScript("mcFightState(false)");
    Wait(0.5f);
    EXPECT_EQ(HP(), 10) << "more may be coming";
    Wait(1);
    EXPECT_EQ(HP(), isNear ? whole : 10);
    RunTo(5);
    EXPECT_EQ(HP(), whole);
  }
}
