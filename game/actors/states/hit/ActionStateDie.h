#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The end. Nothing leads out of it: others vanish with their last clip, the heroine lies there until a slot is loaded.
class ActionStateDie : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::dead; }
  /// Back to life with all its HP.
  void Resurrection();
  void Begin() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState) override { return false; }

  bool m_skipAni = false;  // it died where it lies
};
