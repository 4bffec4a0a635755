#pragma once
#include <gmock/gmock.h>

#include <functional>
#include <span>

#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/monsters/Monster.h"
#include "tests/support/TestGame.h"

/// A monster without a mind: it does what it is told, and lands like the others.
class Swordman : public Monster {
 public:
  static constexpr float HP = 100;
  static Swordman* Create(int index, float x);

  void Init() override;
  void InitActionStateSystem() override;
  void InitProperty() override;
  void TouchGround() override;
  void Died(int64_t) { ++s_Deaths; }

  static inline int s_Deaths = 0;
};

/// The heroine with all weapons on a long floor, at x −5. Tests steer her and the swordmen by their verbs.
class Fighters : public testing::Test {
 public:
  using enum EActionState;
  using Trigger = PlayerAttackFormsData::Trigger;
  static constexpr float Floating = 0.05f;  // fighters stand that high above the ground

  /// A way into a state, as the game takes it, and what there is to see until the fighter stands again.
  struct Way {
    EActionState state;
    void (*enter)(Character&);
    const char* clips;
    void (*leave)(Character&) = nullptr;  // a second later, where a state ends by a call
    bool fromAir = false;
  };
  /// Her grabs need a swordman.
  static std::span<const Way> HerWays();
  static std::span<const Way> MonsterWays();

  static bool To(Character& fighter, EActionState state) { return fighter.ActionStateSystem().ChangeState(state); }
  static void JumpUp(Character& fighter);
  // Blows, as their effects deal them.
  static void Flinch(Character& fighter) { To(fighter, hurt); }
  static void Launch(Character& fighter);
  static void KnockDown(Character& fighter);
  static void Stun(Character& fighter);
  static void Tow(Character& fighter);

  static MyPlayer& She() { return *MyPlayer::Instance(); }

 protected:
  Fighters();

  /// Sets out on the way at x 0.
  void Enter(Character& fighter, const Way& way);
  /// Goes all the way. What is to happen meanwhile does so after its first frames.
  void ComesBack(Character& fighter, const Way& way, const std::function<void()>& meanwhile = {});
  static void ExpectAtRest(const Character& fighter);

  TestGame m_Game{EGameState_LogIn};
};
