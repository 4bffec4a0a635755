#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A ring to hang from. Who flies by takes hold by herself; within its region the key does it, too.
class SwingPoint : public InteractiveItem {
 public:
  static SwingPoint* CreateSwingPointTemp(const InteractCreateData& data) { return Create<SwingPoint>(data); }

  void InOperateRegionEvent(Collider& other) override;
  void OutOperateRegionEvent(const Ref<Collider>& other) override;
  void OnTriggerStay(Collider& other) override;

 private:
  bool m_HasLetGo = false;  // and hasn't come back since
};
