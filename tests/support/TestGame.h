#pragma once
#include <initializer_list>

#include "game/flow/GameStateMgr.h"
#include "tests/support/TestEngine.h"

/// A whole game on a test engine. When it begins, the launch scene is loaded and all managers are there; the first
/// state begins with the next frame.
class TestGame : public TestEngine {
 public:
  explicit TestGame(EGameState first = EGameState_CG) { Restart(first); }

  /// Ends the game and begins another one over the same folder, with these words on the command line.
  void Restart(EGameState first, std::initializer_list<std::string_view> options = {});

  /// Runs frames until the game is in this state; false when it doesn't come to that within so many seconds.
  bool RunTo(EGameState state, float seconds = 10);
  /// Takes the scenes, quests and guides out of the place that she stands in, so that nothing stops her.
  void LeaveOutTheStory();
};
