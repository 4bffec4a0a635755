#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Effects over the whole picture.
class ImageEffectMgr : public GameMgrBase<ImageEffectMgr> {
 public:
  void PlayeSaturation(float, float, float, float, bool) { NotBuilt(); }
  void StopAll() { NotBuilt(); }
};
