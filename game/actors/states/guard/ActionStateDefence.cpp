/*
 * Leads from the ready clip into a looping one, which holds until ParryOver asks for the closing
 * clip, whose end finishes the state.
 */
#include "game/actors/states/guard/ActionStateDefence.h"

#include "game/actors/Character.h"

void ActionStateDefence::Begin() {
  ActionStateBase::Begin();
  // Without a name for the guard's clips there is nothing to play, so it ends at once.
  if (m_Character()._defenceSpineName.empty()) return SetFinished(true);
  ChangeParryState(EParryState::ReadyParry);
}

void ActionStateDefence::ChangeParryState(EParryState state) {
  m_ParryState = state;
  PlaySpine(m_Character().DefenceAnimationName(state), state == EParryState::Parrying);
}

void ActionStateDefence::OnAnimationEnd() {
  if (m_ParryState == EParryState::ReadyParry) ChangeParryState(EParryState::Parrying);
  if (m_ParryState == EParryState::FinishParry) SetFinished(true);
}

bool ActionStateDefence::CheckCanBreak(EActionState next) {
  return next != EActionState::move && next != EActionState::defence;
}
