#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A block that hangs until something switches it on. Where it lands it stays for good, and can be stood on; whoever
/// was there finds herself beside it.
class DropTrap : public InteractiveItem {
 public:
  static DropTrap* CreateDropTrapTemp(const InteractCreateData& data);

  int GetLayer() const override;
  void Init() override;
  void CheckAnimation() override;
  void OnTriggerEnter(Collider& other) override;
  void ChangeState(EState state) override;

 private:
  void Land();
  void SetSolid(bool solid);
};
