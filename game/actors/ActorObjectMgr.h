#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Makes and keeps every actor.
class ActorObjectMgr : public GameMgrBase<ActorObjectMgr> {
 public:
  /// Ends every actor but the heroine.
  void ClearnUPExcept() { NotBuilt(); }
  /// Forgets the templates of actors.
  void ClearActorCache() { NotBuilt(); }
};
