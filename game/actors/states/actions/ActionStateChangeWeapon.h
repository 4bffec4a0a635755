#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine takes another weapon: a tenth of a second, or as long as its clip.
class ActionStateChangeWeapon : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::changing_weapon; }
  void Begin() override;
  void Excute() override;
  void End() override;
  bool CheckCanBreak(EActionState next) override;

  /// hadEvent: with a clip of its own.
  void ChangeWeapon(bool forward, bool hadEvent);

 private:
  float m_CurTime = 0;
  bool m_bPlayAni = false;
  bool m_bIsOver = false;
};
