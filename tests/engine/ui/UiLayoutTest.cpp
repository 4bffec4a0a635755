/*
 * Tests how places and sizes are worked out: the canvas against the window, children in a grid,
 * content in a scroll view and objects that take the size of their text. Each test loads a page,
 * changes a size, an order or a scroll position, and mostly lets a frame pass before it reads the
 * result, since layout catches up with changes during a frame. Expected numbers follow from the
 * sizes given in the markup.
 */
#include "engine/ui/Grid.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/window/Window.h"
#include "tests/support/Page.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {

class UiLayoutTest : public PageTest {};

}

TEST_F(UiLayoutTest, TheCanvasKeepsOneSideOfItsReference) {
  struct Case {
    Vector2 screen;
    float scale;
    Vector2 size;
  };
  // The smaller of width / 1920 and height / 1080 becomes the scale, so the whole reference fits
  // and the other side gains room. For 600x300 that is 300 / 1080, and the canvas is 600 / (300 /
  // 1080) = 2160 wide.
  const Case cases[] = {
      {{1920, 1080}, 1, {1920, 1080}},
      {{960, 540}, 0.5f, {1920, 1080}},
      {{600, 300}, 300 / 1080.0f, {2160, 1080}},
      {{400, 300}, 400 / 1920.0f, {1920, 1440}},
  };
  ASSERT_TRUE(Window::Open({.title = "test", .size = {320, 200}}));
  Load(R"(<object name="page" rect="right top 0,0 100x100"/>)");
  for (const auto& [screen, scale, size] : cases) {
    Window::SetSize(screen);
    engine.Frames(1);
    EXPECT_FLOAT_EQ(m_Canvas->Scale().x, scale);
    EXPECT_THAT(m_Canvas->Size().x, FloatNear(size.x, 0.1f));
    EXPECT_THAT(m_Canvas->Size().y, FloatNear(size.y, 0.1f));
    // A place in the world is a pixel.
    EXPECT_THAT(m_Page->ToWorld(Vector3(0)).x, FloatNear(screen.x, 0.01f));
    EXPECT_THAT(m_Page->ToWorld(Vector3(-100, -100, 0)).y, FloatNear(screen.y - 100 * scale, 0.01f));
  }
  Window::Close();
}

TEST_F(UiLayoutTest, AGridPlacesItsActiveChildren) {
  Load(R"(
<object name="page" rect="left top 0,0 350x100">
  <Grid cell="100,50" spacing="10,5" padding="1,2,3,4" fit="Height"/>
  <object name="a"/><object name="b" active="false"/><object name="c"/><object name="d"/><object name="e" rect="fill"/>
</object>)");
  // Measures from the page's lower left corner to the child's, whatever their anchors and pivots
  // are.
  const auto corner = [this](const char* name) {
    return Vector2(At(name).LocalPosition()) + At(name).LocalBounds().min - m_Page->LocalBounds().min;
  };
  // Three cells need 1 + 300 + 20 + 3 = 324 of the 350 units, a fourth wouldn't fit. The inactive
  // b takes no cell, so four children make two rows: 2 + 50 + 5 + 50 + 4 = 111.
  EXPECT_EQ(m_Page->Size(), Vector2(350, 111));
  EXPECT_EQ(corner("a"), Vector2(1, 57));
  EXPECT_EQ(corner("c"), Vector2(111, 57));
  EXPECT_EQ(corner("d"), Vector2(221, 57));
  // As the fourth active child, e begins the lower row, and the cell's size replaces its own
  // "fill".
  EXPECT_EQ(corner("e"), Vector2(1, 2));
  EXPECT_EQ(At("e").Size(), Vector2(100, 50));

  At("b").SetActive(true);
  // The order of the children decides the cells: e, a and b now make the upper row.
  At("e").SetIndex(0);
  engine.Frames(1);
  EXPECT_EQ(corner("e"), Vector2(1, 57));
  EXPECT_EQ(corner("b"), Vector2(221, 57));
  At("b").Destroy();
  At("a").Destroy();
  engine.Frames(1);
  // Three children are left and need one row, 2 + 50 + 4.
  EXPECT_EQ(m_Page->Size(), Vector2(350, 56));
}

TEST_F(UiLayoutTest, ScrollingStaysWithinTheContent) {
  Load(R"(
<object name="page" rect="left bottom 0,0 300x100"><Image/><Mask/>
  <ScrollView content="list" bar="bar"/>
  <object name="list" rect="top 0,0 200x400"/>
  <object name="bar" rect="tall right 0,0 20x0"><Image/><Scrollbar handle="handle"/>
    <object name="handle" rect="fill"><Image/></object></object>
</object>)");
  auto& bar = Get<Scrollbar>("bar");
  Object& list = At("list");
  const auto above = [&] { return list.AnchoredPosition().y; };
  EXPECT_EQ(above(), 0);
  // The view shows 100 of 400 units. The bar's value is 1 at the top and 0 at the bottom, with 300
  // units of travel between them.
  EXPECT_EQ(bar.Size(), 0.25f);
  EXPECT_EQ(bar.Value(), 1);

  bar.SetValue(0.5f);
  engine.Frames(1);
  EXPECT_EQ(above(), 150);
  // Values below 0 stop at the end of the travel.
  bar.SetValue(-3);
  engine.Frames(1);
  EXPECT_EQ(above(), 300);
  EXPECT_EQ(At("bar/handle").Rect()->anchorMax, Vector2(1, 0.25f));

  // The list may also be moved directly. The next frame brings it back within its limits and tells
  // the bar: 75 of 300 units down is 0.75.
  list.SetAnchoredPosition({0, -1000});
  engine.Frames(1);
  EXPECT_EQ(above(), 0);
  EXPECT_EQ(bar.Value(), 1);
  list.SetAnchoredPosition({0, 75});
  engine.Frames(1);
  EXPECT_EQ(bar.Value(), 0.75f);

  // A list that grows or shrinks keeps what is seen.
  list.SetSize({200, 700});
  engine.Frames(1);
  EXPECT_EQ(above(), 75);
  // Only 20 units of travel remain, so the 75 has to shrink. Content smaller than the view has
  // none and stays at the top.
  list.SetSize({200, 120});
  engine.Frames(1);
  EXPECT_EQ(above(), 20);
  list.SetSize({200, 50});
  engine.Frames(1);
  EXPECT_EQ(above(), 0);
  EXPECT_EQ(bar.Size(), 1);

  // By the finger, which lets it run on, by the bar's handle and by the wheel.
  list.SetSize({200, 1100});
  engine.Frames(1);
  Point(Kind::Down, {50, 20});
  // The content follows the finger one to one, from 20 to 90.
  for (int y = 30; y <= 90; y += 10) Point(Kind::Move, {50, float(y)});
  EXPECT_EQ(above(), 70);
  Point(Kind::Up, {50, 90});
  // After the release it must glide on, but come to rest before the end at 1000.
  engine.Run(3);
  EXPECT_GT(above(), 100);
  EXPECT_LT(above(), 700);
  // Pulled far past the bar's lower end, the list stops at 1100 - 100. One notch of the wheel then
  // takes it back by 100.
  Drag({290, 99}, {290, -500});
  engine.Frames(1);
  EXPECT_EQ(above(), 1000);
  Input::Point({.kind = Kind::Wheel, .pointer = 0, .position = {50, 50}, .wheel = {0, 1}});
  engine.Frames(1);
  EXPECT_EQ(above(), 900);
}

TEST_F(UiLayoutTest, ATextGivesItsSizeToWhatFollowsIt) {
  Load(R"(
<object name="page" rect="left bottom 0,0 300x100"><ScrollView content="text"/>
  <object name="text" rect="wide 0,0 0x0"><Text size="20" fit="Height"/></object>
  <object name="both" rect="0x0"><Text size="20" fit="Both" text="One line"/></object>
  <object name="sleeping" active="false" rect="100x10"><Text size="20"/></object>
</object>)");
  auto& text = Get<Text>("text");
  text.SetText("One line");
  engine.Frames(1);
  const float line = At("text").Size().y;
  EXPECT_THAT(line, FloatNear(20 * 1.18f, 0.1f));
  EXPECT_EQ(At("both").Size(), Vector2(text.PreferredSize().x, line));
  // Twenty letters of 20 units wrap after fifteen in a width of 300, which makes two lines.
  text.SetText("一二三四五六七八九十一二三四五六七八九十");
  engine.Frames(1);
  EXPECT_EQ(At("text").Size(), Vector2(300, 2 * line));
  // The position is the middle of the text, one line below the view's upper edge at 100.
  EXPECT_EQ(At("text").LocalPosition().y, 100 - line);

  auto& sleeping = Get<Text>("sleeping");
  sleeping.SetText("一二三四五六七八");
  // The preferred width is that of the unwrapped text, 8 * 20, while the height counts the two
  // lines that a width of 100 allows. It is known without a frame and while the object is
  // inactive.
  EXPECT_EQ(sleeping.PreferredSize(), Vector2(160, 2 * line));
}
