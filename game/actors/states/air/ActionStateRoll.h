#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster rolls, and nothing hits it.
class ActionStateRoll : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::roll; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  /// How long it rolls; getting up after a fall is a roll as well.
  void SetTime(float time, bool isHurt);

 private:
  enum class State { Step_1_1, Step_1_2, Step_2, Step_3 };
  void ChangeState(State state);

  State m_CurState = State::Step_1_1;
  float m_Time = 0;
  float m_MaxTime = 2;
  bool m_isHurt = false;
};
