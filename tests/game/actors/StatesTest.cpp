#include "game/actors/states/attack/ActionStateAttackSky.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/script/ScriptMgr.h"
#include "tests/game/actors/Fighters.h"

// Whatever a fighter does comes to an end.

using States = Fighters;

TEST_F(States, TheHeroineStandsAgain) {
  Swordman::Create(1, 20);
  for (const Way& way : HerWays()) ComesBack(She(), way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(States, AMonsterStandsAgain) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(3);
  for (const Way& way : MonsterWays()) ComesBack(*monster, way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(States, AFighterThatHasNotStartedEndsTheCallAndNotTheGame) {
  Swordman* monster = Swordman::Create(1, 0);
  ScriptMgr::Instance().RunScript("move(this,1,1)", monster);
  EXPECT_TRUE(m_Game.Logged("has not started yet"));
}

TEST_F(States, AnyLandingGivesAMonsterItsAttacksInTheAirBack) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  const auto& sky = monster->State<ActionStateAttackSky>(attackSky);
  monster->ActionPhysicsEx()->Jump(15);
  m_Game.Frames(10);
  To(*monster, attackSky);
  ASSERT_FALSE(sky.CanAttack());
  Launch(*monster);
  m_Game.Frames(200);
  EXPECT_TRUE(sky.CanAttack());
}

TEST_F(States, AnAttackOnALadderOutlastsTheOrderToStop) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  To(*monster, climbing);
  auto& ladder = monster->State<ActionStateClimbing>(climbing);
  ladder.ClimbingAttack(true);
  ladder.ClimbingStop();
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderAttackUp");
  m_Game.Frames(60);
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderIdle2");
}

