#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A ring to hang from. Who flies by takes hold by herself; within its region the key does it, too.
class SwingPoint : public InteractiveItem {
 public:
  static SwingPoint* CreateSwingPointTemp(const InteractCreateData& data) { return Create<SwingPoint>(data); }

  void Init() override;
  void InOperateRegionEvent(Collider& other) override;
  void OutOperateRegionEvent(const Ref<Collider>& other) override;
  void OnTriggerStay(Collider& other) override;

 private:
  bool m_first = true;   // she isn't on her way from it
  float m_Distance = 0;  // from her hands
  float m_Aside = 0;     // the same, across
};
