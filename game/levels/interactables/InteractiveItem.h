#pragma once
#include "game/actors/Actor.h"
#include "game/core/NotBuilt.h"

/// The side from which a ladder is climbed.
enum class EClimbDir { Left, Right, Normal };
ENUM_NAMES(EClimbDir, Left, Right, Normal)

struct InteractCreateData : ActorParm {
  EClimbDir ClimbDir = EClimbDir::Normal;
};

/// A thing of a level that can be used. There is none yet: this is what fighters ask of one.
class InteractiveItem : public Actor {
 public:
  virtual void OnKeyEvent() {}
  virtual void DragDir(bool) {}
  virtual void DragStop() {}
};

/// The pillar of a boss fight that the heroine breaks by holding the key.
class BFZStickStageOne : public InteractiveItem {
 public:
  void ShowHoldAni() { NotBuilt(); }
  void StopHoldAni() { NotBuilt(); }
};
