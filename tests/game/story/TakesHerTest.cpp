/*
 * Starts a cut scene while the heroine is running, rolling, jumping, striking, leaping or being
 * thrown, and checks that she comes to a stand near where the scene found her. BeginScene marks
 * the script as a cut scene before it starts it, and the wait(...) in the script sets how long she
 * is held, so the checks fall inside that time or just after it. The last two tests turn to the
 * player's keys: blows struck into a talk must not hurry its lines, and a lesson asked for during
 * a talk has to wait for its end.
 */
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/PlayerTest.h"

// A cut scene has her from the moment in which it begins, whatever she was doing.

namespace {

class TakesHer : public PlayerTest {
 protected:
  void SetUp() override { BeginInPlay(); }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static void BeginScene(const char* lines) {
    const auto list = ScriptMgr::Instance().CreateScriptList(nullptr);
    list->AddText(lines);
    list->IsCutScene = true;
    list->Start();
  }
};

}

TEST_F(TakesHer, OutOfARunARollAJumpAndABlow) {
  for (const Key key : {Key::D, Key::I, Key::Space, Key::J, Key::K, Key::L})
    for (const int frames : {2, 8, 16, 24}) {
      SCOPED_TRACE(fmt::format("{} frames after {}", frames, ToText(key)));
      She().SetPostion({0, 0.1f, 0});
      game.Run(0.3f);
      Input::Press(Key::D);
      game.Frames(8);
      Input::Press(key);
      game.Frames(frames);
      BeginScene("wait(1.5)");
      for (const Key held : {key, Key::D}) Input::Release(held);
      const float x = She().Postion().x;
      // 1.4 s lies inside the scene's 1.5 s and the further 0.5 s passes its end, so her place is
      // checked both while she is held and once she is free.
      game.Run(1.4f);
      EXPECT_NEAR(She().Postion().x, x, 0.2f);
      EXPECT_EQ(She().CurActionState(), EActionState::stand);
      game.Run(0.5f);
      ASSERT_FALSE(She().IsLock());
      EXPECT_NEAR(She().Postion().x, x, 0.2f);
    }
}

/// Whatever her move would have done next in the air, she has her weight back.
TEST_F(TakesHer, OutOfAnyPictureOfAMoveInTheAir) {
  for (const Key key : {Key::J, Key::K, Key::L, Key::I})
    for (int frames = 1; frames <= 8; ++frames) {
      SCOPED_TRACE(fmt::format("{} frames after {}", frames, ToText(key)));
      Press({Key::Space}, 0.2f);
      Input::Press(key);
      game.Frames(frames);
      BeginScene("wait(1.5)");
      Input::Release(key);
      game.Run(1.4f);
      EXPECT_EQ(She().CurActionState(), EActionState::stand);
      EXPECT_TRUE(She().ActionPhysicsEx()->_IsGrounded);
      game.Run(0.3f);
    }
}

TEST_F(TakesHer, OutOfALeapThatCarriesHerOnByItself) {
  Press({Key::Space}, 0.2f);
  She().State<ActionStatePlayerJump>(EActionState::playerJump).FlyOn(true);
  game.Frames(4);
  const float x = She().Postion().x;
  // Shows that the leap was carrying her; otherwise the check of her place at the end would prove
  // nothing.
  EXPECT_GT(x, 0.05f);
  BeginScene("wait(1.5)");
  game.Run(1.4f);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  EXPECT_NEAR(She().Postion().x, x, 0.1f);
}

TEST_F(TakesHer, AndWhoWasThrownFallsAndLiesBeforeSheStands) {
  ASSERT_TRUE(She().ActionStateSystem().ChangeState(EActionState::hurt));
  She().ActionPhysicsEx()->FluByCurves(6, 0.4f, "Thrown", {&She(), [] { She().ActionPhysicsEx()->Move(3.0f, 0.5f); }});
  She().State<ActionStateHurt>(EActionState::hurt).FluFall(0.4f, true);
  game.Frames(10);
  const float x = She().Postion().x;
  BeginScene("wait(4)");
  // At most 60 frames, one second, of falling. With the 0.2 s and 2.5 s below that makes 3.7 s, so
  // she has to be up while wait(4) still runs.
  for (int frame = 0; frame < 60 && She().Postion().y > 0.2f; ++frame) {
    EXPECT_EQ(She().CurActionState(), EActionState::hurt);
    game.Frames(1);
  }
  game.Run(0.2f);
  EXPECT_TRUE(She().State<ActionStateHurt>(EActionState::hurt).IsFlying()) << "she doesn't lie there";
  game.Run(2.5f);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  EXPECT_NEAR(She().Postion().x, x, 0.2f);
}

TEST_F(TakesHer, AndBlowsThatGoOnReadNoneOfItsWords) {
  const auto canGoOn = [] { return Widget("Dialog/buttom/state").Active(); };
  const auto strike = [this](int blows) {
    for (int blow = 0; blow < blows; ++blow) {
      Input::Press(Key::J);
      game.Frames(4);
      Input::Release(Key::J);
      game.Frames(8);
    }
  };
  strike(3);
  BeginScene("playDialog(Story_Her,Story_Ford_2)->playDialog(Story_Her,Story_Ford_5)->closeDialog()");
  // Five blows of 12 frames each take 60 frames, about a second, and the first line must still be
  // there after them.
  strike(5);
  const std::string first = Says("Dialog/buttom/words");
  EXPECT_FALSE(canGoOn());
  game.Run(3);
  EXPECT_TRUE(canGoOn());
  EXPECT_EQ(Says("Dialog/buttom/words"), first);
  Press({Key::J});
  EXPECT_NE(Says("Dialog/buttom/words"), first);
  // The second line has only just begun, so one press brings out the rest of it and the next ends
  // it. The first had three seconds to appear and needed a single press.
  Press({Key::J, Key::J});
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(TakesHer, AndALessonWaitsForTheEndOfTheTalk) {
  BeginScene("playDialog(Story_Her,Story_Ford_2)->closeDialog()->wait(0.5)");
  ScriptMgr::Instance().RunScript("startGuide(GetGS,0.1)");
  game.Run(1);
  EXPECT_FALSE(Shown(UIPage::NewGuidePage));
  EXPECT_FALSE(ScriptMgr::Instance().RunScript("isGuideEnd(GetGS)"));
  // Ends the line. closeDialog and the half second of waiting follow, and only then may the lesson
  // show.
  Press({Key::J, Key::J});
  game.Run(1.5f);
  EXPECT_TRUE(Shown(UIPage::NewGuidePage));
  Press({Key::J});
  game.Run(0.5f);
  EXPECT_TRUE(PlayGoesOn());
}
