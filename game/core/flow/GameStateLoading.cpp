/*
 * Starts loading the level's scene one second after the state begins, and asks for play once the
 * load is done and more than three seconds have passed.
 */
#include "game/core/flow/GameStateLoading.h"

#include "engine/scene/Time.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/SceneMgr.h"

namespace {
constexpr float WaitTime = 3;  // it lasts longer than this
}

void GameStateLoading::Begin() {
  GameStateBase::Begin();
  // The one registered state object serves again for the next level, whose wait must not end on
  // the load of the last one.
  m_LoadScence = nullptr;
  m_LiveTime = 0;
  LoadScene();
}

Task GameStateLoading::LoadScene() {
  co_await Seconds(1);
  m_LoadScence = SceneMgr::Instance().LoadSceneAsync(std::to_string(LevelMgr::Instance().m_Level));
}

void GameStateLoading::Excute() {
  GameStateBase::Excute();
  m_LiveTime += Time::Delta();
  if (m_LoadScence && m_LoadScence->done && m_LiveTime > WaitTime) GameStateMgr::Instance().ChangeState(EGameState_Run);
}
