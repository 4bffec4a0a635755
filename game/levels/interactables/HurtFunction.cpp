/*
 * Spends a hit against the limits in the data, and plays the hurt clip before the state can change
 * to WaitForDie.
 */
#include "game/levels/interactables/HurtFunction.h"

#include "game/levels/interactables/InteractiveItem.h"

void HurtFunction::BeHurt(float damage) {
  using EState = InteractiveItem::EState;
  if (m_Data.MaxHp <= 0 && m_Data.MaxTimes <= 0) return m_Parent.ChangeState(EState::BeHurt);
  if (m_Data.MaxHp > 0) CurHP -= damage;
  if (m_Data.MaxTimes > 0) ++CurTimes;
  m_Parent.Play(EState::BeHurt);
  if (CurTimes >= m_Data.MaxTimes || CurHP < 0) m_Parent.ChangeState(EState::WaitForDie);
}
