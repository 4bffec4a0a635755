#pragma once
#include "game/flow/GameStateMgr.h"

/// The heroine is in a level.
class GameStateRun : public GameStateBase {
 public:
  GameStateRun() : GameStateBase(EGameState_Run) {}
  void Begin() override;

 private:
  void EnterLevel();
};
