/*
 * Starts the game on a fresh engine and steps it to a wanted state. Restart loads the launch scene
 * frame by frame, and sets the first state before the frame in which it begins. The options must
 * be taken before that scene loads.
 */
#include "tests/support/TestGame.h"

#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"

void TestGame::Restart(EGameState first, std::initializer_list<std::string_view> options) {
  TestEngine::Restart();
  LaunchOptions::Instance().m_Log = true;
  for (const auto option : options) LaunchOptions::Instance().Take(option);
  for (const auto launch = Scenes::Load("Launch"); !launch->done;) Frames(1);
  Ref<Object>(Object::Find("StartUp"))->Get<GameMain>().InitState = first;
  Frames(1);
}

bool TestGame::RunTo(EGameState state, float seconds) {
  // The state is looked at before a frame is run, so a state already reached costs no time.
  for (int frames = int(seconds * 60); frames >= 0; --frames) {
    const auto* current = GameStateMgr::Instance().CurState();
    if (current && current->StateID() == state) return true;
    Frames(1);
  }
  return false;
}

void TestGame::LeaveOutTheStory() {
  constexpr int FirstTrigger = 340, LastTrigger = 379;
  // Both ends count: 40 objects are removed.
  for (int id = FirstTrigger; id <= LastTrigger; ++id)
    ScriptMgr::Instance().RunScript(fmt::format("removeSceneObject({})", id));
  GameGuideMgr::Instance().CutShort();  // the first one has begun as she arrived
}
