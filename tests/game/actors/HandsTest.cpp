/*
 * Presses the heroine's keys at awkward moments and checks that the move the player meant still
 * comes out. A test puts her in place, taps or holds keys, lets frames pass and reads her state,
 * clip, facing or height. Many sweep a range of frame offsets instead of working out the critical
 * one, and name the offset in the message. Until and Rise both run the game on, so whatever
 * follows sees her later than before the call. Several cases share one game within a test, so
 * loops put her back and often wait for stand before the next pass.
 */
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/Assets.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/HitStop.h"
#include "game/progression/items/PackageMgr.h"
#include "tests/support/Yard.h"

// Keys as a hand presses them: too early, two at once, once too often. No press may be lost for it.

namespace {

class Hands : public Yard {
 protected:
  // Returns at once if she is already in the state, so call it after the key has had a frame to
  // act. The assertion leaves this helper and not the test, which goes on after a failure.
  void Until(EActionState state) {
    for (int frame = 0; frame < 300 && She().CurActionState() != state; ++frame) m_Game.Frames(1);
    ASSERT_EQ(She().CurActionState(), state);
  }
  /// How much higher than now she gets within a second.
  float Rise() {
    // Measured from where she is at the call, on the ground or in the air: from 1.0 with a peak at
    // 2.5 it gives 1.5, wherever she is when the second ends. A plain fall gives 0.
    const float start = She().Postion().y;
    float top = start;
    for (int frame = 0; frame < 60; ++frame) {
      m_Game.Frames(1);
      top = std::max(top, She().Postion().y);
    }
    return top - start;
  }
  // The one name serves for both object and layer, so it must be a layer that Layers knows.
  static void Ground(const char* layer, const std::vector<Vector2>& points) {
    Object* ground = Object::Create(layer);
    ground->m_Layer = Layers::Number(layer);
    ground->Add<EdgeCollider>()->SetPoints(points);
  }
};

}

TEST_F(Hands, AJumpInTheMomentOfLeavingALedgeLiftsHer) {
  Ground("Floor", {{-10, 4}, {0, 4}});
  for (int late = 0; late < 4; ++late) {
    // One unit short of the ledge's end at x 0, so holding D runs her off it.
    Put({-1, 4});
    Input::Press(Key::D);
    // Running off the ledge puts her in playerJump without any jump key, which marks the moment
    // from which late is counted.
    Until(EActionState::playerJump);
    m_Game.Frames(late);
    Tap(Key::Space);
    // Without the jump she would only fall, and Rise would give about 0.
    EXPECT_GT(Rise(), 1.2) << late << " frames late";
    Input::Release(Key::D);
    Until(EActionState::stand);
  }
}

TEST_F(Hands, ASecondJumpCarriesHerHigherHoweverSoonItComes) {
  Tap(Key::Space);
  const float once = Rise();
  // Gaps from 2 to 26 frames, thirteen in all, each compared with the height of a single jump.
  for (int apart = 2; apart < 28; apart += 2) {
    Put({0, 0});
    const float ground = She().Postion().y;
    Tap(Key::Space, apart);
    Tap(Key::Space);
    EXPECT_GT(She().Postion().y + Rise() - ground, once) << apart << " frames apart";
  }
}

TEST_F(Hands, DownCountsInTheMomentOfTheJump) {
  for (const Key before : {Key::D, Key::Space, Key::J, Key::K})
    for (const int frames : {1, 10, 25}) {
      Put({55.2f, 4});
      Tap(before, 4);
      // The earlier key may have lifted her off the plank, so down is not pressed until she is
      // back, or 90 frames have passed.
      for (int frame = 0; frame < 90 && !She().ActionPhysicsEx()->_IsGrounded; ++frame) m_Game.Frames(1);
      Input::Press(Key::S);
      m_Game.Frames(frames);
      Tap(Key::Space, 60);
      Input::Release(Key::S);
      // She was put at height 4; below 3.5 she has dropped through instead of jumping.
      EXPECT_LT(She().Postion().y, 3.5) << ToText(before) << ", then down for " << frames << " frames";
    }
}

TEST_F(Hands, HerLeapWithTheBowIsSafeUntilSheLands) {
  for (const int flight : {8, 18, 30}) {
    Put({0, 0});
    Tap(Key::Space, flight);
    Tap(Key::L, 2);
    // Checks before each frame from take-off with the bow until she touches ground, so a single
    // vulnerable frame fails.
    for (; !She().ActionPhysicsEx()->_IsGrounded; m_Game.Frames(1))
      ASSERT_EQ(She().ActorParm()._state, ActorState::Invincible) << flight;
    m_Game.Frames(2);
    EXPECT_EQ(She().ActorParm()._state, ActorState::Normal);
  }
}

TEST_F(Hands, AJumpThatABlowOrARollHasOvertakenDoesNotCostTheNext) {
  for (const Key other : {Key::J, Key::I})
    for (int frames = 1; frames < 4; ++frames) {
      Put({0, 0});
      Tap(Key::Space, frames);
      Tap(other, 90);
      Tap(Key::Space);
      // This jump starts from the ground after a pause of 90 frames, so the bar is 2.7 and not the
      // 1.2 asked of jumps in the air.
      EXPECT_GT(Rise(), 2.7) << ToText(other) << " after " << frames << " frames";
    }
}

TEST_F(Hands, HerSecondJumpFollowsACutThatBeganAsSheTookOff) {
  Tap(Key::Space, 5);
  Tap(Key::J, 12);
  Tap(Key::Space);
  EXPECT_GT(Rise(), 1.2);
}

TEST_F(Hands, ARollTooManyInTheAirLeavesHerTheSecondJump) {
  Tap(Key::Space, 15);
  Tap(Key::I, 25);
  Tap(Key::I, 2);
  Tap(Key::Space);
  EXPECT_GT(Rise(), 1.2);
}

TEST_F(Hands, ARollInTheMomentOfLandingFromOneIsARoll) {
  // The landing frame isn't computed; the range is wide enough for the second press to meet it
  // somewhere.
  for (int frames = 18; frames < 50; ++frames) {
    Put({0, 0});
    Tap(Key::Space, 14);
    Tap(Key::I, frames);
    Tap(Key::I, 90);
    EXPECT_EQ(She().CurActionState(), EActionState::stand) << frames;
  }
}

TEST_F(Hands, AHitStopDelaysAJumpAndNoMore) {
  for (int frames = 1; frames < 8; ++frames) {
    Put({0, 0});
    Tap(Key::Space, frames);
    HitStop(0.15f);
    // Outlasts the hit stop by 0.1 seconds, in which the delayed jump has to begin.
    m_Game.Run(0.25f);
    EXPECT_EQ(She().CurActionState(), EActionState::playerJump) << frames;
    // Read before Rise moves her, so the sum below is her peak above the ground: 0.6 now and 1.0
    // more make 1.6.
    const float height = She().Postion().y;
    EXPECT_GT(height + Rise(), 1.2) << frames;
  }
}

TEST_F(Hands, ACutInTheAirThatBeginsInAHitStopHoldsHerThere) {
  Tap(Key::Space, 8);
  HitStop(0.1f);
  Tap(Key::J);
  EXPECT_LT(Rise(), 0.2);
}

TEST_F(Hands, ASmallStepDownDoesNotSeatHerOnceSheHasDroppedThroughAPlank) {
  Put({55.5f, 4});
  Input::Press(Key::S);
  m_Game.Frames(3);
  Tap(Key::Space, 40);
  Input::Release(Key::S);
  // Unless she really dropped through the plank, the steps below would prove nothing.
  ASSERT_LT(She().Postion().y, 2);

  Ground("Floor", {{-10, 3}, {0, 3}});
  // A drop of 0.4 where the floor ends at x 0.
  Ground("Step", {{0, 2.6f}, {30, 2.6f}});
  for (int start = 0; start < 6; ++start) {
    // Starts from −1.0 to −1.5, so that she crosses the edge at different points of a frame's
    // travel.
    Put({-1 - 0.1f * float(start), 3});
    Input::Press(Key::D);
    m_Game.Run(1.5f);
    Input::Release(Key::D);
    EXPECT_GT(She().Postion().x, 4) << start;
    m_Game.Run(0.5f);
  }
}

TEST_F(Hands, SheDoesNotSlideOnWhileSheDrinksOrIsStunned) {
  for (const EActionState state : {EActionState::healUp, EActionState::stun})
    for (const bool lands : {false, true}) {
      Put({0, 0});
      She().Property()->setCurHP(10);
      Input::Press(Key::D);
      m_Game.Frames(20);
      if (lands) Tap(Key::Space, 10);
      // Skipped unless she jumped; otherwise it waits for the clip of her landing, so that the
      // drink or the stun falls into it.
      for (int frame = 0; lands && frame < 90 && Clip() != "jumped"; ++frame) m_Game.Frames(1);
      m_Game.Frames(4);
      if (state == EActionState::stun)
        She().Buff()->addBuff(BuffID::Stun);
      else
        Tap(Key::U);
      Input::Release(Key::D);
      const float x = She().Postion().x;
      m_Game.Frames(20);
      ASSERT_EQ(She().CurActionState(), state);
      EXPECT_NEAR(She().Postion().x, x, 0.15) << ToText(state) << ", landing: " << lands;
      // Lets the drink or the stun run out before the next case.
      m_Game.Run(4);
    }
}

TEST_F(Hands, OnePushAndAStrikeIsAStrikeThatWay) {
  for (const bool right : {true, false})
    for (const auto& [attack, strike, lunge] :
         {std::tuple(Key::J, "W1_atkA", "W1_dash"), {Key::K, "W2_atkA", "W2_gale"}}) {
      const Key way = right ? Key::D : Key::A;
      for (const int pushes : {1, 2}) {
        // She faces away at first, so the right facing at the end must come from the push.
        Put({0, 0}, !right);
        for (int push = 0; push < pushes; ++push) Tap(way, 4);
        Tap(attack, 4);
        EXPECT_EQ(Clip(), pushes == 1 ? strike : lunge);
        EXPECT_EQ(She().FaceRight(), right);
        Until(EActionState::stand);
      }
    }
}

TEST_F(Hands, OfADirectionAndABlowOrRollAtOnceEitherMayComeFirst) {
  for (const Key act : {Key::I, Key::J, Key::K, Key::L})
    for (const bool directionFirst : {true, false})
      for (const int apart : {0, 1}) {
        SCOPED_TRACE(fmt::format("{} and A, {} apart, A first: {}", ToText(act), apart, directionFirst));
        Put({0, 0});
        Input::Press(directionFirst ? Key::A : act);
        // With apart 0 no frame runs between the presses, and both keys go down in the same one.
        m_Game.Frames(apart);
        Input::Press(directionFirst ? act : Key::A);
        m_Game.Frames(6);
        EXPECT_FALSE(She().FaceRight());
        // The facing she reports and the mirroring of her figure are checked separately, since one
        // could turn without the other.
        EXPECT_LT(She().LocalScale().x, 0);
        for (const Key key : {act, Key::A}) Input::Release(key);
        m_Game.Frames(20);
        if (act == Key::I) {
          EXPECT_LT(She().Postion().x, -2);
        }
        Until(EActionState::stand);
      }
}

TEST_F(Hands, WhoHoldsDownAsWellAsAWayRunsOn) {
  for (const Key act : {Key::I, Key::Space, Key::J, Key::K, Key::L}) {
    Put({0, 0});
    Input::Press(Key::D);
    m_Game.Frames(10);
    Input::Press(Key::S);
    Tap(act, 120);
    // D is still held after two seconds, so she must be running again, although S is down too.
    EXPECT_EQ(Clip(), "run") << "after " << ToText(act);
    for (const Key key : {Key::S, Key::D}) Input::Release(key);
    Until(EActionState::stand);
  }
}

TEST_F(Hands, ATurnAskedForDuringABlowIsSeenAfterIt) {
  for (const Key act : {Key::J, Key::K, Key::L}) {
    Put({0, 0});
    Tap(act, 8);
    Tap(Key::A);
    // The blow keeps its direction; the tap on A is remembered and takes effect once she stands
    // again.
    EXPECT_TRUE(She().FaceRight());
    Until(EActionState::stand);
    m_Game.Run(1);
    EXPECT_FALSE(She().FaceRight());
    EXPECT_LT(She().LocalScale().x, 0);
  }
}

TEST_F(Hands, HerTemplateSaysHowLongADirectionCountsAndHowHighSheJumps) {
  std::string body = Assets::Load<TextAsset>("Actor/MC")->text;
  // Goes in front of an existing tag. Were that tag gone, find would give npos and insert would
  // throw std::out_of_range.
  body.insert(body.find("<ObjStateTags"), R"(<PlayerPhysics2D m_JumpHight="4.5" m_JumpHight2="2"/>
    <InputCharacterController SpaceTime="0.8"/>)");
  m_Game.Write("Actor/MC.xml", body);
  // Starts the game after the template is written, so that she is built from the changed one.
  Begin();
  // 40 frames are two thirds of a second, within the 0.8 set above, so W still counts when K
  // comes.
  Tap(Key::W, 40);
  Tap(Key::K, 4);
  EXPECT_EQ(Clip(), "W2_launch");
  Until(EActionState::stand);
  auto& motion = She().Self().Get<PlayerPhysics2D>();
  motion.PlayerJump1();
  EXPECT_NEAR(Rise(), 4.5, 0.3);
  Until(EActionState::stand);
  motion.PlayerJump2();
  EXPECT_NEAR(Rise(), 2, 0.3);
}

TEST_F(Hands, NoCornerHoldsHer) {
  Ground("Floor", {{-10, 4}, {0, 4}});
  Ground("Step", {{10, 4}, {20, 4}});
  // Each edge with the side on which the ground ends. For edge 10, side −1 and 8 mm she starts at
  // 9.992, just off the step; −1 mm puts her just on it.
  for (const auto& [edge, side] : {std::pair(0.0f, 1.0f), {10, -1}, {20, 1}})
    for (const int millimetres : {-1, 1, 2, 3, 4, 5, 8, 20, 60}) {
      Put({edge + side * 0.001f * float(millimetres), 4});
      m_Game.Run(1);
      ASSERT_EQ(She().CurActionState(), EActionState::stand) << millimetres << " mm beyond " << edge;
    }
}

TEST_F(Hands, APotionWaitsForNoMoreThanABlowDoes) {
  const auto thirst = [] {
    She().Property()->setCurHP(10);
    PackageMgr::Instance().AddItem(ItemID::Potion, 1, false);
  };
  const auto drinks = [&](Key first, int frames, Key key) {
    Put({0, 0});
    thirst();
    Tap(first, frames);
    const std::string before = Clip();
    Tap(key);
    bool answered = false;
    for (int frame = 0; frame < 40; ++frame) {
      m_Game.Frames(1);
      // A drink is known by its clip. A blow must show a W1_atk clip other than the one running at
      // the press, or the first key's own cut would pass for the answer.
      answered |= key == Key::U ? Clip() == "healUp" : Clip() != before && Clip().starts_with("W1_atk");
    }
    Until(EActionState::stand);
    return answered;
  };
  for (const Key first : {Key::I, Key::K, Key::J})
    for (int frames = 8; frames < 40; frames += 2)
      EXPECT_GE(drinks(first, frames, Key::U), drinks(first, frames, Key::J)) << ToText(first) << " " << frames;

  // Whenever it comes in a roll or after a blow, it waits for its moment.
  for (const bool hurt : {false, true})
    for (int frames = 1; frames < 30; frames += 4) {
      Put({0, 0});
      thirst();
      hurt ? void(She().ActionStateSystem().ChangeState(EActionState::hurt)) : Tap(Key::I);
      m_Game.Frames(frames);
      Tap(Key::U);
      const int before = PackageMgr::Instance().Count(ItemID::Potion);
      m_Game.Run(1.4f);
      EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), before - 1) << frames << (hurt ? " hurt" : " rolling");
      Until(EActionState::stand);
    }

  // A blow before she has swallowed spills it, which costs nothing.
  Put({0, 0});
  thirst();
  Tap(Key::U, 15);
  She().ActionStateSystem().ChangeState(EActionState::hurt);
  // The potion is counted after the blow has struck, and must still be there once the drink would
  // have been over.
  const int before = PackageMgr::Instance().Count(ItemID::Potion);
  m_Game.Run(1.2f);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), before);
  Until(EActionState::stand);

  // A jump right after it means away from here.
  Put({0, 0});
  thirst();
  // Counted before the drink begins, so a potion used up in its first frames would show.
  const int potions = PackageMgr::Instance().Count(ItemID::Potion);
  Tap(Key::U, 6);
  Tap(Key::Space);
  EXPECT_GT(Rise(), 1.2);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), potions);
  Until(EActionState::stand);

  // as she gets up
  Put({0, 0});
  thirst();
  She().ActionStateSystem().ChangeState(EActionState::hurt);
  She().State<ActionStateHurt>(EActionState::hurt).HitFall();
  for (int frame = 0; frame < 120 && Clip() != "standUp"; ++frame) m_Game.Frames(1);
  m_Game.Frames(18);
  Tap(Key::U, 4);
  EXPECT_EQ(Clip(), "healUp");
}

TEST_F(Hands, HerBladesLetHerRollOutOfEveryCutAtOnce) {
  for (const char* cut : {"W1_atkA", "W1_atkB", "W1_atkC", "W1_atkD", "W1_atkE"}) {
    Put({0, 0});
    // Taps J until the wanted cut is on screen; the limit of 60 presses keeps a chain that never
    // gets there from hanging the test.
    for (int presses = 0; presses < 60 && Clip() != cut; ++presses) Tap(Key::J, 4);
    ASSERT_EQ(Clip(), cut);
    m_Game.Frames(1);
    Tap(Key::I, 2);
    EXPECT_EQ(She().CurActionState(), EActionState::PlayerRoll) << cut;
    Until(EActionState::stand);
  }
}

TEST_F(Hands, SheRollsAsFarAfterALoadAsBefore) {
  Tap(Key::K, 60);
  She().Load();
  Put({0, 0});
  Tap(Key::I, 60);
  // The roll must keep its usual length, 3.0 to 3.4, although a blow was made before she was
  // loaded anew.
  EXPECT_NEAR(She().Postion().x, 3.2, 0.2);
}
