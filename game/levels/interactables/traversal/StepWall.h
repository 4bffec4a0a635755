#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A piece of floor that is stood upright, for those who run up walls.
class StepWall : public InteractiveItem {
 public:
  static StepWall* CreateStepWallTemp(const InteractCreateData& data) { return Create<StepWall>(data); }

  int GetLayer() const override;
  void Init() override;
};
