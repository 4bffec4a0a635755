/*
 * Has LevelMgr judge the level part first and initialises the level data only when that calls
 * back.
 */
#include "game/core/flow/GameStateRun.h"

#include "game/levels/LevelMgr.h"

void GameStateRun::Begin() {
  GameStateBase::Begin();
  LevelMgr::Instance().JudgeLevelPart(Callback<>(this, &GameStateRun::EnterLevel));
}

void GameStateRun::EnterLevel() { LevelMgr::Instance().InitLevelData(); }
