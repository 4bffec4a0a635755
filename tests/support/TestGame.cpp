#include "tests/support/TestGame.h"

#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "game/core/flow/GameMain.h"
#include "game/core/flow/GameMgrDriver.h"
#include "game/core/flow/LaunchOptions.h"

TestGame::TestGame(EGameState first) {
  LaunchOptions::Instance().m_Log = true;
  Scenes::Load("Launch");
  Frames(1);
  Object::Find("StartUp")->Get<GameMain>()->InitState = first;
  while (GameMgrDriver::Instance().Mgrs().empty()) Frames(1);
}

bool TestGame::RunTo(EGameState state, float seconds) {
  for (int frames = int(seconds * 60); frames > 0; --frames) {
    const auto* current = GameStateMgr::Instance().CurState();
    if (current && current->StateID() == state) return true;
    Frames(1);
  }
  return false;
}
