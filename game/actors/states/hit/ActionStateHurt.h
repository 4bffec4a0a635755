#pragma once
#include "game/actors/Character.h"

/// What a hit does to somebody: a flinch, a step back, or a fall with landing and getting up.
class ActionStateHurt : public ActionStateBase {
 public:
  explicit ActionStateHurt(ActionStateFSMSystem& system) : ActionStateBase(system) { m_CanBreakToOwn = true; }
  EActionState StateID() const override { return EActionState::hurt; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  // --- called right after the change to this state was granted
  /// Thrown up; it lands after this time at the earliest.
  void FluFall(float time, bool isFlyFall);
  void HitFall();
  /// Hit while it lies on the ground, or is about to.
  void HitGround();
  void Retreat();
  /// Rolls away, if it is on the ground.
  void Roll();

  void TouchGround();
  void Roar() { PlaySpine(ESpineAni::Roar, false); }
  void StandUp() { PlaySpine(ESpineAni::StandUp, false); }
  void StandUpWeak() { PlaySpine(ESpineAni::StandUp_Weak, false); }
  bool IsFlying() const { return m_CurState == SubState::FluFalling; }

  bool m_isDead = false;  // it died on the way down
  bool AttackUp = false;

 private:
  enum class SubState { None, Retreat, FluFalling };
  enum class FluFalling { None, Fall, HitGround, StandUp };
  void FallFor(float time, ESpineAni clip, bool isFlyFall, bool isFallDown);
  void LieOnGround(ESpineAni clip, const char* suffix = "");

  SubState m_CurState = SubState::None;
  FluFalling m_FluState = FluFalling::None;
  bool m_bIsFallDown = false, m_bIsFlyFall = false;  // what the fall that goes on was
  bool m_bReadyFly = false;
  float m_FlyTime = 0;
  bool m_NextFallDown = false, m_NextFlyFall = false;  // and what it is once its time is up
};
