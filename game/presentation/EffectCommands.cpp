/*
 * Passes eight script command names to ScriptMgr::NotBuilt during static initialisation.
 */
#include "game/core/script/ScriptMgr.h"

static const bool registered =
    ScriptMgr::NotBuilt({"playSpine", "playSpineByLoop", "closeSpineByID", "closeSpineByName", "isAnimationEnd",
                         "playComic", "enemyWarning", "showSceneTitle"});
