#include "game/actors/animation/SpineAniData.h"

#include "game/core/NotBuilt.h"

void SpineAniData::SetBaseData(const std::string&) { NotBuilt(); }
