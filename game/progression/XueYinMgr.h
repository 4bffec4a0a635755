#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The runes.
class XueYinMgr : public GameMgrBase<XueYinMgr> {
 public:
  void ResetMgr() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
