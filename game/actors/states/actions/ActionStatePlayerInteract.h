#pragma once
#include "game/actors/Character.h"

/// The heroine works a stick: one clip while the key is held, one when it is let go.
class ActionStatePlayerInteract : public ActionStateBase {
 public:
  enum class EState { start, doing, end };

  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::playerInteract; }
  void Begin() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  void playAni(EStickInteract state);
  void ChangeState(EState state);

 private:
  EStickInteract m_curState = EStickInteract::unknown;
  EState m_state = EState::start;
};
