#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt({
    "faceToMC", "faceToCenter", "move", "changeMCState", "moveHead", "pickOn", "jumpByCurve", "specialMove",
    "attackMove", "perfectBlock", "parabolic", "duration", "slowlyFall", "angleMove", "invincible",
    "pushByCollider", "tryGrab", "setSuperArmor", "playStepParticle", "playActorColorChange", "catchMonster",
    "pose", "slowMotion", "setFaceRight", "playStepSound", "setCanBePush"});
