/*
 * Plays the block's clips and decides what may break into them. A jump or a roll waits for one
 * window flag, an attack for any of five.
 */
#include "game/actors/states/guard/ActionStatePlayerBlock.h"

#include "game/actors/Character.h"

void ActionStatePlayerBlock::Begin() {
  StopMove();
  ClearAttackBullets();
  ActionStateBase::Begin();
  m_Character()._behaviorData.isRun = false;
  Play("mcBlock_1");
}

void ActionStatePlayerBlock::End() {
  ActionStateBase::End();
  EndProtection();
}

void ActionStatePlayerBlock::Play(const char* clip) {
  PlaySpine(clip, false);
  // Each new clip starts with the attack windows closed, so one left open by the clip before can't
  // let an attack in.
  CloseAtkChange();
}

void ActionStatePlayerBlock::EnterPerfectBlock() {
  m_Character().ActorParm()._state = ActorState::Normal;
  Play("mcBlockPer_1");
}

bool ActionStatePlayerBlock::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::playerMove:
    case EActionState::playerBlock:
      return false;
    case EActionState::playerJump:
    case EActionState::PlayerRoll:
      return m_bCanChangeRoll;
    case EActionState::playerAttack:
      return m_bCanChangeAttack || m_bCanChangeInterrupt || m_bCanChangeGap || m_bCanChangeCWP || m_bCanChangeLastGap;
    default:
      return true;
  }
}
