#pragma once
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"

/// The one way by which the game changes scenes. Clears what belongs to the old one and tells everybody of the begin
/// and the end.
class SceneMgr : public GameMgrBase<SceneMgr> {
 public:
  /// The caller may hold the new scene back. The callback comes when it stands.
  std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name, Callback<> finishedCallBack = {});
  void CleanUp() override;

 private:
  Task HandleInLoadScene(std::shared_ptr<SceneLoad> load, Callback<> finishedCallBack);
};
