#pragma once
#include "game/core/flow/GameStateMgr.h"
#include "tests/support/TestEngine.h"

/// A whole game on a test engine: the launch scene is loaded, and all managers are there when it begins.
class TestGame : public TestEngine {
 public:
  /// The first state that the game goes into; none of the game's own begins before a frame has passed.
  explicit TestGame(EGameState first = EGameState_CG);

  /// Runs frames until the game is in this state; false when it doesn't come to that within so many seconds.
  bool RunTo(EGameState state, float seconds = 10);
};
