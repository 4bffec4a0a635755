#pragma once
#include "game/levels/interactables/InteractiveItem.h"
#include "game/levels/markers/TriggerRoot.h"

/// A spot that scripts name by its id: where she arrives, where somebody walks to.
class Point : public InteractiveItem {
 public:
  static Point* CreatePointTemp(const ScenePointData& data) {
    return CreateActor<Point>(data.ID, "Point", data.Pos, 0);
  }

  int GetLayer() const override;
};
