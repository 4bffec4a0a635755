#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"createMonsterList", "createMonsterForOnce", "createMonsterSequence", "createMonsterRemain", "createMonster",
     "removeMonster", "removeSceneObject", "repeatCreateMonster", "isMCCloseRAOrB", "createSceneObjList"});
