/*
 * Starts the game from its Launch scene and checks the order in which it comes to life: no
 * managers at first, then all 32 with no state yet, and a frame later the first state. The second
 * test runs on to the title.
 */
#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "game/core/flow/GameMain.h"
#include "game/core/flow/GameMgrDriver.h"
#include "tests/support/TestGame.h"

TEST(StartUp, ManagersComeAFrameAfterTheStartAndTheFirstStateAFrameAfterThem) {
  TestEngine engine;
  Scenes::Load("Launch");
  engine.Frames(1);
  EXPECT_EQ(Object::Find("StartUp")->GetAll<GameMain>().size(), 1u);
  EXPECT_TRUE(GameMgrDriver::Instance().Mgrs().empty());
  // Gives up after three frames, so that a start without managers fails at the count below and
  // doesn't hang.
  for (int frame = 0; frame < 3 && GameMgrDriver::Instance().Mgrs().empty(); ++frame) engine.Frames(1);
  EXPECT_EQ(GameMgrDriver::Instance().Mgrs().size(), 32u);
  EXPECT_EQ(GameStateMgr::Instance().CurState(), nullptr);
  engine.Frames(1);
  ASSERT_NE(GameStateMgr::Instance().CurState(), nullptr);
  EXPECT_EQ(GameStateMgr::Instance().CurState()->Name(), "EGameState_CG");
}

TEST(StartUp, GoesOnToTheTitle) {
  TestGame game;
  EXPECT_TRUE(game.RunTo(EGameState_LogIn));
  EXPECT_NE(Object::Find("CG"), nullptr);
  EXPECT_NE(Object::Find("Canvas"), nullptr);
}
