/*
 * Lets a monster drift at its movement speed while it falls; TouchGround then plays the landing
 * clip and gives back its attacks in the air.
 */
#include "game/actors/states/air/ActionStateFall.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/attack/ActionStateAttackSky.h"

void ActionStateFall::Begin() {
  ActionStateBase::Begin();
  PlaySpine(ESpineAni::Jump, false, "_2");
  m_MoveSpeed = m_Character()._behaviorData.MoveSpeed;
}

void ActionStateFall::End() {
  ActionStateBase::End();
  StopMove();
  m_Character().ActorParm()._state = ActorState::Normal;
}

void ActionStateFall::TouchGround() {
  Other<ActionStateAttackSky>(EActionState::attackSky).TouchGround();
  PlaySpine(ESpineAni::Jump, false, "_3");
  StopMove();
  // Both the state's copy and the shared speed go to zero: the landing doesn't slide, and a later
  // Begin copies zero too unless the shared one has been set again.
  m_MoveSpeed = m_Character()._behaviorData.MoveSpeed = 0;
}

bool ActionStateFall::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::attackSky:
      return Other<ActionStateAttackSky>(next).CanAttack();
    case EActionState::stand:
    case EActionState::move:
    case EActionState::jump:
    case EActionState::defence:
    case EActionState::roll:
    case EActionState::fall:
      return false;
    default:
      return true;
  }
}
