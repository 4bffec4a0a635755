#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/Bot.h"

using WholeGame = PlayerTest;

/// By presses alone, on Easy. Who dies goes on from the last lantern, as a player would.
TEST_F(WholeGame, IsPlayedFromNewGameToTheEndingAndBackToTheTitle) {
  constexpr int MostDeaths = 5;
  game.Restart(EGameState_CG);
  ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));
  game.Run(2);
  for (const char* widget :
       {"Container/part1/NewGame/Button", "ChooseLevel/Grid/Easy/Button", "ChooseLevel/joinGameButton"}) {
    Tap(std::string("BeginPage/") + widget);
    game.Run(0.5f);
  }
  ASSERT_TRUE(game.RunTo(EGameState_Run, 60));
  ASSERT_EQ(MyPlayer::Instance()->getGameLevel(), GameLevel::Easy);
  Random::Seed(uint64_t(Seeds(1)));

  Bot bot(game);
  bot.Arrive();
  const LevelMgr& level = LevelMgr::Instance();
  std::string road;
  int deaths = 0;
  while (!SystermMgr::Instance().m_IsFinishGame) {
    road += LevelMgr::PartKey(level.m_Level, level.m_Part) + " ";
    ASSERT_LT(road.size(), 100u) << road;
    try {
      bot.PlayPlace();
    } catch (const Bot::Stuck& stuck) {
      ASSERT_EQ(MyPlayer::Instance()->CurActionState(), EActionState::dead) << road << stuck.what();
      ASSERT_LE(++deaths, MostDeaths) << road << stuck.what();
      game.Run(7);
      bot.Arrive();
    }
  }
  EXPECT_THAT(road, testing::EndsWith("3-4 1-5 "));
  ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));
  fmt::print("{:.1f} minutes of play, {} deaths: {}\n", Time::Now() / 60, deaths, road);

  // On another day Hard and Hell are still open, and Continue stands at the foot of the beacon.
  game.Restart(EGameState_CG);
  ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));
  game.Run(2);
  EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);
  Do(Action::OK);
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  Bot(game).Arrive();
  EXPECT_TRUE(LevelMgr::Instance().IsCurrent(3, 4));
  EXPECT_NEAR(Bot::She().x, 488, 1.5);
  EXPECT_TRUE(PlayGoesOn());
}
