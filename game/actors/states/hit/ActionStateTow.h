/*
 * A state whose length is a countdown: EnterTow sets the time, Excute uses it up, the end of a
 * clip means nothing to it, and CheckCanBreak turns down every other state.
 */
#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// Pulled along by somebody's shot.
class ActionStateTow : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::beTow; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override {}
  bool CheckCanBreak(EActionState) override { return false; }

  void EnterTow(float towTime) { m_TowTime = towTime; }

 private:
  float m_TowTime = 0;
};
