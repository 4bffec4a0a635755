/*
 * Loads the scene "CG" when the state begins, polls it each frame and then asks for the login
 * state.
 */
#include "game/core/flow/GameStateCG.h"

#include "game/levels/SceneMgr.h"

void GameStateCG::Begin() {
  GameStateBase::Begin();
  m_LoadScence = SceneMgr::Instance().LoadSceneAsync("CG");
}

void GameStateCG::Excute() {
  GameStateBase::Excute();
  if (!m_LoadScence || !m_LoadScence->done) return;
  m_LoadScence = nullptr;
  GameStateMgr::Instance().ChangeState(EGameState_LogIn);
}
