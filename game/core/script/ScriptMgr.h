#pragma once
#include <string>

#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Runs the lines of the level scripts.
class ScriptMgr : public GameMgrBase<ScriptMgr> {
 public:
  void SetPause(bool) { NotBuilt(); }
  /// Drops every running list.
  void RemoveAll() { NotBuilt(); }
  /// Drops the lists that don't outlive a level part, and pauses the others.
  void RemoveByInitScene() { NotBuilt(); }
  void RunScriptByJudgeString(const std::string&) { NotBuilt(); }

  bool LockMC() const { return false; }
  bool LockUI = false;
};
