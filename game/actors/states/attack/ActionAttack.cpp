/*
 * Calls SetTokenStuck when an attack begins, for those with monster parameters only.
 */
#include "game/actors/states/attack/ActionAttack.h"

#include "game/monsters/Monster.h"

void ActionAttack::Begin() {
  ActionStateBase::Begin();
  if (const auto* monster = m_Character().ParmAs<MonsterParam>())
    m_Character().SetTokenStuck(monster->_monsterType, true);
}
