#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster guards for a time. Blows wear the guard down; a broken one leaves it stunned.
class ActionStateMonsterDefence : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::monsterDefence; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  void SetDefTime(float time) { m_DefTime = time; }
  void DefBeHit();
  void ReduceDefValue(float value);
  void FinishDefend() { ChangeDefState(EDefenceState::finishDefend); }

 private:
  enum class EDefenceState { readyDefend, defending, beBroken, finishDefend, beHit };
  void ChangeDefState(EDefenceState state);
  bool IsGuarding() const;

  EDefenceState m_DefState = EDefenceState::readyDefend;
  float m_DefTime = 0;   // how long
  float m_time = 0;      // so far
  float m_DefValue = 0;  // what blows have left of it
};
