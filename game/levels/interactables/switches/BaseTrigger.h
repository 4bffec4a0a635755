#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A plate. What it controls is on while anything lies on it; at its last use it goes, and leaves all that on.
class BaseTrigger : public InteractiveItem {
 public:
  static BaseTrigger* CreateBaseTriggerTemp(const InteractCreateData& data);

  void Init() override;
  void OnTriggerEnter(Collider&) override;
  void OnTriggerExit(const Ref<Collider>&) override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }

 private:
  int InNumber = 0;
};
