#pragma once
#include "game/core/Manager.h"

/// Monsters that come in waves.
class MonsterCreateMgr : public GameMgrBase<MonsterCreateMgr> {};
