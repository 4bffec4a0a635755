/*
 * Puts fighters away through ActorObjectMgr and takes them into use again, checking that nothing
 * of the former life comes along: no parent, flight, armour, damage or second death. The last test
 * does this for ten rounds of a hundred and compares counts of objects and components, so that
 * anything left behind by a round shows up as growth.
 */
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/progression/items/GetThings.h"
#include "tests/game/actors/Fighters.h"

// Fighters are put away and used again.

using SecondLife = Fighters;

TEST_F(SecondLife, WhatSticksInAFighterIsPutAwayWithIt) {
  Swordman *carrier = Swordman::Create(1, 0), *carried = Swordman::Create(2, 0);
  m_Game.Frames(1);
  carried->Self().SetParent(&carrier->Self());
  ActorObjectMgr::Instance().Destroy(carrier->ActorParm().ID);
  // A fighter still hanging under a parent that was put away would be inactive in the tree, even
  // if it were switched on itself.
  for (const int index : {2, 1}) EXPECT_TRUE(Swordman::Create(index, 0)->Self().ActiveInTree());
}

TEST_F(SecondLife, WhoIsPutAwayInFlightBeginsAnew) {
  Swordman* fighter = Swordman::Create(1, 0);
  m_Game.Frames(20);
  Launch(*fighter);
  m_Game.Frames(10);
  fighter->m_bSuperArmor = true;
  fighter->Property()->reduceCurHP(Swordman::HP);  // it would die as it lands
  ActorObjectMgr::Instance().Destroy(fighter->ActorParm().ID);
  m_Game.Frames(10);

  // The address is kept to prove that Create hands out the same object again. With a fresh one the
  // checks below would show nothing.
  const Object* object = &fighter->Self();
  fighter = Swordman::Create(2, 5);
  EXPECT_EQ(&fighter->Self(), object);
  m_Game.Frames(20);
  EXPECT_EQ(fighter->CurActionState(), stand);
  EXPECT_NEAR(fighter->Postion().x, 5, 0.01);
  EXPECT_FALSE(fighter->m_bSuperArmor);
  ComesBack(*fighter, {hurt, Launch, "W1_fluFalling_1 W1_hitGroundF_1 W1_standUp W1_idle_1"});
  // The deadly blow from the first life must not be carried out in the second.
  EXPECT_EQ(Swordman::s_Deaths, 0);
}

TEST_F(SecondLife, WhoWasPutAwayCanBeFetchedAsItWasLeft) {
  auto& actors = ActorObjectMgr::Instance();
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(3);
  const int asset = monster->ActorParm().AssetID;
  // Nothing can be fetched while the monster is still in use. Once it is destroyed, the same
  // pointer comes back, active.
  EXPECT_FALSE(actors.GetFromDeleteListForMoment(asset));
  actors.Destroy(monster->ActorParm().ID);
  ASSERT_EQ(actors.GetFromDeleteListForMoment(asset), monster);
  EXPECT_TRUE(monster->Self().ActiveInTree());

  monster->Property()->setCurHP(0);
  m_Game.Run(6);
  EXPECT_FALSE(actors.Get<Actor>(asset)) << "its death puts it away again";
}

TEST_F(SecondLife, AThousandFightersDieOnceEachAndLeaveNothing) {
  constexpr int Rounds = 10, AtOnce = 100;
  struct Count {
    size_t objects = 0, components = 0;
    // Counts a whole tree by recursion. An object with GetThings is left out together with its
    // children.
    void Add(const Object& object) {
      if (object.TryGet<GetThings>()) return;  // a hundred notices at once wait long for their turn
      ++objects;
      components += object.Components().size();
      for (const Object* child : object.Children()) Add(*child);
    }
    bool operator==(const Count&) const = default;
  };
  const auto& registry = ActorObjectMgr::Instance().ObjDic();
  const size_t registered = registry.Size();
  const auto countAll = [] {
    Count all;
    // Sounds have a pool of their own, as large as the most that were heard at once.
    for (const Object* root : Object::Roots())
      if (root->Name() != "Music Cash") all.Add(*root);
    return all;
  };
  const Count before = countAll();
  Count first;
  for (int round = 0; round < Rounds; ++round) {
    for (int i = 0; i < AtOnce; ++i) Swordman::Create(round * AtOnce + i, float(i) - 50);
    m_Game.Frames(10);
    // Starting from the round number shifts the pattern by one each time. In round 0 the first
    // fighter is launched, the second jumps and the third stays standing.
    int index = round;
    for (Swordman* fighter : ActorObjectMgr::Instance().Get<Swordman>()) {
      EXPECT_EQ(fighter->CurActionState(), stand);
      EXPECT_EQ(fighter->Property()->getCurHP(), Swordman::HP);
      // some die on their feet, some thrown up, some in a jump
      if (++index % 3 == 1) Launch(*fighter);
      if (index % 3 == 2) JumpUp(*fighter);
    }
    m_Game.Frames(12);
    // The first blow already takes all HP. The other two must not count as further deaths, so each
    // round adds exactly 100.
    for (Swordman* fighter : ActorObjectMgr::Instance().Get<Swordman>())
      for (int blow = 0; blow < 3; ++blow) fighter->Property()->reduceCurHP(Swordman::HP);
    m_Game.Run(6);  // until what they left has been told, too
    EXPECT_EQ(Swordman::s_Deaths, (round + 1) * AtOnce);
    EXPECT_EQ(registry.Size(), registered);
    // The first round may fill the pools, so its count, not the one from before, is what later
    // rounds must match.
    if (round == 0) first = countAll();
    EXPECT_TRUE(countAll() == first);
  }
  // After the clean-up even the pooled objects must be gone, so the count is back to where it
  // began.
  ActorObjectMgr::Instance().ClearnUPExcept();
  EXPECT_TRUE(countAll() == before);
  EXPECT_FALSE(m_Game.Logged("error"));
}
