/*
 * Lets the traps of a small place work on her and checks both the harm they do and the state they
 * are left in. Most tests furnish a place with Begin, lead her by RunTo to a plate or straight
 * into the trap, and then watch her HP or the state and position of an item. Some enter the place
 * again or save and load, to see what a used trap has become. The last one stops everything
 * through the script pause.
 */
#include "engine/skeleton/Skeleton.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/SmallPlace.h"

// Each trap is walked into, and met again.

namespace {

class Traps : public SmallPlace {
 protected:
  // The plate lies at x 2 under id 200 and controls the ids given, so RunTo(2) is what sets those
  // traps off.
  static std::string Tripped(std::string_view ids) { return Thing("TrapPlate", 200, "2,0", "", Controls(ids)); }
  /// Whether she is hurt within so many seconds.
  bool Hurts(float seconds) {
    // The HP is read when the call begins, so harm done earlier does not count.
    const float before = HP();
    return Until([&] { return HP() < before; }, seconds);
  }
};

}

TEST_F(Traps, StakesStrikeCarryHerForAWhileAndGoOnForGood) {
  Begin({.things = Tripped("201") + Thing("Stakes", 201, "-4,0", R"(WaitEndTime="1.5")")});
  RunTo(-3.6f);
  EXPECT_FALSE(Hurts(2)) << "they are off";
  RunTo(2);
  RunTo(-1.5f);
  ASSERT_TRUE(Until([] { return Item(201).State == EState::Active2; }));
  // She jumps only once the Step child is active, for that is when there is something to stand on;
  // she then stands 1.05 above the floor.
  ASSERT_TRUE(Until([] { return Item(201).Self().Child("Step").Active(); }));
  Hold(Key::Space, 0.2f);
  RunTo(-3.7f);
  Wait(0.2f);
  EXPECT_NEAR(Here().y, 1.05, 0.1);
  RunTo(-1);
  ExpectForGood([this] {
    RunTo(-1.5f);
    // Waiting first for Active and then for Active2 catches a fresh strike and not the tail of one
    // already under way.
    Until([] { return Item(201).State == EState::Active; });
    Until([] { return Item(201).State == EState::Active2; });
    const float before = HP();
    RunTo(-3.7f);
    EXPECT_TRUE(Until([&] { return HP() < before; }, 4));
    EXPECT_EQ(She().DeadBulletID, 5001003);
    Wait(1);
    RunTo(0);
    Wait(1);
  });
}

TEST_F(Traps, ACrossbowShootsWhereItPointsForGood) {
  // The first bow hangs at x 9 and reaches her at the plate, but not at x 14 behind it. The second
  // points down from x 20, so only 19.8 brings her under it.
  Begin({.things = Tripped("201,202") + Thing("Crossbow", 201, "9,1") +
                   Thing("Crossbow", 202, "20,6", R"(Direction="DOWN")")});
  EXPECT_FALSE(Hurts(2));
  RunTo(2);
  ExpectForGood([this] { EXPECT_TRUE(Hurts(4)); });
  ASSERT_TRUE(RunTo(14, 8));
  EXPECT_FALSE(Hurts(4));
  RunTo(19.8f);
  EXPECT_TRUE(Hurts(4));
}

TEST_F(Traps, AHammerMissesWhoRunsAndHitsWhoStays) {
  Begin({.things = Thing("Hammer", 201, "6,0", R"(ShowTimes="1")")});
  const float whole = HP();
  RunTo(2.3f);
  Wait(1.6f);
  // The run from 2.3 to 8 passes right under the hammer at 6, and the HP must be exactly what it
  // was. Stopping at 6.2 afterwards is what gets her hit.
  EXPECT_TRUE(RunTo(8)) << "while it is wound up";
  EXPECT_EQ(HP(), whole);
  RunTo(6.2f);
  EXPECT_TRUE(Hurts(4));
  // ShowTimes is 1 and that one use is spent, so on entering the place again the hammer must be
  // gone.
  Enter(1);
  ExpectForGood([] { EXPECT_FALSE(Shows(201)); });
}

TEST_F(Traps, ATrapdoorDropsHerAndClosesBehindHer) {
  // The floor has a gap from 2 to 4.4 that only the trapdoor covers, and a second floor at −5
  // catches her.
  Begin({.things = Thing("Trapdoor", 201, "2,0"),
         .ground = Floor("-30,0 2,0") + Floor("4.4,0 30,0") + Floor("-30,-5 30,-5")});
  ExpectForGood([this] {
    Put({0, 0});  // nothing leads up again
    RunTo(2.8f);
    Wait(1.5f);
    EXPECT_NEAR(Here().y, -5, 0.1);
    EXPECT_NEAR(Item(201).Self().Child("Step").Rotation(), 0, 0.01);
  });
}

TEST_F(Traps, ATrapdoorWithALimitTurnsItsOwnWayAndThenIsGone) {
  Begin({.things = Thing("Trapdoor", 201, "2,0", R"(IsClockwise="false" Direction="DOWN" ShowTimes="1")")});
  // The reference stays good for the whole visit, so the same leaf can be read open at 90 and
  // closed again at 0.
  const Object& floor = Item(201).Self().Child("Step");
  RunTo(3);
  EXPECT_NEAR(floor.Rotation(), 90, 0.01);
  RunTo(6);
  EXPECT_NEAR(floor.Rotation(), 0, 0.01);
  EXPECT_TRUE(Shows(201));
  RunTo(3);
  ExpectForGood([] { EXPECT_FALSE(Shows(201)); });
}

TEST_F(Traps, ATrapdoorLiesWhereItsDirectionSays) {
  constexpr std::pair<const char*, Vector2> directions[] = {
      {"UP", {0, 1}}, {"DOWN", {0, -1}}, {"LEFT", {-1, 0}}, {"RIGHT", {1, 0}}};
  std::string things;
  int id = 200;
  // The ids run from 201 to 208, four directions for each way of turning. They stand three units
  // apart, from 3 * (201 - 204) = -9 to 3 * (208 - 204) = 12.
  for (const char* clockwise : {"true", "false"})
    for (const auto& [direction, along] : directions) {
      ++id;
      things += Thing("Trapdoor", id, fmt::format("{},9", 3 * (id - 204)),
                      fmt::format(R"(IsClockwise="{}" Direction="{}")", clockwise, direction));
    }
  Begin({.things = things});
  for (id = 201; id <= 208; ++id) {
    const auto& hatch = Item(id).Self().Child("Hatch").Get<Skeleton>();
    const auto& leaf = hatch.PlaceOf(*hatch.Bone("leaf"));
    // Taking the bone's origin away from a point one unit along it, both in world space, leaves
    // the direction in which the leaf lies. The index (id - 201) % 4 finds the expected one, as
    // 206 gives 1, which is DOWN.
    const Vector3 along = hatch.Self().ToWorld({leaf(Vector2(1, 0)), 0}) - hatch.Self().ToWorld({leaf.position, 0});
    EXPECT_NEAR(along.x, directions[(id - 201) % 4].second.x, 0.01) << id;
    EXPECT_NEAR(along.y, directions[(id - 201) % 4].second.y, 0.01) << id;
  }
}

TEST_F(Traps, ALooseStoneMissesWhoRunsOnAndHitsWhoStays) {
  Begin({.things = Thing("LooseStone", 201, "5,0") + Thing("LooseStone", 202, "18,0")});
  const float whole = HP();
  RunTo(12);
  // The stone at 5 gets a second to come down behind her before the HP is compared.
  Wait(1);
  EXPECT_EQ(HP(), whole);
  RunTo(17.8f);
  EXPECT_TRUE(Hurts(1.5f));
  Wait(1);
  ExpectForGood([] { EXPECT_FALSE(Shows(201) || Shows(202)); });
}

TEST_F(Traps, RottenPlanksCarryWhoRunsAndDropWhoStays) {
  // Planks 201 and 202 bridge the gap from 2 to 6, and 203 hangs past the end of the floor at 10.
  // Running over the first two keeps her at height 0, while two seconds on the third drop her to
  // −4.
  Begin({.things =
             Thing("RottenPlank", 201, "3,0") + Thing("RottenPlank", 202, "5,0") + Thing("RottenPlank", 203, "11,0"),
         .ground = Floor("-30,0 2,0") + Floor("6,0 10,0") + Floor("-30,-4 30,-4")});
  RunTo(8);
  EXPECT_NEAR(Here().y, 0, 0.1);
  RunTo(10.7f);
  Wait(2);
  EXPECT_NEAR(Here().y, -4, 0.1);
  ExpectForGood([] { EXPECT_FALSE(Shows(201) || Shows(202) || Shows(203)); });
}

TEST_F(Traps, APlankThatGrowsBackIsThereAtTheNextVisitAndAfterALoad) {
  Begin({.things = Thing("RottenPlank", 201, "3,0", R"(ShowTimes="0")"),
         .ground = Floor("-30,0 2,0") + Floor("-30,-4 30,-4")});
  // Both ways back are tried: leaving for the second place and returning, and loading a save. The
  // plank must have broken first, or its being there would prove nothing.
  for (const bool loads : {false, true}) {
    Put({3, 0});
    ASSERT_TRUE(Until([] { return !Shows(201); }));
    if (loads) {
      SaveAndBeginAnew();
    } else {
      Enter(2);
      Enter(1);
    }
    EXPECT_TRUE(Shows(201) && Item(201).State == EState::Orignal) << loads;
  }
}

TEST_F(Traps, ABoulderRollsOverHerAndEndsAsAStepAtAWall) {
  // The slope falls from 4.5 at x -14 to 0 at x -2, so it is 3 high at x -10, and the boulder
  // starts just above it.
  Begin({.things = Tripped("201") + Thing("Boulder", 201, "-10,4.1"),
         .ground = Floor("-14,4.5 -2,0 30,0") + Wall("14,0 14,8")});
  RunTo(2);
  EXPECT_TRUE(Hurts(4));
  EXPECT_EQ(She().DeadBulletID, 5001002);
  ASSERT_TRUE(Until([] { return Item(201).State == EState::Die; }, 8));
  Wait(2);
  // It comes to rest one unit short of the wall at 14, and its top at height 2 is where she can
  // stand.
  EXPECT_NEAR(Item(201).Postion().x, 13, 0.1);
  RunTo(11);
  Hold(Key::Space, 0.2f);
  RunTo(12.9f);
  EXPECT_FALSE(Hurts(1));
  EXPECT_NEAR(Here().y, 2, 0.15);
  Enter(1);
  ExpectForGood([] { EXPECT_FALSE(Shows(201)); });
}

TEST_F(Traps, ABoulderDoesNotPressHerThroughTheWall) {
  Begin({.things = Tripped("201") + Thing("Boulder", 201, "-10,4.1"),
         .ground = Floor("-14,4.5 -2,0 30,0") + Wall("14,0 14,8")});
  RunTo(2);
  // She is put between the wall and the spot where the boulder will end at x 13, where there is no
  // room for both.
  Put({13.5f, 0});
  ASSERT_TRUE(Until([] { return Item(201).State == EState::Die; }, 8));
  Wait(3);
  EXPECT_NEAR(Here().x, 11.6, 0.2) << "beside it, on the side that has room";
  EXPECT_TRUE(RunTo(8)) << "she is wedged at " << Here().x << "," << Here().y << " in "
                        << ToText(She().CurActionState());
}

TEST_F(Traps, ABoulderRollsOnThoughItsPlateIsLeftAndStaysWhereItEnds) {
  Begin({.things = Thing("Plate", 200, "2,0", "", Controls("201")) + Thing("Boulder", 201, "-10,4.1"),
         .ground = Floor("-14,4.5 -2,0 30,0") + Wall("14,0 14,8")});
  RunTo(5);
  EXPECT_TRUE(Hurts(5));
  ASSERT_TRUE(Until([] { return Item(201).State == EState::Die; }, 8));
  Wait(1);
  RunTo(0);
  // Going from 5 back to 0 takes her over the plate a second time. The count shows that the plate
  // took notice, and still the boulder stays in Die.
  EXPECT_GE(Item(200).CurShowTimes, 2);
  EXPECT_EQ(Item(201).State, EState::Die);
}

TEST_F(Traps, ABlockThatIsHiddenAndShownAgainLiesWhereItFell) {
  Begin({.things = Tripped("201") + Thing("Block", 201, "8,7")});
  const float hung = Item(201).Postion().y;
  // Both calls go through the script manager, the way a level's script would hide and show the
  // block.
  const auto hideAndShow = [] {
    for (const char* line : {"removeSceneObject(201)", "createSceneObjList(201)"})
      ScriptMgr::Instance().RunScript(line);
  };
  RunTo(2);
  // The block is hidden in the middle of its fall, after one unit. Shown again it must fall on
  // from there, and hidden once more after landing it must not start from where it hung.
  ASSERT_TRUE(Until([&] { return Item(201).Postion().y < hung - 1; }));
  hideAndShow();
  Wait(2);
  const float lies = Item(201).Postion().y;
  EXPECT_LT(lies, hung - 4) << "it falls on";
  hideAndShow();
  Wait(1);
  EXPECT_NEAR(Item(201).Postion().y, lies, 0.01);
}

TEST_F(Traps, NoneGoesOnWhileAMenuIsOpen) {
  Begin({.things =
             Tripped("201,202") + Thing("Boulder", 201, "-10,4.1") + Thing("Crossbow", 202, "9,1", R"(WaitTime="1")"),
         .ground = Floor("-14,4.5 -2,0 30,0")});
  RunTo(1.2f);
  ScriptMgr::Instance().SetPause(true);
  Wait(0.1f);
  const float x = Item(201).Postion().x;
  // Three seconds are well past the bow's WaitTime of 1, so it would have left WaitForActive if
  // its clock ran on in the pause. The 1.2 seconds after the pause are enough for it.
  Wait(3);
  EXPECT_NEAR(Item(201).Postion().x, x, 0.01);
  EXPECT_EQ(Item(202).State, EState::WaitForActive);
  ScriptMgr::Instance().SetPause(false);
  Wait(1.2f);
  EXPECT_GT(Item(201).Postion().x, x + 1);
  EXPECT_NE(Item(202).State, EState::WaitForActive);
}
