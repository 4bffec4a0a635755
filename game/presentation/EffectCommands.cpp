#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"playEffectByTarget", "playEffect", "playEffectSingle", "playSpineEffect", "playSpineEffectOnSlot",
     "playParticleEffect", "playParticleEffectOnSlot", "playSpine", "playSpineByLoop", "closeSpineByID",
     "closeSpineByName", "isAnimationEnd", "playComic", "enemyWarning", "showSceneTitle"});
