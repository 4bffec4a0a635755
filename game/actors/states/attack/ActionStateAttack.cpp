/*
 * Plays one clip for a monster's attack, the name set beforehand or else the first of its list,
 * and finishes at once if it has neither.
 */
#include "game/actors/states/attack/ActionStateAttack.h"

#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"

void ActionStateAttack::Begin() {
  ActionAttack::Begin();
  m_Character().ChangeTouchType(Character::TouchType::Attack);
  // The exchange empties the name, so the next attack goes back to the list.
  if (!m_spineName.empty())
    PlaySpine(std::exchange(m_spineName, {}), m_isLoop);
  else if (m_Character().AtkMaxNum() > 0)
    PlaySpine(m_Character().AtkAnimationName(0), false);
  else
    SetFinished(true);
}

void ActionStateAttack::End() {
  ActionAttack::End();
  m_Character()._behaviorData.AtkIndex = 0;
  m_Character().ChangeTouchType(Character::TouchType::Walk);
}

void ActionStateAttack::IsAnswered() {
  // If SkipTo finds nowhere to go, he keeps moving as before.
  if (m_Character().Animation()->SkipTo("Answered")) StopMove();
}

void ActionStateAttack::setAtkSpineName(const std::string& name, bool loop) {
  m_spineName = name;
  m_isLoop = loop;
}

bool ActionStateAttack::CheckCanBreak(EActionState next) {
  return next != EActionState::move && next != EActionState::monsterDefence;
}
