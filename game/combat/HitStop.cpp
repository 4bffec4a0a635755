#include "game/combat/HitStop.h"

#include "game/actors/ActorSpineMgr.h"
#include "game/actors/PhysicsMgr.h"
#include "game/core/GameTimeMgr.h"
#include "game/presentation/effects/EffectManager.h"

void HitStop(float seconds) {
  ActorSpineMgr::Instance().Pause(seconds);
  PhysicsMgr::Instance().PauseByPose(seconds);
  EffectManager::Instance().PauseByPose(seconds);
  GameTimeMgr::Instance().PoseGame(seconds);
}
