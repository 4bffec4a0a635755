#pragma once
#include <string>

#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

class Character;

/// Runs the lines of the level scripts.
class ScriptMgr : public GameMgrBase<ScriptMgr> {
 public:
  void SetPause(bool) { NotBuilt(); }
  /// Drops every running list.
  void RemoveAll() { NotBuilt(); }
  /// Drops the lists that don't outlive a level part, and pauses the others.
  void RemoveByInitScene() { NotBuilt(); }
  void RunScriptByJudgeString(const std::string&) { NotBuilt(); }
  /// Runs one line for a caller.
  bool RunScript(Character*, const std::string&) { return NotBuilt(), true; }
  /// Ends the hit boxes that an attack of this actor keeps alive.
  void ClearAtkSBulletByActorID(int64_t) {}

  /// Its own keys, which skip scenes, work while she can't be steered.
  void SetInputActive(bool) { NotBuilt(); }

  bool LockMC() const { return false; }
  bool LockUI = false;
};
