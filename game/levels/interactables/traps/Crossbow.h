#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A crossbow on a wall. Once something has switched it on it shoots again and again. It is drawn pointing down.
///
/// Orignal: off. WaitForActive: about to begin. Active: it shoots. Active2: between two shots.
class Crossbow : public InteractiveItem {
 public:
  static Crossbow* CreateCrossbow(const InteractCreateData& data);

  void Init() override;
  void DoUpdate() override;
  void OnAnimationEnd() override;
  void ChangeState(EState state) override;

 private:
  float m_curWaitTime = 0;
  float m_curSpaceTime = 0;
};
