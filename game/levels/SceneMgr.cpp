/*
 * Changes scenes: clears the old actors, effects and sounds, announces the begin and starts
 * loading. A task then looks once a frame until the load is done, announces the end and calls
 * back.
 */
#include "game/levels/SceneMgr.h"

#include "engine/scene/files/Assets.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/registry/ActorSpineMgr.h"
#include "game/core/GameEventMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"

SINGLETON(SceneMgr);

std::shared_ptr<SceneLoad> SceneMgr::LoadSceneAsync(const std::string& name, Callback<> finishedCallBack) {
  CleanUp();
  GameEventMgr::Instance().SendEvent(GameEvent::sceneLoadBegin);
  auto load = Scenes::Load(name);
  HandleInLoadScene(load, std::move(finishedCallBack));
  return load;
}

void SceneMgr::CleanUp() {
  ActorObjectMgr::Instance().ClearnUPExcept();
  EffectManager::Instance().CleanUp();
  AudioMananger::Instance().CleanUp();
  ActorSpineMgr::Instance().CleanUp();
  ActorSpineMgr::Instance().AddInMC();
}

// Both parameters are taken by value, so they live on in the task across its waits.
Task SceneMgr::HandleInLoadScene(std::shared_ptr<SceneLoad> load, Callback<> finishedCallBack) {
  while (!load->done) {
    // A cancelled load sends no sceneLoadEnd and makes no callback.
    if (load->cancelled) co_return;
    co_await NextFrame();
  }
  GameEventMgr::Instance().SendEvent(GameEvent::sceneLoadEnd);
  Assets::Sweep();
  finishedCallBack();
}
