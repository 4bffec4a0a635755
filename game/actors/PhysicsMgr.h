#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The bodies of all characters, so that they can be stopped together.
class PhysicsMgr : public GameMgrBase<PhysicsMgr> {
 public:
  void Pause(bool) { NotBuilt(); }
  void PauseByPose(float) { NotBuilt(); }
};
