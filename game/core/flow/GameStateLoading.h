#pragma once
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "game/core/flow/GameStateMgr.h"

/// A level's scene is being loaded.
class GameStateLoading : public GameStateBase {
 public:
  GameStateLoading() : GameStateBase(EGameState_Loading) {}
  void Begin() override;
  void Excute() override;

 private:
  Task LoadScene();

  std::shared_ptr<SceneLoad> m_LoadScence;  // none before it has begun
  float m_LiveTime = 0;
};
