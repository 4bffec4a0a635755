#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Task.h"
#include "game/actors/motion/ActionPhysics2D.h"
#include "game/core/Manager.h"

/// The bodies of all characters, so that they can be stopped together. Pauses don't nest: the first resume frees all.
class PhysicsMgr : public GameMgrBase<PhysicsMgr> {
 public:
  /// Tells the debug log what the physics works with.
  bool Init() override;

  /// Its id, from 1 on.
  int AddIn(ActionPhysics2D* ap);
  void DeleteOut(int id) { m_ActivePhysicals.Remove(id); }

  void Pause(bool val);
  void PauseByPose(float time) { PauseFor(time); }

 private:
  Task PauseFor(float time);

  OrderedMap<int, Ref<ActionPhysics2D>> m_ActivePhysicals;
  int m_CurID = 1;
};
