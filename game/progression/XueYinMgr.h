#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

enum class WeaponType;

/// The runes.
class XueYinMgr : public GameMgrBase<XueYinMgr> {
 public:
  void ResetMgr() { NotBuilt(); }
  /// Runes bound to a weapon work only while she holds it.
  void ChangeWeapon(WeaponType) { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
