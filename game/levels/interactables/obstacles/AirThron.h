#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// Thorns that hang in the air until they are broken.
class AirThron : public InteractiveItem {
 public:
  static AirThron* CreateAirThron(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }
  bool DropsArrows() const override { return State == EState::Die; }
};
