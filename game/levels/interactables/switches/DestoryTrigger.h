#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A rope or a wedge: once it is broken, what it controls is on.
class DestoryTrigger : public InteractiveItem {
 public:
  static DestoryTrigger* CreateDestoryTriggerTemp(const InteractCreateData& data);

  void Init() override;
  void ChangeState(EState state) override;
  void SetState(EState state) override;
};
