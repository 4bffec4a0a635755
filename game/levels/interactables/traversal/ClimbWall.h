#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A wall that the heroine can cling to with her blades. Its region is where she can reach for it, its box the face. It
/// ends at the edge above: a leap that all but reaches that takes her over it.
class ClimbWall : public InteractiveItem {
 public:
  static ClimbWall* CreateClimbWallTemp(const InteractCreateData& data);

  void InOperateRegionEvent(Collider& other) override;
  void OutOperateRegionEvent(const Ref<Collider>& other) override;
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  /// She may be touching it already as she reaches for it.
  void OnTriggerStay(Collider& other) override;

 private:
  void HelpOverTheEdge(Character& character) const;
};
