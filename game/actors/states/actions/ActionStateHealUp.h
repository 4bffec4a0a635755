#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine drinks her potion. It is gone once she has swallowed, and not before.
class ActionStateHealUp : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::healUp; }
  void Begin() override;
  void AniEventPoint(const std::string& point) override;
  bool CheckCanBreak(EActionState next) override;

  bool HasSwallowed() const { return m_HasSwallowed; }

 private:
  bool m_HasSwallowed = false;
};
