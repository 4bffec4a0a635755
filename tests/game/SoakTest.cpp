#include <random>

#include "engine/base/Random.h"
#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "engine/scene/Time.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"

// Random play, begun in every place in turn. Each round is a minute of game time in each of the thirteen places, so
// SEEDS=111 ./test --gtest_filter='*Soak*' is a day and a night.

namespace {

class Soak : public PlayerTest, public testing::WithParamInterface<const char*> {
 protected:
  void DoAnything() {
    using enum Key;
    static constexpr Key Keys[] = {A, D, D, D, W, S, J, J, K, L, Space, Space, I, H, U, N, C, Q, E, Return, Escape};
    static constexpr PadControl Buttons[] = {PadControl::Action1,    PadControl::Action2,     PadControl::Action3,
                                             PadControl::Action4,    PadControl::LeftTrigger, PadControl::RightBumper,
                                             PadControl::LeftBumper, PadControl::DPadDown,    PadControl::Start};
    const float seconds = Below(4) == 0 ? float(Below(90)) / 60 : 0.05f;
    const size_t what = Below(400);
    if (what < 290) {
      Press({Keys[Below(std::size(Keys))], Keys[Below(4)]}, seconds);
    } else if (what < 340) {
      Press({Buttons[Below(std::size(Buttons))]}, seconds);
    } else if (what < 398) {
      const Vector2 place = Window::Size() * Vector2(Below(100), Below(100)) / 100.0f;
      Point(PointerEvent::Kind::Down, place);
      game.Run(seconds);
      Point(PointerEvent::Kind::Up, place);
    } else if (GameStateMgr::Instance().IsIn(EGameState_Run) && !MyPlayer::Instance()->IsLock()) {
      what == 398 ? MyPlayer::Instance()->Property()->setCurHP(0) : void(ScriptMgr::Instance().RunScript("autoSave()"));
    }
  }
  size_t Below(size_t count) { return m_Dice() % count; }

  std::mt19937 m_Dice;
};

TEST_P(Soak, RandomPlayLogsNoError) {
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    game.Restart(EGameState_CG, {std::string("--level=") + GetParam()});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    Pads::Connect({"pad"});
    m_Dice.seed(unsigned(std::hash<std::string>()(GetParam()) + size_t(seed)));
    Random::Seed(uint64_t(seed));
    for (const double end = Time::RealNow() + 60; Time::RealNow() < end && !Engine::Quitting();) DoAnything();
    ASSERT_THAT(game.m_Errors, testing::IsEmpty()) << "seed " << seed;
    game.m_Log.clear();
  }
}

INSTANTIATE_TEST_SUITE_P(Ford, Soak, testing::Values("1,1", "1,2", "1,3", "1,4", "1,5"));
INSTANTIATE_TEST_SUITE_P(Pass, Soak, testing::Values("2,1", "2,2", "2,3", "2,4"));
INSTANTIATE_TEST_SUITE_P(House, Soak, testing::Values("3,1", "3,2", "3,3", "3,4"));

}
