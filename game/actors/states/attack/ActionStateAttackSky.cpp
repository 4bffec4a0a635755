/*
 * Holds a monster in the air without gravity for one clip, then lets it fall. m_iLastIndex counts
 * the attacks of a flight: Begin raises it, and the fall state's landing sets it to zero through
 * TouchGround.
 */
#include "game/actors/states/attack/ActionStateAttackSky.h"

#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"

// With two clips it may attack at counts 0 and 1; at 2 it has to land first.
bool ActionStateAttackSky::CanAttack() const { return m_iLastIndex < m_Character().AtkSkyMaxNum(); }

void ActionStateAttackSky::Begin() {
  ActionAttack::Begin();
  ++m_iLastIndex;
  Motion().EnableGravity(false);
  StopJump();
  if (m_Character().AtkSkyMaxNum() > 0) PlaySpine(m_Character().AtkSkyAnimationName(0), false);
}

void ActionStateAttackSky::Excute() {
  // Also the way out without any clips: the count is 1, the number 0, and no clip's end would
  // come.
  if (m_iLastIndex > m_Character().AtkSkyMaxNum()) ChangeToFall();
}

void ActionStateAttackSky::OnAnimationEnd() {
  ActionAttack::OnAnimationEnd();
  ChangeToFall();
}

void ActionStateAttackSky::ChangeToFall() {
  Motion().EnableGravity(true);
  _stateSystem.ChangeState(EActionState::fall);
}

void ActionStateAttackSky::End() {
  ActionAttack::End();
  m_Character()._behaviorData.AtkIndex = 0;
  // An attack that is broken off doesn't pass through ChangeToFall.
  Motion().EnableGravity(true);
}

void ActionStateAttackSky::TouchGround() {
  m_iLastIndex = 0;
  m_Character()._behaviorData.AtkIndex = 0;
}

bool ActionStateAttackSky::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::move:
    case EActionState::jump:
    case EActionState::dead:
    case EActionState::defence:
    case EActionState::roll:
    case EActionState::attackSky:
      return false;
    default:
      return true;
  }
}
