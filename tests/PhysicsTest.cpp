/*
 * Tests the physics queries and a falling body in small scenes built by hand. Make puts a collider
 * on an object in a given layer, and Ground lays an edge, on Floor unless told otherwise. The
 * tests then ask rays, lines and boxes what they meet and compare points, normals or the names of
 * the objects. The queries answer without a frame between; the falling body needs two seconds of
 * running.
 */
#include <gmock/gmock.h>

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Objects are made by number but asked for by name, so Floor and Player must agree with what
// Layers::Mask finds for those names.
constexpr int Floor = 10, Player = 11, Movable = 23;

class Physics2D : public testing::Test {
 protected:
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
  void Step(int count = 1) { engine.Frames(count, 0.02001f); }

  static std::vector<std::string> Names(const auto& found) {
    std::vector<std::string> names;
    // RayAll yields hits that hold a collider, Box yields the colliders themselves; requires picks
    // the right branch at compile time.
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

TEST_F(Physics2D, RaysMeetWhatIsSolidFromOutside) {
  Ground({{10, 0}, {-10, 0}});
  auto* wall = Make<BoxCollider>("wall", 0, {3, 1});
  // The lines along y = 1 run through this trigger, and yet must first meet the wall, at 2.5.
  Make<BoxCollider>("region", 14, {1, 1})->SetTrigger(true);
  auto* dented = Make<PolygonCollider>("dented", 0, {-4, 0});
  // A U whose arms stand at x -4 to -3 and -2 to -1 in the world, with a gap between them above y
  // = 1. So a line at y = 2 can begin inside an arm or in the gap.
  dented->SetPoints({{0, 0}, {0, 3}, {1, 3}, {1, 1}, {2, 1}, {2, 3}, {3, 3}, {3, 0}});

  // The direction has a length of 5, and still the distance must come out as 0.1, in units of the
  // world.
  const RayHit down = Physics::Ray({0, 0.1f}, {0, -5}, 0.2f, Layers::Mask({"Floor"}));
  ASSERT_TRUE(down);
  ExpectNear(down.point, {0, 0});
  ExpectNear(down.normal, {0, 1});
  EXPECT_NEAR(down.distance, 0.1f, 1e-5f);
  // An edge is met from below as well, and its normal faces the side the ray comes from.
  ExpectNear(Physics::Ray({0, -1}, {0, 1}, 2).normal, {0, -1});
  EXPECT_FALSE(Physics::Ray({0, 0.1f}, {0, -1}, 0.2f, Layers::Mask({"Step"})));
  EXPECT_FALSE(Physics::Ray({0, 0.1f}, {0, -1}, 0.05f));

  ExpectNear(Physics::Line({0, 1}, {9, 1}).point, {2.5f, 1});
  EXPECT_FALSE(Physics::Line({3, 1}, {9, 1})) << "it starts inside the wall";
  EXPECT_FALSE(Physics::Line({-3.5f, 2}, {-6, 2})) << "it starts inside one arm";
  EXPECT_FALSE(Physics::Line({-3.5f, 2}, {0, 2})) << "the other arm is the same collider";
  ExpectNear(Physics::Line({-2.5f, 2}, {0, 2}).point, {-2, 2});
  EXPECT_THAT(Names(Physics::RayAll({9, 0.5f}, {-1, 0}, 20)), ElementsAre("wall", "dented"));

  // Moving or disabling the wall has to show in the very next query, with no frame run in between.
  wall->Self().SetPosition({5, 1, 0});
  ExpectNear(Physics::Line({0, 1}, {9, 1}).point, {4.5f, 1});
  wall->SetEnabled(false);
  EXPECT_FALSE(Physics::Line({0, 1}, {9, 1}));
}

TEST_F(Physics2D, ABoxFindsAllThatReachIntoIt) {
  Make<BoxCollider>("region", 14, {0, 0})->SetTrigger(true);
  Make<CircleCollider>("far", Player, {5, 0});
  Make<CircleCollider>("ball", Player, {1.9f, 0});
  Make<BoxCollider>("overlooked", 2, {0, 0});
  auto* off = Make<BoxCollider>("off", Player, {0, 0});
  off->Self().SetActive(false);
  Ground({{-9, -1}, {9, -1}});
  // Unlike a ray, a box reports triggers too. It leaves out what is on layer 2 and what is
  // inactive.
  EXPECT_THAT(Names(Physics::Box({0, 0}, {3, 3})), ElementsAre("region", "ball", "ground"));
  off->Self().SetActive(true);
  EXPECT_THAT(Names(Physics::Box({0, 0}, {3, 3}, Layers::Mask({"Player"}))), ElementsAre("ball", "off"));
  // Without a size the box is a point: region and off cover the origin, the ball and the ground
  // don't.
  EXPECT_THAT(Names(Physics::Box({0, 0}, {0, 0})), ElementsAre("region", "off"));
}

TEST_F(Physics2D, ABodyFallsAndRests) {
  Ground({{-10, 0}, {10, 0}});
  auto* box = Make<BoxCollider>("box", Movable, {0, 2});
  box->Self().Add<Body>();
  engine.Run(2);
  // The box is 1 high, so at rest on y = 0 its centre is at 0.5, give or take the small gap a
  // solver leaves.
  ExpectNear(Vector2(box->Self().Position()), {0, 0.5f}, 0.02f);
  EXPECT_TRUE(box->Touches(Layers::Mask({"Floor"})));
  EXPECT_FALSE(box->Touches(Layers::Mask({"Step"})));
}
