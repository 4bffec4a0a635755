#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// Stunned for a time, perhaps after a recoil.
class ActionStateStun : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::stun; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  // --- set before the change to this state
  void SetTime(float time) { m_LifeTime = time; }
  void BeRebound(bool isRebound) { m_bInRebound = isRebound; }
  /// Whether a hit ends it.
  void CanBreak(bool canBreak) { m_canBreak = canBreak; }

 private:
  enum class State { Rebound, Stun, Stuned };
  void ChangeState(State state);

  State m_CurState = State::Stun;
  float m_LifeTime = 0;
  bool m_bInRebound = false;
  bool m_canBreak = false;
};
