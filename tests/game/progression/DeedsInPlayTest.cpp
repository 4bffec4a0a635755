/*
 * Drives the heroine by key presses, some of them a bot's, and reads from the achievements how far
 * each deed was counted. Where a foe is needed, the fixture builds a scene with a single one, and
 * the test plays on until a count changes or time runs out. Her health is set directly, so that a
 * fight lasts or ends as the test needs it.
 */
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Bot.h"

// What the achievements ask for is done by presses, against monsters that fight as they do in the world.

namespace {

class DeedsInPlay : public PlayerTest {
 protected:
  static constexpr int Jumps = 460001, Rolls = 460002, Teas = 460005, Parry = 460006, Swaps = 460007, Hits = 460016,
                       Fall = 460017, LastSpark = 460029, Toss = 460030;

  // The foe is found again by its ID 1, so the scene must hold no other with that number. The kind
  // fills the only placeholder of the text; a literal brace added there would have to be doubled.
  Monster& BeginBefore(std::string_view kind) {
    BeginInPlay(
        fmt::format(R"(<object name="TriggerRoot"><TriggerRoot/><object name="Peace" template="Things/Peace"/></object>
        <object name="MonsterFactory"><MonsterFactory/>
          <object name="Foe" position="5,0.1"><MonsterObject ID="1" Type="{}"/></object></object>)",
                    kind));
    return *Ref<Monster>(Monster::Find(1));
  }
  static int CountOf(int id) { return AchievementMgr::Instance().getAchievementByID(id)->Requires().m_count; }
  static CharacterProperty& Health() { return *MyPlayer::Instance()->Property(); }

  Bot m_Bot{game};
};

}

TEST_F(DeedsInPlay, EachOfHerOwnMovesCountsOnce) {
  BeginInPlay();
  Health().setCurHP(1);
  // The moves follow each other in one game, so a count of 1 also shows that no earlier move was
  // taken for a later deed.
  for (const auto& [action, deed] : {std::pair(Action::Jump, Jumps),
                                     {Action::Roll, Rolls},
                                     {Action::PropUse, Teas},
                                     {Action::SpeacilAttack, Swaps}}) {
    Do(action);
    game.Run(2);
    EXPECT_EQ(CountOf(deed), 1) << deed;
  }
  // Swaps stands at 1 from the loop above. The same attack again keeps the weapon and the count,
  // and the bow raises it to 2.
  for (const auto& [action, changes] : {std::pair(Action::SpeacilAttack, 1), {Action::BowAttack, 2}}) {
    Do(action);
    game.Run(2);
    EXPECT_EQ(CountOf(Swaps), changes) << "only another weapon is a change";
  }
}

TEST_F(DeedsInPlay, TeaCountsOnceSheHasSwallowedIt) {
  BeginInPlay();
  Health().setCurHP(1);
  Do(Action::PropUse);
  // The roll follows without the two seconds a drink is given elsewhere, so it breaks the drink
  // off.
  Do(Action::Roll);
  game.Run(2);
  EXPECT_EQ(CountOf(Teas), 0);
}

TEST_F(DeedsInPlay, ABlowIsOneHitHoweverLongItBleeds) {
  Monster& foe = BeginBefore("QJSwordman");
  MyPlayer::Instance()->setGameLevel(GameLevel::Hard);
  m_Bot.Until("be hit", 20, [&] { return m_Bot.Frame(), CountOf(Hits) > 0; });
  // With the foe gone, health lost from here on can only come from the bleeding, which must not
  // add a hit.
  ActorObjectMgr::Instance().Destroy(foe.ActorParm().ID);
  const float left = Health().getCurHP();
  game.Run(9);
  EXPECT_LT(Health().getCurHP(), left);
  EXPECT_EQ(CountOf(Hits), 1);
}

TEST_F(DeedsInPlay, APerfectBlockCountsAndWithTheEmberRuneLeavesAWound) {
  constexpr int Ember = 50017;
  Monster& foe = BeginBefore("QJBigSwordman");
  XueYinMgr::Instance().EquipBaseXueYin(XueYinMgr::Instance().GetXueYin(Ember));
  m_Bot.m_Watch = [] { Health().addCurHPToMax(); };
  m_Bot.Until("block a blow", 60, [&] {
    // The foe may have changed sides since the last try, so the first key is chosen anew.
    m_Bot.Wait(0.04f, {foe.Postion().x > Bot::She().x ? Key::D : Key::A});
    m_Bot.Wait(0.35f);
    m_Bot.Wait(0.04f, {Key::S});
    m_Bot.Wait(0.04f, {Key::K});
    m_Bot.Wait(0.7f);
    return CountOf(Parry) > 0;
  });
  m_Bot.Wait(0.3f);
  EXPECT_TRUE(foe.Buff()->findBuffById(BuffID::RuneBleed));
}

TEST_F(DeedsInPlay, WhoStandsBeforeTheOxIsTossedAndFalls) {
  BeginBefore("QJBigSwordman");
  for (int frames = 0; frames < 3600 && CountOf(Toss) == 0; ++frames) {
    Health().addCurHPToMax();
    game.Frames(1);
  }
  EXPECT_EQ(CountOf(Toss), 1);
  EXPECT_GE(CountOf(Hits), 1);
  // Health is no longer refilled, so the next blow is enough to fell her.
  Health().setCurHP(1);
  for (int seconds = 0; seconds < 30 && CountOf(Fall) == 0; ++seconds) game.Run(1);
  EXPECT_EQ(CountOf(Fall), 1);
  game.Run(3);
  EXPECT_EQ(CountOf(LastSpark), 0) << "that fight was not won";
}

TEST_F(DeedsInPlay, AFightIsWonWithTheLastOfHerHealth) {
  BeginBefore("QJSwordman");
  // While the bot finds an enemy her health is full. Once none is left it drops to 4 percent, 4 of
  // 100, so the fight closes with her nearly spent.
  m_Bot.m_Watch = [] { Health().setCurHP(Health().getMaxHP() * (Bot::NearestEnemy() ? 1 : 0.04f)); };
  m_Bot.Until("be attacked", 20, [&] { return m_Bot.Frame(), EnemyMgr::Instance().isInFight(); });
  EXPECT_EQ(CountOf(LastSpark), 0);
  m_Bot.FightItOut();
  EXPECT_EQ(CountOf(LastSpark), 1);
}
