/*
 * Keeps an actor stunned for a set time. The clips follow each other: BeBlock if there is a
 * recoil, then Stun in a loop while m_LifeTime runs down, then Stuned once, whose end finishes the
 * state. End resets none of the values given by SetTime, BeRebound and CanBreak, so each lasts
 * until it is set again.
 */
#include "game/actors/states/hit/ActionStateStun.h"

#include "game/monsters/Monster.h"

void ActionStateStun::Begin() {
  ActionStateBase::Begin();
  ClearAttackBullets();
  m_Character().CanBeGrap = true;
  // a monster loses its armour, and its turn as if it were hurt; bosses can't be thrown, and who flies never comes
  // down again
  if (auto* monster = dynamic_cast<Monster*>(&m_Character())) {
    monster->isArmor = false;
    // Narrows the true set above: a SmallBOSS is not below SmallBOSS, so it can't be grabbed, nor
    // can any grade from there up.
    monster->CanBeGrap = monster->Param()._grade < EMonsterGrade::SmallBOSS && !monster->m_Flies;
    monster->SetTokenStuck(monster->Param()._monsterType, false);
    monster->HurtEnter(monster->Param().ID);
  }
  ChangeState(m_bInRebound ? State::Rebound : State::Stun);
}

void ActionStateStun::ChangeState(State state) {
  m_CurState = state;
  switch (state) {
    case State::Rebound:
      return PlaySpine(ESpineAni::BeBlock, false);
    case State::Stun:
      return PlaySpine(ESpineAni::Stun, true);
    case State::Stuned:
      return PlaySpine(ESpineAni::Stuned, false);
  }
}

void ActionStateStun::Excute() {
  // Counts in Stun only, so a recoil doesn't use up any of the time.
  if (m_CurState == State::Stun && (m_LifeTime -= Elapsed()) < 0) ChangeState(State::Stuned);
}

void ActionStateStun::OnAnimationEnd() {
  // The state is Stun after this, so the next test doesn't finish it on the same clip end.
  if (m_CurState == State::Rebound) ChangeState(State::Stun);
  if (m_CurState == State::Stuned) SetFinished(true);
}

void ActionStateStun::End() {
  ActionStateBase::End();
  m_Character().CanBeGrap = false;
  if (auto* monster = dynamic_cast<Monster*>(&m_Character())) monster->HurtFinish(monster->Param().ID);
}

bool ActionStateStun::CheckCanBreak(EActionState next) {
  if (next == EActionState::beGraped) return m_Character().CanBeGrap;
  return next == EActionState::dead || (next == EActionState::hurt && m_canBreak && m_CurState != State::Rebound);
}
