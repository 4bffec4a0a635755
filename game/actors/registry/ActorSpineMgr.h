#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"

class SpineAnimation;

/// The skeletons of all actors, so that they can be stopped together.
class ActorSpineMgr : public GameMgrBase<ActorSpineMgr> {
 public:
  /// Its id, from 1 on.
  int AddIn(SpineAnimation* figure);
  void DeleteOut(int id) { m_SpineContainer.Remove(id); }
  /// Takes the heroine's skeleton in again, who outlives every scene.
  void AddInMC();

  /// For a menu.
  void Pause(bool val);
  /// For a hit-stop. Clips that begin meanwhile run.
  void Pause(float time) { PauseFor(time); }

  void CleanUp() override { m_SpineContainer.Clear(); }

 private:
  Task PauseFor(float time);

  OrderedMap<int, Ref<SpineAnimation>> m_SpineContainer;
  int m_CurID = 1;
};
