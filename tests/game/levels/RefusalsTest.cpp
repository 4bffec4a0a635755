/*
 * Puts one enemy far away from her, declares the fight to be on, and then takes her to the tea
 * seller and to a lantern, which must both answer with a reason on the screen. The seller answers
 * with a speech bubble and the lantern with a tip, so both are checked to be absent beforehand.
 */
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "tests/support/TestGame.h"
#include "tests/support/bot/Bot.h"

/// She has run out of sight of those who keep the fight going, and may think that it is over.
TEST(LeftBehind, AnEnemyIsTheReasonThatLanternsAndTheTeaSellerGive) {
  TestGame game;
  game.Restart(EGameState_CG, {"--level=2,1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  Bot bot(game);
  bot.Arrive();
  bot.GoTo(17);
  game.Run(6);
  // At x 60 it is 43 away from where she stands.
  Monster* enemy =
      Monster::CreateMonsterTemp(1, BaseDataMananger::Instance().GetCharacterData("QJSwordman"), {60, 9.3f, 0}, false);
  game.Frames(2);
  EnemyMgr::Instance().appendObj(*enemy);
  EnemyMgr::Instance().SetInFight(true);
  const auto hears = [] {
    return std::ranges::any_of(UIManager::Instance().AttachPoint()->GetAllBelow<DialogPaoNew>(),
                               &DialogPaoNew::IsOnScreen);
  };
  ASSERT_FALSE(hears());
  ASSERT_FALSE(UIManager::Instance().IsShown(UIPage::ShowTipsPage));
  MyPlayer::Instance()->SetPostion({13.2f, 2.6f, 0});  // the tea seller
  game.Run(0.5f);
  EXPECT_TRUE(hears());
  bot.Wait(0.1f, {Key::H});
  game.Run(0.5f);
  // The press of the key beside the seller has begun nothing that holds her.
  EXPECT_FALSE(MyPlayer::Instance()->IsLock());
  MyPlayer::Instance()->SetPostion({4.5f, 2.6f, 0});  // a lantern
  game.Run(0.5f);
  EXPECT_TRUE(UIManager::Instance().IsShown(UIPage::ShowTipsPage));
  EXPECT_TRUE(game.m_Errors.empty());
}
