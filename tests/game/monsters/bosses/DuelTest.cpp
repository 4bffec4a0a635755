/*
 * Plays fights against three bosses with a bot, and checks how they answer blows, guards, shots
 * and walls, and what follows their deaths. Meet enters, arms her, seeds the random numbers and
 * calls the boss. A test then waits for the clip it needs, sets the scene with Confront or Put,
 * and acts at once, since the fight goes on. m_Lost adds up her losses, so it is set to zero just
 * before the part that counts.
 */
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "game/monsters/EnemyMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/bot/BossFight.h"

// The Heron, the Bear and the Monkey, and what makes each of their fights its own.

namespace {

// clang-format off
const BossCase Heron{.level = 1, .part = 4, .id = 71, .approach = {7, 3}, .left = 0, .right = 28.8f, .stages = 3,
    .skills = {{"W1_attack_1_1"}, {"W1_attack_1_2"}, {"W1_dash", 1, 5, 0.1f}, {"W1_veil"}, {"W1_gust", 2, 6, 0.9f},
               {"W1_flit", 3, 6, 0.1f}},
    .guardsTheBow = true};
const BossCase Bear{.level = 2, .part = 3, .id = 73, .approach = {7, 2.5f}, .left = 0, .right = 28.8f, .stages = 3,
    .skills = {{"W1_attack_1_1"}, {"W1_stomp", 1, 5, 1.1f}, {"W1_hurl", 1, 6, 0.75f}, {"W1_lob", 1, 6, 0.8f},
               {"W1_ball", 2, 6, 0.2f}, {"W1_quake", 3, 2, 1.5f}}};
const BossCase Monkey{.level = 2, .part = 4, .id = 74, .approach = {26.5f, 18}, .left = 23, .right = 45, .stages = 3,
    .skills = {{"W1_attack_1_1"}, {"W1_vault", 1, 5, 0.4f}, {"W1_leap", 1, 2, 0.3f}, {"W1_dart", 1, 2, 0.7f},
               {"W1_dive", 1, 2, 0.2f}, {"W1_attack_1_2", 2, 3, 0.9f}, {"W1_bounce", 3, 5, 0.1f}}};
// clang-format on

class DuelTest : public BossFight {
 protected:
  /// With all weapons. What she loses is counted, and given back at once.
  void Meet(const BossCase& boss, GameLevel level = GameLevel::Normal) {
    Enter(boss, level);
    Arm();
    // Seeded after entering, so that numbers drawn on the way in don't change the fight.
    Random::Seed(1);
    CountHerLosses();
    Call();
  }
  void Await(std::string_view what, const std::function<bool()>& holds) {
    // Throws, since an ASSERT here would leave this helper but not the test that called it.
    if (!Endure(60, holds)) throw std::runtime_error(fmt::format("she could not {}", what));
  }
  void AwaitClip(const std::string& clip) {
    Await("see " + clip, [&] { return Clip() == clip; });
  }
  /// She stands this far before him, and looks at him.
  void Confront(float distance) {
    She().ActionStateSystem().Revive();
    // With him at 10 and looking right, 2.5 puts her at 12.5. A negative distance puts her at his
    // back, and then she looks away from him.
    Put(Boss().Postion().x + (Boss().FaceRight() ? distance : -distance));
    She().SetActorFace(!Boss().FaceRight());
  }

  float BossHP() const { return Boss().Property()->getCurHP(); }
  static bool IsInPicture(const Monster& who) {
    const float x = Camera::Main()->WorldToView(who.Postion()).x;
    return x > 0 && x < 1;
  }
  bool Stunned() const { return Boss().CurActionState() == EActionState::stun; }
};

using HeronsWays = DuelTest;
using BearsWays = DuelTest;
using MonkeysWays = DuelTest;

}

TEST_AS_EVERY_BOSS(Heron, Heron);
TEST_AS_EVERY_BOSS(Bear, Bear);
TEST_AS_EVERY_BOSS(Monkey, Monkey);

TEST_F(HeronsWays, ABlowOnHisVeilDoesNothingAndIsAnswered) {
  Meet(Heron);
  AwaitClip("W1_veil");
  m_Bot.Wait(0.2f);
  Confront(1.5f);
  const float before = BossHP();
  m_Lost = 0;
  m_Bot.Wait(0.2f, {Key::J});
  EXPECT_EQ(Clip(), "W1_riposte");
  EXPECT_EQ(BossHP(), before);
  EXPECT_EQ(Boss().ActorParm()._state, ActorState::Normal);
  m_Bot.Wait(0.6f);
  EXPECT_GT(m_Lost, 0);

  // Left alone, the second veil must end in another clip than the struck one did.
  AwaitClip("W1_veil");
  Await("wait it out", [&] { return Clip() != "W1_veil"; });
  EXPECT_EQ(Clip(), "W1_unfold");
}

TEST_F(HeronsWays, WhoClosesTheGameBeforeTheLightsHaveGoneSeesThemOnComingBack) {
  // Returns as soon as the lights show, so that the game can be left while they are still there.
  const auto seesThem = [&](float seconds) {
    const auto shows = [] { return CameraMgr::Instance().UISpineRoot()->TryChild("Comic_Lights"); };
    for (float left = seconds; left > 0 && !shows(); left -= 0.1f) game.Run(0.1f);
    return shows() != nullptr;
  };
  const auto comeBack = [&] {
    ScriptMgr::Instance().RunScript("backToTitle()");
    ASSERT_TRUE(game.RunTo(EGameState_LogIn, 20));
    game.Run(1);
    Do(Action::OK);
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  };
  Enter(Heron);
  Call();
  Boss().BeHit(Boss().Property()->getMaxHP(), false);
  ASSERT_TRUE(seesThem(12));
  comeBack();
  ASSERT_TRUE(seesThem(6));
  m_Bot.Arrive();
  EXPECT_FALSE(Monster::Find(Heron.id));
  // This time they have been seen and play has gone on, so they must not come again.
  comeBack();
  EXPECT_FALSE(seesThem(6));
  EXPECT_NO_THROW(m_Bot.Leave());
}

TEST_F(HeronsWays, HisDashReachesHerWithAWallBehindHer) {
  for (const float room : {1.0f, 2.5f}) {
    Meet(Heron);
    const float x = Heron.right - room;
    for (const float distance : {1.5f, 4.5f}) {
      const auto waits = [&](const char* clip) { return Endure(40, [&] { return Clip() == clip; }); };
      ASSERT_TRUE(waits("W1_stoop"));
      Put(x);
      // With a room of 1 and a distance of 4.5 she is at 27.8 and he at 23.3. Both are moved while
      // he stoops, before the dash begins.
      Boss().SetPostion({x - distance, Boss().Postion().y, 0});
      ASSERT_TRUE(waits("W1_dash"));
      EXPECT_TRUE(Boss().FaceRight()) << room << " " << distance;
      m_Lost = 0;
      EXPECT_TRUE(Endure(0.5f, [&] { return m_Lost > 0; })) << room << " " << distance;
    }
  }
}

TEST_F(HeronsWays, HerGuardTurnsHisSweepAgainstHim) {
  Meet(Heron);
  AwaitClip("W1_attack_1_1");
  Confront(2.5f);
  m_Bot.Wait(0.35f);
  m_Lost = 0;
  // S goes down first, and K joins it while S is still held.
  m_Bot.Wait(0.05f, {Key::S});
  m_Bot.Wait(1.3f, {Key::S, Key::K});
  EXPECT_EQ(m_Lost, 0);
  EXPECT_LT(Boss().Property()->getCurHPPercent(), 1);
}

TEST_F(BearsWays, HeCallsWatchmenOnceAndOnHardAnArcherAndTheyFallWithHim) {
  for (const GameLevel level : {GameLevel::Normal, GameLevel::Hard}) {
    Meet(Bear, level);
    // The second drop brings another roar, but the number must stay as it was: he and two
    // watchmen, and on hard one more.
    for (const float left : {0.6f, 0.3f}) {
      AwaitClip("W1_attack_1_1");
      Boss().Property()->setCurHPPercent(left);
      AwaitClip("W1_roar_1");
      if (left > 0.5f) Put(level == GameLevel::Hard ? 27.8f : 1);
      m_Bot.Wait(3);
      for (const int id : {101, 102}) EXPECT_TRUE(IsInPicture(*Ref<Monster>(Monster::Find(id)))) << id;
      EXPECT_EQ(EnemyMgr::Instance().getAmount(), level == GameLevel::Hard ? 4 : 3);
    }
    Boss().Property()->setCurHP(0);
    m_Bot.Wait(5);
    EXPECT_FALSE(EnemyMgr::Instance().isInFight());
  }
}

TEST_F(BearsWays, OnceHeHasFallenApartTheMenuOpensAndTheRestIsToldAfterIt) {
  Meet(Bear);
  Boss().Property()->setCurHP(0);
  m_Bot.Until("see him fall", 10, [&] { return m_Bot.Frame(), !Monster::Find(m_Boss.id); });
  // He is gone but the fight isn't over. Without this gap, opening the menu would prove nothing.
  ASSERT_TRUE(EnemyMgr::Instance().isInFight());
  Do(Action::Property);
  game.Run(5);
  EXPECT_TRUE(Shown(UIPage::MenuPage));
  Do(Action::Property);
  game.Run(5);
  EXPECT_FALSE(EnemyMgr::Instance().isInFight());
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(BearsWays, TheGreatSwordStunsHimWhileHeDigs) {
  Meet(Bear);
  AwaitClip("W1_dig");
  Confront(2);
  m_Bot.Wait(0.8f, {Key::K});
  EXPECT_TRUE(Stunned());
}

TEST_F(BearsWays, HisStonesReachTheFarEnd) {
  Meet(Bear);
  AwaitClip("W1_hurl");
  // 14.4 is the middle, so she goes to the end that is farther from him.
  Put(Boss().Postion().x > 14.4f ? Bear.left + 1 : Bear.right - 1);
  m_Lost = 0;
  EXPECT_TRUE(Endure(2.5f, [&] { return m_Lost > 0; }));
}

TEST_F(BearsWays, AWallStunsTheBall) {
  Meet(Bear, GameLevel::Hard);
  AwaitClip("W1_ball");
  // Minus 3 is behind him, so he rolls away from her and meets the wall.
  Confront(-3);
  Await("see him stop", [&] { return Clip() != "W1_ball"; });
  m_Bot.Wait(0.5f);
  EXPECT_TRUE(Stunned());
}

TEST_F(BearsWays, HeDoesntCurlUpInFrontOfWhoGuardsInACorner) {
  Meet(Bear);
  int curls = 0;
  std::string before;
  // The condition stays false, so all 20 seconds are played, and asking it is what keeps her in
  // the corner. A curl is counted where the clip changes to it, not for as long as it lasts.
  Endure(20,
         [&] {
           Put(Bear.right - 0.7f);
           She().SetActorFace(false);
           curls += Clip() == "W1_curl" && before != Clip();
           before = Clip();
           return false;
         },
         {Key::S, Key::K});
  EXPECT_EQ(curls, 0);
}

TEST_F(MonkeysWays, AVolleyBringsHimDownAndBlowsDontWakeHim) {
  Meet(Monkey);
  AwaitClip("W1_perch");
  Confront(6);
  m_Bot.Wait(0.05f, {Key::S});
  m_Bot.Wait(0.1f, {Key::S, Key::L});
  m_Bot.Until("bring him down", 4, [&] {
    m_Bot.Frame();
    return Stunned();
  });
  Confront(1.5f);
  const float before = BossHP();
  m_Bot.Wait(0.3f, {Key::J});
  EXPECT_LT(BossHP(), before);
  EXPECT_TRUE(Stunned());
  // He must stay down through the blow, yet come back into the fight by himself.
  AwaitClip("W1_vault");
}

TEST_F(MonkeysWays, HePerchesOnTheStemThatIsFarFromHerAndDivesOntoHer) {
  Meet(Monkey);
  // From 27 the left stem is 2.5 away and the right one 16.5, so he must take the one at 43.5. She
  // is put back there until he squats.
  for (const auto& [her, perch] : {std::pair(27.0f, 43.5f), {40, 24.5f}}) {
    Await("see him squat", [&] {
      She().SetPostion({her, Bot::She().y, 0});
      return Clip() == "W1_squat";
    });
    AwaitClip("W1_poise");
    EXPECT_NEAR(Boss().Postion().x, perch, 0.9f);
    EXPECT_GT(Boss().Postion().y, 22.5f);
    AwaitClip("W1_dive");
    // Her place at the start of the dive is the measure, wherever she is when he lands.
    const float aim = Bot::She().x;
    AwaitClip("W1_crash");
    EXPECT_NEAR(Boss().Postion().x, aim, 1.2f);
  }
}

TEST_F(MonkeysWays, KilledOnTheStemHeStillFallsAsScraps) {
  Meet(Monkey);
  AwaitClip("W1_dart");
  Boss().Property()->setCurHP(0);
  AwaitClip("W1_dead_1");
  // The ground of this arena is at 18, so being there shows that he has come down from the stem.
  EXPECT_NEAR(Boss().Postion().y, Monkey.approach.y, 0.2f);
}
