#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"ifMCHPState",       "ifObjHPState",     "ifMCDistanceState", "isInFight",        "isEnemyDead",
     "isEnemyNumberLess", "enemyRemain",      "SetCanStandOnStep", "isInteractiveEnd", "attackEnemyDown",
     "killCharacter",     "setHPPercent",     "addBuff",           "removeAllBuff",    "sendAIMsg",
     "restartBowAtk",     "setTokenOwner",    "mcFightState",      "monsterRearmed",   "changeAI",
     "objMoveTo",         "objSpecialMoveTo", "monsterATKChange"});
