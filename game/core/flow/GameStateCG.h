#pragma once
#include "engine/scene/Scenes.h"
#include "game/core/flow/GameStateMgr.h"

/// The opening.
class GameStateCG : public GameStateBase {
 public:
  GameStateCG() : GameStateBase(EGameState_CG) {}
  void Begin() override;
  void Excute() override;

 private:
  std::shared_ptr<SceneLoad> m_LoadScence;  // until it is done
};
