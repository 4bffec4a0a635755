#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine in the air: two jumps, her fall, her landing.
class ActionStatePlayerJump : public ActionStateBase {
 public:
  explicit ActionStatePlayerJump(ActionStateFSMSystem& system) : ActionStateBase(system) { m_CanBreakToOwn = true; }
  EActionState StateID() const override { return EActionState::playerJump; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  bool CanJump() const { return !m_bIsJump2; }
  /// A jump in the air begins her rise anew: until she has risen most of the way she would lose by it.
  bool LiftsHigher() const;
  bool TakesOff() const { return m_CurState == State::Jumpre; }
  /// allowAir: a first jump is due although she isn't on the ground.
  void Jump(bool allowAir);
  /// With no direction held she flies the way that she faces, until she lands.
  void FlyOn(bool on) { m_FliesOn = on; }
  bool FliesOn() const { return m_FliesOn; }
  /// Drops through a platform; fromStand: she was standing or sitting on it.
  void JumpDown(bool fromStand);
  /// The ground may have gone: she falls, or stands again if it hasn't.
  void Fall();
  void TouchedGround();
  /// Both jumps are hers again, and the roll in the air.
  void ResetJump();

 private:
  enum class State { None, Jumpre, Jumping, Jumploop, Jumpre2, Jumping2, Jumploop2, Jumped };
  void ChangeState(State state);
  void Landed();

  State m_CurState = State::None;
  bool m_bIsJump1 = false, m_bIsJump2 = false;  // used in this flight
  bool m_FliesOn = false;
  bool m_bReadyDown = false;
  float m_ReadyTime = 0;
  bool m_bBackToStand = false;
  bool m_bChangeByStand = false;
  float m_PreTime = 0;  // on the ground since the take-off began
};
