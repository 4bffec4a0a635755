#include "game/combat/BehindMenu.h"

#include "game/flow/GameTimeMgr.h"
#include "game/monsters/EnemyMgr.h"

// A drill holds only the monsters, and her death only the countdowns.
bool BehindMenu() { return EnemyMgr::Instance().IsPause() && GameTimeMgr::Instance().TimePause; }
