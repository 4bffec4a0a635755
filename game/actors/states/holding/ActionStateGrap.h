#pragma once
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/actors/states/ActionStateFSMSystem.h"

class Monster;

/// The heroine holds a monster, strikes it and throws it.
class ActionStateGrap : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::grap; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  bool AttackD(AttackType type, PlayerAttackFormsData::Trigger trigger);
  /// She lets go, as soon as what she does is over.
  void QuitGrap();

 private:
  enum class State { Begin, Idle, Attack, Through };
  Monster* FindMonster() const;
  void StandBeside(const Monster& monster);

  Ref<Monster> m_BeGrapMonster;
  State m_CurState = State::Begin;
  float m_HeldFor = 0;
  bool m_bAniFinish = false;  // the hold ends with the clip
};
