/*
 * Runs movement lines as the heroine's clips would and compares where she stands before and after.
 * The fixture puts her on a floor and lets her land, so each test begins at rest on the ground.
 * Distances are measured from the place where a line began, and lines are repeated with her facing
 * the other way to see that they are mirrored. The last test covers lines that name their actor by
 * id or have none.
 */
#include <gmock/gmock.h>

#include "engine/input/Keys.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/TestGame.h"

namespace {

/// The heroine on a long floor, as the lines of her clips move her.
class SteeringCommands : public testing::Test {
 protected:
  // The floor lies at height 0 and must be on the Floor layer. She is set down just above it, and
  // the 30 frames let her fall and come to rest.
  SteeringCommands() {
    m_Game.Frames(3);
    Object* floor = Object::Create("Ground");
    floor->m_Layer = Layers::Number("Floor");
    floor->Add<EdgeCollider>()->SetPoints({{-50, 0}, {50, 0}});
    She().SetPostion({0, 0.05f, 0});
    She().ActionPhysicsEx()->EnableGravity(true);
    m_Game.Frames(30);
  }
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static bool Run(const std::string& line) { return ScriptMgr::Instance().RunScript(line, &She()); }

  TestGame m_Game{EGameState_LogIn};
};

}

// 1 goes the way she faces; 0 and 2 both go backwards. Facing left, forwards is -3, and with 2 she
// ends at +3.
TEST_F(SteeringCommands, MoveGoesForwardsOrBackwards) {
  struct {
    bool right;
    const char* line;
    float x;
  } const cases[] = {{true, "move(this,1,3,0.5)", 3},
                     {false, "move(this,1,3,0.5)", -3},
                     {true, "move(this,0,3,0.5)", -3},
                     {false, "move(this,2,3,0.5)", 3}};
  for (const auto& [right, line, x] : cases) {
    She().SetActorFace(right);
    const float from = She().Postion().x;
    // RunScript also answers false for a line that has done its work, so false is no sign of
    // failure here.
    EXPECT_FALSE(Run(line));
    // Twice the 0.5 that the move takes, so it has ended when it is measured.
    m_Game.Run(1);
    EXPECT_NEAR(She().Postion().x - from, x, 0.15) << line << right;
  }
}

TEST_F(SteeringCommands, AJumpFollowsItsCurve) {
  Run("jumpByCurve(this,JumpUp,17,0.35)");
  float top = 0;
  // The highest point has to be sought frame by frame, since by the end of the second she is back
  // on the floor.
  for (int i = 0; i < 60; ++i) {
    m_Game.Frames(1);
    top = std::max(top, She().Postion().y);
  }
  EXPECT_GT(top, 1.5f);
  EXPECT_LT(top, 6);
  EXPECT_NEAR(She().Postion().y, 0, 0.1);
}

TEST_F(SteeringCommands, InTheAirTheyGoTheWayTheySay) {
  // Six frames are a tenth of a second, so a speed of 20 covers 2. Angle 90 points down, and the
  // first number of parabolic drives her backwards: 10 and 20 give -1 and 2.
  struct {
    const char* line;
    Vector2 way;  // in a tenth of a second
  } const cases[] = {{"angleMove(90,20)", {0, -2}},         {"angleMove(0,20)", {2, 0}},
                     {"parabolic(this,10,20)", {-1, 2}},    {"duration(this,true)", {0, 0}},
                     {"slowlyFall(this,10,true)", {0, -1}}, {"specialMove(this,10,0.1)", {0.5f, 0}}};
  // Takes her off the ground first, for these lines are tried in the air.
  Run("parabolic(this,0,10)");
  m_Game.Frames(6);
  for (const bool right : {true, false})
    for (const auto& [line, way] : cases) {
      // Every line starts from the same height with the last one's motion stopped; duration then
      // keeps her hanging, so whatever she moves comes from the line itself.
      She().SetPostion({0, 10, 0});
      She().ActionPhysicsEx()->StopMove();
      Run("duration(this,true)");
      She().SetActorFace(right);
      m_Game.Frames(6);
      const Vector3 from = She().Postion();
      Run(line);
      m_Game.Frames(6);
      const Vector3 moved = She().Postion() - from;
      EXPECT_NEAR(moved.x, right ? way.x : -way.x, 0.4) << line;
      EXPECT_NEAR(moved.y, way.y, 0.4) << line;
    }

  // With the left key held, specialMove follows the key and not her face: she goes left and is
  // turned round.
  She().mCurKey = Key::A;
  She().SetActorFace(true);
  const float from = She().Postion().x;
  Run("specialMove(this,10,0.1)");
  m_Game.Frames(6);
  EXPECT_LT(She().Postion().x, from - 0.3f);
  EXPECT_EQ(She().LocalScale().x, -1);
}

TEST_F(SteeringCommands, OthersAreCalledByTheirId) {
  EXPECT_FALSE(Run("setFaceRight(MC,false)"));
  EXPECT_FALSE(She().FaceRight());
  EXPECT_FALSE(ScriptMgr::Instance().RunScript("setFaceRight(77,true)"));
  // She stands near 0 and looks left, so a centre at 100 has to turn her right.
  EXPECT_FALSE(Run("faceToCenter(100)"));
  EXPECT_TRUE(She().FaceRight());
  Run("invincible(this,true)");
  EXPECT_EQ(She().ActorParm()._state, ActorState::Invincible);
  Run("invincible(this,false)");
  EXPECT_EQ(She().ActorParm()._state, ActorState::Normal);
  // Nobody's line moves nobody.
  EXPECT_FALSE(ScriptMgr::Instance().RunScript("move(this,1,3,0.5)"));
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}
