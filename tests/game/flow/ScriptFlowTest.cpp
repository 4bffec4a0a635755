/*
 * Runs script lines in a whole game and checks what they do to the heroine's lock, the interface,
 * the places and the menu. Run executes a single line at once, while Scene starts a cutscene that
 * goes on as frames pass. LockUI often serves as a visible trace of which command ran. The lock on
 * the heroine has several holders, so tests call HandleControler(true) to see whether a script
 * still keeps her.
 */
#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/TestGame.h"

namespace {

/// Scripts in a whole game, with the heroine.
class FlowCommands : public testing::Test {
 protected:
  FlowCommands() {
    m_Game.Frames(3);
    She().HandleControler(true, &LevelMgr::Instance());  // as if she had arrived somewhere
  }
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static ScriptMgr& Scripts() { return ScriptMgr::Instance(); }
  static bool Run(const std::string& line) { return Scripts().RunScript(line); }
  static std::shared_ptr<ScriptList> Scene(const std::string& text) {
    auto list = Scripts().CreateScriptList(nullptr);
    // Set before Start, because she is locked as soon as the scene starts.
    list->IsCutScene = true;
    list->AddText(text);
    list->Start();
    return list;
  }

  TestGame m_Game{EGameState_LogIn};
};

}

TEST_F(FlowCommands, ACutSceneHasTheHeroineUntilItEnds) {
  // After four frames the scene still has her, and with the fifth the last command has run and she
  // is free again.
  Scene("wait(0)->wait(0)->lockUI(true)");
  EXPECT_TRUE(She().IsLock());
  m_Game.Frames(4);
  EXPECT_TRUE(She().IsLock());
  m_Game.Frames(1);
  EXPECT_FALSE(She().IsLock());
  EXPECT_TRUE(Scripts().LockUI);

  // A quest's scene that waits for its turn takes nothing, and its end gives nothing back.
  const auto first = Scripts().CreateMissionScriptList("wait(9)->lockUI(false)", {1, 0}, true);
  first->Start();
  const auto second = Scripts().CreateMissionScriptList("wait(9)->lockUI(false)", {2, 0}, true);
  second->Start();
  // The second scene is destroyed while the first still runs, so the lock must stay with the
  // first.
  Scripts().DestroyScriptList(second->ID());
  EXPECT_TRUE(She().IsLock());
  // The menu was open meanwhile.
  Scripts().SetPause(true);
  // Closing a menu hands control back to her. When the pause ends, the running scene must take her
  // again.
  She().HandleControler(true);
  Scripts().SetPause(false);
  EXPECT_TRUE(She().IsLock());
  Scripts().DestroyScriptList(first->ID());
  EXPECT_FALSE(She().IsLock());

  // A scene that another script clears away gives her back, too.
  Scene("wait(9)->lockUI(false)");
  EXPECT_TRUE(She().IsLock());
  Run("clearAllScript()");
  EXPECT_FALSE(She().IsLock());
}

TEST_F(FlowCommands, AScriptsLockHoldsUntilAScriptOpensItOrAllAreForgotten) {
  Run("lockMC(true)");
  She().HandleControler(true);
  EXPECT_TRUE(She().IsLock());
  // In capitals on purpose: the word has to be understood in this spelling too.
  Run("lockMC(FALSE)");
  EXPECT_FALSE(She().IsLock());
  Run("lockMC(true)");
  // Forgetting the scripts also forgets the lock that lockMC left behind.
  Scripts().RemoveAll();
  She().HandleControler(true);
  EXPECT_FALSE(She().IsLock());
}

TEST_F(FlowCommands, ConditionsChooseWhatRuns) {
  struct {
    GameLevel level;
    const char* line;
    bool locked;
  } const cases[] = {
      {GameLevel::Hard, "runScriptByResult(checkGameLevelH(),lockUI(true),lockUI(false))", true},
      {GameLevel::Easy, "runScriptByResult(checkGameLevelH(),lockUI(true),lockUI(false))", false},
      {GameLevel::Hell, "runScriptByResult(checkGameLevel(3),|sendMsg(lockUI(true),x)|,lockUI(false))", true},
      {GameLevel::Hell, "runScriptByResult(|isHaveItem(1,2)|,lockUI(true),lockUI(false))", false}};
  for (const auto& [level, line, locked] : cases) {
    She().setGameLevel(level);
    // Starts from the opposite of what is expected, so a line that does nothing fails.
    Scripts().LockUI = !locked;
    EXPECT_TRUE(Run(line));
    EXPECT_EQ(Scripts().LockUI, locked) << line;
  }
  // The second branch is a list, and it runs one command in a frame: false after the first, true
  // after the second.
  EXPECT_TRUE(Run("runScriptListByResult(isFirstInPart(1),lockUI(true),|lockUI(false)->lockUI(true)|)"));
  m_Game.Frames(1);
  EXPECT_FALSE(Scripts().LockUI);
  m_Game.Frames(1);
  EXPECT_TRUE(Scripts().LockUI);
}

TEST_F(FlowCommands, SheIsSentToOtherPlaces) {
  // Two numbers alone are refused, and the level stays at -1, as before any loading.
  EXPECT_FALSE(Run("initScene(2,1)"));  // forced or not?
  EXPECT_EQ(LevelMgr::Instance().m_Level, -1);
  EXPECT_TRUE(Run("initScene(2,3,true,false)"));
  EXPECT_EQ(LevelMgr::Instance().m_Level, 2);
  EXPECT_EQ(LevelMgr::Instance().m_Part, 3);
  EXPECT_FALSE(She().FaceRight());
  // Without arguments it goes on to the next part, from 3 to 4, and she faces right again.
  EXPECT_TRUE(Run("initScene()"));
  EXPECT_EQ(LevelMgr::Instance().m_Part, 4);
  EXPECT_TRUE(She().FaceRight());

  EXPECT_FALSE(Run("sendMCtoTarget(77,true,0,0,true)"));
  // With her own number as the target there is somebody to go to, unlike with 77 before. The false
  // turns her to the left.
  EXPECT_TRUE(Run(fmt::format("sendMCtoTarget({},false,0,0,true)", She().ActorParm().ID)));
  EXPECT_FALSE(She().FaceRight());
  EXPECT_TRUE(Run("sendMCtoTarget(12,true,3,1,true)"));
  EXPECT_EQ(LevelMgr::Instance().m_Level, 3);
}

TEST_F(FlowCommands, TheTitleEndsAllScripts) {
  // The commands after backToTitle() would set LockUI, so finding it false ten frames later shows
  // that they never ran.
  Scene("wait(0)->backToTitle()->lockUI(true)->lockUI(true)");
  m_Game.Frames(10);
  EXPECT_FALSE(Scripts().LockUI);
  EXPECT_TRUE(Scripts().Pause());
  EXPECT_TRUE(m_Game.RunTo(EGameState_CG));
}

TEST_F(FlowCommands, TheMenuGetsItsFunctions) {
  // 100 isn't a place in her list of functions but opens the achievement shop.
  Run("openMenuFunction(100,true)");
  EXPECT_TRUE(AchieveShopMgr::Instance().Open);
  const auto before = She().MenuFunctions();
  Run("openMenuFunction(3,true)");
  EXPECT_TRUE(She().MenuFunctions()[3]);
  Run("openMenuFunction(3,false)");
  // -1 and 7 must change nothing, neither by failing nor by writing beside the list.
  Run("openMenuFunction(-1,true)");
  Run("openMenuFunction(7,true)");
  EXPECT_EQ(She().MenuFunctions(), before);
}
