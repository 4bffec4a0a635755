#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A loose stone overhead. When a fighter comes under it, it trembles, and a moment later it falls.
class StoneSpeace : public InteractiveItem {
 public:
  static StoneSpeace* CreateStoneSpeace(const InteractCreateData& data);

  void Init() override;
  void DoUpdate() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }

 private:
  float m_curWaitTime = 0;
};
