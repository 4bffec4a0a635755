#pragma once
#include "game/levels/interactables/traps/Crumbling.h"

/// A rotten plank. A moment after a fighter has stepped on it, it cracks (Active) and breaks (Active2). At the next
/// visit it is gone in any case, or whole when its uses have no end.
class DeadWood : public Crumbling {
 public:
  static DeadWood* CreateDeadWood(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override;
  void ChangeState(EState state) override;

  /// It carries no more. Its clips say when.
  void CloseFloor() const;
};
