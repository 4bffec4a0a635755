/*
 * Checks that a tween's steps run in turn: after 1 s, half a second of waiting and half of the
 * move to 4 leave the box at 2.
 */
#include <gmock/gmock.h>

#include "engine/tween/Tween.h"
#include "tests/support/TestEngine.h"

TEST(Tween, StepsFollowOneAnother) {
  TestEngine engine;
  Object* box = Object::Create("box");
  Tween tween = Tween().Wait(0.5f).Move(box, {4, 0, 0}, 1, Ease::Linear);
  engine.Run(1);
  EXPECT_NEAR(box->Position().x, 2, 1e-3);
  engine.Run(0.5f);
  EXPECT_EQ(box->Position().x, 4);
  EXPECT_FALSE(tween.Playing());
}
