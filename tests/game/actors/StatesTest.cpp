/*
 * Sends the heroine and a monster into their states and checks that each state ends in a plain
 * stand. Most tests walk through the lists HerWays or MonsterWays, and ComesBack enters a way and
 * follows it to its end. Others interrupt the ways with a menu or a scene, or call a state's
 * methods directly to reach a case that the clips would seldom give.
 */
#include "game/actors/states/attack/ActionStateAttackSky.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/holding/ActionStateBeGraped.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIPageBase.h"
#include "tests/game/actors/Fighters.h"

// Whatever a fighter does comes to an end.

namespace {

// Makes the two functions callable from the tests. They are called on the type, so no page is ever
// created.
struct Menu : UIPageBase {
  using UIPageBase::PauseScene;
  using UIPageBase::ResumeScene;
};

using States = Fighters;

}

TEST_F(States, TheHeroineStandsAgain) {
  Swordman::Create(1, 20);
  for (const Way& way : HerWays()) ComesBack(She(), way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(States, SheStandsStillBehindAMenuAndGoesOnAfterIt) {
  Swordman::Create(1, 20);
  const auto look = [] {
    return fmt::format("{} {} {}", ToText(She().CurActionState()), She().Animation()->CurAniName(), She().Postion().x);
  };
  for (const Way& way : HerWays())
    ComesBack(She(), way, [&] {
      Menu::PauseScene();
      m_Game.Frames(1);
      // The look is taken one frame after the pause, then three seconds of game time go by in 30
      // long frames. State, clip and x must all be unchanged.
      const std::string before = look();
      m_Game.Frames(30, 0.1f);
      EXPECT_EQ(look(), before);
      Menu::ResumeScene(true);
    });
}

TEST_F(States, ASceneThatTakesHerOutOfAnyOfThemFindsHerStanding) {
  const Swordman* monster = Swordman::Create(1, 20);
  // Each way is cut off at its very start, after 3 frames and after 15, so before, during or after
  // its main action.
  for (const Way& way : HerWays())
    for (const int frames : {0, 3, 15}) {
      SCOPED_TRACE(fmt::format("{} after {} frames", way.clips, frames));
      Enter(She(), way);
      m_Game.Frames(frames);
      She().HandleControler(false);
      m_Game.Frames(20, 0.1f);
      ExpectAtRest(She());
      ExpectAtRest(*monster);
      // Control has to be given back, or the next way could not be entered.
      She().HandleControler(true);
    }
}

TEST_F(States, AMonsterStandsAgain) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(3);
  for (const Way& way : MonsterWays()) ComesBack(*monster, way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(States, AFighterIsStartedByTheFirstLineForIt) {
  Swordman* monster = Swordman::Create(1, 0);
  // No frame has run since Create, so the script line itself has to get the fighter started.
  ScriptMgr::Instance().RunScript("move(this,1,1)", monster);
  EXPECT_TRUE(monster->IsReady());
  EXPECT_FALSE(m_Game.Logged("has not started yet"));
}

TEST_F(States, AnyLandingGivesAMonsterItsAttacksInTheAirBack) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  const auto& sky = monster->State<ActionStateAttackSky>(attackSky);
  monster->ActionPhysicsEx()->Jump(15);
  m_Game.Frames(10);
  To(*monster, attackSky);
  ASSERT_FALSE(sky.CanAttack());
  // The throw takes it out of its attack, so it lands from a fall and not from its own jump. That
  // landing must count too.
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
  // The order to stop came right after the attack and must not replace its clip. The idle clip
  // follows only when the attack is over.
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderAttackUp");
  m_Game.Frames(60);
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderIdle2");
}

TEST_F(States, AThrowThatDoesNotLiftEndsAllTheSame) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  To(*monster, beGraped);
  auto& held = monster->State<ActionStateBeGraped>(beGraped);
  held.Through(true);
  held.OnAnimationEnd();  // before the clip has thrown it
  m_Game.Run(2);
  ExpectAtRest(*monster);
}

TEST_F(States, WhoHasNoClipsForAParryStandsAgain) {
  To(She(), defence);
  m_Game.Frames(2);
  ExpectAtRest(She());
}
