/*
 * Loops the attraction clip until the tow time has run out, then finishes and puts the actor's
 * state back to Normal.
 */
#include "game/actors/states/hit/ActionStateTow.h"

#include "game/actors/Character.h"

void ActionStateTow::Begin() {
  ActionStateBase::Begin();
  ClearAttackBullets();
  ChangeFace();
  PlaySpine("attraction", true);
}

void ActionStateTow::Excute() {
  if ((m_TowTime -= Elapsed()) < 0) SetFinished(true);
}

void ActionStateTow::End() {
  ActionStateBase::End();
  m_Character().ActorParm()._state = ActorState::Normal;
}
