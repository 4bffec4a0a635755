/*
 * Builds small places out of a few things written as text and lets her pick them up, break them or
 * switch them with the player's keys. Begin furnishes the place, the test moves and strikes, and
 * Enter goes into it again, which shows what the game has kept of each thing. Things are known by
 * their number, and a switch reaches its gate by the numbers in its list of controls.
 */
#include "engine/input/Input.h"
#include "engine/ui/Text.h"
#include "game/combat/bullets/Bullet.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/switches/RotateTrap.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "tests/support/SmallPlace.h"

// What she picks up, breaks and switches, by the player's keys.

namespace {

class Pickups : public SmallPlace {
 protected:
  static std::string Coins(int id, std::string_view position, const std::string& fields = "") {
    // The raw string has a delimiter of its own because the script ends in a bracket and a quote,
    // which would close a plain one. The space at its end keeps the next field apart.
    return Thing("Bundle", id, position, R"x(Script="getItem(10001,5)" )x" + fields);
  }
  static int Purse() { return PackageMgr::Instance().Count(ItemID::Coins); }
};

class Breakables : public SmallPlace {};

class Switches : public SmallPlace {
 protected:
  static bool IsOpen(int gate) { return Item(gate).State == EState::Active; }
  // The cast is to a reference, so a number that belongs to something else throws at once.
  static int PositionOf(int lamp) { return dynamic_cast<RotateTrap&>(Item(lamp)).Position(); }
  /// The last notice on the screen, or the one that has just gone.
  static std::string Told() {
    const auto* notice = UIManager::Instance().GetUIPage<ShowTipsPage>(UIPage::ShowTipsPage);
    return notice ? notice->Self().Child("words").Get<Text>().GetText() : "";
  }
  // Sets her down 1.5 to the left of the thing, facing it. It is meant for things that stand on
  // the ground at height 0.
  void Strike(int id) {
    Put({Item(id).Postion().x - 1.5f, 0});
    She().SetActorFace(true);
    Tap(Key::J, 1.2f);
  }
};

}

TEST_F(Pickups, EachBundleIsTakenOnceThoughTheyLieTogether) {
  Begin({.things = Coins(201, "3,0") + Coins(202, "3.3,0") + Coins(203, "8,0", R"(ShowTimes="0")")});
  Tap(Key::H);
  EXPECT_EQ(Purse(), 0);
  RunTo(2.8f);
  EXPECT_TRUE(Item(201).Self().TryChild("pick(Clone)"));
  // One press takes one bundle although both are in reach: 5, then 10. The third press finds
  // nothing more.
  for (const int expected : {5, 10, 10}) {
    Tap(Key::H, 0.7f);
    EXPECT_EQ(Purse(), expected);
  }
  EXPECT_TRUE(ReachIsEmpty());
  RunTo(7.7f);
  Tap(Key::H, 0.7f);
  EXPECT_FALSE(Shows(203));
  Enter(1);
  ExpectForGood([] {
    EXPECT_FALSE(Shows(201) || Shows(202));
    EXPECT_TRUE(Shows(203)) << "it has no limit";
    EXPECT_EQ(Purse(), 15);
  });
}

TEST_F(Pickups, AHiddenOneStaysRevealedUntilItIsTaken) {
  Begin({.things = Coins(201, "3,0", R"(Create="NoCreate")")});
  EXPECT_FALSE(Shows(201));
  Item(201).Self().SetActive(true);
  Wait(0.1f);
  ExpectForGood([] { EXPECT_TRUE(Shows(201)); });

  RunTo(2.8f);
  Tap(Key::H, 0.7f);
  Enter(1);
  Item(201).Self().SetActive(true);  // the script that revealed it runs again
  Wait(0.1f);
  ExpectForGood([] {
    EXPECT_FALSE(Shows(201));
    EXPECT_EQ(Purse(), 5);
  });
}

/// No lantern is near, and she is wounded.
TEST_F(Pickups, WhatSheHasTakenStaysHersAfterHerDeath) {
  Begin({.things = Thing("Chest", 201, "3,0", R"x(Script="getItem(10001,5)->wait(0.5)->getItem(10001,5)")x") +
                   Coins(202, "12,0")});
  const float whole = HP();
  // Checked twice. The first time she has left the second bundle alone; the second time she takes
  // it in a fight and dies before that is over, so the purse has to fall from 15 back to 10 and
  // the bundle has to lie there again. Both times she wakes where she took the chest.
  const auto die = [&] {
    ScriptMgr::Instance().RunScript("killCharacter(MC)");
    Wait(8);
    EXPECT_EQ(HP(), whole);
    EXPECT_NEAR(Here().x, 3, 0.1f);
    EXPECT_EQ(Purse(), 10);
    EXPECT_FALSE(Shows(201));
    EXPECT_TRUE(Shows(202));
  };
  ScriptMgr::Instance().RunScript("setHPPercent(MC,0.3)");
  RunTo(2.8f);
  Tap(Key::H, 1);
  RunTo(11.8f);
  die();

  ScriptMgr::Instance().RunScript("mcFightState(true)");
  RunTo(11.8f);
  Tap(Key::H, 1);
  EXPECT_EQ(Purse(), 15);
  die();  // before the fight is over
}

TEST_F(Pickups, TheHandMayBeAMomentEarly) {
  Begin({.things = Coins(201, "3,0")});
  Input::Press(Key::D);
  // Still 1.9 away, too far for the sign above the bundle to show, as the next line makes sure.
  // The key is pressed now and has to count when she gets there, without her stopping.
  Until([] { return Here().x > 1.1f; });
  ASSERT_FALSE(Item(201).Self().TryChild("pick(Clone)"));
  Tap(Key::H, 0.4f);
  Input::Release(Key::D);
  EXPECT_EQ(Purse(), 5);
}

TEST_F(Pickups, WhatSheCantCarryStaysThere) {
  const auto potions = [] { return PackageMgr::Instance().Count(ItemID::Potion); };
  Begin({.things = Thing("Bundle", 201, "0,0", R"x(Script="getItem(60001,3)")x")});
  const int most = potions() + PackageMgr::Instance().RoomFor(ItemID::Potion);
  PackageMgr::Instance().AddItem(ItemID::Potion, most, false);
  // Leaves room for one. Of the three in the bundle she takes one and two stay, and the second
  // press changes nothing. With three fewer in the pack she then takes those two, which makes one
  // less than the most: the bundle has not filled up again.
  PackageMgr::Instance().ReduceAmount(ItemID::Potion, 1);
  for (int press = 0; press < 2; ++press) Tap(Key::H, 0.7f);
  ExpectForGood([&] {
    EXPECT_TRUE(Shows(201));
    EXPECT_EQ(potions(), most);
  });

  PackageMgr::Instance().ReduceAmount(ItemID::Potion, 3);
  Put({0, 0});
  Wait(0.2f);
  Tap(Key::H, 0.7f);
  ExpectForGood([&] {
    EXPECT_FALSE(Shows(201));
    EXPECT_EQ(potions(), most - 1);
  });
}

TEST_F(Pickups, SomeLieThereOnlyInAHardGame) {
  Begin({.things = Coins(201, "3,0", R"(HardMode="true")")});
  for (const GameLevel level : {GameLevel::Easy, GameLevel::Normal, GameLevel::Hard, GameLevel::Hell}) {
    She().setGameLevel(level);
    // The place is entered anew for each level of difficulty, as that is when it is settled what
    // lies there.
    Enter(1);
    EXPECT_EQ(Shows(201), level >= GameLevel::Hard) << ToText(level);
  }
}

TEST_F(Breakables, ADoorBarsTheWayUntilTheThirdBlow) {
  Begin({.things = Thing("Door", 201, "3,0")});
  for (int blow = 0; blow < 3; ++blow) {
    EXPECT_FALSE(RunTo(4, 1)) << blow;
    Tap(Key::J, 1.2f);
  }
  EXPECT_TRUE(RunTo(4));
  ExpectForGood([] { EXPECT_FALSE(Shows(201)); });
}

TEST_F(Breakables, LimitsSayWhichHitBreaksAThing) {
  struct Case {
    int hp, times;
    float damage;
    int breaksAt;  // 0: never
  };
  // Without limits it never breaks, and with a count alone the third hit does it. With health 10
  // and no count the first hit is enough, however weak. With both, whichever is reached first
  // decides: three hits of 4 make 12; two of 5 make just 10, which it survives, so it takes a
  // third; hits of 1 run into the count of 5.
  const Case cases[] = {{0, 0, 4, 0}, {0, 3, 4, 3}, {10, 0, 1, 1}, {10, 5, 4, 3}, {10, 5, 5, 3}, {10, 5, 1, 5}};
  std::string doors;
  int id = 201;
  for (const Case& c : cases)
    doors += Thing("Door", id++, "10,0", "", fmt::format(R"(<InteractHurt MaxHp="{}" MaxTimes="{}"/>)", c.hp, c.times));
  Begin({.things = doors});
  id = 201;
  for (const Case& c : cases) {
    int hits = 0;
    for (; hits < 9 && Item(id).State != EState::WaitForDie; ++hits) Item(id).BeHit(c.damage);
    // A door that survives all nine hits gives 0, the table's mark for never.
    EXPECT_EQ(hits % 9, c.breaksAt) << id;
    ++id;
  }
}

TEST_F(Breakables, ABramblePricksUntilAnArrowBreaksIt) {
  Begin({.things = Thing("Bramble", 201, "6,1.2")});
  const float whole = HP();
  EXPECT_FALSE(RunTo(7, 2));
  EXPECT_LT(HP(), whole);
  Wait(1);
  Put({0, 0});
  She().SetActorFace(true);
  Tap(Key::L, 2);
  ExpectForGood([] { EXPECT_FALSE(Shows(201)); });
}

TEST_F(Breakables, AnArrowSticksInTheWallThatSheStandsAt) {
  Begin({.ground = Floor("-30,0 4,0") + Wall("4,0 4,6") + Floor("4,6 30,6")});
  // How far she steps back from the wall at 4 after running into it. At 0 the arrow starts right
  // at the wall and must not come out behind it.
  for (const float back : {0.0f, 0.1f, 0.3f, 0.6f}) {
    SCOPED_TRACE(back);
    Put({0, 0});
    RunTo(5, 1);
    Put({Here().x - back, 0});
    She().SetActorFace(true);
    Input::Press(Key::L);
    const auto shot = [] { return ActorObjectMgr::Instance().Get<Bullet>(); };
    ASSERT_TRUE(Until([&] { return !shot().empty(); }));
    Input::Release(Key::L);
    Wait(0.5f);
    for (const Bullet* arrow : shot()) EXPECT_NEAR(arrow->Postion().x, 4, 0.5);
    // Until the arrow is gone; the next round would otherwise take it for its own.
    Wait(3);
  }
}

/// While its pieces still fall, nothing hangs where it stood, and later arrows fly through.
TEST_F(Breakables, WhatSticksInAThingEndsAsItBreaksOrOpens) {
  const std::pair<const char*, EState> cases[] = {
      {"Door", EState::WaitForDie}, {"Gate", EState::Active}, {"Prop", EState::WaitForDie}};
  for (const auto& [kind, broken] : cases) {
    Begin({.things = Thing(kind, 201, "6,0", R"(Create="CreateOnEnter")")});
    const auto stuck = [] { return Item(201).Self().GetAllBelow<Bullet>().size(); };
    She().SetActorFace(true);
    Tap(Key::L, 0.2f);
    for (int frames = 0; frames < 60 && stuck() == 0; ++frames) Wait(1 / 60.0f);
    EXPECT_EQ(stuck(), 1u) << kind;
    Item(201).ChangeState(broken);
    // Two frames: the thing itself must still be there, and the arrow in it no longer.
    Wait(1 / 30.0f);
    EXPECT_TRUE(Shows(201)) << kind;
    EXPECT_EQ(stuck(), 0u) << kind;
  }
}

TEST_F(Breakables, ACutRopeDropsItsBlockWhereSheCanStandOnIt) {
  Begin({.things = Thing("Rope", 201, "1.2,0", "", Controls("202")) + Thing("Block", 202, "6,5")});
  EXPECT_NEAR(Item(202).Postion().y, 5, 0.01);
  Tap(Key::J, 2);
  ExpectForGood([this] {
    EXPECT_FALSE(Shows(201));
    EXPECT_NEAR(Item(202).Postion().y, 0, 0.1);
    // She is dropped from above, so where she comes to rest is the top of the block.
    Put({6, 2});
    Wait(0.5f);
    EXPECT_NEAR(Here().y, 1.6, 0.15);
    EXPECT_EQ(She().CurActionState(), EActionState::stand);
  });
}

TEST_F(Breakables, ABlockThatFallsOnHerLiesOnTheGroundAndSheBesideIt) {
  Begin({.things = Thing("Block", 202, "6,5")});
  for (const float x : {5.6f, 6.3f}) {
    Enter(1);
    Put({x, 0});
    Item(202).ChangeState(EState::Active);
    Wait(1.5f);
    EXPECT_NEAR(Item(202).Postion().y, 0, 0.1);
    EXPECT_GT(std::abs(Here().x - 6), 1.2);
    EXPECT_EQ(Here().x > 6, x > 6);
    EXPECT_NEAR(Here().y, 0, 0.1);
    // Forgets that the block has fallen, so that it hangs at its height again in the next round.
    InteractMgr::Instance().Clear();
  }
}

TEST_F(Breakables, ABlockStillFallsWhenSheLeavesBeforeItHasLanded) {
  Begin({.things = Thing("Rope", 201, "1.2,0", "", Controls("202")) + Thing("Block", 202, "6,5")});
  Item(201).BeHit(1);
  Enter(1);
  Wait(1);
  EXPECT_NEAR(Item(202).Postion().y, 0, 0.1);
}

TEST_F(Switches, AGateIsOpenWhileSheOrABoxIsOnItsPlate) {
  Begin({.things =
             Thing("Plate", 201, "-3,0", "", Controls("202")) + Thing("Gate", 202, "3,0") + Thing("Box", 203, "-6,0")});
  EXPECT_FALSE(RunTo(4, 1));
  RunTo(-2.7f);
  EXPECT_TRUE(IsOpen(202));
  RunTo(-6, 1);
  EXPECT_FALSE(IsOpen(202));

  // She has run up against the box from the right and holds on to it, so the key to the right
  // pulls it after her, onto the plate at -3.
  Input::Press(Key::H);
  Wait(0.3f);
  Input::Press(Key::D);
  Until([] { return Item(203).Postion().x > -3; }, 4);
  Input::Release(Key::D);
  Input::Release(Key::H);
  Wait(0.3f);
  ExpectForGood([this] {
    Put({0, 0});
    EXPECT_TRUE(RunTo(5, 2));
  });
}

TEST_F(Switches, APlungeOntoTheCornerOfABoxComesToItsEnd) {
  Begin({.things = Thing("Box", 203, "-6,0")});
  const auto attacks = [] { return She().CurActionState() == EActionState::playerAttack; };
  // Both spots are to the right of the box's own position, by 0.8 and by 1. She must neither hang
  // on its edge in the middle of the blow nor be unable to walk away.
  for (const float x : {-5.2f, -5.0f}) {
    Put({x, 8});
    Input::Press(Key::K);
    Wait(0.1f);
    Input::Release(Key::K);
    ASSERT_TRUE(attacks());
    EXPECT_TRUE(Until([&] { return !attacks(); }, 4)) << x;
    EXPECT_TRUE(RunTo(0, 3));
  }
}

TEST_F(Switches, APlateWithALimitLeavesItsGateOpenAtItsLastUse) {
  Begin({.things = Thing("Plate", 201, "3,0", R"(ShowTimes="2")", Controls("202")) + Thing("Gate", 202, "9,0")});
  // The first crossing uses the plate once, and the gate shuts behind her as usual. The way back
  // is the second and last use: the plate goes, and the gate stays as it was while she stood on
  // it.
  RunTo(5);
  EXPECT_FALSE(IsOpen(202));
  RunTo(0);
  ExpectForGood([] {
    EXPECT_FALSE(Shows(201));
    EXPECT_TRUE(IsOpen(202));
  });
}

TEST_F(Switches, LampsOpenTheirGatesHereAndElsewhereWhileAllAreUpright) {
  Furnish(2, {.things = Thing("Gate", 290, "3,0")});
  const auto lamp = [](const char* name, int id, const char* position, int other) {
    return Thing(name, id, position, "",
                 fmt::format(R"(<RelatedObject RelatedID="{}" ControlID="203,94-2:290"/>)", other));
  };
  Begin({.things =
             lamp("BoatLamp", 201, "3,0", 202) + lamp("ParasolLamp", 202, "9,0", 201) + Thing("Gate", 203, "15,0")});
  // Each lamp starts at position 1. The first is upright at 2, the second needs one blow more, so
  // the gate stays shut until then. The list of controls also names a gate in the second place,
  // which has to follow without her being there.
  Strike(201);
  Strike(202);
  ExpectForGood([] {
    EXPECT_EQ(PositionOf(201), 2);
    EXPECT_EQ(PositionOf(202), 2);
    EXPECT_FALSE(IsOpen(203));
  });

  Strike(202);
  EXPECT_EQ(Told(), BaseDataMananger::Instance().LSData().GetText("RotateEnd"));
  ExpectForGood([] { EXPECT_TRUE(IsOpen(203)); });
  Enter(2);
  EXPECT_TRUE(RunTo(5));

  Enter(1);
  Strike(201);
  EXPECT_FALSE(IsOpen(203));
  EXPECT_TRUE(Until([] { return Told() == BaseDataMananger::Instance().LSData().GetText("RotateShut"); }));
  Enter(2);
  EXPECT_FALSE(RunTo(5, 1.5f));
}

TEST_F(Switches, ABlowThatCutsSeveralTimesTurnsALampOnce) {
  Begin({.things = Thing("HouseLamp", 201, "3,0")});
  RunTo(1.6f);
  Wait(0.3f);
  Tap(Key::W, 0.03f);
  Tap(Key::J, 2);
  EXPECT_EQ(PositionOf(201), 2);
}

TEST_F(Switches, WhoGoesOnStrikingDoesNotTurnALampPastItsPicture) {
  Begin({.things = Thing("HouseLamp", 201, "3,0", "", Controls("202")) + Thing("Gate", 202, "9,0")});
  Put({1.5f, 0});
  She().SetActorFace(true);
  // Three seconds of blows, far more than the three turns to position 4. Once the lamp is right it
  // takes no more of them for a while; after a pause one blow moves it on, to 1 again, and the
  // gate shuts.
  for (int blow = 0; blow < 12; ++blow) Tap(Key::J, 0.25f);
  EXPECT_EQ(PositionOf(201), 4);
  EXPECT_TRUE(IsOpen(202));
  Wait(1);
  Strike(201);
  EXPECT_EQ(PositionOf(201), 1);
  EXPECT_FALSE(IsOpen(202));
}

TEST_F(Switches, OfAGateSheHearsOnlyWhenItReallyMoves) {
  Begin({.things = Thing("BoatLamp", 201, "3,0", "", Controls("202")) + Thing("Gate", 202, "9,0", R"(ShowTimes="1")")});
  const auto hears = [this] { return Until([] { return UIManager::Instance().IsShown(UIPage::ShowTipsPage); }, 1); };
  Strike(201);
  EXPECT_TRUE(hears());
  Wait(3);
  Enter(1);
  EXPECT_FALSE(hears()) << "it is open as she comes back";
  // The lamp is turned out of its right position, but the gate has had its one use and doesn't
  // move, so there is nothing to tell.
  for (int blow = 0; blow < 4; ++blow) {
    Strike(201);
    EXPECT_FALSE(hears()) << "it is open for good";
  }
}

TEST_F(Switches, AGateThatAScriptHasLetDownStaysThere) {
  Begin({.things = Thing("Gate", 201, "3,0", R"(Create="NoCreate")")});
  EXPECT_TRUE(RunTo(4));
  Item(201).Self().SetActive(true);
  ExpectForGood([this] {
    Put({0, 0});
    EXPECT_FALSE(RunTo(4, 1));
  });
}

TEST_F(Switches, ALampWithALimitIsDoneOnceItHasOpened) {
  Begin({.things = Thing("BoatLamp", 201, "3,0", R"(ShowTimes="1")", Controls("202")) + Thing("Gate", 202, "9,0") +
                   Thing("HouseLamp", 203, "-9,0")});
  Strike(201);
  Strike(201);
  EXPECT_EQ(PositionOf(201), 2);
  // Such a record says only that the thing is active and nothing of how far it was turned, so the
  // lamp must still come up at its first position.
  InteractMgr::Instance().Record(203, 1, {0, 0, 0}, EState::Active);  // as another's list of controls writes it
  Enter(1);
  EXPECT_FALSE(Shows(201));
  EXPECT_TRUE(IsOpen(202));
  EXPECT_EQ(PositionOf(203), 1);
}

TEST_F(Switches, ThingsThatControlEachOtherAreNamedAndActOnce) {
  const auto lamp = [](int id, const char* position, const char* others) {
    return Thing("BoatLamp", id, position, R"(RotateTag="2")", Controls(others));
  };
  // The first plate controls itself and the second, and the second controls the first and the
  // gate; the lamps control each other, and one of them the gate. The four are reported, in the
  // order of their numbers, and still a step or a blow has to reach the gate once and come to an
  // end.
  Begin({.things = Thing("Plate", 201, "3,0", "", Controls("201,202")) +
                   Thing("Plate", 202, "24,0", "", Controls("201,205")) + lamp(203, "9,0", "204") +
                   lamp(204, "15,0", "203,205") + Thing("Gate", 205, "28,0")});
  std::vector<std::string> named;
  for (const int id : {201, 202, 203, 204})
    named.push_back(fmt::format("place 94-1: {}: it controls itself, or others that control it", id));
  EXPECT_EQ(m_Game.m_Errors, named);
  m_Game.m_Errors.clear();
  RunTo(3);
  EXPECT_TRUE(IsOpen(205));
  RunTo(5);
  EXPECT_FALSE(IsOpen(205));
  Strike(204);
  EXPECT_TRUE(IsOpen(205));
  Strike(204);
  EXPECT_FALSE(IsOpen(205));
}
