#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// On its feet, or sitting. Every state that ends leads here.
class ActionStateStand : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::stand; }
  void Begin() override;
  void End() override;
  void OnAnimationEnd() override {}
  bool CheckCanBreak(EActionState next) override;

  void SitDown();
  void SitOver();

  bool m_bInSit = false;
};
