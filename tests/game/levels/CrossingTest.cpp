/*
 * Starts a load by a script line, breaks into it after 0, 1, 2 and more frames with another
 * request or a restart, and checks where the game ends up. The fixture writes three small levels
 * of three parts each and begins in level 90, part 1. Every round sets out from there, so Cross
 * goes back to it after each check, while Quitting gets there by the restart itself. Errors are
 * gathered over all rounds and looked at once at the end.
 */
#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/UIPageBase.h"
#include "tests/support/TestGame.h"

// Whatever is asked for in the middle of a load is what comes of it, and nothing else.

namespace {

constexpr float Frame = 0.1f;

struct Load {
  const char* name;
  const char* line;
  int frames;  // a few more than it takes
};
// GoogleTest finds this by its name and prints the script line for a parameter instead of its
// bytes.
void PrintTo(const Load& load, std::ostream* out) { *out << load.line; }
constexpr Load Loads[] = {
    {"Place", "initScene(90,2,true)", 20}, {"Level", "initScene(91,1,true)", 70}, {"Title", "backToTitle()", 10}};

class Crossing : public testing::TestWithParam<Load> {
 protected:
  Crossing() {
    // The nine places are alike but for their names, so only Places can tell them apart. She is
    // born 0.1 above the floor, well within what ExpectPlace allows.
    for (const int level : {90, 91, 92}) {
      m_Game.Write(fmt::format("Scenes/{}.xml", level),
                   R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
      for (const int part : {1, 2, 3})
        m_Game.Write(fmt::format("ScenePart/{}/Part_{}.xml", level, part), R"(<object name="Part">
          <object name="SceneRoot"><object name="Collider">
            <object name="Edge"><EdgeCollider points="-20,-5 20,-5 20,15" enabled="false"/></object>
            <object name="Floor" layer="Floor"><EdgeCollider points="-20,0 20,0"/></object></object></object>
          <object name="BornPoint" position="0,0.1"/></object>)");
    }
    Begin();
  }

  void Begin() {
    m_Game.Restart(EGameState_CG, {"--level=90,1"});
    Settle();
  }
  // Nine seconds in coarse steps. It must outlast the longest of the Loads, which is given 70
  // frames.
  void Settle() { m_Game.Frames(90, Frame); }
  static void Run(const std::string& line) { ScriptMgr::Instance().RunScript(line); }
  // A page that was never made counts as closed.
  static bool IsOpen(UIPage id) {
    const auto* page = UIManager::Instance().GetUIPage<UIPageBase>(id);
    return page && page->Self().ActiveInTree();
  }
  // Lists every part it finds, so one left over from the load that was crossed shows up: "90
  // Part_1Part_3" instead of "90 Part_3". Without any part the space remains, as in "CG ".
  static std::string Places() {
    std::string places;
    for (const Object* root : Object::Roots())
      for (const Object* child : root->Children())
        if (child->Name().starts_with("Part_")) places += child->Name();
    return Scenes::Active() + " " + places;
  }

  void ExpectPlace(int level, int part) {
    // Comes first because a failed ASSERT leaves the function, so she isn't asked for outside of
    // play.
    ASSERT_EQ(GameStateMgr::Instance().CurState()->StateID(), EGameState_Run);
    ASSERT_EQ(Places(), fmt::format("{} Part_{}", level, part));
    ASSERT_NEAR(MyPlayer::Instance()->Postion().x, 0, 0.1);
    ASSERT_NEAR(MyPlayer::Instance()->Postion().y, 0, 0.2);
    ASSERT_FALSE(MyPlayer::Instance()->IsLock());
    ASSERT_TRUE(IsOpen(UIPage::MainPage));
    ASSERT_FALSE(IsOpen(UIPage::LoadingPage) || IsOpen(UIPage::TransitionPage) || IsOpen(UIPage::BeginPage));
  }
  void ExpectTitle() {
    ASSERT_EQ(GameStateMgr::Instance().CurState()->StateID(), EGameState_LogIn);
    ASSERT_EQ(Places(), "CG ");
    ASSERT_TRUE(IsOpen(UIPage::BeginPage));
    ASSERT_FALSE(IsOpen(UIPage::LoadingPage) || IsOpen(UIPage::TransitionPage) || IsOpen(UIPage::MainPage));
  }

  /// Asks for something else at every frame of the load.
  void Cross(const std::string& line, const std::function<void()>& expect) {
    // An ASSERT in expect only ends expect itself, so HasFailure is what stops the rounds. At
    // moment 0 both requests come with no frame between them.
    for (int moment = 0; moment < GetParam().frames && !HasFailure(); ++moment) {
      SCOPED_TRACE(fmt::format("{} after {} frames", line, moment));
      Run(GetParam().line);
      m_Game.Frames(moment, Frame);
      Run(line);
      Settle();
      expect();
      Run("initScene(90,1,true)");
      Settle();
      ExpectPlace(90, 1);
    }
    EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
  }

  TestGame m_Game;
};

TEST_P(Crossing, AnotherPlace) {
  Cross("initScene(90,3,true)", [this] { ExpectPlace(90, 3); });
}
TEST_P(Crossing, AnotherLevel) {
  Cross("initScene(92,2,true)", [this] { ExpectPlace(92, 2); });
}
TEST_P(Crossing, TheTitle) {
  Cross("backToTitle()", [this] { ExpectTitle(); });
}
TEST_P(Crossing, Quitting) {
  for (int moment = 0; moment < GetParam().frames; ++moment) {
    Run(GetParam().line);
    m_Game.Frames(moment, Frame);
    // Restarts the game with the load still under way; nothing of that load may reach the new one.
    Begin();
    ExpectPlace(90, 1);
  }
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

// The name of the load ends the name of the test, as in AnotherPlace/Title, so each must be unique
// and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(, Crossing, testing::ValuesIn(Loads), [](const auto& load) { return load.param.name; });

}
