/*
 * Drives script lines through ScriptMgr and checks what they leave in the bag, the achievement
 * counters, the menu and the calendar. ProgressCommands supplies the short helpers, and the set-up
 * comes from LedgerTest. Where a result has to last, a test restarts the game and, for what lies
 * in a slot, loads slot 0 before it looks.
 */
#include "game/flow/save/SystermMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/Ledger.h"

// How scripts give her things, count her deeds and keep time.

namespace {

constexpr int Rolls = 460002, MoreRolls = 460019, Souls = 460004, LanternOnHard = 460031;  // achievements

class ProgressCommands : public LedgerTest {
 protected:
  using State = Achievement::EAchievementState;

  static bool Run(const std::string& line) { return ScriptMgr::Instance().RunScript(line); }
  static Achievement& Goal(int id) { return *Achievements().getAchievementByID(id); }
  static int Counted(int id) { return Goal(id).Requires().m_count; }
};

}

TEST_F(ProgressCommands, OnlySoulsThatSheGainsAreCounted) {
  // Gains and losses differ here: 5 - 2 leaves 3 more in the bag, but the counter stands at 5,
  // since neither the loss nor the 7 of item 10001 touches it.
  const int before = Has(ItemID::Souls);
  EXPECT_FALSE(Run("getItem(10002,5)"));
  Run("getItem(10002,-2)");
  Run("getItem(10001,7)");
  EXPECT_EQ(Has(ItemID::Souls), before + 3);
  EXPECT_EQ(Counted(Souls), 5);
  EXPECT_TRUE(Run(fmt::format("isHaveItem(10002,{})", before + 3)));
  EXPECT_FALSE(Run(fmt::format("isHaveItem(10002,{})", before + 4)));
}

TEST_F(ProgressCommands, WhatSheCantCarryComesAsSomethingElse) {
  constexpr int Room = 3;  // for tea, on Hard
  NewGame(0, GameLevel::Hard);
  const int room = Room - Has(ItemID::Potion), souls = Has(ItemID::Souls);
  // Two more than she has room for, and the next line brings a third. The potions stop at 3, and
  // the 10 souls that come with the two calls count as gained.
  Run(fmt::format("getItem(60001,{},10002,5)", room + 2));
  Run("getItem(60001,1)");
  EXPECT_EQ(Has(ItemID::Potion), Room);
  EXPECT_EQ(Has(ItemID::Souls), souls + 10);
  EXPECT_EQ(Counted(Souls), 10);
}

TEST_F(ProgressCommands, EachLaterChapterHasItsBundle) {
  // A zero in last means that there is no item to look for, so chapter 3 expects none of item 0.
  const struct {
    int chapter, greenCrystals, last, notYet;
  } bundles[] = {
      {3, 0, 0, 41004}, {4, 13, 20002, 50004}, {5, 32, 50004, 50017}, {6, 46, 20003, 50010}, {7, 68, 50012, 50003}};
  for (const auto& bundle : bundles) {
    SCOPED_TRACE(bundle.chapter);
    // A fresh game for each row, or the bundles would add up.
    NewGame(0, GameLevel::Easy);
    EXPECT_TRUE(Run(fmt::format("getXueYin({})", bundle.chapter)));
    EXPECT_EQ(Has(41002), bundle.greenCrystals);
    EXPECT_EQ(Has(bundle.last), bundle.last ? 1 : 0);
    EXPECT_EQ(Has(bundle.notYet), 0);
    EXPECT_EQ(She().MenuFunctions()[size_t(MenuFunction::Blood)], bundle.chapter > 3);
  }
  EXPECT_THAT(game.m_Errors, testing::IsEmpty());
}

TEST_F(ProgressCommands, ADeedMayCountOnlyWhileACountdownRuns) {
  Run("addStatistic(roll)");
  // Names countdown 1, which isn't running, so the count stays at the 1 from the line before. The
  // same words after timeCount(1) make it 2.
  Run("addStatistic(1,roll)");
  EXPECT_EQ(Counted(Rolls), 1);
  EXPECT_TRUE(Run("isTimeCountEnd(1)"));
  Run("timeCount(1)");
  EXPECT_FALSE(Run("isTimeCountEnd(1)"));
  Run("addStatistic(1,roll)");
  EXPECT_EQ(Counted(Rolls), 2);
}

TEST_F(ProgressCommands, AchievementsAreOpenedCheckedAndClosedAtTheirDifficulty) {
  NewGame(0, GameLevel::Easy);
  EXPECT_FALSE(Run(fmt::format("achievementState({},false)", LanternOnHard)));
  EXPECT_FALSE(Run(fmt::format("checkAchievement({})", LanternOnHard)));
  EXPECT_EQ(Goal(LanternOnHard).State(), State::going);
  EXPECT_FALSE(Run("checkAchievement(7)"));

  EXPECT_TRUE(Run(fmt::format("achievementState({},true)", MoreRolls)));
  EXPECT_EQ(Goal(MoreRolls).State(), State::going);
  EXPECT_TRUE(Run(fmt::format("checkAchievement({})", MoreRolls)));
  EXPECT_EQ(Goal(MoreRolls).State(), State::original) << "it was not reached in time";

  // The same game goes on at another difficulty, and the call that was refused on Easy now
  // succeeds and pays its points.
  She().setGameLevel(GameLevel::Hard);
  EXPECT_TRUE(Run(fmt::format("achievementState({},false)", LanternOnHard)));
  EXPECT_EQ(Has(ItemID::Points), Goal(LanternOnHard).Info().Integral);
  Restart();
  EXPECT_EQ(Goal(LanternOnHard).State(), State::done);
}

TEST_F(ProgressCommands, TheDateAndTheEndingAreRemembered) {
  Run("setDate(212,3,9)");
  Run("autoSave()");
  Run("finishGame(true)");
  Restart();
  // Looked at before a slot is loaded: the ending was set after autoSave() and must not depend on
  // the slot, while the date needs LoadAll.
  EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);
  Saves().LoadAll(0);
  EXPECT_EQ(GameTimeMgr::Instance().getGameTime() + GameTimeMgr::Instance().getGameTimeOnDay(), "212年 3月初秋 9时");
}

TEST_F(ProgressCommands, ACountdownWhoseScriptSavesIsOverInThatSave) {
  Table("TimeCountForm", "ID,TimeType,Time,TimeOperate,Script,Script2,UI\n1,,9,false,7,,false\n");
  game.Write("Config/SceneScript.xml",
             "<scripts><cutscene ID='7'><scene_parallel><a cmd='autoSave()'/></scene_parallel></cutscene></scripts>");
  // The new tables take effect with this restart. Ending countdown 1 then runs scene 7, which
  // saves, and that save must already hold the countdown as over.
  Restart();
  Run("timeCount(1)");
  Run("endTimeCount(1)");
  ASSERT_NE(Saves().getCurSave(), nullptr);
  Saves().LoadAll(0);
  EXPECT_TRUE(Run("isTimeCountEnd(1)"));
}
