#pragma once
#include "game/levels/interactables/traps/PlateTrap.h"

/// A stone hammer. It drops whenever something steps on its plate, and from then on goes on pounding.
class StoneTrap : public PlateTrap {
 public:
  static StoneTrap* CreateStoneTrapTemp(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void InOperateRegionEvent(Collider&) override;
  void ChangeState(EState state) override;
};
