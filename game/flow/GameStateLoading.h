#pragma once
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "game/flow/GameStateMgr.h"
#include "game/ui/UIPage.h"

/// A level's scene is being loaded, behind the story's beginning, the map or a page.
class GameStateLoading : public GameStateBase {
 public:
  GameStateLoading() : GameStateBase(EGameState_Loading) { m_CanBreakToOwn = true; }
  void Begin() override;
  void Excute() override;
  void End() override;

 private:
  void EnterByPage();
  void EnterByStory();
  void EnterByMap(std::shared_ptr<Template> map);
  void AnimationEnd();
  void OpenPage(UIPage lastPage);
  Task LoadScene();

  std::shared_ptr<SceneLoad> m_LoadScence;  // none before it has begun
  Task m_Beginning;
  Ref<Object> m_Show;  // the story's beginning, or the map
  float m_LiveTime = 0;
  bool m_WaitForSpine = false;  // the scene must not show before an animation has ended
};
