#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A rotten plank. A moment after a fighter has stepped on it, it cracks (Active) and breaks (Active2). It is gone at
/// the next visit in any case.
class DeadWood : public InteractiveItem {
 public:
  static DeadWood* CreateDeadWood(const InteractCreateData& data);

  void Init() override;
  void DoUpdate() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }

  /// It carries no more. Its clips say when.
  void CloseFloor() const;

 private:
  float m_curWaitTime = 0;
};
