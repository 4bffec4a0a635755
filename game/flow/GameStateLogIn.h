#pragma once
#include "game/flow/GameStateMgr.h"

/// The title page has the say. Here the player learns what the game can't do on this device.
class GameStateLogIn : public GameStateBase {
 public:
  GameStateLogIn() : GameStateBase(EGameState_LogIn) {}
  void Begin() override;
  void End() override;

 private:
  bool m_FirstIn = true;
};
