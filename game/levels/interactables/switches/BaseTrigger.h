#pragma once
#include "game/levels/interactables/switches/PlateLoad.h"

/// A plate. What it controls is on while anything lies on it; at its last use it goes, and leaves all that on.
class BaseTrigger : public InteractiveItem {
 public:
  static BaseTrigger* CreateBaseTriggerTemp(const InteractCreateData& data);

  void Init() override;
  void OnTriggerEnter(Collider&) override { m_Load.Comes(*this); }
  void OnTriggerExit(const Ref<Collider>&) override { m_Load.Goes(*this); }
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }

 private:
  PlateLoad m_Load;
};
