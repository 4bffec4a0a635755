#include "game/core/script/ScriptMgr.h"

static const bool registered = ScriptMgr::NotBuilt(
    {"atkBulletBox", "atkBulletFlyBox", "atkBulletFlyBox_Trap", "atkBulletFlyBoxToTarget", "atkBulletFlyBoxToPos",
     "atkBulletCurveToTarget", "atkBulletFlyCircle", "appointBullet", "atk_frame", "atkEffect_frame", "atk_S",
     "atk_S_Effect", "atk_E", "controlBullet", "setAtkTarget", "outputBulletLog"});
