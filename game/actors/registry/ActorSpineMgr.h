#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Task.h"
#include "engine/skeleton/Skeleton.h"
#include "game/core/Manager.h"

/// The skeletons of all actors, so that they can be stopped together. Pauses don't nest: the first resume frees all.
class ActorSpineMgr : public GameMgrBase<ActorSpineMgr> {
 public:
  /// Its id, from 1 on.
  int AddIn(Skeleton* skeleton);
  void DeleteOut(int id) { m_SpineContainer.Remove(id); }
  /// Takes the heroine's skeleton in again, who outlives every scene.
  void AddInMC();

  void Pause(bool val);
  void Pause(float time) { PauseFor(time); }

  void CleanUp() override { m_SpineContainer.Clear(); }

 private:
  Task PauseFor(float time);

  OrderedMap<int, Ref<Skeleton>> m_SpineContainer;
  int m_CurID = 1;
};
