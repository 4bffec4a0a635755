#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine's roll: on the ground in steps, once in each flight, and from a blow that she has let pass into a
/// counterattack.
class ActionStatePlayerRoll : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::PlayerRoll; }
  void Begin() override;
  void End() override;
  void OnAnimationEnd() override;
  void AniEventPoint(const std::string& point) override;
  bool CheckCanBreak(EActionState next) override;

  /// Once in each flight.
  bool CanRoll() const;
  bool InCounterattack() const { return m_bCounterattack; }
  /// A blow of his went through her.
  void CounterAttack(const Character* attacker);
  /// Toward a direction that went down together with the roll.
  void TurnInTime();
  void ResetAirRoll() { m_bRollInAir = false; }
  /// A roll that was asked for just above the ground is one on the ground.
  bool LandsRolling();
  /// She rolls against the edge of the ground.
  void ChangeBoundary();

 private:
  enum class State { Step_1, Step_2, Step_3, Step_4, Air };
  void ChangeState(State state);
  void Lunge();

  bool m_bCounterattack = false;
  Ref<const Character> m_Evaded;  // whom she counters
  State m_CurState = State::Step_1;
  bool m_IsRight = true;      // the way that she began it
  bool m_bRollInAir = false;  // used in this flight
};
