#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The skeletons of all actors, so that they can be stopped together.
class ActorSpineMgr : public GameMgrBase<ActorSpineMgr> {
 public:
  /// Takes the heroine's skeleton in again, who outlives every scene.
  void AddInMC() { NotBuilt(); }
  void Pause(bool) { NotBuilt(); }
  void Pause(float) { NotBuilt(); }
};
