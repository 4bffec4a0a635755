/*
 * Plays ladders, climbing walls, rings and boxes with the keys a player would use, and checks
 * where she ends and in which action. Most tests furnish a thing in front of a rampart or over a
 * gap, set her down with Put and press or hold keys for measured times, often over a table of
 * heights, delays or sides. The parameterized part at the end takes hold of each kind of thing,
 * interrupts her by death, title, exit or hiding, and checks that nothing of the grip remains.
 */
#include "engine/input/Input.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/SmallPlace.h"

// Ladders, walls, rings and boxes, by the player's keys.

namespace {

class Traversal : public SmallPlace {
 protected:
  /// A wall of six units at x 4, with a floor on top.
  static std::string Rampart() { return Floor("-30,0 4,0") + Wall("4,0 4,6") + Floor("4,6 30,6"); }
  static bool Is(EActionState state) { return She().CurActionState() == state; }
  // The action alone is not enough; she must also have ground under her, or a stand in midair
  // would pass.
  static bool Stands() { return Is(EActionState::stand) && She().ActionPhysicsEx()->_IsGrounded; }

  void JumpAtTheRing() {
    Input::Press(Key::D);
    Hold(Key::Space, 0.2f);
    // The direction is held until she swings, or for a second at most, and then released so that
    // it does not steer the swing. Nothing is asserted here, so callers check for swing
    // themselves.
    Until([] { return Is(EActionState::swing); }, 1);
    Input::Release(Key::D);
  }
};

}

TEST_F(Traversal, SheClimbsALadderRestsOnItAndStepsOffAtTheTop) {
  Begin({.things = Thing("Ladder", 201, "3.65,3"), .ground = Rampart()});
  // The prompt is off while she is away from the ladder and comes on once she stands at it.
  EXPECT_FALSE(Item(201).Self().Child("Prompt").Active());
  Put({2.8f, 0});
  Hold(Key::W, 1);
  EXPECT_TRUE(Is(EActionState::climbing)) << "from right beside it";
  EXPECT_NEAR(Here().x, 3.65f, 0.4f);
  Put({0, 0});
  Wait(0.5f);
  RunTo(4, 1);
  EXPECT_TRUE(Item(201).Self().Child("Prompt").Active());

  Hold(Key::W, 1.5f);
  const float height = Here().y;
  EXPECT_GT(height, 2);
  // With no key held she must neither slide down nor climb on.
  Wait(1);
  EXPECT_TRUE(Is(EActionState::climbing));
  EXPECT_NEAR(Here().y, height, 0.1);

  Input::Press(Key::W);
  EXPECT_TRUE(Until([] { return Stands(); }, 5));
  // The key stays down for half a second after she stands, so a climb that starts anew at the top
  // would show.
  Wait(0.5f);
  Input::Release(Key::W);
  EXPECT_NEAR(Here().y, 6, 0.1);
  EXPECT_GT(Here().x, 4);
  EXPECT_TRUE(RunTo(7));
  EXPECT_TRUE(ReachIsEmpty());
}

TEST_F(Traversal, SheClimbsDownALadderOrJumpsOffIt) {
  Begin({.things = Thing("Ladder", 201, "3.65,3"), .ground = Rampart()});
  RunTo(4, 1);
  Hold(Key::W, 1.5f);
  Input::Press(Key::S);
  EXPECT_TRUE(Until([] { return Stands(); }));
  Input::Release(Key::S);
  Wait(0.5f);
  EXPECT_NEAR(Here().y, 0, 0.1);

  Hold(Key::W, 1.5f);
  // The direction is pressed before the jump and held through it, so that she leaves to the left,
  // away from the wall.
  Input::Press(Key::A);
  Tap(Key::Space, 1.2f);
  Input::Release(Key::A);
  EXPECT_LT(Here().x, 0);
  EXPECT_NEAR(Here().y, 0, 0.1);
}

TEST_F(Traversal, AtTheUpperEndOfALadderADirectionTakesHerOffItAndDownBackOn) {
  Begin({.things = Thing("Ladder", 201, "3.65,3"), .ground = Rampart()});
  // Two rests, four heights and three keys are tried, to find a height near the edge at which a
  // key is lost. Left takes her down to the floor; right and the jump both take her onto the top
  // at 6.
  for (const float rest : {0.f, 0.5f})
    for (const float feet : {4.2f, 4.8f, 5.2f, 5.5f})
      for (const Key side : {Key::A, Key::D, Key::Space}) {
        SCOPED_TRACE(fmt::format("{} at {} after {} s", ToText(side), feet, rest));
        Put({3.5f, 0});
        Input::Press(Key::W);
        Until([&] { return Here().y > feet; }, 6);
        Input::Release(Key::W);
        Wait(rest);
        Hold(side, 1);
        Wait(0.5f);
        EXPECT_TRUE(Stands());
        EXPECT_NEAR(Here().y, side == Key::A ? 0 : 6, 0.1);
        if (side == Key::A) {
          EXPECT_LT(Here().x, 1.5);
        }
      }

  for (const Key key : {Key::J, Key::K, Key::I}) {
    SCOPED_TRACE(ToText(key));
    Put({3.5f, 0});
    Input::Press(Key::W);
    // At 5.5 her feet are below the edge at 6, yet attack and roll must not let her fall back down
    // the ladder.
    Until([] { return Here().y > 5.5f; }, 6);
    Input::Release(Key::W);
    Tap(key, 0);
    EXPECT_TRUE(Until([] { return Is(EActionState::playerAttack) || Is(EActionState::PlayerRoll); }, 1));
    Wait(1.5f);
    EXPECT_NEAR(Here().y, 6, 0.1) << "she was half over it";
  }

  // From the top, down must find the ladder although she stands beyond its x of 3.65; the half
  // second is short enough that she is still above 4.
  for (const float x : {4.1f, 4.4f}) {
    Put({x, 6});
    Wait(0.2f);
    Hold(Key::S, 0.5f);
    EXPECT_TRUE(Is(EActionState::climbing)) << x;
    EXPECT_GT(Here().y, 4);
  }
}

TEST_F(Traversal, HerBladesCarryHerUpAWallLeapByLeap) {
  Begin({.things = Thing("ClimbWall", 201, "3.9,3"), .ground = Rampart()});
  RunTo(4, 1);
  // The great sword comes first to show that the wall refuses it; the same key works once she has
  // the dual blades.
  WeaponMgr::Instance().ChangeWeapon(WeaponType::GreatSword);
  Tap(Key::H, 0.2f);
  EXPECT_FALSE(Is(EActionState::climbingWall));
  EXPECT_TRUE(UIManager::Instance().IsShown(UIPage::ShowTipsPage)) << "it says what the wall wants";
  WeaponMgr::Instance().ChangeWeapon(WeaponType::DualBlade);
  Hold(Key::Space, 0.25f);
  Tap(Key::H, 0.5f);
  ASSERT_TRUE(Is(EActionState::climbingWall));
  const float first = Here().y;
  EXPECT_GT(first, 1);
  Wait(1);
  EXPECT_NEAR(Here().y, first, 0.05);

  Put({0, 0});
  Input::Press(Key::D);
  // The key comes while she is still on her way to the wall at 4, and must be remembered until she
  // gets there.
  Until([] { return Here().x > 1.8f; });
  Tap(Key::H, 0.3f);
  EXPECT_TRUE(Is(EActionState::climbingWall)) << "the hand may be a moment early";

  // Five leaps are the limit, so a wall she cannot get over ends the loop. The height is asked
  // again after each jump, because on top the climbing key has no use.
  for (int leap = 0; leap < 5 && Here().y < 6; ++leap) {
    Input::Press(Key::D);
    Hold(Key::Space, 0.3f);
    if (Here().y < 6) Tap(Key::H, 0.3f);
  }
  Wait(0.7f);
  Input::Release(Key::D);
  EXPECT_NEAR(Here().y, 6, 0.1);
  EXPECT_GT(Here().x, 4);
}

/// From wherever her head is level with the edge, or nearly, one more leap is the last, also without a direction.
TEST_F(Traversal, ALeapThatAllButReachesTheEdgeTakesHerOverIt) {
  Begin({.things = Thing("ClimbWall", 201, "3.9,3"), .ground = Rampart()});
  constexpr float Falls = 2.95f;  // before she clings
  for (const bool steers : {true, false})
    for (const float feet : {4.0f, 4.2f, 4.4f, 4.7f, 5.0f, 5.3f}) {
      SCOPED_TRACE(feet);
      Put({0, 0});
      // She is set down higher than wanted because she falls before she clings: for feet at 4.0
      // she starts at 6.95. The check of the height below tells when that distance no longer fits.
      Put({3.4f, feet + Falls});
      Tap(Key::H, 0.4f);
      ASSERT_TRUE(Is(EActionState::climbingWall));
      EXPECT_NEAR(Here().y, feet, 0.3);
      if (steers) Input::Press(Key::D);
      Tap(Key::Space, 1.2f);
      Input::Release(Key::D);
      EXPECT_NEAR(Here().y, 6, 0.1);
      EXPECT_GT(Here().x, 4);
    }
}

TEST_F(Traversal, ARingCatchesHerOverAGapAndSheLeapsOn) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 0.8,0") + Floor("5,0 30,0")});
  JumpAtTheRing();
  ASSERT_TRUE(Is(EActionState::swing));
  Wait(1);
  // She hangs straight below the ring, 2.2 under its height of 4.
  EXPECT_NEAR(Here().x, 2.5, 0.05);
  EXPECT_NEAR(Here().y, 1.8, 0.05);

  // Left comes first, since she arrived facing right. Turning must change both the facing and the
  // sign of the scale, and the swing must die down to the middle again.
  for (const bool right : {false, true}) {
    Hold(right ? Key::D : Key::A, 0.7f);
    Wait(0.7f);
    EXPECT_EQ(She().FaceRight(), right);
    EXPECT_EQ(She().LocalScale().x > 0, right);
    EXPECT_NEAR(Here().x, 2.5, 0.05);
  }

  Input::Press(Key::D);
  Tap(Key::Space, 1.2f);
  Input::Release(Key::D);
  EXPECT_GT(Here().x, 5);
  EXPECT_NEAR(Here().y, 0, 0.1);
}

TEST_F(Traversal, ARingCatchesHerHoweverSheFliesByAndAPressTooManyDoesNotThrowHerOff) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 0.8,0") + Floor("5,0 30,0")});
  // Each pair is a second key and the time between the jump and that key, so the ring has to catch
  // her out of a second jump, a roll or an attack.
  for (const auto& [also, later] : {std::pair(Key::Space, 0.1f),
                                    {Key::Space, 0.25f},
                                    {Key::Space, 0.4f},
                                    {Key::I, 0.1f},
                                    {Key::I, 0.25f},
                                    {Key::J, 0.25f},
                                    {Key::K, 0.25f}}) {
    SCOPED_TRACE(fmt::format("{} after {} s", ToText(also), later));
    Put({-1.2f, 0});
    Input::Press(Key::D);
    Wait(0.2f);
    Tap(Key::Space, later);
    Input::Press(also);
    EXPECT_TRUE(Until([] { return Is(EActionState::swing); }, 1));
    for (const Key key : {also, Key::D}) Input::Release(key);
    // This jump comes right after the catch and must be ignored. The one at the end of the round
    // comes later and frees her for the next.
    Tap(Key::Space, 0.6f);
    EXPECT_TRUE(Is(EActionState::swing));
    EXPECT_NEAR(Here().x, 2.5, 0.05);
    EXPECT_NEAR(Here().y, 1.8, 0.05);
    Tap(Key::Space, 1.2f);
  }
}

/// Such as a crate that has been pushed there.
TEST_F(Traversal, ARingThatSomethingKeepsHerFromLetsHerGoAgain) {
  // The wall at x 1.8 stands between her and the place under the ring at 2.5, so she can begin to
  // swing but never get there.
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 30,0") + Wall("1.8,0.5 1.8,3.2")});
  Put({0.4f, 0});
  JumpAtTheRing();
  ASSERT_TRUE(Is(EActionState::swing));
  EXPECT_TRUE(Until([] { return Stands(); }, 2));
  EXPECT_LT(Here().x, 1.8f);
}

TEST_F(Traversal, AJumpIsAnsweredAsSoonAsSheIsSeenToHoldTheRing) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 0.8,0") + Floor("5,0 30,0")});
  // A jump directly after the catch is ignored, but four frames later it must already count.
  for (const int frames : {4, 7, 11}) {
    Put({-1.2f, 0});
    JumpAtTheRing();
    m_Game.Frames(frames);
    Tap(Key::Space, 1.2f);
    EXPECT_TRUE(Stands()) << frames;
    EXPECT_GT(Here().x, 5) << frames;
  }
}

TEST_F(Traversal, AJumpOffARingLeadsTheWaySheFaces) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 0.8,0") + Floor("5,0 30,0")});
  for (const bool right : {true, false}) {
    Put({-1.2f, 0});
    JumpAtTheRing();
    Wait(0.5f);
    // She came in facing right, so only the other case needs a short press to turn her.
    if (!right) Hold(Key::A, 0.3f);
    Wait(0.5f);
    Tap(Key::Space, 1.2f);
    EXPECT_TRUE(Stands());
    // To the right she must pass 5, the far side of the gap. To the left the signs are turned: -x
    // > -0.8 means x < 0.8, the near side.
    EXPECT_GT(right ? Here().x : -Here().x, right ? 5 : -0.8f);
    Wait(0.5f);
  }
}

TEST_F(Traversal, ADirectionThatComesWithTheJumpOffARingLeadsHerToThatSide) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4"), .ground = Floor("-30,0 0.8,0") + Floor("5,0 30,0")});
  for (const Key way : {Key::A, Key::D})
    for (const int before : {-3, 0, 1, 4, 10})  // frames
      for (const float held : {0.05f, 0.2f}) {
        SCOPED_TRACE(fmt::format("{} {} frames before the jump, for {} s", ToText(way), before, held));
        // She comes from the side she will leap to, so she arrives facing the other way and the
        // direction has to turn her.
        Put({way == Key::A ? -1.2f : 6.2f, 0});
        Input::Press(way == Key::A ? Key::D : Key::A);
        Hold(Key::Space, 0.2f);
        ASSERT_TRUE(Until([] { return Is(EActionState::swing); }, 1));
        for (const Key key : {Key::A, Key::D}) Input::Release(key);
        Wait(0.6f);

        Input::Press(before < 0 ? Key::Space : way);
        m_Game.Frames(std::abs(before));
        Input::Press(before < 0 ? way : Key::Space);
        Wait(held);
        for (const Key key : {Key::Space, way}) Input::Release(key);
        Wait(1.2f);
        EXPECT_TRUE(Stands());
        EXPECT_GT(way == Key::A ? -Here().x : Here().x, way == Key::A ? -0.8f : 5);
      }
}

TEST_F(Traversal, ARingThatSheHasLeftCatchesHerWhenSheComesBack) {
  Begin({.things = Thing("SwingPoint", 201, "2.5,4")});
  JumpAtTheRing();
  Wait(0.5f);
  Tap(Key::Space, 0.25f);
  // She has to be off the ring first, or the swing found next would be the old one.
  ASSERT_TRUE(Is(EActionState::playerJump));
  Input::Press(Key::A);
  EXPECT_TRUE(Until([] { return Is(EActionState::swing); }, 1));
  Input::Release(Key::A);

  Wait(0.5f);
  Tap(Key::Space, 0.25f);
  Wait(1.5f);
  ASSERT_TRUE(Stands());
  // From right below she jumps without a direction, so the ring must also catch her when she rises
  // straight into it.
  Put({2.5f, 0});
  Hold(Key::Space, 0.2f);
  EXPECT_TRUE(Until([] { return Is(EActionState::swing); }, 1)) << "from below";
}

TEST_F(Traversal, StepWallsStandUprightAndStopHer) {
  Begin({.things = Thing("StepWallRight", 201, "3,5") + Thing("StepWallLeft", 202, "-3,5")});
  EXPECT_NEAR(Item(201).Self().Rotation(), 90, 0.01);
  EXPECT_NEAR(Item(202).Self().Rotation(), 270, 0.01);
  // RunTo gives false when she does not arrive, which here means that the wall has stopped her.
  EXPECT_FALSE(RunTo(3, 1.5f));
  EXPECT_FALSE(RunTo(-3, 2));
}

TEST_F(Traversal, ABoxMovesOnlyWhileSheHoldsItAndStaysWhereSheLeftIt) {
  Begin({.things = Thing("Box", 201, "3,0")});
  // Walking against the box without holding it must leave it in place, though its use sign is on.
  EXPECT_FALSE(RunTo(3, 1.5f));
  EXPECT_NEAR(Item(201).Postion().x, 3, 0.02);
  EXPECT_TRUE(Item(201).Self().Child("use").Active());

  Input::Press(Key::H);
  Wait(0.3f);
  Hold(Key::D, 6);
  const float pushed = Item(201).Postion().x;
  EXPECT_GT(pushed, 9);
  // Pulling back goes the other way for four seconds, and she must still be dragging at the end;
  // the box then lies more than four units back.
  Hold(Key::A, 4);
  EXPECT_TRUE(Is(EActionState::drag)) << "she has lost hold of it";
  Input::Release(Key::H);
  Wait(0.5f);
  const float left = Item(201).Postion().x;
  EXPECT_LT(left, pushed - 4);

  Hold(Key::Space, 0.2f);
  Hold(Key::D, 0.25f);
  Wait(1);
  EXPECT_TRUE(Stands());
  // She jumps onto the box, whose top is about 1.4 high, so the later check also covers a box that
  // has been stood on.
  EXPECT_NEAR(Here().y, 1.4, 0.15);
  ExpectForGood([&] { EXPECT_NEAR(Item(201).Postion().x, left, 0.05); });
}

TEST_F(Traversal, APlungeOntoTheVeryEdgeOfABoxComesToItsEnd) {
  Begin({.things = Thing("Box", 201, "3,0")});
  // The places lie around both edges of the box, 0.75 to 1.05 from its middle, where she may half
  // miss it and must still end standing.
  for (const float x : {1.95f, 2.05f, 2.15f, 2.25f, 3.75f, 3.85f, 3.95f, 4.05f}) {
    She().SetPostion({x, 4, 0});
    Wait(0.05f);
    Tap(Key::K, 2);
    EXPECT_TRUE(Stands()) << x << ": " << ToText(She().CurActionState()) << " at " << Here().x << "," << Here().y;
  }
}

TEST_F(Traversal, ABoxThatIsPushedOverALedgeFallsAndStaysBelow) {
  Begin({.things = Thing("Box", 201, "2,0"), .ground = Floor("-30,0 3,0") + Wall("3,0 3,-3") + Floor("3,-3 30,-3")});
  RunTo(2, 0.6f);
  Input::Press(Key::H);
  Wait(0.3f);
  Input::Press(Key::D);
  // The floor ends at 3, so at 3.8 most of the box is over the drop when she lets go.
  Until([] { return Item(201).Postion().x > 3.8f; });
  Input::Release(Key::D);
  Input::Release(Key::H);
  Wait(1.5f);
  ExpectForGood([] { EXPECT_NEAR(Item(201).Postion().y, -3, 0.1); });
}

// --- cut short

namespace {

// The order matters: the test uses the value as an index into its table of things.
enum class Grip { Ladder, LadderTop, Wall, Ring, Box };
enum class Cut { Death, Title, Exit, Hidden };

class LettingGo : public Traversal, public testing::WithParamInterface<Grip> {
 protected:
  void TakeHold() {
    if (GetParam() == Grip::Ring) {
      JumpAtTheRing();
      return Wait(0.3f);
    }
    // The rampart at 4 stops her, so she runs for a second and ends close to the thing.
    RunTo(4, 1);
    if (GetParam() == Grip::Wall) Hold(Key::Space, 0.25f);
    Input::Press(GetParam() == Grip::Wall || GetParam() == Grip::Box ? Key::H : Key::W);
    if (GetParam() == Grip::Box) Input::Press(Key::A);
    // At the ladder's top the flag turns false while she is still climbing; waiting for it catches
    // that moment, which a fixed time could miss.
    if (GetParam() == Grip::LadderTop)
      Until([] { return !She().CanClimbLadder; }, 5);
    else
      Wait(0.6f);
  }

  void CutShort(Cut cut) {
    if (cut == Cut::Hidden) Item(201).Self().SetActive(false);
    if (cut == Cut::Death) She().Property()->setCurHP(0);
    if (cut == Cut::Title) ScriptMgr::Instance().RunScript("backToTitle()");
    if (cut == Cut::Exit) ScriptMgr::Instance().RunScript("initScene(94,1,true)");
    // The keys stay down a little longer, as a player's would, so the cut has to work against a
    // grip that is still being asked for.
    Wait(0.1f);
    for (const Key key : {Key::W, Key::A, Key::H}) Input::Release(key);
    Wait(2);
    if (cut == Cut::Death) {
      EXPECT_TRUE(Is(EActionState::dead));
      EXPECT_TRUE(She().ActionPhysicsEx()->_IsGrounded);
    }
    if (cut == Cut::Death || cut == Cut::Title) {
      // Only the title case has to reach the login state; death skips the wait and loads over the
      // running game.
      ASSERT_TRUE(cut == Cut::Death || m_Game.RunTo(EGameState_LogIn));
      UIManager::Instance().CloseAllUI();
      GameSaveMgr::Instance().LoadAll(0);
      LevelMgr::Instance().Load(Level, 1, -1, cut == Cut::Death ? UIPage::MainPage : UIPage::BeginPage);
      Arrive();
    }
  }
};

}

TEST_P(LettingGo, WhateverCutsItShortLeavesHerFreeAndHerReachEmpty) {
  // One entry for each Grip, in the order of the enum; both ladder grips use the same ladder.
  const std::pair<std::string, EActionState> grips[] = {{Thing("Ladder", 201, "3.65,3"), EActionState::climbing},
                                                        {Thing("Ladder", 201, "3.65,3"), EActionState::climbing},
                                                        {Thing("ClimbWall", 201, "3.9,3"), EActionState::climbingWall},
                                                        {Thing("SwingPoint", 201, "2.5,4"), EActionState::swing},
                                                        {Thing("Box", 201, "3,0"), EActionState::drag}};
  const auto& [thing, state] = grips[size_t(GetParam())];
  Begin({.things = thing, .ground = Rampart()});
  // Death and title go back to save 0, which therefore has to exist before the first cut.
  GameSaveMgr::Instance().SaveAll();
  // Hidden comes last because it switches the thing off and nothing loads the place again
  // afterwards; the other three all do.
  for (const Cut cut : {Cut::Exit, Cut::Death, Cut::Title, Cut::Hidden}) {
    SCOPED_TRACE(int(cut));
    Put({0, 0});
    TakeHold();
    ASSERT_EQ(She().CurActionState(), state);
    CutShort(cut);
    EXPECT_TRUE(Stands()) << ToText(She().CurActionState());
    EXPECT_TRUE(ReachIsEmpty());
    // The grip at the ladder's top leaves this flag false, and if it stayed so she could not use a
    // ladder again.
    EXPECT_TRUE(She().CanClimbLadder);
    Put({0, 0});
    // A climb or swing may suspend her fall, so a jump that brings her back to the floor shows
    // that it works again.
    Tap(Key::Space, 1.2f);
    EXPECT_NEAR(Here().y, 0, 0.1) << "she has no weight";
    EXPECT_TRUE(RunTo(-2));
  }
}
INSTANTIATE_TEST_SUITE_P(Grips, LettingGo,
                         testing::Values(Grip::Ladder, Grip::LadderTop, Grip::Wall, Grip::Ring, Grip::Box));
