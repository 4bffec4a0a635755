/*
 * Both entry points ignore the table text and go to NotBuilt.
 */
#include "game/actors/PlayerAttackFormsData.h"

#include "game/core/NotBuilt.h"

void PlayerAttackFormsData::SetBaseData(const std::string&) { NotBuilt(); }
void PlayerAttackFormsData::SetBaseUIData(const std::string&) { NotBuilt(); }
