#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Who of the enemies may attack, and whether there is a fight.
class EnemyMgr : public GameMgrBase<EnemyMgr> {
 public:
  void clear() { NotBuilt(); }
  void PauseAI() { NotBuilt(); }
  void ResumeAI() { NotBuilt(); }
  /// How many monsters there are.
  int getAmount() const { return 0; }
  bool isInFight() const { return false; }
};
