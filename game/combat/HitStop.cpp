/*
 * Passes one duration to the skeletons, the physics, the effects and the game clock, so that all
 * four pauses have the same length.
 */
#include "game/combat/HitStop.h"

#include "game/actors/registry/ActorSpineMgr.h"
#include "game/actors/registry/PhysicsMgr.h"
#include "game/flow/GameTimeMgr.h"
#include "game/presentation/effects/EffectManager.h"

void HitStop(float seconds) {
  ActorSpineMgr::Instance().Pause(seconds);
  PhysicsMgr::Instance().PauseByPose(seconds);
  EffectManager::Instance().PauseByPose(seconds);
  GameTimeMgr::Instance().PoseGame(seconds);
}
