#pragma once
#include <gtest/gtest.h>

#include "engine/input/Keys.h"
#include "game/actors/heroine/MyPlayer.h"
#include "tests/support/TestGame.h"

/// The heroine with all weapons, under the player's keys, in a place with nobody else. Its floor lies at height 0 from
/// x −40 to 40; beyond that, up to x 70, come terraces, a slope, a pit and a plank.
class Yard : public testing::Test {
 protected:
  Yard();

  /// Lets her down there and waits until she stands, looking this way.
  void Put(Vector2 place, bool faceRight = true);
  /// Presses the key for one frame, and waits for the rest of them.
  void Tap(Key key, int frames = 1);
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static const std::string& Clip();

  /// Begins the game anew, with the files that the test has written since.
  void Begin();

  TestGame m_Game;
};
