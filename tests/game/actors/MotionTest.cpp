/*
 * Lets two motion components move a box over floors made of edge colliders, and checks place,
 * velocity and the events they raise. A test lays its floors, creates the fighter, then alternates
 * between commands and Run. The suite is run at two frame rates with the same expectations, so the
 * tolerances have to cover both. PlayerPhysics2D comes to rest 0.05 above its floor, whereas the
 * plainer component of the last test rests on the line itself.
 */
#include <gmock/gmock.h>

#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "game/actors/motion/ActionPhysics2Dbak.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "tests/support/TestEngine.h"

namespace {

// Counts the events, so that a test can tell one landing from several.
struct Listener {
  int landings = 0, edges = 0;
  void Land() { ++landings; }
  void Edge() { ++edges; }
};

/// A fighter 2 high and 0.8 wide on floors of the test's own, at a number of frames a second.
class Motion : public testing::TestWithParam<int> {
 protected:
  // The layer's name also becomes the object's name, which is how a test can recognise a platform
  // by CurGround->Name().
  static void Floor(const std::vector<Vector2>& points, const char* layer = "Floor") {
    Object* floor = Object::Create(layer);
    floor->m_Layer = Layers::Number(layer);
    floor->Add<EdgeCollider>()->SetPoints(points);
  }

  PlayerPhysics2D& Fighter(Vector2 feet) {
    // The object is created switched off and activated once body, box and motion are all on it, so
    // that the motion starts with the others in place.
    Object* object = Object::Create("fighter", nullptr, false);
    object->m_Layer = Layers::Number("Player");
    object->SetPosition({feet, 0});
    m_Body = object->Add<Body>();
    m_Body->SetGravityScale(6.5f);
    auto* box = object->Add<BoxCollider>();
    box->SetSize({0.8f, 2});
    // The box is 2 high and its centre is 1 above the object, so the object's position is the
    // point between the feet.
    box->SetOffset({0, 1});
    m_Motion = object->Add<PlayerPhysics2D>();
    object->SetActive(true);
    m_Motion->WhatIsGround = Layers::Mask({"Floor", "Step", "Default"});
    m_Motion->TouchGroundEvent.Add(&m_Heard, &Listener::Land);
    m_Motion->GroundBoundaryEvent.Add(&m_Heard, &Listener::Edge);
    return *m_Motion;
  }

  // Time is rounded to whole frames: 0.04 s is 2 frames at 60 and 1 frame at 30, a thirtieth of a
  // second either way. Less than half a frame would run nothing.
  void Run(float seconds) { m_Engine.Frames(int(std::round(seconds * float(GetParam()))), 1 / float(GetParam())); }
  // Fighter has to be called first, since m_Motion is null until then.
  Vector2 Feet() const { return m_Motion->Self().Position(); }

  TestEngine m_Engine;
  PlayerPhysics2D* m_Motion = nullptr;
  Body* m_Body = nullptr;
  Listener m_Heard;
};

}

INSTANTIATE_TEST_SUITE_P(Frames, Motion, testing::Values(60, 30));

TEST_P(Motion, StandsWalksAndStopsAtLedges) {
  Floor({{-10, 0}, {5, 0}});
  auto& fighter = Fighter({0, 1});
  Run(0.5f);
  EXPECT_TRUE(fighter._IsGrounded);
  EXPECT_EQ(m_Heard.landings, 1);
  EXPECT_NEAR(Feet().y, 0.05f, 0.001f);

  fighter.Move(6);
  Run(0.5f);
  EXPECT_NEAR(m_Body->Velocity().x, 6, 0.01f);
  EXPECT_NEAR(Feet().y, 0.05f, 0.001f);
  EXPECT_NEAR(Feet().x, 3, 0.3f);

  // Another second at 6 would lead to x = 9, but the floor ends at 5. She halts there, and the
  // edge event is raised again and again while the move goes on.
  Run(1);
  EXPECT_TRUE(fighter._IsGrounded);
  EXPECT_NEAR(Feet().x, 5, 0.15f);
  EXPECT_EQ(m_Body->Velocity(), Vector2(0, 0));
  EXPECT_GT(m_Heard.edges, 5);

  // The move of 6 is still in force, so lifting the ban is enough to take her over the ledge
  // without a new call.
  fighter.CanMoveJumpDown = true;
  Run(0.2f);
  EXPECT_FALSE(fighter._IsGrounded);
  EXPECT_LT(Feet().y, -0.2f);
}

TEST_P(Motion, WhoIsPutUpFallsAndWhoIsLiftedALittleStands) {
  Floor({{-40, 0}, {40, 0}});
  auto& fighter = Fighter({0, 1});
  for (const float speed : {0, 8, -8})
    for (const Vector2 way : {Vector2(0, 3), {2, 3}, {-2, 3}}) {
      Run(1.5f);
      fighter.Move(speed);
      Run(0.1f);
      // Cleared after the run-up, so that the count covers this round's fall alone.
      m_Heard.landings = 0;
      fighter.Self().SetPosition(fighter.Self().Position() + Vector3(way, 0));
      Run(0.1f);
      // A lift of 3 must not be mistaken for uneven ground: after 0.1 s of falling she is still
      // more than 2 up.
      EXPECT_GT(Feet().y, 2) << speed << " " << way.x;
      Run(0.7f);
      EXPECT_NEAR(Feet().y, 0.05f, 0.02f);
      EXPECT_EQ(m_Heard.landings, 1);
      // A lift of 0.15, in contrast, is taken back without a landing event, as she counts as
      // standing all the while.
      fighter.Self().SetPosition(fighter.Self().Position() + Vector3(0, 0.15f, 0));
      Run(0.1f);
      EXPECT_NEAR(Feet().y, 0.05f, 0.02f);
      EXPECT_EQ(m_Heard.landings, 1);
    }
}

TEST_P(Motion, FollowsSlopesAtFullSpeed) {
  const float rise = std::tan(Radians(30));
  // The line climbs and descends at 30 degrees between x = 2 and 14. Its last piece rises 3.9 over
  // a length of 2, about 63 degrees.
  Floor({{-10, 0}, {2, 0}, {8, 6 * rise}, {14, 0}, {20, 0}, {22, 3.9f}});
  auto& fighter = Fighter({0, 0.05f});
  Run(0.2f);
  fighter.CanMoveJumpDown = true;
  fighter.Move(6);
  Run(1);
  // The speed of 6 is measured along the slope, so it splits into about 5.2 across and 3 up.
  EXPECT_NEAR(m_Body->Velocity().x, 6 * std::cos(Radians(30)), 0.01f);
  EXPECT_NEAR(m_Body->Velocity().y, 6 * std::sin(Radians(30)), 0.01f);
  fighter.Move(0);
  Run(0.5f);
  const Vector2 resting = Feet();
  Run(0.5f);
  // Compared exactly, so that even a slow slide down the slope is noticed.
  EXPECT_EQ(Feet(), resting);

  fighter.Move(6);
  const int landings = m_Heard.landings;
  for (int i = 0; i < 50; ++i) {
    // The fifty steps take about 1.7 s and lead over the peak at x = 8 and down the far side. A
    // body that flew off at the peak would lose the ground and land once more.
    Run(0.04f);
    EXPECT_TRUE(fighter._IsGrounded) << Feet().x;
  }
  EXPECT_EQ(m_Heard.landings, landings);
  Run(2);
  EXPECT_NEAR(Feet().x, 20, 0.4f);  // the last rise is too steep
  EXPECT_EQ(m_Body->Velocity(), Vector2(0, 0));
}

TEST_P(Motion, JumpsLandsAndIsStoppedByWalls) {
  Floor({{-10, 0}, {10, 0}});
  // The wall starts 0.5 above the floor and stands at x = 3. With half a width of 0.4 the feet can
  // get to about 2.6.
  Floor({{3, 0.5f}, {3, 10}}, "Default");
  auto& fighter = Fighter({0, 0.05f});
  Run(0.2f);
  fighter.CanMoveJumpDown = true;
  m_Heard.landings = 0;

  fighter.Move(6);
  fighter.Jump(20);
  float highest = 0;
  for (int i = 0; i < 25; ++i) {
    Run(1 / 30.0f);
    highest = std::max(highest, Feet().y);
    EXPECT_LT(Feet().x, 2.7f);
  }
  // The height of a throw, v² / 2g: 400 / 127.5 is about 3.14, with gravity scaled by 6.5 as set
  // in Fighter.
  EXPECT_NEAR(highest, 20 * 20 / (2 * 9.81f * 6.5f), 0.35f);
  EXPECT_EQ(m_Heard.landings, 1);
  EXPECT_EQ(fighter.MoveSpeed(), 0);
  EXPECT_NEAR(Feet().y, 0.05f, 0.001f);

  fighter.Jump(20);
  Run(0.1f);
  // A jump of 0 cuts the rise off at once, before another frame runs.
  fighter.Jump(0);
  EXPECT_EQ(m_Body->Velocity().y, 0);
}

TEST_P(Motion, PlatformsCarryFromAboveOnly) {
  Floor({{-10, 0}, {10, 0}});
  Floor({{-2, 2}, {2, 2}}, "Step");
  auto& fighter = Fighter({0, 0.05f});
  Run(0.2f);
  // The platform is at 2 and the jump reaches about 4.5, so she passes it from below and comes
  // down on it.
  fighter.Jump(24);
  Run(1);
  EXPECT_TRUE(fighter._IsGrounded);
  EXPECT_NEAR(Feet().y, 2.05f, 0.01f);
  EXPECT_EQ(fighter.CurGround->Name(), "Step");

  fighter.JumpDown();
  Run(0.04f);
  // The pause falls into the drop and lasts longer than the drop itself. Afterwards she still has
  // to get through the platform, and be able to stand on such ones again.
  fighter.Pause(true);
  Run(1);
  fighter.Pause(false);
  Run(1);
  EXPECT_NEAR(Feet().y, 0.05f, 0.01f);
  EXPECT_TRUE(fighter.CanStandOnStep);
}

TEST_P(Motion, PausesKeepTheVelocityHoweverTheyOverlap) {
  Floor({{-10, 0}, {10, 0}});
  auto& fighter = Fighter({0, 5});
  Run(0.1f);
  fighter.Move(3);
  Run(0.1f);
  const Vector2 velocity = m_Body->Velocity(), place = Feet();
  fighter.Pause(true);
  fighter.Pause(true);
  // Pauses are kept by owner. The two calls without one count as a single pause, and this one
  // holds on after the other is released.
  fighter.Pause(true, Owner(&m_Heard));
  Run(0.3f);
  fighter.Pause(false);
  Run(0.3f);
  EXPECT_EQ(Feet(), place);
  fighter.Pause(false, Owner(&m_Heard));
  EXPECT_EQ(m_Body->Velocity(), velocity);
  Run(0.1f);
  const Vector2 falling = m_Body->Velocity();
  // A release with no pause left must not bring back the velocity stored earlier.
  fighter.Pause(false);
  EXPECT_EQ(m_Body->Velocity(), falling);
}

TEST_P(Motion, TimedMovesPullsAndPushesEndByThemselves) {
  Floor({{-20, 0}, {40, 0}});
  auto& fighter = Fighter({0, 0.05f});
  Run(0.2f);
  struct Case {
    const char* name;
    std::function<void()> begin;
    float time, distance;
  };
  // Time and distance are what each case should take. The second push comes while the first is
  // under way and is ignored, hence -1. The pull covers 2 at a speed of 5, so 0.4 s, and its
  // target is worked out when begin is called, from where she then stands.
  const Case cases[] = {
      {"move", [&] { fighter.Move(3, 0.5f); }, 0.5f, 3},
      {"push",
       [&] {
         fighter.Push(-1, 0.2f);
         fighter.Push(9, 0.2f);
       },
       0.2f, -1},
      {"pull", [&] { fighter.Traction(5, 0, 1, Vector2(Feet().x + 2, 0), true); }, 0.4f, 2},
      {"parabolic", [&] { fighter.Parabolic(2, 0); }, 0.1f, 2},
  };
  for (const auto& [name, begin, time, distance] : cases)
    for (const bool paused : {false, true}) {
      const float from = Feet().x;
      begin();
      if (paused) {
        Run(0.05f);
        // The pause of 1 s is longer than any of these moves, so a timer that ran on meanwhile
        // would cut the distance short.
        fighter.Pause(true);
        Run(1);
        fighter.Pause(false);
      }
      Run(time + 0.2f);
      // The tolerance is the way covered in 0.08 s at the case's mean speed: 0.48 for the move,
      // 1.6 for the parabola.
      EXPECT_NEAR(Feet().x - from, distance, std::abs(distance / time) * 0.08f) << name << ", paused: " << paused;
      EXPECT_EQ(m_Body->Velocity().x, 0) << name;
      fighter.StopMove();
      Run(0.9f);
    }

  // a run gathers speed in 0.2 s and ends at once
  fighter.ClearPlayerMove();
  // 0.2 s and one frame more: 13 frames at 60, 7 at 30.
  for (int i = 0; i < GetParam() / 5 + 1; ++i) {
    fighter.PlayerMove(false);
    Run(1 / float(GetParam()));
  }
  EXPECT_NEAR(fighter.MoveSpeed(), -6, 0.01f);
  fighter.SlowDown(false);
  EXPECT_EQ(fighter.MoveSpeed(), 0);
}

TEST_P(Motion, CurvesLiftAndLetGo) {
  m_Engine.Write("Curves/Up.xml", "<object name='Up'><CurvesControl animationCurve='0,1,0,0 1,1,0,0'/></object>");
  Floor({{-10, 0}, {10, 0}});
  auto& fighter = Fighter({0, 0.05f});
  Run(0.2f);
  fighter.JumpByCurve("Up", 5, 0.4f);
  Run(0.44f);
  // The curve stays at 1, so the lift is 5 × 0.4 = 2.
  EXPECT_NEAR(Feet().y, 2, 0.3f);
  Run(1);
  EXPECT_TRUE(fighter._IsGrounded);

  fighter.JumpByCurve("None", 5, 0.4f);
  EXPECT_TRUE(m_Engine.Logged("Can not find this curves, Please check the source : None"));
  Run(0.2f);
  EXPECT_TRUE(fighter._IsGrounded);
}

TEST_P(Motion, ThePlainerOneLandsClimbsASlopeStopsAtAWallAndJumps) {
  Floor({{-10, 0}, {2, 0}, {6, 2}, {10, 2}, {10, 9}});
  Object* object = Object::Create("fighter", nullptr, false);
  object->m_Layer = Layers::Number("Player");
  object->SetPosition({0, 2, 0});
  object->Add<Body>();
  object->Add<BoxCollider>()->SetSize({0.8f, 2});
  object->Get<BoxCollider>().SetOffset({0, 1});
  auto& motion = *object->Add<ActionPhysics2Dbak>();
  object->SetActive(true);
  // The wall is part of the same line as the floor, so this one layer is enough to stop her as
  // well.
  motion.WhatIsGround = Layers::Mask({"Floor"});
  motion.TouchGroundEvent.Add(&m_Heard, &Listener::Land);
  Run(1);
  EXPECT_NEAR(object->Position().y, 0, 0.03f);

  motion.Move(4);
  Run(4);
  // 4 s at a speed of 4 would go far beyond the wall at x = 10. Half her width keeps her at 9.6,
  // and climbing the slope has added no landing.
  EXPECT_NEAR(object->Position().x, 9.6f, 0.03f);
  EXPECT_NEAR(object->Position().y, 2, 0.03f);
  EXPECT_EQ(m_Heard.landings, 1);

  motion.StopMove();
  motion.Jump(5);
  EXPECT_EQ(motion.CurYSpeed(), 5);
  Run(0.4f);
  EXPECT_GT(object->Position().y, 3);
  Run(1);
  EXPECT_EQ(m_Heard.landings, 2);
}
