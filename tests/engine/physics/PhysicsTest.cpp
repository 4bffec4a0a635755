/*
 * Builds small worlds of colliders and bodies by hand, lets time pass and checks where things end
 * up and what rays, lines and boxes find. Objects come from Make, time from Step or engine.Run,
 * and answers from Physics queries that read the same world. Several tests change a shape and
 * query it with no step in between, so such changes must reach the world on their own. The
 * expected numbers follow from colliders of unit size, gravity of 9.81 and a fixed step of 0.02
 * seconds.
 */
#include <gmock/gmock.h>

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/files/Template.h"
#include "tests/engine/physics/TestLayers.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Physics2D : public testing::Test {
 protected:
  // Layer and position are set before the component is added, so a collider or body comes into
  // being already in its place. With a parent the position is local to that parent.
  template <class T>
  static T* Make(const char* name, int layer, Vector2 position, Object* parent = nullptr) {
    Object* object = Object::Create(name, parent);
    object->m_Layer = layer;
    object->SetLocalPosition({position, 0});
    return object->Add<T>();
  }
  static EdgeCollider* Ground(std::vector<Vector2> points, int layer = Floor) {
    auto* ground = Make<EdgeCollider>("ground", layer, {0, 0});
    ground->SetPoints(points);
    return ground;
  }
  // Each frame is a hair longer than the fixed step, so rounding cannot leave a frame without one.
  // The surplus stays harmless: 50 frames gather 0.0005 seconds, far less than another step.
  void Step(int count = 1) { engine.Frames(count, 0.02001f); }

  // Takes both kinds of result: hits that carry a collider, and plain lists of colliders. The
  // order is kept, because the tests check it too.
  static std::vector<std::string> Names(const auto& found) {
    std::vector<std::string> names;
    for (const auto& one : found)
      if constexpr (requires { one.collider; })
        names.push_back(one.collider->Self().Name());
      else
        names.push_back(one->Self().Name());
    return names;
  }

  TestEngine engine;
};

void ExpectNear(Vector2 a, Vector2 b, float within = 1e-4f) {
  EXPECT_NEAR(a.x, b.x, within);
  EXPECT_NEAR(a.y, b.y, within);
}

}

// Rays pass over triggers and over a collider they start in. The region at 1,1 lies in the way of
// the lines along y = 1 and yet is not reported.
TEST_F(Physics2D, RaysMeetWhatIsSolidFromOutside) {
  Ground({{10, 0}, {-10, 0}});
  auto* wall = Make<BoxCollider>("wall", 0, {3, 1});
  Make<BoxCollider>("region", 14, {1, 1})->SetTrigger(true);
  // A U with arms from x = -4 to -3 and from -2 to -1, joined below y = 1. The gap between them is
  // outside the shape, though inside its bounds.
  auto* dented = Make<PolygonCollider>("dented", 0, {-4, 0});
  dented->SetPoints({{0, 0}, {0, 3}, {1, 3}, {1, 1}, {2, 1}, {2, 3}, {3, 3}, {3, 0}});

  // The direction has length 5, yet the distance comes out as 0.1: only where it points matters,
  // and the reach is the third argument.
  const RayHit down = Physics::Ray({0, 0.1f}, {0, -5}, 0.2f, Layers::Mask({"Floor"}));
  ASSERT_TRUE(down);
  ExpectNear(down.point, {0, 0});
  ExpectNear(down.normal, {0, 1});
  EXPECT_NEAR(down.distance, 0.1f, 1e-5f);
  // Struck from below, the same edge gives a normal that points down, towards the side the ray
  // came from.
  ExpectNear(Physics::Ray({0, -1}, {0, 1}, 2).normal, {0, -1});
  EXPECT_FALSE(Physics::Ray({0, 0.1f}, {0, -1}, 0.2f, Layers::Mask({"Step"})));
  EXPECT_FALSE(Physics::Ray({0, 0.1f}, {0, -1}, 0.05f));

  ExpectNear(Physics::Line({0, 1}, {9, 1}).point, {2.5f, 1});
  EXPECT_FALSE(Physics::Line({3, 1}, {9, 1})) << "it starts inside the wall";
  EXPECT_FALSE(Physics::Line({-3.5f, 2}, {-6, 2})) << "it starts inside one arm";
  EXPECT_FALSE(Physics::Line({-3.5f, 2}, {0, 2})) << "the other arm is the same collider";
  // From the gap, at x = -2.5, the line does meet the right arm, at -2. Two lines earlier the
  // start was within the left arm, which rules out the whole collider.
  ExpectNear(Physics::Line({-2.5f, 2}, {0, 2}).point, {-2, 2});
  EXPECT_THAT(Names(Physics::RayAll({9, 0.5f}, {-1, 0}, 20)), ElementsAre("wall", "dented"));

  // No step runs between the move and the query. The near face follows from 5 - 0.5 to 4.5.
  wall->Self().SetPosition({5, 1, 0});
  ExpectNear(Physics::Line({0, 1}, {9, 1}).point, {4.5f, 1});
  wall->SetEnabled(false);
  EXPECT_FALSE(Physics::Line({0, 1}, {9, 1}));
}

// The results come in the order of creation. Triggers count here, unlike with rays, while layer 2
// is left out unless a mask asks for it: "overlooked" sits right at the centre and is missing.
TEST_F(Physics2D, ABoxFindsAllThatReachIntoIt) {
  Make<BoxCollider>("region", 14, {0, 0})->SetTrigger(true);
  Make<CircleCollider>("far", Player, {5, 0});
  Make<CircleCollider>("ball", Player, {1.9f, 0});
  Make<BoxCollider>("overlooked", 2, {0, 0});
  auto* off = Make<BoxCollider>("off", Player, {0, 0});
  off->Self().SetActive(false);
  Ground({{-9, -1}, {9, -1}});
  EXPECT_THAT(Names(Physics::Box({0, 0}, {3, 3})), ElementsAre("region", "ball", "ground"));
  off->Self().SetActive(true);
  EXPECT_THAT(Names(Physics::Box({0, 0}, {3, 3}, Layers::Mask({"Player"}))), ElementsAre("ball", "off"));
  // A box without size asks what covers a single point.
  EXPECT_THAT(Names(Physics::Box({0, 0}, {0, 0})), ElementsAre("region", "off"));
}

// The unit box comes to rest with its centre half a unit above the ground. The body without a
// collider has nothing to stop it: in 2 seconds it falls some 19.6 units, from 2 to about -17.6.
TEST_F(Physics2D, ABodyFallsAndRests) {
  Ground({{-10, 0}, {10, 0}});
  auto* box = Make<BoxCollider>("box", Movable, {0, 2});
  box->Self().Add<Body>();
  auto* empty = Make<Body>("empty", Movable, {0, 2});
  empty->FreezeRotation(true);
  engine.Run(2);
  ExpectNear(Vector2(box->Self().Position()), {0, 0.5f}, 0.02f);
  EXPECT_TRUE(box->Touches(Layers::Mask({"Floor"})));
  EXPECT_FALSE(box->Touches(Layers::Mask({"Step"})));
  EXPECT_LT(empty->Self().Position().y, -15);

  box->SetOffset({0, 0.001f});  // what was touched in the last step still counts, whatever the shape is now
  EXPECT_TRUE(Physics::Ray({0, 2}, {0, -1}, 5));
  EXPECT_TRUE(box->Touches(Layers::Mask({"Floor"})));
  box->SetEnabled(false);
  EXPECT_FALSE(box->Touches(Layers::Mask({"Floor"})));
  // 20 steps are 0.4 seconds, in which it falls about 0.8 units, more than the 0.5 it stood above
  // zero.
  Step(20);
  EXPECT_LT(box->Self().Position().y, 0) << "without its collider it falls on";
}

// At 2000 units a second one step covers 40 units, far more than the wall's thickness of 1, so
// testing the end of each step alone would miss the wall. The ball must stop at 19.4: the wall's
// face at 19.5 less its radius of 0.1.
TEST_F(Physics2D, SpeedHasNoLimitAndNoWayThroughWalls) {
  Make<BoxCollider>("wall", Floor, {20, 0});
  for (const float speed : {30.0f, 90.0f, 300.0f, 2000.0f}) {
    auto* body = Make<Body>("shot", Movable, {0, 0});
    body->SetGravityScale(0);
    auto* ball = body->Self().Add<CircleCollider>();
    ball->SetRadius(0.1f);
    body->SetVelocity({-speed, 0});
    // One free step to the left first shows that the full speed is carried out, and gives the ball
    // a run-up.
    Step();
    EXPECT_NEAR(body->Self().Position().x, -speed * 0.02f, 1e-3f * speed) << speed;
    body->SetVelocity({speed, 0});
    engine.Run(2);
    EXPECT_NEAR(body->Self().Position().x, 19.4f, 0.05f) << speed;
    // Removed so that the next shot meets the wall and not its forerunner.
    body->Self().Destroy();
  }
}

TEST_F(Physics2D, MovePositionCarriesWhateverTheVelocity) {
  auto* body = Make<Body>("fighter", Player, {0, 0});
  body->Self().Add<BoxCollider>();
  // The goals range from a nudge to a leap of some 900 units, and each must be reached within one
  // step.
  for (const Vector2 goal : {Vector2{0.1f, 0.2f}, {7, 3}, {-900, 40}}) {
    body->MovePosition(goal);
    body->SetVelocity({3, -2});
    Step();
    ExpectNear(Vector2(body->Self().Position()), goal, 1e-3f);
    // Gravity must not touch the velocity in a step that carries out MovePosition, since 9.81 *
    // 0.02 is about 0.2 and would show here.
    ExpectNear(body->Velocity(), {3, -2});
  }
  Step();
  EXPECT_NEAR(body->Velocity().y, -2 - 9.81f * 0.02f, 1e-3f) << "and falls again";

  Make<BoxCollider>("wall", Movable, {-890, 40})->SetSize({1, 20});
  body->Self().m_Layer = Movable;
  // The goal lies beyond the wall, whose left face is at -890.5. The body is swept there, not set
  // down, so half its width short of that face, at -891, it stops.
  body->MovePosition({-880, 40});
  Step();
  EXPECT_NEAR(body->Self().Position().x, -891, 0.05f);
}

TEST_F(Physics2D, FrozenAxesStay) {
  auto* body = Make<Body>("block", Movable, {1, 2});
  body->Self().Add<BoxCollider>();
  body->FreezePosition(false, true);
  body->SetVelocity({1, 5});
  Step(50);
  ExpectNear(Vector2(body->Self().Position()), {2, 2}, 1e-3f);
  // Thawing must not bring back the old speed of 5 upwards. With it the body would be near its
  // starting height of 2 again after a second; without it, it falls well below zero.
  body->FreezePosition(false, false);
  Step(50);
  EXPECT_LT(body->Self().Position().y, 0);
}

// What hangs below a moving body goes along, unless it is a body with a velocity of its own. The
// rider keeps its offset and goes from 1 to 3, while the shot flies by its own speed from 0 to -1,
// not to 1.
TEST_F(Physics2D, ABodyTakesItsChildrenAlong) {
  Object* actors = Object::Create("actors");
  auto* body = Make<Body>("fighter", Player, {0, 0}, actors);
  body->SetGravityScale(0);
  auto* foot = Make<BoxCollider>("foot", 22, {0, -1}, &body->Self());
  auto* rider = Make<Body>("rider", 13, {1, 1}, &body->Self());
  rider->SetType(BodyType::Kinematic);
  auto* shot = Make<Body>("shot", 13, {0, 0}, &body->Self());
  shot->SetType(BodyType::Kinematic);
  shot->SetVelocity({-1, 0});

  body->SetVelocity({2, 0});
  Step(50);
  ExpectNear(foot->WorldBounds().Center(), {2, -1}, 1e-3f);
  ExpectNear(Vector2(rider->Self().Position()), {3, 1}, 1e-3f);
  ExpectNear(Vector2(shot->Self().Position()), {-1, 0}, 1e-3f);
  EXPECT_TRUE(Physics::Ray({0, -1}, {1, 0}, 5, Layers::Mask({"StepCollition"}))) << "on its own layer";

  // The foot is at 2,-1 in the space of the actors. Scaling makes that -2,-2 and the quarter turn
  // 2,-2, which is why the ray runs along y = -2. The mirrored and turned shape must be found
  // there without a step.
  actors->SetScale({-1, 2, 1});
  actors->SetRotation(90);
  const RayHit hit = Physics::Ray({10, -2}, {-1, 0}, 20, Layers::Mask({"StepCollition"}));
  ASSERT_TRUE(hit);
  ExpectNear(hit.point, {foot->WorldBounds().max.x, -2});

  // Letting go of the parent keeps the local position, so the foot lands at 0,-1 in the world and
  // no longer follows the body.
  foot->Self().SetParent(nullptr);
  body->Self().SetLocalPosition({50, 0, 0});
  ExpectNear(foot->WorldBounds().Center(), {0, -1});
  EXPECT_TRUE(Physics::Line({-5, -1}, {5, -1}, Layers::Mask({"StepCollition"}))) << "it stays behind";
}

TEST_F(Physics2D, AnyOutlineIsFilledExactly) {
  // a comb, a star, a circle, a spiral
  std::vector<std::vector<Vector2>> outlines = {
      {{0, 0}, {0, 3}, {1, 3}, {1, 1}, {2, 1}, {2, 3}, {3, 3}, {3, 1}, {4, 1}, {4, 3}, {5, 3}, {5, 0}},
      {},
      {},
      {{0, 0}, {6, 0}, {6, 6}, {1, 6}, {1, 2}, {4, 2}, {4, 4}, {3, 4}, {3, 3}, {2, 3}, {2, 5}, {5, 5}, {5, 1}, {0, 1}}};
  // The star and the circle fill the two empty places. Odd points of the star reach out to 4 and
  // even ones only to 1.5, so its corners turn in and out by turns.
  for (int i = 0; i < 20; ++i) {
    const float angle = Radians(18 * float(i));
    outlines[1].push_back(Vector2(std::cos(angle), std::sin(angle)) * (i % 2 ? 4.0f : 1.5f));
    outlines[2].push_back(Vector2(std::cos(angle), std::sin(angle)) * 3.0f);
  }
  auto* polygon = Make<PolygonCollider>("polygon", Floor, {100, 0});
  for (auto& outline : outlines)
    for (const float mirrored : {1.0f, -1.0f}) {
      // Mirroring reverses the direction in which the corners run, so each outline is tried both
      // clockwise and anticlockwise.
      polygon->SetPoints(outline);
      polygon->Self().SetScale({mirrored, 1, 1});
      int inside = 0;
      // The odd start and step keep the samples off the whole numbers where the straight outlines
      // have their edges, so no answer hangs on rounding.
      for (float x = -6.13f; x < 7; x += 0.37f)
        for (float y = -6.11f; y < 7; y += 0.37f) {
          bool expected = false;
          // Counts the edges to the right of the point, and an odd count means inside. In the comb
          // at y = 2 the point 0.5 has five edges to its right and is inside, 1.5 has four and is
          // outside. Level edges fail the first condition, so nothing is divided by zero.
          for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
            const Vector2 a = outline[i], b = outline[j];
            if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x) expected = !expected;
          }
          const bool found = !Physics::Box({100 + mirrored * x, y}, {0, 0}).empty();
          EXPECT_EQ(found, expected) << x << " " << y << " of " << outline.size();
          inside += found;
        }
      // Without this, a query and a rule that both found nothing would agree and pass.
      EXPECT_GT(inside, 50);
    }
}

TEST_F(Physics2D, ShapesWithoutExtentMeetNothing) {
  std::vector<Collider*> all;
  // The pointer is only there to tell the lambda which T to make; it is never read, so callers
  // pass null.
  auto add = [&]<class T>(T*, auto change) {
    auto* collider = Make<T>("nothing", Floor, {0, 0});
    change(*collider);
    all.push_back(collider);
  };
  // From no points at all to a triangle only 0.0001 high, which must count as nothing too.
  const std::vector<Vector2> outlines[] = {{},
                                           {{1, 1}},
                                           {{1, 1}, {1, 1}},
                                           {{0, 0}, {1, 1}, {2, 2}},
                                           {{0, 0}, {1, 0}, {0, 0}, {1, 0}},
                                           {{0, 0}, {1, 1e-4f}, {2, 0}}};
  for (const auto& points : outlines)
    add(static_cast<PolygonCollider*>(nullptr), [&](auto& c) { c.SetPoints(points); });
  // Just the first three, since the others have length and would be proper edges.
  for (int i = 0; i < 3; ++i) add(static_cast<EdgeCollider*>(nullptr), [&](auto& c) { c.SetPoints(outlines[i]); });
  for (const Vector2 size : {Vector2{0, 0}, {0, 3}, {1e-5f, 1e-5f}})
    add(static_cast<BoxCollider*>(nullptr), [&](auto& c) { c.SetSize(size); });
  add(static_cast<CircleCollider*>(nullptr), [](auto& c) { c.SetRadius(0); });
  add(static_cast<BoxCollider*>(nullptr), [](auto& c) { c.Self().SetScale({0, 1, 1}); });

  auto* ball = Make<CircleCollider>("ball", Movable, {0.5f, 3});
  ball->Self().Add<Body>();
  engine.Run(2);
  EXPECT_LT(ball->Self().Position().y, -10);
  EXPECT_THAT(Names(Physics::Box({0, 0}, {5, 5})), IsEmpty());
  EXPECT_FALSE(Physics::Line({0.5f, 5}, {0.5f, -5}));
  // The last one added is the box that was squeezed to no width. Once its scale is whole again it
  // must be solid, so an empty shape may not be given up for good.
  all.back()->Self().SetScale({1, 1, 1});
  EXPECT_TRUE(Physics::Line({0.4f, 5}, {0.4f, -5}));
}

// Values that are not finite are dropped and the last good ones stay. Each component complains
// once, however many such values it gets: the body is given three and the collider two, and the
// log holds two lines.
TEST_F(Physics2D, NoNumberIsReportedOnceAndDropped) {
  const float none = std::numeric_limits<float>::quiet_NaN(), endless = std::numeric_limits<float>::infinity();
  auto* box = Make<BoxCollider>("box", Movable, {1, 2});
  auto* body = box->Self().Add<Body>();
  body->SetGravityScale(0);
  Step();
  engine.m_Log.clear();

  body->SetVelocity({none, 0});
  body->SetGravityScale(endless);
  body->MovePosition({0, none});
  box->SetSize({none, 1});
  box->SetOffset({endless, 0});
  Step();
  // A position that is no number is undone by the step, which puts the object back at 1,2.
  box->Self().SetPosition({none, none, none});
  Step();
  ExpectNear(Vector2(box->Self().Position()), {1, 2});
  EXPECT_EQ(box->WorldBounds(), (Bounds{{0.5f, 1.5f}, {1.5f, 2.5f}}));
  EXPECT_THAT(engine.m_Log, ElementsAre("box:Body was given a value that is no number",
                                        "box:BoxCollider was given a value that is no number"));
  EXPECT_FALSE(Physics::Line({none, 0}, {1, 1}));
  EXPECT_FALSE(Physics::Ray({0, 0}, {0, 0}, 1));
  EXPECT_THAT(Physics::Box({0, 0}, {endless, 1}), IsEmpty());

  // Without a body nothing restores its place, so the collider is merely left out of the world
  // until it gets a proper position.
  auto* lost = Make<BoxCollider>("lost", Floor, {none, 0});
  EXPECT_THAT(Names(Physics::Box({0, 0}, {9, 9})), ElementsAre("box"));
  lost->Self().SetPosition({0, 0, 0});
  EXPECT_THAT(Names(Physics::Box({0, 0}, {9, 9})), ElementsAre("box", "lost"));
}

// The edge's offset is added to its points, so heights 1 to 3 become 2 to 4. The lift's circle
// reaches down from 9 by its radius of 2, where the ray meets it at 7.
TEST_F(Physics2D, StandsInFiles) {
  engine.Write("Stage.xml", R"(
    <object name="Stage">
      <object name="Ground" layer="Floor"><EdgeCollider points="0,1 12,1  16,3" offset="0,1"/></object>
      <object name="Lift" layer="Floor" position="3,9"><Body type="Kinematic" gravityScale="2"/><CircleCollider radius="2"/></object>
    </object>)");
  Object* stage = Assets::Load<Template>("Stage")->Instantiate();
  EXPECT_EQ(stage->GetBelow<EdgeCollider>().WorldBounds(), (Bounds{{0, 2}, {16, 4}}));
  EXPECT_EQ(stage->GetBelow<Body>().Type(), BodyType::Kinematic);
  ExpectNear(Physics::Ray({3, 5}, {0, 1}, 9).point, {3, 7});
}
