/*
 * A manager whose one field, the public flag Open, starts out false.
 */
#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The shop for achievement points.
class AchieveShopMgr : public GameMgrBase<AchieveShopMgr> {
 public:
  bool Open = false;
  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
