#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A region near a thing, on its child "OperateTrigger". It tells the thing of whatever comes and goes.
class InteractOperateRegionEvent : public Component, public ContactEvents {
 public:
  void InitData(InteractiveItem& parent, const SOperateRegionData& data);

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;

 private:
  Ref<InteractiveItem> m_Parent;
};
