#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

enum class EParryState : int { ReadyParry, Parrying, FinishParry, NormalParyy, SuccessParyy };

/// A parry that lasts while the key is held.
class ActionStateDefence : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::defence; }
  void Begin() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  /// A blow is caught. No moment counts as the perfect one.
  void Parry() { ChangeParryState(EParryState::NormalParyy); }
  void ParryOver() { ChangeParryState(EParryState::FinishParry); }

 private:
  void ChangeParryState(EParryState state);
  EParryState m_ParryState = EParryState::ReadyParry;
};
