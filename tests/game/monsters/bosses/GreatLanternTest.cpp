/*
 * Describes the fight with the boss of id 72 for the tests that all bosses share, and adds what is
 * peculiar to it: its flights between three places, its mark, its helpers and the ending. Beacon
 * starts each test with the fight already called and the seed set. The tests then wait for
 * animation clips by name with Endure, mostly while Put holds her to one spot in each frame,
 * because her place decides where the boss and its Moth appear.
 */
#include "engine/base/Random.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/bot/BossFight.h"

namespace {

constexpr int Moth = 104, Wick = 105;
// Half way between the two ends of the arena below: 484.67 and 512.67 add up to 997.34.
constexpr float Middle = 498.67f;

// The id has to agree with the one that EveryBossTest.cpp expects a closing scene for. The skills
// go by rising stage, from 1 to 4, because a single fight runs through them in this order.
const BossCase TheGreatLantern{.level = 3,
                               .part = 4,
                               .id = 72,
                               .approach = {490.5f, -0.84f},
                               .left = 484.67f,
                               .right = 512.67f,
                               .stages = 4,
                               .skills = {{"W1_sweep", 1, 2, 0.8f},
                                          {"W1_haul", 1, 6, 0.88f},
                                          {"W1_flare", 1, 2, 0.95f},
                                          {"W1_embers", 1, 9, 1.6f},
                                          {"W1_fade", 1, 6, 0.4f},
                                          {"W1_callMoth", 2, 6, 1.15f},
                                          {"W1_callWick", 3, 6, 0.85f},
                                          {"W1_rain", 4, 6, 1.2f},
                                          {"W1_mark", 4, 6, 1.3f}}};

class Beacon : public BossFight {
 protected:
  void SetUp() override {
    Enter(TheGreatLantern);
    Random::Seed(1);
    Call();
  }
  float Life() const { return Boss().Property()->getCurHPPercent(); }

  /// Where it lights up next, while she keeps to this place.
  float NextPlace(float hers) {
    for (const char* clip : {"W1_fade", "W1_appear"})
      EXPECT_TRUE(Endure(30, [&] { return Put(hers), Clip() == clip; }));
    return Boss().Postion().x;
  }
};

}

TEST_AS_EVERY_BOSS(GreatLantern, TheGreatLantern);

TEST_F(Beacon, FromTheMiddleItGoesToTheEndFarFromHerAndBack) {
  // She stands left of the middle, so it goes beyond 503.67 on the right. The next flight brings
  // it back to the middle, and with her at 510 the one after that ends below 493.67.
  EXPECT_GT(NextPlace(488), Middle + 5);
  EXPECT_EQ(NextPlace(488), Middle);
  EXPECT_LT(NextPlace(510), Middle - 5);
}

TEST_F(Beacon, OnceItsLightHasFlownOffNothingHitsWhereItStood) {
  // She is put one step to its left, a box of damage is run as a script in her name, and 0.1
  // seconds later its life tells whether that has hit.
  const auto blowHurts = [this] {
    const float before = Life();
    Put(Boss().Postion().x - 1);
    ScriptMgr::Instance().RunScript("atkBulletBox(this,0,2,-2,2,1001001)", &She());
    m_Bot.Wait(0.1f);
    return Life() < before;
  };
  ASSERT_TRUE(Endure(30, [&] { return Clip() == "W1_fade"; }));
  EXPECT_TRUE(blowHurts());
  // With the wait inside the first blow, this is 0.6 seconds into the same clip: it still plays,
  // but there is nothing left to hit.
  m_Bot.Wait(0.5f);
  EXPECT_EQ(Clip(), "W1_fade");
  EXPECT_FALSE(blowHurts());
  ASSERT_TRUE(Endure(2, [&] { return Clip() == "W1_appear"; }));
  m_Bot.Wait(0.1f);
  EXPECT_TRUE(blowHurts());
}

TEST_F(Beacon, ItsSleeveHaulsHerIn) {
  ASSERT_TRUE(DrawOut({"W1_haul", 1, 6}));
  ASSERT_TRUE(Endure(2, [&] { return Clip() == "W1_flare"; }));
  EXPECT_LT(std::abs(Bot::She().x - Boss().Postion().x), 2.5);
}

TEST_F(Beacon, AMarkHurtsWhoStaysOnItAndNobodyElse) {
  for (const bool stays : {true, false}) {
    // The fight is still in its first stage, though the table has the mark in the fourth. DrawOut
    // is asked for it without any AdvanceTo.
    ASSERT_TRUE(DrawOut({"W1_mark", 1, 6}));
    ASSERT_TRUE(Endure(1, [] { return Object::Find("Effect_ZLN_S2"); }));
    m_Bot.Wait(0.4f);
    // Up to here she stands still in both rounds; only the last 0.7 seconds decide, in which she
    // either stays or walks off to the left.
    stays ? m_Bot.Wait(0.7f) : m_Bot.Wait(0.7f, {Key::A});
    EXPECT_EQ(She().Property()->getCurHPPercent() < 1, stays);
    // Waits for the clip to end, or the next round could find the mark of this one still in
    // progress.
    Endure(3, [&] { return Clip() != "W1_mark"; });
  }
}

TEST_F(Beacon, ItsLightGoesOutByQuartersAndIsBackForWhoFightsAgain) {
  // The names are joined in a fixed order, so one comparison tells which parts burn and which do
  // not.
  const auto burning = [] {
    std::string parts;
    for (const char* part : {"Strings", "Rays", "Glare", "Light"})
      if (Object::Find(fmt::format("Lamp/{}", part))) parts += part;
    return parts;
  };
  // One entry for each of the four stages: the second puts out two parts at once, the third and
  // fourth one each. After the last no further stage is asked for.
  for (const char* left : {"StringsRaysGlareLight", "GlareLight", "Light", ""}) {
    Endure(0.5f, [] { return false; });
    EXPECT_EQ(burning(), left);
    Shot(fmt::format("Beacon{}", left), {960, 540});
    if (*left) AdvanceTo(m_Stage + 1);
  }
  She().Property()->setCurHP(0);
  game.Run(10);
  m_Bot.Arrive();
  EXPECT_EQ(burning(), "StringsRaysGlareLight");
}

TEST_F(Beacon, TheMothComesIntoHerHalfAndTheWickFeedsItUntilItIsKilled) {
  AdvanceTo(3);
  // He has to be wounded first, or the healing by the Wick would not show.
  Boss().BeHit(100, false);
  const float wounded = Life();
  ASSERT_TRUE(Endure(20, [&] { return Put(510), Monster::Find(Moth) && Monster::Find(Wick); }));
  EXPECT_NEAR(Monster::Find(Moth)->Postion().x, 506.38, 0.1);
  ASSERT_TRUE(Endure(15, [&] { return Life() > wounded + 0.02f; }));
  Shot("Wick", {960, 540});
  Monster::Find(Wick)->BeHit(1000, false);
  const float healed = Life();
  EXPECT_TRUE(Endure(8, [&] { return Clip() == "W1_starve"; }));
  // Endure gives false when its time runs out, so for 8 seconds after the Wick's death his life
  // has not moved at all.
  EXPECT_FALSE(Endure(8, [&] { return Life() != healed; }));
}

TEST_F(Beacon, TheWickGivesNoBarBackThatHasBeenEmptied) {
  AdvanceTo(3);
  CharacterProperty& health = *Boss().Property();
  // Two full bars are what may be left in the third of four stages. From 5 below that the Wick
  // does heal him, but in ten seconds he never gets back to the border.
  const float border = health.getMaxBloodBoxHP() * 2;
  health.setCurHP(border - 5);
  ASSERT_TRUE(Endure(30, [&] { return health.getCurHP() > border - 5; }));
  EXPECT_FALSE(Endure(10, [&] { return health.getCurHP() >= border; }));
}

TEST_F(Beacon, OnTheLeftSheGetsTheMothToo) {
  AdvanceTo(2);
  ASSERT_TRUE(Endure(20, [&] { return Put(487), Monster::Find(Moth); }));
  EXPECT_NEAR(Monster::Find(Moth)->Postion().x, 491.01, 0.1);
}

TEST_F(Beacon, TheEndingLeadsToTheTitleAndContinueToTheFootOfTheBeacon) {
  EXPECT_FALSE(SystermMgr::Instance().m_IsFinishGame);
  Boss().BeHit(Boss().Property()->getMaxHP(), false);
  m_Bot.Leave();
  ASSERT_TRUE(LevelMgr::Instance().IsCurrent(1, 5));
  EXPECT_EQ(She().CurPlayerState, PlayerState::Limit);
  EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);
  int frames = 0;
  m_Bot.m_Watch = [&] {
    if (++frames % 240 == 0) Shot(fmt::format("Dawn{}", frames / 240), {960, 540});
  };
  m_Bot.PlayPlace();
  // The pictures are wanted for this place only, one every 240 frames, so the watch ends with it.
  m_Bot.m_Watch = nullptr;
  m_Bot.Frame();
  ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));

  game.Run(1);
  Do(Action::OK);
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  m_Bot.Arrive();
  ASSERT_TRUE(LevelMgr::Instance().IsCurrent(3, 4));
  EXPECT_NEAR(Bot::She().x, 488, 1.5);
  EXPECT_EQ(She().CurPlayerState, PlayerState::Normal);
  // Walking freely past 493 shows that neither a lock nor a new fight holds her up after the
  // ending.
  m_Bot.Wait(2, {Key::D});
  EXPECT_GT(Bot::She().x, 493);
  EXPECT_FALSE(Monster::Find(TheGreatLantern.id)) << "it has gone out for good";
}
