/*
 * Tests path finding on drawn ground and on the colliders of a running scene. The first test turns
 * short texts into NavGround lines, asks a NavGraph for a way and reduces it to the names of its
 * moves, so a case states how a walker gets there and not each point. The second lets a Navigation
 * component survey real objects, and checks that it notices a vanished wall by itself and leaves
 * out ladders far outside the world.
 */
#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "tests/support/TestEngine.h"

namespace {

void Add(NavGround& ground, std::string_view text, bool oneWay) {
  // "|" parts the chains and n points make n - 1 lines, so "0,0 5,0 8,3" adds two. A failed ASSERT
  // leaves just this helper, not the test that called it.
  for (const auto line : Split(text, '|')) {
    PointList points;
    ASSERT_TRUE(FromText(line, points));
    for (size_t i = 1; i < points.size(); ++i) ground.lines.push_back({points[i - 1], points[i], oneWay});
  }
}

/// "Walk Leap Walk"; "none" without a way.
std::string Moves(const std::vector<NavPoint>& way) {
  constexpr const char* names[] = {"Walk", "Climb", "JumpUp", "Drop", "Fall", "Leap"};
  std::string moves;
  // A point's move is the one that leads on from it, so the last point's is left out, and equal
  // neighbours are joined. A way of one point gives an empty text, not "none".
  for (size_t i = 0; i + 1 < way.size(); ++i)
    if (i == 0 || way[i].move != way[i - 1].move) moves += (i ? " " : "") + std::string(names[size_t(way[i].move)]);
  return way.empty() ? "none" : moves;
}

}

TEST(NavGraph, FindsTheShortestWayOrNone) {
  struct Case {
    const char* what;
    const char *solid, *platforms;
    Vector2 from, to;
    const char* moves;
    std::vector<Bounds> ladders = {}, hazards = {};
  };
  // Several cases come in pairs around a limit: a gap of 3 is leapt and one of 6 is not, a ledge
  // of 2.5 is reached and one of 5 is not, a platform is jumped onto at 2.5 and not at 3.5.
  const Case cases[] = {
      {"over a hill", "0,0 5,0 8,3 11,0 20,0", "", {1, 0}, {19, 0}, "Walk"},
      {"over a seam", "0,0 5.2,0|5.23,0 20,0", "", {1, 0}, {19, 0}, "Walk"},
      {"to the ground below who flies", "0,0 20,0", "", {1, 0}, {19, 6}, "Walk"},
      {"across a gap", "0,0 8,0|11,0 20,0", "", {1, 0}, {19, 0}, "Walk Leap Walk"},
      {"not across a gulf", "0,0 8,0|14,0 20,0", "", {1, 0}, {19, 0}, "none"},
      {"not under a low roof", "0,0 8,0|11,0 20,0|0,2.5 20,2.5", "", {1, 0}, {19, 0}, "none"},
      {"onto a ledge", "0,0 10,0 10,2.5 20,2.5", "", {1, 0}, {19, 2.5}, "Walk Leap Walk"},
      {"not up a cliff", "0,0 10,0 10,5 20,5", "", {1, 0}, {19, 5}, "none"},
      {"nor up a steep slope", "0,0 10,0 12,6 20,6", "", {1, 0}, {19, 6}, "none"},
      {"but down it", "0,0 10,0 10,5 20,5", "", {19, 5}, {1, 0}, "Walk Fall Walk"},
      {"up it by a ladder", "0,0 10,0 10,5 20,5", "", {1, 0}, {19, 5}, "Walk Climb Walk", {{{9.6, 0}, {9.7, 5}}}},
      {"on from its middle", "0,0 10,0 10,5 20,5", "", {9.5, 2.4}, {19, 5}, "Climb Walk", {{{9.6, 0}, {9.7, 5}}}},
      {"not through a wall", "0,0 20,0|10,0 10,9", "", {1, 0}, {19, 0}, "none"},
      {"to who leans on it", "0,0 20,0|10,0 10,9", "", {1, 0}, {9.7, 0}, "Walk"},
      {"not through a crawl", "0,0 20,0|9,9 9,1 11,1 11,9", "", {1, 0}, {19, 0}, "none"},
      {"up two platforms", "0,0 20,0", "0,2.5 20,2.5|0,5 20,5", {5, 0}, {5, 5}, "JumpUp"},
      {"not up to a high one", "0,0 20,0", "0,3.5 20,3.5", {5, 0}, {5, 3.5}, "none"},
      {"down through one at once", "0,0 20,0", "0,4 20,4", {5, 4}, {15, 0}, "Drop Walk"},
      {"never into nothing", "12,0 20,0", "0,1 12,1", {2, 1}, {19, 0}, "Walk Fall Walk"},
      {"over thorns", "0,0 20,0", "", {1, 0}, {19, 0}, "Walk Leap Walk", {}, {{{9, -1}, {11, 0.5}}}},
      {"not through a lake", "0,0 20,0", "", {1, 0}, {19, 0}, "none", {}, {{{5, -1}, {15, 0.5}}}},
      {"nowhere without ground", "", "", {1, 0}, {19, 0}, "none"},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    NavGround ground;
    ground.ladders = one.ladders;
    ground.hazards = one.hazards;
    Add(ground, one.solid, false);
    Add(ground, one.platforms, true);
    std::vector<NavPoint> way;
    NavGraph(ground).FindPath(one.from, one.to, way);
    EXPECT_EQ(Moves(way), one.moves);
    if (!way.empty()) {
      // Only x is compared, since a target in the air, such as (19, 6), is reached on the ground
      // below it.
      EXPECT_NEAR(way.back().at.x, one.to.x, 0.5);
    }
  }
}

TEST(NavGraph, FollowsTheCollidersOfTheScene) {
  TestEngine engine;
  Object* land = Object::Create("land");
  // The land is centred on the origin, so its top is at y = 3; the gate stands on it at x = 0,
  // between start and goal.
  land->Add<BoxCollider>()->SetSize({20, 6});
  Object* gate = Object::Create("gate");
  gate->Add<EdgeCollider>()->SetPoints({{0, 3}, {0, 12}});
  auto* navigation = Object::Create("navigation")->Add<Navigation>();
  navigation->m_Solid = Layers::Mask({"Default"});
  navigation->Survey();
  for (const auto& node : navigation->Graph().Nodes()) EXPECT_EQ(node.at.y, 3) << "nobody walks inside the land";

  std::vector<NavPoint> way;
  navigation->FindPath({-8, 3}, {8, 3}, way);
  EXPECT_EQ(Moves(way), "none");
  gate->SetActive(false);
  // No Survey is called here: 1.1 seconds of running must be enough to notice that the gate is
  // gone.
  engine.Run(1.1f);
  navigation->FindPath({-8, 3}, {8, 3}, way);
  EXPECT_EQ(Moves(way), "Walk");

  for (const Vector3 place : {Vector3(4, 6, 0), Vector3(4, 1e6f, 0), Vector3(1e6f, 6, 0)}) {
    Object* ladder = Object::Create("ladder");
    ladder->SetPosition(place);
    ladder->Add<BoxCollider>()->SetSize({1, 6});
    ladder->Add<NavLadder>();
  }
  navigation->Survey();
  // A size of 1 by 6 around (4, 6) gives 3.5 to 4.5 across and 3 to 9 up.
  EXPECT_EQ(navigation->Graph().Ground().ladders, std::vector({Bounds{{3.5f, 3}, {4.5f, 9}}}))
      << "no way leads to those outside the world";
}
