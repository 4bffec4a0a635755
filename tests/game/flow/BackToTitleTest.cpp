/*
 * Leaves a game for the title while something is still under way, such as a countdown, a wave, a
 * walk, bleeding, a death or an open menu, and checks that it stops. The fixture prepares a level,
 * monsters and a save, and scripts start both the activity and the return. StayAtTheTitle waits
 * long enough for leftovers to show themselves; Continue then loads the save and enters the level
 * again. Both the title and the resumed game are examined.
 */
#include "game/actors/CharacterProperty.h"
#include "game/combat/BuffSystem.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/SmallPlace.h"

// Nothing of the game that was left goes on at the title, or in the game that is taken up there.

namespace {

class BackToTitle : public SmallPlace {
 protected:
  BackToTitle() {
    // Countdown 1 lasts 8 s and then runs cutscene 7, which gives 5 coins. Coins gained after the
    // return would betray a countdown still running.
    m_Game.Write("Config/TimeCountForm.csv",
                 "one\nID,TimeType,Time,TimeOperate,Script,Script2,UI\n1,,8,false,,7,false\n");
    m_Game.Write("Config/SceneScript.xml", R"x(<scripts>
      <cutscene ID="7"><scene_sequence><a cmd="getItem(10001,5)"/></scene_sequence></cutscene></scripts>)x");
    // The restart comes after the files are written, so that the game starts with them in place.
    m_Game.Restart(EGameState_LogIn);
    Begin({.triggers = R"(<object name="Far" position="25,0"><ScenePoint ID="400"/></object>)",
           .monsters = R"(<object name="First" position="-28,0.1"><MonsterObject Type="QJSwordman" ID="1"/></object>
      <object name="Second" position="-26,0.1"><MonsterObject Type="QJSwordman" ID="2" Create="NoCreate"/></object>)"});
    // Continue loads this save, so it must exist before a test begins.
    GameSaveMgr::Instance().SaveAll();
  }

  static void Run(const std::string& line) { ScriptMgr::Instance().RunScript(line); }
  void StayAtTheTitle() {
    Run("backToTitle()");
    // Longer than the 8 s countdown, so it would run out here if it were still going.
    Wait(10);
    ASSERT_TRUE(GameStateMgr::Instance().IsIn(EGameState_LogIn));
    ASSERT_FALSE(UIManager::Instance().IsShown(UIPage::DeadPage));
  }
  void Continue() {
    GameSaveMgr::Instance().LoadAll(0);
    LevelMgr::Instance().Load(Level, 1, -1, UIPage::BeginPage);
    Arrive();
  }
};

}

TEST_F(BackToTitle, ACountdownRunsOutNoMore) {
  const int coins = PackageMgr::Instance().Count(ItemID::Coins);
  Run("timeCount(1)");
  StayAtTheTitle();
  Continue();
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins), coins);
}

TEST_F(BackToTitle, AWaveCallsNobodyIntoTheNextGame) {
  Run("createMonsterRemain(0.1,1,2)");
  StayAtTheTitle();
  Continue();
  // Without monster 1 the kill below would prove nothing, as its death is what would let a
  // leftover wave bring in monster 2.
  ASSERT_NE(Monster::Find(1), nullptr);
  Run("killCharacter(1)");
  Wait(1);
  EXPECT_EQ(Monster::Find(2), nullptr);
}

TEST_F(BackToTitle, HerWalkEnds) {
  Run("objMoveTo(MC,400,true,0)");
  Wait(0.3f);
  ASSERT_TRUE(She().AI()->IsRunning());
  Run("backToTitle()");
  // A single frame, because after a long wait the walk might have ended by itself.
  m_Game.Frames(1);
  EXPECT_FALSE(She().AI()->IsRunning());
}

TEST_F(BackToTitle, SheDoesNotBleedToDeathThere) {
  She().setGameLevel(GameLevel::Hard);
  // Leaves her half a point of health, so continued bleeding would soon kill her and show the dead
  // page that StayAtTheTitle rules out.
  She().BeHit(HP() - 0.5f, false);
  ASSERT_NE(She().Buff()->findBuffById(BuffID::MCBleed), nullptr);
  StayAtTheTitle();
  EXPECT_EQ(She().Buff()->findBuffById(BuffID::MCBleed), nullptr);
}

TEST_F(BackToTitle, ADeathLoadsNoSaveFromThere) {
  Run("killCharacter(MC)");
  Wait(0.5f);
  ASSERT_TRUE(UIManager::Instance().IsShown(UIPage::DeadPage));
  StayAtTheTitle();
  Continue();
  EXPECT_TRUE(RunTo(3));
}

TEST_F(BackToTitle, AMenuThatClosesOnTheWayWakesNoScripts) {
  Tap(Key::Escape, 0.5f);
  ASSERT_TRUE(UIManager::Instance().IsShown(UIPage::SettingPage));
  StayAtTheTitle();
  // Closing the menu must not lift the pause on scripts when the game is already on its way to the
  // title.
  EXPECT_TRUE(ScriptMgr::Instance().Pause());
  EXPECT_FALSE(UIManager::Instance().IsShown(UIPage::MainPage));
}
