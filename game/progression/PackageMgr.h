#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// An item that the heroine has.
class BaseItem {
 public:
  int Number() const { return m_Num; }
  void SetMaxNumber(int) { NotBuilt(); }

 private:
  int m_Num = 0;
};

/// What the heroine carries.
class PackageMgr : public GameMgrBase<PackageMgr> {
 public:
  void AddItem(int, int, bool) { NotBuilt(); }
  void ReduceAmount(int, int) { NotBuilt(); }
  /// The item of this id, or none.
  BaseItem* GetItem(int) { return nullptr; }
  BaseItem* GetEquipPotion() { return nullptr; }
  void UseEquipPition() { NotBuilt(); }

  /// The package becomes that of a new game.
  void ReadConfig() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
