/*
 * Gives scripts a command, registered during static initialization, by which a calling DeadWood
 * closes its floor; other callers change nothing.
 */
#include "game/levels/interactables/traps/DeadWood.h"
#include "game/script/ScriptMgr.h"

namespace {

bool CloseDeadWoodFloor(const ScriptCaller& caller, const ScriptParams&) {
  if (auto* plank = caller.As<DeadWood>()) plank->CloseFloor();
  return true;
}

const bool levelCommandsRegistered = ScriptMgr::Register({{"closeDeadWoodFloor", CloseDeadWoodFloor}});

}
