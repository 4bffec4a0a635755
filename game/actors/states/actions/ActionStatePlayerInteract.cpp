/*
 * Plays two clips in a row and then finishes. playAni starts the first, its end starts the second
 * through ChangeState, and the end of that one closes the state.
 */
#include "game/actors/states/actions/ActionStatePlayerInteract.h"

#include "game/levels/interactables/BFZStickStageOne.h"

void ActionStatePlayerInteract::Begin() {
  ActionStateBase::Begin();
  StopMove();
}

/// A blow may have torn her away.
void ActionStatePlayerInteract::End() {
  ActionStateBase::End();
  // The cast gives null both when nothing is in reach and when it is something other than this
  // stick.
  if (auto* stick = dynamic_cast<BFZStickStageOne*>(m_Character().InReach(EInteractState::InStick)))
    stick->StopHoldAni();
}

void ActionStatePlayerInteract::playAni(EStickInteract state) {
  if (state == EStickInteract::unknown) return;
  m_curState = state;
  ChangeState(EState::start);
}

void ActionStatePlayerInteract::ChangeState(EState state) {
  if (m_curState == EStickInteract::unknown) return;
  m_state = state;
  if (state == EState::start) PlaySpine("chaizhuzi_1", false);
  if (state == EState::end) PlaySpine("chaizhuzi_2", false);
}

void ActionStatePlayerInteract::OnAnimationEnd() {
  if (m_state == EState::start) return ChangeState(EState::end);
  // In this phase the end of a clip changes nothing, and the state goes on.
  if (m_state == EState::doing) return;
  SetFinished(true);
  // From here on ChangeState does nothing until playAni names an interaction again.
  m_curState = EStickInteract::unknown;
  StopMove();
}

bool ActionStatePlayerInteract::CheckCanBreak(EActionState next) {
  return next == EActionState::stand || next == EActionState::dead || next == EActionState::hurt ||
         next == EActionState::stun || next == EActionState::defence;
}
