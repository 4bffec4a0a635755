/*
 * Checks the counted play time, slow motion and the countdowns by letting the game run for known
 * spans and looking just before and just after something is due. The countdowns come from a table
 * that the fixture writes before it restarts the game, and their scripts call a command that notes
 * its word in a shared list, which shows what ran and in which order.
 */
#include <gmock/gmock.h>

#include "engine/scene/Time.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/TestGame.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
GameTimeMgr& Times() { return GameTimeMgr::Instance(); }
}

TEST(GameTime, CountsWhatThePlayerHasPlayed) {
  TestGame game(EGameState_LogIn);
  game.Run(9);
  EXPECT_EQ(Times().GetRunTimeHour(), 0) << "the title is no play";
  game.Restart(EGameState_CG, {"--level=1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  game.Run(2);
  // Reading the time also sets it back to 0, so this call drops what has run up so far. The 36
  // seconds after it give 36 / 3600 = 0.01 hours, and a second reading right after that gives 0.
  Times().GetRunTimeHour();
  game.Run(36);
  EXPECT_NEAR(Times().GetRunTimeHour(), 0.01, 0.0001);
  EXPECT_EQ(Times().GetRunTimeHour(), 0);
  EXPECT_EQ(GameTimeMgr::getTrueGameTimeString({2021, 3, 7, 9, 5}), "03-07-2021 09:05");
  EXPECT_EQ(GameTimeMgr::getTrueGameTimeString({2021, 3, 7, 9, 5}, "{0}-{1}-{2} {3}:{4}"), "2021-03-07 09:05");
}

TEST(GameTime, SlowMotionLastsRealSeconds) {
  TestGame game(EGameState_Exit);
  Times().SlowMotion(0.2f, 1, 0);
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 0.2f);
  // Measured in slowed time, 1 second at a scale of 0.2 would last 5 real ones.
  game.Run(0.95f);
  EXPECT_EQ(Time::Scale(), 0.2f);
  game.Run(0.1f);
  EXPECT_EQ(Time::Scale(), 1);

  Times().SlowMotion(0.2f, 1, 0);
  Times().SlowMotion(0.5f, 0.3f, 0);
  game.Frames(2);
  // The later call rules while it lasts. After 0.4 seconds its 0.3 are over and the first, with
  // its 1 second, shows through again; after 0.7 more that one has ended too.
  for (const float scale : {0.5f, 0.2f, 1.0f}) {
    EXPECT_EQ(Time::Scale(), scale) << "the end of one is not that of the other";
    game.Run(scale == 0.5f ? 0.4f : 0.7f);
  }
}

// --- countdowns

namespace {

std::vector<std::string> s_Said;
bool Say(const ScriptCaller&, const ScriptParams& param) {
  s_Said.push_back(param.Text(0));
  return true;
}

/// A game with countdowns of its own.
class Countdowns : public testing::Test {
 public:
  Countdowns() {
    // Script runs when a countdown is ended early, Script2 when its time is up. Row 2 ends itself
    // in both, row 3 starts itself again, and row 4 has a display without which it stands still.
    game.Write("Config/TimeCountForm.csv",
               "note\n"
               "ID,TimeType,Time,TimeOperate,Script,Script2,UI\n"
               "1,,2,false,say(early),say(over),false\n"
               "2,,2,false,say(early)->endTimeCount(2),endTimeCount(2)->say(over),false\n"
               "3,,2,false,,timeCount(3),false\n"
               "4,,2,false,,say(over),true\n");
    game.Restart(EGameState_Exit);
    ScriptMgr::RegisterScript("say", Say);
    // The list is static and outlives a test, so the words of the one before must go.
    s_Said.clear();
  }
  TestGame game;
};

}

TEST_F(Countdowns, RunOneScriptWhenTheyAreOverAndAnotherWhenTheyAreEndedEarly) {
  Times().AddTimeCount(1);
  game.Run(1.9f);
  EXPECT_FALSE(Times().IsTimeCountEnd(1));
  EXPECT_THAT(s_Said, IsEmpty());
  game.Run(0.2f);
  EXPECT_TRUE(Times().IsTimeCountEnd(1));
  EXPECT_THAT(s_Said, ElementsAre("over"));

  Times().AddTimeCount(1);
  game.Run(0.5f);
  Times().EndTimeCount(1);
  game.Frames(1);
  EXPECT_TRUE(Times().IsTimeCountEnd(1));
  EXPECT_THAT(s_Said, ElementsAre("over", "early"));
  EXPECT_TRUE(Times().IsTimeCountEnd(77));
  Times().AddTimeCount(77);
  EXPECT_TRUE(Times().IsTimeCountEnd(77)) << "the table has no such countdown";
}

TEST_F(Countdowns, MayEndAndStartThemselvesInTheirScripts) {
  Times().AddTimeCount(2);
  Times().AddTimeCount(3);
  game.Run(2.1f);
  // Ending itself when its time is up doesn't run the other script, or "early" would be here as
  // well.
  EXPECT_THAT(s_Said, ElementsAre("over"));
  EXPECT_TRUE(Times().IsTimeCountEnd(2));
  EXPECT_FALSE(Times().IsTimeCountEnd(3));
}

TEST_F(Countdowns, StandStillInAPauseAndWhereNobodySeesThem) {
  game.Frames(2);
  UIManager::Instance().CleanUp();
  Times().AddTimeCount(1);
  Times().AddTimeCount(4);
  Times().TimePause = true;
  game.Run(3);
  Times().TimePause = false;
  // The 3 seconds of the pause don't count: after this one, countdown 1 has used 1 of its 2
  // seconds, and 1.1 more end it.
  game.Run(1);
  EXPECT_FALSE(Times().IsTimeCountEnd(1));
  game.Run(1.1f);
  EXPECT_TRUE(Times().IsTimeCountEnd(1));
  EXPECT_FALSE(Times().IsTimeCountEnd(4)) << "there is no display";
  UIManager::Instance().Open<MainPage>(UIPage::MainPage, true);
  game.Run(2.1f);
  EXPECT_TRUE(Times().IsTimeCountEnd(4));
}

TEST_F(Countdowns, GoOnFromWhereTheyWereSaved) {
  Times().AddTimeCount(1);
  game.Run(1.5f);
  GameSaveMgr::Instance().SaveAll();
  game.Run(1);
  EXPECT_THAT(s_Said, ElementsAre("over"));
  // The save was made at 1.5 of 2 seconds, so 0.5 are left again, though the countdown has run out
  // since: 0.4 are too few, 0.6 enough.
  GameSaveMgr::Instance().LoadAll(0);
  game.Run(0.4f);
  EXPECT_FALSE(Times().IsTimeCountEnd(1));
  game.Run(0.2f);
  EXPECT_THAT(s_Said, ElementsAre("over", "over"));
}
