#pragma once
#include "game/core/Singleton.h"
#include "game/core/StateMachine.h"

enum EGameState { EGameState_CG, EGameState_LogIn, EGameState_Loading, EGameState_Run, EGameState_Exit };
ENUM_NAMES(EGameState, EGameState_CG, EGameState_LogIn, EGameState_Loading, EGameState_Run, EGameState_Exit)

/// What the whole game is doing.
class GameStateBase : public BaseFSMState<EGameState> {
 public:
  explicit GameStateBase(EGameState id) : m_ID(id) {}
  EGameState StateID() const override { return m_ID; }

 private:
  EGameState m_ID;
};

/// The course of the game: opening, title, loading, play. A change that is asked for comes with the next frame.
class GameStateMgr : public BaseFSMSystem<GameStateBase, EGameState>, public Singleton<GameStateMgr> {
 protected:
  int MaxStoreHistoryState() const override { return 10; }
  void InitStateMap() override;
};
