#pragma once
#include "game/actors/states/attack/ActionAttack.h"

/// A monster attacks in the air: it hangs there for one clip, then falls.
class ActionStateAttackSky : public ActionAttack {
 public:
  using ActionAttack::ActionAttack;
  EActionState StateID() const override { return EActionState::attackSky; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  /// It has as many of these in one flight as it has clips for them.
  bool CanAttack() const;
  void TouchGround();

 private:
  void ChangeToFall();
  int m_iLastIndex = 0;
};
