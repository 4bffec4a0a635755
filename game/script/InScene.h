#pragma once
#include "game/script/ScriptMgr.h"

/// A scene is played: a cut scene, or a script has taken both her steering and the menu.
inline bool InScene() {
  const ScriptMgr& scripts = ScriptMgr::Instance();
  return scripts.CheckLockMC() || (scripts.LockMC() && scripts.LockUI);
}
