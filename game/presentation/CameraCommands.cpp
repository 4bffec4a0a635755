#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"cameraShake", "actorShake", "cameraShakeBySwing", "joystickShake", "joystickShakeKeep", "removeJoystickShake",
     "cameraMove", "cameraSmooth", "cameraRotate", "cameraScaleHold", "cameraScale", "cameraRecoverScale",
     "cameraRecover", "cameraLock", "setRestrictRect", "cameraMoveToTarget", "cameraFollowMC", "darkCorner"});
