#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine hangs from a swing point, by her hands.
class ActionStateSwing : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::swing; }
  void Begin() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  void ChangeDir(bool isRight);
  void ExitSwing() { SetFinished(true); }

 private:
  enum class State { Begin, Swing, ChangeFace };
  State m_CurState = State::Begin;
};
