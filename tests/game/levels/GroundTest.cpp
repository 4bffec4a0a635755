/*
 * Checks ground that is written as a text of corner points: first the slices it is cut into, by
 * their area, then its colliders, by rays, and last the picture itself, by pixels read back from a
 * small window. The first test needs no engine; the others write a template, load it by name and
 * instantiate it before they look.
 */
#include <epoxy/gl.h>
#include <gmock/gmock.h>

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/files/Template.h"
#include "engine/window/Window.h"
#include "game/actors/looks/FloorEffect.h"
#include "game/levels/scenery/Ground.h"
#include "tests/support/TestEngine.h"

namespace {

// Adds up the slices as trapezoids: the width between corners 0 and 1, times the mean of the left
// height (0 to 3) and the right one (1 to 2). Slices that overlapped or left a hole would change
// the sum.
float AreaOf(std::string_view text) {
  Outlines outlines;
  EXPECT_TRUE(FromText(text, outlines));
  float area = 0;
  for (const Slice& slice : SlicesOf(outlines))
    area += (slice[1].x - slice[0].x) * (slice[3].y - slice[0].y + slice[2].y - slice[1].y) / 2;
  return area;
}

}

TEST(Ground, ItIsDrawnJustInsideItsOutlines) {
  EXPECT_FLOAT_EQ(AreaOf("0,0 0,2 4,2 8,4 8,0"), 20);
  EXPECT_FLOAT_EQ(AreaOf("0,0 0,6 6,6 6,4 2,4 2,2 6,2 6,0"), 28) << "a cave";
  EXPECT_FLOAT_EQ(AreaOf("0,0 0,1 4,1 4,0; 1,3 2,5 3,3"), 6) << "one above the other";
  Outlines outlines;
  EXPECT_FALSE(FromText("0,0 1,1", outlines));
  EXPECT_FALSE(FromText("0,0 1,1 2,x", outlines));
}

TEST(Ground, WhatCanBeWalkedIsFloorAndTheRestIsWallWhicheverWayItIsWritten) {
  for (const std::string outline : {"4,2 8,4 10,4 10,8 14,8 14,-2 0,-2 0,2", "0,2 0,-2 14,-2 14,8 10,8 10,4 8,4 4,2"}) {
    TestEngine engine;
    engine.Write("Hill.xml",
                 R"(<object name="Hill" template="Scenery/Ground/Earth" position="100,0"><Ground outline=")" + outline +
                     R"("/></object>)");
    const Object* hill = Assets::Load<Template>("Hill")->Instantiate();
    const auto layerOf = [](const RayHit& hit) { return hit ? hit.collider->Self().m_Layer : -1; };

    // The hill stands at x 100, so the second ray comes down at 6 of the outline, halfway up the
    // slope from 4,2 to 8,4, where the height is 3.
    const RayHit flat = Physics::Ray({102, 20}, {0, -1}, 30), slope = Physics::Ray({106, 20}, {0, -1}, 30);
    ASSERT_EQ(layerOf(slope), Layers::Number("Floor"));
    EXPECT_NEAR(slope.point.y, 3, 0.01);
    EXPECT_EQ(flat.collider, slope.collider) << "one floor has no seam";
    EXPECT_TRUE(slope.collider->Self().Get<FloorEffect>().GetRandomSound().starts_with("step_grass"));
    EXPECT_EQ(layerOf(Physics::Ray({105, 6}, {1, 0}, 30)), Layers::Number("Default"));
    EXPECT_EQ(layerOf(Physics::Ray({105, -9}, {0, 1}, 30)), Layers::Number("Default")) << "a ceiling";

    const Bounds drawn = hill->Get<Ground>().WorldBounds();
    EXPECT_NEAR(drawn.min.x, 100, 0.1);
    EXPECT_NEAR(drawn.max.x, 114, 0.1);
  }
}

TEST(Ground, NoStepShowsDownThroughTheEarth) {
  TestEngine engine;
  ASSERT_TRUE(Window::Open({.title = "test", .size = {20, 10}}));  // a unit in each pixel
  auto* camera = Object::Create("camera")->Add<Camera>();
  camera->Self().SetPosition({10, 5, -60});
  camera->m_Size = 5;
  camera->m_Main = true;
  engine.Write("Step.xml", R"(<object name="Step">
    <Ground outline="0,0 0,6 10,6 10,9 20,9 20,0" fill="#000000" shade="#FFFFFF" side="#000000"/></object>)");
  Assets::Load<Template>("Step")->Instantiate();
  engine.Frames(1);

  const auto light = [](int x, int y) {
    std::array<uint8_t, 4> color;
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, color.data());
    return int(color[0]);
  };
  // These are the columns on either side of the step at x 10, from the bottom row up to the lower
  // floor. The earth is 6 deep on the left and 9 on the right, yet the shade may not jump between
  // them.
  for (int y = 0; y < 6; ++y) EXPECT_NEAR(light(9, y), light(10, y), 30) << y;
  EXPECT_GT(light(1, 5), 100) << "just below the lower floor";
  EXPECT_GT(light(18, 8), 100) << "just below the upper one";
  EXPECT_LT(light(1, 1), 10);
  Window::Close();
}
