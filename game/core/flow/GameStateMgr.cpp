/*
 * Registers one state object for each EGameState, so whatever a state keeps in its fields lasts
 * from one visit to the next unless its Begin resets it.
 */
#include "game/core/flow/GameStateMgr.h"

#include "game/core/flow/GameStateCG.h"
#include "game/core/flow/GameStateLoading.h"
#include "game/core/flow/GameStateLogIn.h"
#include "game/core/flow/GameStateRun.h"

void GameStateMgr::InitStateMap() {
  RegState(std::make_shared<GameStateCG>());
  RegState(std::make_shared<GameStateLogIn>());
  RegState(std::make_shared<GameStateLoading>());
  RegState(std::make_shared<GameStateRun>());
  RegState(std::make_shared<GameStateBase>(EGameState_Exit));  // nothing leads there
}
