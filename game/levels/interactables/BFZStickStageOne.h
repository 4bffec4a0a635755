#pragma once
#include "game/core/NotBuilt.h"
#include "game/levels/interactables/InteractiveItem.h"

/// The pillar of a boss fight that the heroine breaks by holding the key.
class BFZStickStageOne : public InteractiveItem {
 public:
  static BFZStickStageOne* CreateBFZSceneStickTemp(const InteractCreateData&) { return NotBuilt(), nullptr; }

  void ShowHoldAni() { NotBuilt(); }
  void StopHoldAni() { NotBuilt(); }
};
