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

  /// When she can't yet, or a blow keeps her from swallowing, she remembers it for a moment.
  void Ask();
  void TickAsked();
  /// She would rather get away.
  void Forget() { m_AskedFor = 0; }

 private:
  float m_AskedFor = 0;  // seconds that are left of that moment
};
