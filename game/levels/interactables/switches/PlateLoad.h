#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// Counts what lies on a plate or a trapdoor. The first that comes switches it on, and the last that goes off.
class PlateLoad {
 public:
  void Comes(InteractiveItem& plate) {
    if (InNumber++ == 0 && plate.State != EState::Active && plate.State != EState::Die)
      plate.ChangeState(EState::Active);
  }
  void Goes(InteractiveItem& plate) {
    if (--InNumber <= 0 && plate.State == EState::Active) plate.ChangeState(EState::Orignal);
  }

 private:
  using EState = InteractiveItem::EState;

  int InNumber = 0;
};
