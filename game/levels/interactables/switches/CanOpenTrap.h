#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A barrier that something else opens and closes. One that is used up doesn't close again: it is gone.
class CanOpenTrap : public InteractiveItem {
 public:
  static CanOpenTrap* CreateCanOpenTrapTemp(const InteractCreateData& data);

  void Init() override;
  void DoEnable() override;
  void OnAnimationEnd() override;
  void ChangeState(EState state) override;
  void SetState(EState state) override;
  bool DropsArrows() const override { return State == EState::Active; }

  /// Its floors are there, or not.
  void HanldeFloor(bool isActive) const;

 private:
  void SetOpen(bool open) const;
};
