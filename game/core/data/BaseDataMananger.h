#pragma once
#include "game/core/Manager.h"

/// Every table of the game.
class BaseDataMananger : public GameMgrBase<BaseDataMananger> {};
