#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Texts that the heroine finds.
class LiteratureMgr : public GameMgrBase<LiteratureMgr> {
 public:
  void GetLiterature(int) { NotBuilt(); }
  /// None is found and none is read.
  void InitAll() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
