#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Task.h"
#include "game/actors/motion/ActionPhysics2D.h"
#include "game/core/Manager.h"

/// The bodies of all characters, so that they can be stopped together.
class PhysicsMgr : public GameMgrBase<PhysicsMgr> {
 public:
  /// Tells the debug log what the physics works with.
  bool Init() override;

  /// Its id, from 1 on.
  int AddIn(ActionPhysics2D* ap);
  void DeleteOut(int id) { m_ActivePhysicals.Remove(id); }

  /// For a menu.
  void Pause(bool val);
  /// For a hit-stop. The end of the first one ends all others.
  void PauseByPose(float time) { PauseFor(time); }

 private:
  void Hold(bool val, const Owner& who);
  Task PauseFor(float time);

  OrderedMap<int, Ref<ActionPhysics2D>> m_ActivePhysicals;
  int m_CurID = 1;
};
