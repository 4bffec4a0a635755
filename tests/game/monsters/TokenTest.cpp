/*
 * Checks which of several monsters of one type holds the token, and what takes it away: distance,
 * a change of state, death, a pause or a new level. The constructor opens the field, Dummy spawns
 * a monster whose tree is a single task, and the test then moves it or makes it attack by hand.
 * Holder runs the game before it asks, so the order of the steps and the seconds between them are
 * part of what is tested.
 */
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateStun.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/collections/MonsterReadData.h"
#include "tests/support/Battlefield.h"

// Whose turn it is.

namespace {

using enum EActionState;

class Tokens : public Battlefield {
 protected:
  Tokens() { Begin(); }

  /// In the fight, and doing nothing. Within 6 of her it crowds her.
  Monster& Dummy(int id, float x) {
    Monster& monster = SpawnThinking(id, {x, 0}, R"(<IntoFight name="W1_turn"/>)");
    m_Game.Run(0.5f);
    return monster;
  }
  /// After the next look at who stands where.
  int64_t Holder() {
    // Asking costs a quarter of a second of play, so two calls in a row see different moments.
    // Zero means that nobody holds it.
    m_Game.Run(0.25f);
    return Enemies().getTokenOwner(EMonsterType::QJSwordman);
  }
  static void Move(Monster& monster, float x) { monster.SetPostion({x, monster.Postion().y, 0}); }
};

}

TEST_F(Tokens, OfThoseFarAwayTheNearestHasItUnlessTheHolderAttacks) {
  // The side doesn't matter: 10 to the left beats 12 to the right.
  Monster &first = Dummy(1, 12), &second = Dummy(2, -10);
  EXPECT_EQ(Holder(), 2);
  Move(first, 8);
  EXPECT_EQ(Holder(), 1);
  EXPECT_TRUE(Enemies().hasToken(1));
  EXPECT_FALSE(Enemies().hasToken(2) || Enemies().hasToken(77));

  // He must be attacking before the other comes nearer, 7 against 8, or the token would pass as it
  // did above.
  first.Attack();
  Move(second, -7);
  EXPECT_EQ(Holder(), 1);
  m_Game.Run(1);  // his clip lets go of it
  EXPECT_EQ(Holder(), 2);
}

TEST_F(Tokens, InACrowdItStaysUntilItsHolderIsHurtStunnedOrIdle) {
  // Both are nearer than 6, so the second gains nothing by coming from 5.5 to 3.
  Monster &first = Dummy(1, 5), &second = Dummy(2, -5.5f);
  Move(second, -3);
  EXPECT_EQ(Holder(), 1);

  first.Attack();
  first.ActionStateSystem().ChangeState(hurt);
  // Asked without running the game, since the token must pass within the change of state itself.
  EXPECT_EQ(Enemies().getTokenOwner(EMonsterType::QJSwordman), 2);
  EXPECT_THAT(Enemies().getTokenEnemy(), testing::ElementsAre(2));
  m_Game.Run(1);

  second.Attack();
  second.State<ActionStateStun>(stun).SetTime(1);
  second.ActionStateSystem().ChangeState(stun);
  EXPECT_EQ(Holder(), 1);
  // He does nothing from here on. About 3.5 seconds after the stun he still has it, and by 4.75 he
  // has lost it, so the limit lies between.
  m_Game.Run(3);
  EXPECT_EQ(Holder(), 1);
  m_Game.Run(1);
  EXPECT_EQ(Holder(), 2);
}

TEST_F(Tokens, WhileAllAreOutNothingChangesAndTheDeadHoldNone) {
  Monster &first = Dummy(1, 8), &second = Dummy(2, -10);
  for (const int id : {1, 2}) Enemies().kickOut(id);
  Move(first, 20);
  EXPECT_EQ(Holder(), 1);
  Enemies().pullIn(2);
  EXPECT_EQ(Holder(), 2);

  second.Attack();
  Script("killCharacter(2)");
  Enemies().pullIn(1);
  EXPECT_EQ(Holder(), 1);
  Script("killCharacter(1)");
  EXPECT_EQ(Holder(), 0);
  EXPECT_EQ(Enemies().getAmount(), 0);
  EXPECT_EQ(Enemies().getEnemyUIData(false).size(), 1u) << "a kind stands in the bestiary once";
}

TEST_F(Tokens, HerDeathAndAnotherPlaceLeaveNoneHeld) {
  Dummy(1, 3).Attack();
  Script("killCharacter(MC)");
  EXPECT_EQ(Holder(), 0);

  Begin();
  Dummy(1, 3).Attack();
  Enemies().PauseAI();
  LevelMgr::Instance().Load(95, 1, 0, UIPage::MainPage);
  m_Game.Run(3);
  EXPECT_EQ(Holder(), 0);
  EXPECT_FALSE(Enemies().isInFight() || Enemies().IsPause());

  // the next with that id takes it, and holds it fast, like any other
  Monster &first = Dummy(1, 8), &second = Dummy(2, -10);
  first.Attack();
  Move(second, -7);
  EXPECT_EQ(Holder(), 1);
}

TEST_F(Tokens, APauseFreezesAllAndGivesBackOnlyWhatItTook) {
  Monster& held = Dummy(1, -20);
  held.AI()->pauseAI(true);
  held.ActionPhysicsEx()->SetEnabled(false);
  Monster& runner = Spawn(2, {15, 0});
  ASSERT_TRUE(Until(3, [&] { return runner.Postion().x < 14; }));

  Enemies().PauseAI();
  const float x = runner.Postion().x;
  m_Game.Run(1);
  // The second pause must not mistake what the first one stopped for something that stood still
  // before, or the runner would stay frozen after the resume.
  Enemies().PauseAI();
  EXPECT_FLOAT_EQ(runner.Postion().x, x);
  EXPECT_FALSE(runner.AI()->IsRunning());

  Enemies().ResumeAI();
  EXPECT_FALSE(held.AI()->IsRunning() || held.ActionPhysicsEx()->Enabled());
  EXPECT_TRUE(Until(5, [&] { return runner.CurActionState() == attack; }));
  EXPECT_TRUE(Until(2, [&] { return runner.CurActionState() != attack; })) << "his clips run again";
}

TEST_F(Tokens, ACrowdTakesTurnsAndKeepsApart) {
  She().EnterInvincible();
  const float places[] = {7, 7, 9, 12, -7, -8};
  std::vector<Monster*> crowd;
  for (const float x : places) crowd.push_back(&Spawn(int(crowd.size()) + 1, {x, 0}));
  m_Game.Run(5);

  constexpr int frames = 60 * 60;
  std::set<const Monster*> attackers;
  int longestStack = 0, turns = 0, longestLull = 0;
  // All count as facing left at first, so whoever faces right in the first frame adds a turn, six
  // at most of the 30.
  std::vector<bool> faced(crowd.size());
  for (int frame = 0, lull = 0, stack = 0; frame < frames; ++frame, m_Game.Frames(1)) {
    bool anyStacked = false;
    ++lull;
    for (size_t i = 0; i < crowd.size(); ++i) {
      const Monster& one = *crowd[i];
      if (one.CurActionState() == attack) attackers.insert(&one), lull = 0;
      turns += faced[i] != one.FaceRight();
      faced[i] = one.FaceRight();
      for (size_t k = 0; k < i; ++k)
        anyStacked |= std::abs(one.Postion().x - crowd[k]->Postion().x) < 0.4f && one.CurActionState() != move &&
                      crowd[k]->CurActionState() != move;
    }
    // Counts frames in a row in which some pair stands closer than 0.4 with neither moving. It
    // needn't be the same pair throughout.
    stack = anyStacked ? stack + 1 : 0;
    longestStack = std::max(longestStack, stack);
    longestLull = std::max(longestLull, lull);
  }
  EXPECT_GE(attackers.size(), 3u);
  EXPECT_LT(longestLull, 5 * 60);
  EXPECT_LT(longestStack, 3 * 60) << "they pass each other, but don't stay on one spot";
  EXPECT_LT(turns, 30) << "nobody dithers";
}
