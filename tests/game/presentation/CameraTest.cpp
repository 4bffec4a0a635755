/*
 * Runs the camera's script commands in a started level and checks where the main camera stands,
 * how large its view is and how far it tilts. The fixture brings the game to a playable state,
 * each test then sends a line through ScriptMgr with her as the caller, lets frames or seconds
 * pass and reads the result from the live camera. Timing matters: most checks are placed just
 * before or just after a phase of the command should end. The fixture's destructor fails a test
 * that logged errors.
 */
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/render/Camera.h"
#include "engine/render/Motion.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/CameraMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/TestGame.h"

// The camera in the first level: how it follows her, and what scripts do with it. She begins at its left end, where the
// view stays at the edge.

namespace {

// Edge is the view's x while it rests at the left end, and Size the m_Size of a view without zoom:
// 5.4 * 16 / 9 = 9.6.
constexpr float Edge = 9.6f, Size = 5.4f;

class CameraCommands : public testing::Test {
 protected:
  // The order counts: the level must be running before the story can be left out, and the last
  // frames let the title pass before a test begins. EXPECT is used since gtest's ASSERT macros
  // cannot leave a constructor.
  CameraCommands() {
    m_Game.Restart(EGameState_CG, {"--level=1"});
    EXPECT_TRUE(m_Game.RunTo(EGameState_Run, 20));
    m_Game.Run(3);
    m_Game.LeaveOutTheStory();
    m_Game.Frames(5);  // the title of the chapter has waited for the first guide
  }
  ~CameraCommands() override { EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty()); }

  static bool Run(const std::string& line) { return ScriptMgr::Instance().RunScript(line, &She()); }
  // Holds D until she has passed the given x, looking once a frame, so she may end slightly beyond
  // it. After 300 frames it gives up without failing; the caller's own checks must notice.
  void RunRight(float to) {
    Input::Press(Key::D);
    for (int frame = 0; frame < 300 && She().Postion().x < to; ++frame) m_Game.Frames(1);
    Input::Release(Key::D);
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static Vector3 View() { return Camera::Main()->Self().Position(); }
  /// As she is drawn.
  static float AheadOfView() { return Motion::DrawnPlace(She().Self())[3].x - View().x; }
  // 1 means no zoom; a zoom of 1.5 is an m_Size of 8.1.
  static float Zoom() { return Camera::Main()->m_Size / Size; }

  TestGame m_Game;
};

}

TEST_F(CameraCommands, ItFollowsHerWithinTheLimits) {
  EXPECT_NEAR(View().x, Edge, 0.01);
  // The second number limits the view on the right and the fourth from below. She runs on to 15,
  // but the view must stop at 12, and it is lifted to 6 although she is on the ground.
  EXPECT_TRUE(Run("setRestrictRect(9.6,12,9,6)"));
  RunRight(15);
  m_Game.Run(3);
  EXPECT_NEAR(View().x, 12, 0.01);
  EXPECT_NEAR(View().y, 6, 0.01);
  // She does not move here. Widening the limit to 60 is enough for the view to come to her.
  Run("setRestrictRect(9.6,60,9,5.4)");
  m_Game.Run(3);
  EXPECT_NEAR(View().x, She().Postion().x, 0.1);
}

TEST_F(CameraCommands, SheRunsSmoothlyOverTheScreen) {
  Run("setRestrictRect(0,60,12,5.4)");
  const Vector3 start = She().Postion();
  // Both rates begin at the same place with a settled camera, and the first third of a second (20
  // or 48 frames) is left out of the measurement.
  for (const int rate : {60, 144}) {
    const float frame = 1.0f / float(rate);
    She().SetPostion(start);
    m_Game.Run(3);
    Input::Press(Key::D);
    m_Game.Frames(rate / 3, frame);
    // the camera catches up with her ever more, never by jerks
    float place = AheadOfView(), way = 1;
    // Beginning with a way of 1 lets the first step pass. After that her lead may not grow faster
    // than in the frame before: if it grew by 0.03, the next growth must stay below 0.0302.
    for (int i = 0; i < 2 * rate && She().Postion().x < 15.8f; ++i) {
      m_Game.Frames(1, frame);
      const float next = AheadOfView();
      ASSERT_LT(next - place, way + 0.0002f) << rate << " frames a second, at " << She().Postion().x;
      way = next - place;
      place = next;
    }
    // The loop also ends after two seconds, so this proves that she covered the whole stretch.
    EXPECT_GE(She().Postion().x, 15.8f);
    Input::Release(Key::D);
  }
}

TEST_F(CameraCommands, ZoomsCountInFrames) {
  EXPECT_TRUE(Run("cameraScale(1.5,0.5)"));
  // Half of the way from 1 to 1.5 is 1.25. The zoom then stays until it is told to recover.
  m_Game.Frames(24);
  EXPECT_NEAR(Zoom(), 1.25, 0.001);
  m_Game.Frames(25);
  EXPECT_NEAR(Zoom(), 1.5, 0.001);
  m_Game.Frames(5);
  EXPECT_TRUE(Run("cameraRecoverScale()"));
  m_Game.Frames(19);
  EXPECT_NEAR(Zoom(), 1, 0.001);

  // Zooms to 1.3 in 0.2, holds for 2 and returns in 0.4. The checks lie at the start of the hold,
  // near its end and after the return.
  Run("cameraScaleHold(1.3,0.2,2,0.4)");
  m_Game.Frames(9);
  EXPECT_NEAR(Zoom(), 1.3, 0.001);
  m_Game.Run(1.9f);
  EXPECT_NEAR(Zoom(), 1.3, 0.001);
  m_Game.Run(0.5f);
  EXPECT_NEAR(Zoom(), 1, 0.001);
}

TEST_F(CameraCommands, AZoomEndsWithItsScene) {
  Run("cameraScale(1.5,10)");
  // The zoom must still be under way when the scene is left, otherwise the test would show
  // nothing.
  m_Game.Frames(300);
  EXPECT_GT(Zoom(), 1.1f);
  Run("backToTitle()");
  m_Game.Run(3);
  EXPECT_NEAR(Zoom(), 1, 0.001);
  // Recovering in the new scene must not bring back a size from the old one.
  Run("cameraRecoverScale()");
  m_Game.Run(1);
  EXPECT_NEAR(Zoom(), 1, 0.001);
}

TEST_F(CameraCommands, ALockedCameraSitsOnHer) {
  RunRight(11);
  // RunRight has released D. She has to keep running, because the view would come to rest on a
  // standing heroine without a lock too.
  Input::Press(Key::D);
  EXPECT_TRUE(Run("cameraLock(0.5)"));
  for (int frame = 0; frame < 29; ++frame) {
    m_Game.Frames(1);
    ASSERT_NEAR(AheadOfView(), 0, 0.1) << frame;
  }
  m_Game.Run(0.5f);
  // Once the lock is over, she gets ahead of the view again.
  EXPECT_GT(AheadOfView(), 0.5f);
  Input::Release(Key::D);
}

TEST_F(CameraCommands, ItMovesAndTiltsAndReturns) {
  const Vector3 start = View();
  // Moves by 5 and 1 within 0.5 seconds, stays for 1 and returns in 0.5. The checks at 0.6, 1.4
  // and 2.1 seconds fall after the arrival, before the return and after its end.
  EXPECT_TRUE(Run("cameraMove(5,1,0.5,1,0.5)"));
  m_Game.Run(0.6f);
  EXPECT_NEAR(glm::distance(View(), start + Vector3(5, 1, 0)), 0, 0.001);
  m_Game.Run(0.8f);
  EXPECT_NEAR(glm::distance(View(), start + Vector3(5, 1, 0)), 0, 0.001);
  m_Game.Run(0.7f);
  EXPECT_NEAR(glm::distance(View(), start), 0, 0.01);
  RunRight(14);
  m_Game.Run(3);
  EXPECT_NEAR(View().x, She().Postion().x, 0.1);

  // To 5 degrees in 0.2 seconds, 1 second there, and back in 0.3, so at 1.6 seconds it is level
  // again.
  EXPECT_TRUE(Run("cameraRotate(5,0.2,1,0.3)"));
  m_Game.Run(0.3f);
  EXPECT_NEAR(Camera::Main()->Self().Rotation(), 5, 0.001);
  m_Game.Run(1.3f);
  EXPECT_NEAR(Camera::Main()->Self().Rotation(), 0, 0.001);
}

TEST_F(CameraCommands, ItStaysWithAnActorUntilItIsCalledBack) {
  const Vector3 start = View(), target = She().Postion();
  EXPECT_FALSE(Run("cameraMoveToTarget(7,0.5)"));  // nobody
  m_Game.Run(0.6f);
  EXPECT_EQ(View(), start);
  // The target is herself, but the view stays where she stood at the call while she runs on to 14.
  // Its z is kept.
  EXPECT_TRUE(Run(fmt::format("cameraMoveToTarget({},0.5)", She().ActorParm().ID)));
  m_Game.Run(0.6f);
  RunRight(14);
  EXPECT_NEAR(glm::distance(View(), Vector3(target.x, target.y, start.z)), 0, 0.001);
  // The script answers false although the camera does follow her again, so here the answer is no
  // sign of failure.
  EXPECT_FALSE(Run("cameraFollowMC()"));
  m_Game.Run(3);
  EXPECT_NEAR(View().x, She().Postion().x, 0.1);
}

TEST_F(CameraCommands, ItKeepsItsDistance) {
  RunRight(12);
  // Taken at once after the run, while the view still lags behind. Smooth keeps this lag, where
  // the view would otherwise centre on her as soon as she stands.
  const float distance = View().x - She().Postion().x;
  EXPECT_LT(distance, -0.3f);
  EXPECT_TRUE(Run("cameraSmooth(true)"));
  m_Game.Run(1);
  RunRight(14);
  m_Game.Run(3);
  EXPECT_NEAR(View().x - She().Postion().x, distance, 0.1);
  EXPECT_TRUE(Run("cameraRecover()"));
  m_Game.Run(3);
  EXPECT_NEAR(View().x, She().Postion().x, 0.1);
}

TEST_F(CameraCommands, AShakeEndsWhereItBegan) {
  const Vector3 start = View();
  struct {
    const char* line;
    const char* then;  // a moment later
    bool sideways;
  } const cases[] = {{"cameraShake(0.4,4,0.4,0.2)", "", false},
                     {"cameraShakeBySwing(0.4,2,0.4,0.2)", "", true},
                     {"cameraShake(0.4,4,0.4,0.2)", "cameraShakeBySwing(0.4,2,0.4,0.2)", true},
                     {"cameraShakeBySwing(0.4,2,0.4,0.2)", "cameraShake(0.4,4,0.4,0.2)", true}};
  for (const auto& [line, then, sideways] : cases) {
    EXPECT_TRUE(Run(line));
    // Both begin at zero, so the place of rest counts as part of the range.
    Vector2 low(0), high(0);
    for (int frame = 0; frame < 60; ++frame) {
      m_Game.Frames(1);
      // The second shake starts while the first is still running.
      if (frame == 10 && *then) Run(then);
      const Vector2 shake(Object::Find("NewCamera")->Position());
      low = glm::min(low, shake);
      high = glm::max(high, shake);
    }
    EXPECT_GT(high.y - low.y, 0.1f) << line << then;
    // The pairs have the same limit as single shakes, so two at once must not add up.
    EXPECT_LT(high.y - low.y, 0.45f) << line << then;
    EXPECT_EQ(high.x - low.x > 0.1f, sideways) << line << then;
    EXPECT_EQ(Object::Find("NewCamera")->Position(), Vector3(0)) << line << then;
    m_Game.Run(2);
    EXPECT_NEAR(glm::distance(View(), start), 0, 0.01) << line << then;
  }
  EXPECT_TRUE(Run("cameraShake(0.4,4)"));
  m_Game.Frames(10);
  EXPECT_EQ(Object::Find("NewCamera")->Position(), Vector3(0));
}

TEST_F(CameraCommands, AFighterAndThePadShakeToo) {
  const Object& skeleton = She().Animation()->Skeleton()->Self();
  const float start = skeleton.LocalPosition().x;
  EXPECT_TRUE(Run("actorShake(0.2,0.1,4)"));
  m_Game.Frames(3);
  // The shake may be at either side of the start by now, hence the absolute value.
  EXPECT_GT(std::abs(skeleton.LocalPosition().x - start), 0.05f);
  m_Game.Run(2);
  EXPECT_FLOAT_EQ(skeleton.LocalPosition().x, start);
  for (const char* line : {"joystickShake(0.1,1,0.5,0.1)", "joystickShake(0.1,1,0.5,0.1,False)",
                           "joystickShakeKeep(0.1,1,0.1,true)", "removeJoystickShake()"})
    EXPECT_TRUE(Run(line)) << line;
}

TEST_F(CameraCommands, TheLevelsTitleHidesItselfAtItsEnd) {
  auto& cameras = CameraMgr::Instance();
  // LevelTitle() must notice that its object is gone. The new one needs its child MC with a
  // skeleton before InitCamera(), which finds the title and hides it.
  cameras.UISpineRoot()->Child("UI_LevelTitle").Destroy();
  EXPECT_FALSE(cameras.LevelTitle());
  Object* title = Object::Create("UI_LevelTitle", cameras.UISpineRoot());
  Object::Create("MC", title)->Add<Skeleton>()->SetData(She().Animation()->Skeleton()->Data());
  cameras.InitCamera();
  ASSERT_TRUE(cameras.LevelTitle());
  EXPECT_FALSE(title->Active());
  title->SetActive(true);
  // Played without a loop, so that the clip has an end at which the title can hide.
  cameras.LevelTitle()->Play("W1_atkA", false);
  m_Game.Frames(5);
  EXPECT_TRUE(title->Active());
  m_Game.Run(2);
  EXPECT_FALSE(title->Active());
}
