/*
 * A manager with one operation, Clear, which goes to NotBuilt.
 */
#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The heroine's weapons.
class WeaponMgr : public GameMgrBase<WeaponMgr> {
 public:
  void Clear() { NotBuilt(); }
};
