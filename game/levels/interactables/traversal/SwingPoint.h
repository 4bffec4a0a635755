#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A ring to hang from. Who passes right under it takes hold by herself, once; within its region the key does it.
class SwingPoint : public InteractiveItem {
 public:
  static SwingPoint* CreateSwingPointTemp(const InteractCreateData& data) { return Create<SwingPoint>(data); }

  void Init() override;
  void InOperateRegionEvent(Collider& other) override;
  void OutOperateRegionEvent(const Ref<Collider>& other) override;
  void OnTriggerStay(Collider& other) override;

 private:
  bool m_first = true;  // it hasn't caught her since she came near
};
