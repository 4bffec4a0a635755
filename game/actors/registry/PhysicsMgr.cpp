/*
 * Numbers the bodies and pauses them together, each time in the name of a holder, menu or
 * hit-stop, told by the address of a constant.
 */
#include "game/actors/registry/PhysicsMgr.h"

#include "engine/physics/PhysicsSettings.h"
#include "game/core/SingletonMaking.h"

SINGLETON(PhysicsMgr);

/// Who holds them.
static constexpr char Menu{}, HitStop{};

bool PhysicsMgr::Init() {
  for (const auto& [name, value] : PhysicsSettings::All()) UtilLog::Log("{}: {}", name, value);
  return true;
}

int PhysicsMgr::AddIn(ActionPhysics2D* ap) {
  m_ActivePhysicals[m_CurID] = ap;
  // The counter only goes up, so an id is not given out twice.
  return m_CurID++;
}

void PhysicsMgr::Hold(bool val, const Owner& who) {
  for (const auto& [id, motion] : m_ActivePhysicals)
    if (motion) motion->Pause(val, who);
}

void PhysicsMgr::Pause(bool val) { Hold(val, Owner(&Menu)); }

Task PhysicsMgr::PauseFor(float time) {
  Hold(true, Owner(&HitStop));
  co_await Seconds(time);
  Hold(false, Owner(&HitStop));
}
