#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A thing that a fighter's touch makes wait (WaitForActive) for a moment, and then give way (Active) until it is gone.
class Crumbling : public InteractiveItem {
 public:
  void DoUpdate() override {
    InteractiveItem::DoUpdate();
    if (State == EState::WaitForActive && Waited(m_curWaitTime, BaseData.BaseObj.WaitTime)) ChangeState(EState::Active);
  }
  /// What can give way without end is whole again at the next visit.
  void SetState(EState state) override { RestoreOrHide(BaseData.BaseObj.ShowTimes == 0 ? EState::Orignal : state); }

 protected:
  float m_curWaitTime = 0;
};
