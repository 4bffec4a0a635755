/*
 * Places a child widget in a parent of 400x200, once from short texts and once through setters,
 * and reads the result back from the child. Anchors, offsets and sizes are thus judged by their
 * effect. Places count from the parent's middle with y upwards, so its top left corner is
 * -200,100.
 */
#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "tests/support/TestEngine.h"

namespace {

struct Case {
  const char* text;
  Bounds place;  // in the parent, from its pivot in the middle
};

// LocalBounds count from the object's own pivot; adding its position moves them into the parent's
// space.
Bounds InParent(const Object& object) {
  const Vector2 place(object.LocalPosition());
  const Bounds own = object.LocalBounds();
  return {place + own.min, place + own.max};
}

}

TEST(UiRect, TextsSayWhereAWidgetIs) {
  const TestEngine engine;
  Object* parent = Object::Create("parent");
  parent->SetRect({.size = {400, 200}});
  Object* child = Object::Create("child", parent);

  // In the first text 40,-30 from the corner -200,100 puts the pivot at -160,70, and 60x24 hangs
  // down from there to y 46. Along a stretched axis the size is added to the parent's: "wide" with
  // -80 gives 400 - 80 = 320.
  const Case cases[] = {
      {"0,1 0,1 0,1 40,-30 60x24", {{-160, 46}, {-100, 70}}},
      {"left top 40,-30 60x24", {{-160, 46}, {-100, 70}}},
      {"top left 40,-30 60x24", {{-160, 46}, {-100, 70}}},
      {"60x24", {{-30, -12}, {30, 12}}},
      {"10,0  60x24", {{-20, -12}, {40, 12}}},
      {"right", {{100, -50}, {200, 50}}},
      {"fill", {{-200, -100}, {200, 100}}},
      {"bottom wide 0,20 -80x60", {{-160, -80}, {160, -20}}},
      {"tall right -10,0 30x-20", {{160, -90}, {190, 90}}},
      {"0,0 0.5,1 0,0 0,0 0x0", {{-200, -100}, {0, 100}}},
  };
  for (const auto& [text, place] : cases) {
    RectPlace rect;
    ASSERT_TRUE(FromText(text, rect)) << text;
    child->SetRect(rect);
    EXPECT_EQ(InParent(*child), place) << text;
  }
  for (const char* text : {"0,1 0,1 0,1 40,-30", "left middle", "40,-30 400 24", "400x24 40,-30"}) {
    RectPlace rect;
    EXPECT_FALSE(FromText(text, rect)) << text;
  }
}

TEST(UiRect, EachFormOfThePlaceFollowsTheOthers) {
  const TestEngine engine;
  Object* parent = Object::Create("parent");
  parent->SetRect({.size = {400, 200}});
  Object* child = Object::Create("child", parent);
  RectPlace rect;
  ASSERT_TRUE(FromText("left bottom 10,10 50x20", rect));
  child->SetRect(rect);

  // The anchor is the parent's corner -200,-100, so its middle lies 200,100 away.
  child->SetLocalPosition({0, 0, 0});
  EXPECT_EQ(child->AnchoredPosition(), Vector2(200, 100));
  child->SetAnchoredPosition({0, 5});
  EXPECT_EQ(child->LocalPosition(), Vector3(-200, -95, 0));

  ASSERT_TRUE(FromText("fill", rect));
  rect.SetOffsets({10, 20}, {-30, -40});
  child->SetRect(rect);
  EXPECT_EQ(child->Size(), Vector2(360, 140));
  EXPECT_EQ(child->Rect()->OffsetMin(), Vector2(10, 20));
  EXPECT_EQ(child->Rect()->OffsetMax(), Vector2(-30, -40));
  // A stretched child keeps its difference from the parent: 100x100 in 400x200 is -300,-100, hence
  // 200x200 in 500x300.
  child->SetSize({100, 100});
  EXPECT_EQ(child->Size(), Vector2(100, 100));
  parent->SetSize({500, 300});
  EXPECT_EQ(child->Size(), Vector2(200, 200));

  Object* plain = Object::Create("plain", parent);
  plain->SetLocalPosition({7, 8, 9});
  plain->SetSize({20, 10});
  EXPECT_EQ(plain->LocalPosition(), Vector3(7, 8, 9));
  EXPECT_EQ(plain->LocalBounds(), (Bounds{{-10, -5}, {10, 5}}));
}
