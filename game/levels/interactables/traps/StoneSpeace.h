#pragma once
#include "game/levels/interactables/traps/Crumbling.h"

/// A loose stone overhead. When a fighter comes under it, it trembles, and a moment later it falls.
class StoneSpeace : public Crumbling {
 public:
  static StoneSpeace* CreateStoneSpeace(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override;
  void ChangeState(EState state) override;
};
