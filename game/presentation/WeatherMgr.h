#pragma once
#include "game/core/Manager.h"

/// Weather and light of a level part.
class WeatherMgr : public GameMgrBase<WeatherMgr> {};
