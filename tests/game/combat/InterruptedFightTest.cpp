/*
 * Lays several kinds of standstill over each other, namely menus, hit stops, hidden objects and
 * drills, and checks that the end of one does not lift another. The tests start a hold, run the
 * game for a while, and compare health, position or animation speed before and after the release.
 * A menu is opened and closed by direct calls, and a hit stop runs out by itself. The last test
 * takes fighters away in mid attack and watches the error list.
 */
#include "game/actors/animation/SpineAnimation.h"
#include "game/combat/HitStop.h"
#include "game/monsters/EnemyMgr.h"
#include "game/ui/UIPageBase.h"
#include "tests/game/combat/Arena.h"

// A menu opens, or a fighter leaves, in the middle of a fight.

namespace {

// Makes the two functions public here, so that a test can pause the scene without building a page.
struct Menu : UIPageBase {
  using UIPageBase::PauseScene;
  using UIPageBase::ResumeScene;
};

using InterruptedFight = Arena;

}

TEST_F(InterruptedFight, SheDoesNotBleedBehindAMenu) {
  She().Buff()->addBuff(BuffID::MCBleed);
  Menu::PauseScene();
  // The same six seconds are run with the menu and without it, so the bleeding has equal time to
  // show.
  m_Game.Run(6);
  EXPECT_EQ(Lost(She()), 0);
  Menu::ResumeScene(true);
  m_Game.Run(6);
  EXPECT_GT(Lost(She()), 0);
}

TEST_F(InterruptedFight, AShotWaitsInTheAirAndFliesOn) {
  Shoot(Foe(8), Define(Damage));
  // Long enough for the shot to be under way and too short for it to arrive.
  m_Game.Frames(3);
  Menu::PauseScene();
  m_Game.Run(2);
  EXPECT_EQ(Lost(She()), 0);
  Menu::ResumeScene(true);
  m_Game.Run(1);
  EXPECT_EQ(Lost(She()), Blow);
}

TEST_F(InterruptedFight, TheEndOfAHitStopDoesNotFreeTheWorld) {
  HitStop(0.1f);
  Menu::PauseScene();
  // The stop of 0.1 runs out during this half second, and its end must not release the physics
  // that the menu holds. After the menu closes they are free at once, with no frame between.
  m_Game.Run(0.5f);
  EXPECT_TRUE(She().ActionPhysicsEx()->IsPause());
  Menu::ResumeScene(true);
  EXPECT_FALSE(She().ActionPhysicsEx()->IsPause());
}

TEST_F(InterruptedFight, TimeThatAHitStretchesStandsStillBehindAMenu) {
  Monster& foe = Foe(2);
  const int id =
      Define("<effect type='fastGame' targets='bullet_grenade' delayTime='0.3' time='0.3' timeScale='0.5'/>");
  const auto speeds = [&] {
    return std::pair(She().Animation()->Skeleton()->m_TimeScale, foe.Animation()->Skeleton()->m_TimeScale);
  };
  constexpr float Normal = SpineAnimation::NormalTimeScale;
  for (const bool menu : {false, true}) {
    Strike(She(), id);
    if (menu) Menu::PauseScene();
    // Without a menu, the first 0.3 brings the end of the delay and so half speed, and the next
    // 0.3 the end of the effect and so normal speed. Behind a menu both readings must be 0.
    for (const float speed : {0.5f, Normal}) {
      m_Game.Run(0.3f);
      EXPECT_EQ(speeds(), menu ? std::pair(0.0f, 0.0f) : std::pair(speed, speed));
    }
  }
  // The loop ends with the menu still open. Closing it must give both fighters their normal speed
  // at once, neither 0 nor 0.5.
  Menu::ResumeScene(true);
  EXPECT_EQ(speeds(), std::pair(Normal, Normal));
}

TEST_F(InterruptedFight, NobodyStaysFrozenWhoIsHeldTwice) {
  Monster& foe = Foe(4);
  EnemyMgr& enemies = EnemyMgr::Instance();
  enemies.appendObj(foe);
  const int id = int(foe.Param().ID);
  const auto hide = [&] { Run(fmt::format("hideObj(true,{})", id), {}); };
  const auto show = [] { Run("recoverAllHideObj()", {}); };
  // Pause and resume name the same owner, so the drill gives back the hold that it took.
  const auto drill = [&] { enemies.PauseAI(Owner(&m_Game)); };
  const auto drilled = [&] { enemies.ResumeAI(Owner(&m_Game)); };
  const auto menu = [] { Menu::PauseScene(); };
  const auto closed = [] { Menu::ResumeScene(true); };
  const auto blow = [] { HitStop(0.1f); };
  const auto nothing = [] {};
  struct Case {
    std::function<void()> first, second, endOfOne, endOfOther;
    bool runsBetween = false;
  };
  // Each row gives two holds and then their ends in the order they come. A hit stop needs no call
  // to end, so its place says nothing. In the last row it has run out behind the menu, so closing
  // the menu already frees the foe.
  const Case cases[] = {{blow, hide, nothing, show},    {blow, drill, nothing, drilled},
                        {hide, blow, nothing, show},    {drill, blow, nothing, drilled},
                        {drill, menu, closed, drilled}, {menu, drill, drilled, closed},
                        {hide, menu, closed, show},     {hide, menu, show, closed},
                        {hide, drill, drilled, show},   {blow, menu, closed, nothing, true}};
  for (size_t i = 0; i < std::size(cases); ++i) {
    SCOPED_TRACE(i);
    // Starts every case from the same place and walking left, so that a foe set free shows it by a
    // falling x.
    foe.SetPostion({4, Floating, 0});
    foe.ActionPhysicsEx()->Move(-1);
    m_Game.Frames(4);
    cases[i].first();
    m_Game.Frames(1);
    cases[i].second();
    m_Game.Frames(2);
    const float x = foe.Postion().x;
    // Outlasts the stop of 0.1, so from here on only the other hold keeps the foe. A held foe
    // doesn't move at all, hence the exact comparison.
    m_Game.Run(0.3f);
    EXPECT_EQ(foe.Postion().x, x);
    cases[i].endOfOne();
    m_Game.Run(0.3f);
    EXPECT_EQ(foe.Postion().x == x, !cases[i].runsBetween);
    EXPECT_EQ(foe.Animation()->Skeleton()->m_TimeScale == 0, !cases[i].runsBetween);
    cases[i].endOfOther();
    m_Game.Run(0.3f);
    EXPECT_LT(foe.Postion().x, x - 0.2f);
    EXPECT_EQ(foe.Animation()->Skeleton()->m_TimeScale, SpineAnimation::NormalTimeScale);
  }
}

TEST_F(InterruptedFight, WhoDiesInMidBlowComesOutOfThePoolWithoutAnError) {
  for (int life = 0; life < 3; ++life) {
    Monster& foe = Foe(2);
    foe.AI()->restartAI();
    // Gives the AI up to 1200 frames to begin an attack; the check below stops the test if it
    // never does.
    for (int frame = 0; frame < 1200 && foe.CurActionState() != EActionState::attack; ++frame) m_Game.Frames(1);
    ASSERT_EQ(foe.CurActionState(), EActionState::attack);
    foe.Property()->setCurHP(0);
    // The body is removed 0, 5 and 10 frames after death, to meet different moments of the
    // broken-off blow.
    m_Game.Frames(life * 5);
    Remove(foe);
  }
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}
