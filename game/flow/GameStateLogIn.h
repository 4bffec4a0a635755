#pragma once
#include "game/flow/GameStateMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"

/// The title page has the say.
class GameStateLogIn : public GameStateBase {
 public:
  GameStateLogIn() : GameStateBase(EGameState_LogIn) {}
  void Begin() override {
    GameStateBase::Begin();
    UIManager::Instance().Open<BeginPage>(UIPage::BeginPage, true);
  }
  void End() override {
    GameStateBase::End();
    UIManager::Instance().Close(UIPage::BeginPage);
  }
};
