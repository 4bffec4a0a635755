#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Ideas: choices that the heroine has a while for.
class IdeaMgr : public GameMgrBase<IdeaMgr> {
 public:
  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
