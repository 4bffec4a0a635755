#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// Stakes in the ground. Once something has switched them on they shoot up, can be stood on for a while, sink, and come
/// again.
///
/// Orignal: off. WaitForActive: about to begin. Active: out. Active2: in.
class Thron : public InteractiveItem {
 public:
  static Thron* CreateThronTemp(const InteractCreateData& data);

  void Init() override;
  void DoUpdate() override;
  void OnAnimationEnd() override;
  void ChangeState(EState state) override;

 private:
  void ShowFloor(bool show) const;

  float m_curWaitTime = 0;
  float m_curSpaceTime = 0;
  bool m_SpaceEnd = false;  // they have come to rest, out or in
};
