/*
 * Plays the first level through the same input that a player uses, and judges by her position,
 * state and animation. The fixture starts the game in that level, waits until it runs and leaves
 * out the story, so each test begins with her free to move. Input changes nothing until frames
 * run, so each press is followed by Run or Frames.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/input/CheckKeyboardInput.h"
#include "tests/support/TestGame.h"

// The game as it is played: keys and pads in, and what she does in the first level.

namespace {

class Play : public testing::Test {
 protected:
  Play() {
    m_Game.Restart(EGameState_CG, {"--level=1"});
    EXPECT_TRUE(m_Game.RunTo(EGameState_Run, 20));
    m_Game.Run(3);
    m_Game.LeaveOutTheStory();
  }

  // The frame after the release lets the game see the key up before a test presses anything else.
  void Hold(Key key, float seconds) {
    Input::Press(key);
    m_Game.Run(seconds);
    Input::Release(key);
    m_Game.Frames(1);
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }

  TestGame m_Game;
};

}

TEST_F(Play, KeysSteerHer) {
  const float start = She().Postion().x;
  Hold(Key::D, 0.5f);
  EXPECT_GT(She().Postion().x, start + 1);
  m_Game.Run(1);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  const float ground = She().Postion().y;
  Hold(Key::Space, 0.1f);
  m_Game.Run(0.2f);
  EXPECT_GT(She().Postion().y, ground + 1);
  m_Game.Run(2);
  Hold(Key::J, 0.05f);
  EXPECT_EQ(She().Animation()->CurAniName(), "W1_atkA");
}

TEST_F(Play, SheDropsThroughAPlank) {
  // She is set a little above the plank and falls onto it, to about 5.25; below 3.5 she has passed
  // through it.
  She().SetPostion({13, 5.5f, 0});
  m_Game.Run(1);
  ASSERT_NEAR(She().Postion().y, 5.25, 0.1);
  // S must be down before Space is pressed and stay down until after it, since the two together
  // make her drop.
  Input::Press(Key::S);
  m_Game.Run(0.5f);
  Hold(Key::Space, 0.1f);
  Input::Release(Key::S);
  m_Game.Run(1);
  EXPECT_LT(She().Postion().y, 3.5);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
}

TEST_F(Play, APressIsSeenInTheNextPicture) {
  Input::Press(Key::J);
  // A single frame and no Hold: a press that takes effect one frame late fails here.
  m_Game.Frames(1);
  EXPECT_EQ(She().Animation()->CurAniName(), "W1_atkA");
}

TEST_F(Play, TenMinutesOfWildPressesLeaveHerWell) {
  constexpr Key keys[] = {Key::W, Key::A, Key::S, Key::D,      Key::J,         Key::K,
                          Key::L, Key::I, Key::U, Key::H,      Key::G,         Key::Space,
                          Key::N, Key::O, Key::C, Key::Return, Key::LeftShift, Key::UpArrow};
  constexpr PadControl controls[] = {PadControl::Action1,       PadControl::Action2,       PadControl::Action3,
                                     PadControl::Action4,       PadControl::LeftBumper,    PadControl::RightBumper,
                                     PadControl::LeftStickLeft, PadControl::LeftStickRight};
  Pads::Connect({"pad"});
  // A fixed seed gives the same presses on each run, so the frame number told by a failure can be
  // reached again.
  Random::Seed(7);
  // 36000 frames at 60 a second are ten minutes.
  for (int frame = 0; frame < 36000; ++frame) {
    // The upper bound of Int is excluded, so the size of the array can be given as it is.
    const Key key = keys[Random::Int(0, int(std::size(keys)))];
    // Half of the draws press and half release, so several keys are often down together, and a key
    // may be pressed again while held.
    Random::Int(0, 2) == 0 ? Input::Press(key) : Input::Release(key);
    if (Random::Int(0, 10) == 0)
      Pads::Set(controls[Random::Int(0, int(std::size(controls)))], Random::Int(0, 2) == 0 ? 1.0f : 0.0f);
    m_Game.Frames(1);
    ASSERT_THAT(m_Game.m_Errors, testing::IsEmpty()) << frame;
    m_Game.m_Log.clear();
  }
  // Whatever is still held would go on steering her and spoil the check that she comes to rest.
  for (const Key key : keys) Input::Release(key);
  for (const PadControl control : controls) Pads::Set(control, 0);
  m_Game.Run(5);
  for (int pages = 0; pages < 5 && She().IsLock(); ++pages) {  // that were opened last
    Hold(Key::Escape, 0.05f);
    m_Game.Run(1);
  }
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  float walked = 0;
  for (const Key way : {Key::A, Key::D}) {  // there may be a step right before her
    const float before = She().Postion().x;
    Hold(way, 0.3f);
    // The longer of the two ways counts, so one blocked side doesn't fail the test, but a heroine
    // who no longer answers does.
    walked = std::max(walked, std::abs(She().Postion().x - before));
  }
  EXPECT_GT(walked, 0.5f);
}
