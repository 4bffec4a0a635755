#include "game/actors/registry/PhysicsMgr.h"

#include "engine/physics/PhysicsSettings.h"
#include "game/combat/BehindMenu.h"

bool PhysicsMgr::Init() {
  for (const auto& [name, value] : PhysicsSettings::All()) UtilLog::Log("{}: {}", name, value);
  return true;
}

int PhysicsMgr::AddIn(ActionPhysics2D* ap) {
  m_ActivePhysicals[m_CurID] = ap;
  return m_CurID++;
}

void PhysicsMgr::Pause(bool val) {
  for (const auto& [id, motion] : m_ActivePhysicals)
    if (motion) motion->Pause(val);
}

Task PhysicsMgr::PauseFor(float time) {
  Pause(true);
  co_await Seconds(time);
  if (!BehindMenu()) Pause(false);
}
