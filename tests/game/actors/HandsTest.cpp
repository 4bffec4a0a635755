#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/scene/Layers.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/HitStop.h"
#include "tests/support/Yard.h"

// Keys as a hand presses them: too early, two at once, once too often. No press may be lost for it.

namespace {

class Hands : public Yard {
 protected:
  void Tap(Key key, int frames = 1) {
    Input::Press(key);
    m_Game.Frames(1);
    Input::Release(key);
    m_Game.Frames(frames - 1);
  }
  void Until(EActionState state) {
    for (int frame = 0; frame < 300 && She().CurActionState() != state; ++frame) m_Game.Frames(1);
    ASSERT_EQ(She().CurActionState(), state);
  }
  /// How much higher than now she gets within a second.
  float Rise() {
    const float start = She().Postion().y;
    float top = start;
    for (int frame = 0; frame < 60; ++frame) {
      m_Game.Frames(1);
      top = std::max(top, She().Postion().y);
    }
    return top - start;
  }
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
    Put({-1, 4});
    Input::Press(Key::D);
    Until(EActionState::playerJump);
    m_Game.Frames(late);
    Tap(Key::Space);
    EXPECT_GT(Rise(), 1.2) << late << " frames late";
    Input::Release(Key::D);
    Until(EActionState::stand);
  }
}

TEST_F(Hands, AJumpThatABlowOrARollHasOvertakenDoesNotCostTheNext) {
  for (const Key other : {Key::J, Key::I})
    for (int frames = 1; frames < 4; ++frames) {
      Put({0, 0});
      Tap(Key::Space, frames);
      Tap(other, 90);
      Tap(Key::Space);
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
  ASSERT_LT(She().Postion().y, 2);

  Ground("Floor", {{-10, 3}, {0, 3}});
  Ground("Step", {{0, 2.6f}, {30, 2.6f}});
  for (int start = 0; start < 6; ++start) {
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
      m_Game.Run(4);
    }
}

TEST_F(Hands, SheRollsAsFarAfterALoadAsBefore) {
  Tap(Key::K, 60);
  She().Load();
  Put({0, 0});
  Tap(Key::I, 60);
  EXPECT_NEAR(She().Postion().x, 3.2, 0.2);
}
