#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"playAudio", "playBGM", "playSceneMusic", "fadeOutSceneMusic", "changeSceneMusic", "fadeInOrOutMusic"});
