#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// Unseen, it tells a monster that walks into it to jump. The place says nothing of it but where it is.
class JumpBox : public InteractiveItem {
 public:
  static JumpBox* CreateJumpBoxTemp(const InteractCreateData& data);

  void OnTriggerEnter(Collider& other) override;
};
