/*
 * Puts each boss and each arena of a table through the same fights, with one bot pressing the keys
 * and the BossFight fixture setting things up. A test enters the place and calls the boss there;
 * where it sets a seed, that comes after Enter and before the fight. From there AdvanceTo brings a
 * later stage on, DrawOut waits for one skill and Endure lets time pass under a condition.
 * Hopeless fights are recognised by the Bot::Stuck that Until throws with "she died", won ones by
 * the boss or the place being gone.
 */
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "game/combat/BuffSystem.h"
#include "game/devtools/MoveDemo.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/script/InScene.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/BossFight.h"
#include "tests/support/bot/Duel.h"
#include "tests/support/bot/Newcomer.h"

TEST_P(EveryBoss, UsesEachOfItsSkills) {
  for (const GameLevel level : {GameLevel::Normal, GameLevel::Hard}) {
    Enter(GetParam(), level);
    Random::Seed(1);
    Call();
    // One fight serves all the skills of a level, which works because they are listed by rising
    // stage, as the Lion's are with 1, 1, 1, 2, 2, 3, 3.
    for (const auto& skill : m_Boss.skills) {
      AdvanceTo(skill.stage);
      EXPECT_TRUE(DrawOut(skill)) << skill.clip;
      if (level != GameLevel::Normal) continue;
      // A condition that is never true makes Endure last its full time, so the picture shows the
      // skill at its middle, for instance 0.8 seconds in.
      Endure(skill.middle, [] { return false; });
      Shot(fmt::format("Boss{}_{}", m_Boss.id, skill.clip), {960, 540});
    }
  }
}

TEST_P(EveryBoss, BeatsWhoOnlyStandsAndStrikesAndIsWholeAgainAfterHerDeath) {
  Enter(GetParam());
  const float lantern = Bot::She().x;
  Random::Seed(1);
  Call();
  const Vector2 start = Boss().Postion();
  AdvanceTo(2);
  const auto mash = [&] {
    // J is held for 0.1 seconds and let go for 0.1, so that each round is a new press, about five
    // in a second. Should the boss vanish, Until returns without throwing and the assertion below
    // fails.
    m_Bot.Until("be beaten", 180, [&] {
      m_Bot.Wait(0.1f, {Key::J});
      m_Bot.Wait(0.1f);
      return !Monster::Find(m_Boss.id);
    });
  };
  ASSERT_THAT(mash, testing::ThrowsMessage<Bot::Stuck>(testing::HasSubstr("she died")));

  m_Bot.Rise();
  EXPECT_NEAR(Bot::She().x, lantern, 1.5);
  EXPECT_FALSE(Monster::Find(m_Boss.id) || EnemyMgr::Instance().isInFight());
  Call();
  EXPECT_EQ(Boss().Property()->getCurHPPercent(), 1);
  EXPECT_NEAR(Boss().Postion().x, start.x, 0.5);
  // Exactly one enemy means that nothing the boss had called in the first fight is left beside it.
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 1);
  AdvanceTo(m_Boss.stages);
  EXPECT_TRUE(DrawOut(m_Boss.skills.back()));
}

TEST_P(EveryBoss, IsBeatenOnEasyByPressesAlone) {
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    Enter(GetParam(), GameLevel::Easy);
    Random::Seed(uint64_t(seed));
    // A lost fight comes out of PlayPlace as an exception. A won one is confirmed by the next
    // line, as she must have gone on to another place.
    EXPECT_NO_THROW(m_Bot.PlayPlace());
    EXPECT_FALSE(LevelMgr::Instance().IsCurrent(m_Boss.level, m_Boss.part));
  }
}

/// She has hardly any life left herself, under all that he has thrown, marked and called.
TEST_P(EveryBossFalls, InTheMiddleOfEachSkillAndTheWayOpens) {
  for (const auto& skill : GetParam().skills) {
    Enter(GetParam());
    Random::Seed(2);
    Call();
    AdvanceTo(skill.stage);
    ASSERT_TRUE(DrawOut(skill));
    Endure(skill.middle, [] { return false; });
    She().Property()->setCurHP(1);
    // A blow as large as his whole life fells him however much of it AdvanceTo has left.
    Boss().BeHit(Boss().Property()->getMaxHP(), false);
    // The condition itself moves the game on by one frame, then the comma hands on whether he is
    // gone.
    ASSERT_NO_THROW(m_Bot.Until("see it fall", 10, [&] { return m_Bot.Frame(), !Monster::Find(m_Boss.id); }));
    // The addresses are compared to find the first skill, so there is one picture for each boss
    // and not one for each skill.
    if (&skill == &GetParam().skills.front()) Shot(fmt::format("Boss{}_fallen", m_Boss.id), {960, 540});
    EXPECT_EQ(EnemyMgr::Instance().getAmount(), 0);
    ASSERT_NO_THROW(m_Bot.Leave());
    EXPECT_FALSE(EnemyMgr::Instance().isInFight() || ScriptMgr::Instance().LockUI || She().IsLock());
  }
}

TEST_P(EveryBossFalls, WhoFallsTogetherWithHimHasToBeatHimAgain) {
  Enter(GetParam());
  // Taken before the call, since the view has to be back at this size once she has died and
  // arrived again.
  const float view = Camera::Main()->m_Size;
  Call();
  Boss().Property()->setCurHP(0);
  game.Run(1);
  // He has been dying for a second when she dies too. That must not count as a victory: the next
  // call has to bring him back with full life.
  She().Property()->setCurHP(0);
  game.Run(10);
  m_Bot.Arrive();
  EXPECT_NEAR(Camera::Main()->m_Size, view, 0.01f);
  EXPECT_EQ(She().Property()->getCurHPPercent(), 1);
  Call();
  EXPECT_EQ(Boss().Property()->getCurHPPercent(), 1);
}

TEST_P(EveryArena, LetsHerStayWhenTheBossFallsWhileSheIsAtItsEnd) {
  // Both spots lie just inside the arena: one from 485 to 513 gives 485.6 and 512.4.
  for (const float x : {GetParam().left + 0.6f, GetParam().right - 0.6f}) {
    Enter(GetParam());
    Call();
    Boss().BeHit(Boss().Property()->getMaxHP(), false);
    // She is moved only after the blow, so she stands at the end while he falls. Eight seconds
    // later she must still be in this place, and only then does she leave.
    Put(x);
    game.Run(8);
    ASSERT_TRUE(LevelMgr::Instance().IsCurrent(m_Boss.level, m_Boss.part)) << x;
    EXPECT_NO_THROW(m_Bot.Leave()) << x;
  }
}

/// Bleeding, she makes for the exit with all that she can do, from the last blow on.
TEST_P(EveryArena, ShowsItsWholeEndToWhoOnlyWantsToGetAway) {
  constexpr int Heron = 71, GreatLantern = 72, FramesAMove = 12;
  using enum Key;
  const std::vector<std::set<Key>> moves = {{}, {Space}, {}, {J}, {}, {I}, {}, {K}, {Space}, {Space, J}};
  for (const bool right : {true, false}) {
    Enter(GetParam(), GameLevel::Hard);
    Random::Seed(1);
    Call();
    Put(right ? m_Boss.right - 4 : m_Boss.left + 4);
    She().Buff()->addBuff(BuffID::MCBleed);
    She().Property()->setCurHP(1);
    bool told = false, left = false, scene = false;
    // The flags stay set once they are true. Since told is worked out before left, a change of
    // place counts as leaving too early only if the end has not been told by that same frame.
    m_Bot.m_Watch = [&] {
      scene |= ScriptMgr::Instance().CheckLockMC();
      told |= !EnemyMgr::Instance().isInFight() && !InScene();
      left |= !told && !LevelMgr::Instance().IsCurrent(m_Boss.level, m_Boss.part);
    };
    Boss().BeHit(Boss().Property()->getMaxHP(), false);
    size_t frame = 0;
    ASSERT_NO_THROW(m_Bot.Until("see the end", 60, [&] {
      // Each entry is held for 12 frames, so the ten of them take 120 and then start over: frames
      // 12 to 23 give Space, frame 120 is the first entry again.
      std::set<Key> keys = moves[frame++ / FramesAMove % moves.size()];
      keys.insert(right ? D : A);
      m_Bot.Frame(keys);
      return told;
    })) << right;
    EXPECT_FALSE(left) << right;
    // Her control is locked by a scene after these two bosses and after no other.
    EXPECT_EQ(scene, m_Boss.id == Heron || m_Boss.id == GreatLantern) << right;
  }
}

TEST_P(EveryBossLearnt, IsStunnedByHerMarkButCantBeKeptSo) {
  constexpr int Rounds = 20;
  Enter(GetParam());
  Arm();
  Random::Seed(1);
  Call();
  int frames = 0, stunned = 0;
  // Each frame is counted, and a stunned one adds one more to the second sum. The false at the end
  // keeps Endure going for its full time.
  const auto counts = [&] { return ++frames, stunned += Boss().CurActionState() == EActionState::stun, false; };
  for (int round = 0; round < Rounds; ++round) {
    const float x = Boss().Postion().x;
    // She is put on the side of the boss that has more room. Between 485 and 513 the middle is
    // 499, so with him at 505 she stands at 500 and D leads to him.
    const bool right = x > (m_Boss.left + m_Boss.right) / 2;
    const Key toward = right ? Key::D : Key::A;
    Put(x + (right ? -5.0f : 5.0f));
    // His life is filled up in each round, or twenty rounds of marks could end the fight before
    // the counting is done.
    Boss().Property()->addCurHPToMax();
    // The three keys follow one another, 0.06 seconds each. The second L comes 0.8 seconds later.
    for (const Key key : {Key::S, toward, Key::L}) Endure(0.06f, counts, {key});
    Endure(0.8f, counts);
    Endure(0.06f, counts, {Key::L});
    Endure(0.8f, counts);
  }
  EXPECT_GT(stunned, 0);
  EXPECT_LT(stunned, frames / 2);
}

TEST_P(EveryBossLearnt, IsBeatenWithoutAHit) {
  constexpr int Tries = 8;
  for (int seed = 1; seed <= Tries; ++seed) {
    Enter(GetParam());
    Arm();
    Random::Seed(uint64_t(seed));
    CountHerLosses();
    m_Bot.PlayPlace();
    // One try without a loss is enough, and the failure below is reached only when all eight have
    // cost her life.
    if (m_Lost == 0) return;
  }
  FAIL() << "she was hit in each try";
}

TEST_P(EveryBossUnlearnt, BeatsWhoOnlyRunsUpAndStrikes) {
  Enter(GetParam());
  Random::Seed(1);
  Call();
  Duel duel(m_Bot, m_Boss.id, {});
  const auto mash = [&] {
    m_Bot.Until("be beaten", 180, [&] {
      duel.Strike(Boss());
      // The round ends with his life and not with his disappearance. If she wins, nothing is
      // thrown and the expectation fails.
      return Boss().Property()->getCurHP() <= 0;
    });
  };
  EXPECT_THAT(mash, testing::ThrowsMessage<Bot::Stuck>(testing::HasSubstr("she died")));
}

/// She enters it again and again, from where she met him or from as near as it reaches, and never gets out of the way.
/// On Easy only what a beginner may stay with is tried.
TEST_P(EveryBossUnlearnt, BeatsWhoHasOnlyOneMove) {
  constexpr float Near = 3;
  const std::string beginners = "Double_JJJJJ Double_DDJ Great_KKKKK Great_SDK Great_DDK Bow_LLL";
  for (const GameLevel level : {GameLevel::Easy, GameLevel::Normal})
    for (const MoveDemo& move : MoveDemo::All()) {
      // The name is looked for inside the whole text, so it passes wherever it occurs there.
      if (level == GameLevel::Easy && beginners.find(move.Name) == std::string::npos) continue;
      if (GetParam().guardsTheBow && move.Name.starts_with("Bow")) continue;
      Enter(GetParam(), level);
      Arm();
      Random::Seed(1);
      Call();
      const auto repeat = [&] {
        m_Bot.Until("be beaten", 120, [&] {
          const float way = Boss().Postion().x - Bot::She().x;
          // Only moves that reach less than 3 have to be brought near. With a reach of 2 and the
          // boss 5 away she walks up first; with a reach of 4 she begins where she stands.
          const bool tooFar = move.TargetX < Near && std::abs(way) > move.TargetX;
          // She walks or turns for one frame at a time, but a move once begun is played to its
          // last key before his life is looked at again.
          if (tooFar || She().FaceRight() != (way > 0))
            m_Bot.Frame({way > 0 ? Key::D : Key::A});
          else
            for (KeyPlayer keys(move.Keys, way > 0); !keys.IsOver(); m_Bot.Frame()) keys.Step();
          return Boss().Property()->getCurHP() <= 0;
        });
      };
      EXPECT_THAT(repeat, testing::ThrowsMessage<Bot::Stuck>(testing::HasSubstr("she died")))
          << move.Name << " on " << ToText(level);
    }
}

/// Each seed is another person. SEEDS=20 tells how hard a boss is.
TEST_P(EveryBossUnlearnt, IsBeatenOnNormalInAFewTries) {
  constexpr int MostTries = 8;
  std::string tally;
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    Enter(GetParam());
    Arm();
    // Saved after Arm, so that the save holds what she was given there.
    GameSaveMgr::Instance().SaveAll();
    Random::Seed(uint64_t(seed));
    Newcomer newcomer(seed);
    m_Bot.m_Newcomer = &newcomer;
    // The first try counts as 1, so seven defeats still pass and the eighth makes it 9 and fails.
    int tries = 1;
    while (!m_Bot.TryPlace()) ASSERT_LE(++tries, MostTries) << "seed " << seed;
    tally += fmt::format(" {}", tries);
  }
  fmt::print("tries against boss {}:{}\n", m_Boss.id, tally);
}

/// In the last stage, at each wall: first she stands in the corner and is thrown at it, then she drives the boss there.
TEST_P(EveryArena, HoldsBothWhateverSheDoesAtItsWalls) {
  constexpr int Moves = 40;
  using enum Key;
  // D stands for the way to the wall.
  const std::vector<std::vector<std::set<Key>>> moves = {
      {{D}, {D, I}, {D}},
      {{D, Space}, {D}, {D, Space}, {D}, {D, I}, {D}},
      {{D, Space}, {D}, {D, Space}, {D, J}, {D}, {D, J}, {D, H}, {D, Space}},
      {{D}, {}, {D}, {D, J}, {D}},                           // thrust
      {{D}, {}, {D}, {D, K}, {}, {}},                        // gale
      {{W}, {W, K}, {}, {}, {W}, {W, J}, {}, {J}, {}, {J}},  // launch, and up after him
      {{S}, {D}, {J}, {}, {J}, {}, {J}},                     // tide, shade, doom
      {{S}, {S, J}, {}, {K}, {}},                            // grab and throw
      {{S}, {D}, {L}, {}, {}, {L}},                          // mark
      {{A, Space}, {}, {Space}, {L}, {}},                    // the leap backwards
      {{D, Space}, {D}, {K}, {}},                            // plunge
      {{A}, {}, {}, {}}};                                    // her back to the wall
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    Enter(GetParam());
    Arm();
    Random::Seed(uint64_t(seed));
    Call();
    AdvanceTo(m_Boss.stages);
    const float life = Boss().Property()->getCurHP();
    // His life is put back in each frame, so he neither dies nor leaves the last stage under
    // eighty moves.
    const auto lives = [&] { return Boss().Property()->setCurHP(life), false; };
    for (const bool right : {false, true}) {
      const float wall = right ? m_Boss.right : m_Boss.left, inward = right ? -1 : 1;
      for (int move = 0; move < Moves; ++move) {
        // Every fifth move sets them up anew. At a right wall of 513 she starts the first twenty
        // moves from 512.3; for the other twenty she stands at 509.5 with the boss at 510.9,
        // between her and the wall.
        if (move % 5 == 0) Put(wall + inward * (move < Moves / 2 ? 0.7f : 3.5f));
        if (move % 5 == 0 && move >= Moves / 2) Boss().SetPostion({wall + inward * 2.1f, Boss().Postion().y, 0});
        // The size itself is given as the upper end, so this relies on Random::Int leaving that
        // end out.
        for (const std::set<Key>& asked : moves[size_t(Random::Int(0, int(moves.size())))]) {
          std::set<Key> keys;
          for (const Key key : asked) keys.insert(right || (key != A && key != D) ? key : key == A ? D : A);
          ASSERT_NO_THROW(Endure(Random::Float(0.08f, 0.2f), lives, keys)) << "seed " << seed;
        }
      }
    }
    EXPECT_TRUE(LevelMgr::Instance().IsCurrent(m_Boss.level, m_Boss.part) && EnemyMgr::Instance().isInFight());
  }
}
