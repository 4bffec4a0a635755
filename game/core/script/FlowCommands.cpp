/*
 * Enters the names of these commands without a function while statics are initialised, so that
 * scripts may use them. A real command registered under such a name replaces the empty entry,
 * whichever comes first.
 */
#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt({
    "playMissionSequence", "playMissionParallel", "sendMsg", "playCG", "runScriptByResult", "runScriptListByResult",
    "runScriptIDByResult", "setDate", "initScene", "sendMCtoTarget", "isFirstInPart", "getItem", "isHaveItem",
    "autoSave", "openMenuFunction", "lockMC", "addStatistic", "checkAchievement", "achievementState",
    "runTriggerScript", "getXueYin", "checkGameLevel", "checkGameLevelH", "skip", "timeCount", "endTimeCount",
    "isTimeCountEnd", "showReadText", "lockUI", "backToTitle", "clearAllScript", "finishGame"});
