#pragma once
#include "engine/base/Event.h"
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster in the heroine's grip.
class ActionStateBeGraped : public ActionStateBase, public Tracked {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::beGraped; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState) override { return false; }

  void Hurt() { ChangeState(State::Hurt); }
  void Through(bool right);
  /// She lets go.
  void QuitBeGrap();

 private:
  enum class State { Begin, Idle, Hurt, BeThrough1, BeThrough2, BeThrough3 };
  void ChangeState(State state);
  void TouchGround();

  State m_CurState = State::Begin;
  bool m_bAniFinish = false;   // over with this clip
  Event<> m_TouchGroundEvent;  // the monster's own, while it flies
};
