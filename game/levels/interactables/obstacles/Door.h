#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// It stands in the way until it is broken.
class Door : public InteractiveItem {
 public:
  static Door* CreateDoorTemp(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }
  bool DropsArrows() const override { return State == EState::WaitForDie || State == EState::Die; }
};
