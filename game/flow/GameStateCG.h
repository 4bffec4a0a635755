#pragma once
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "game/flow/GameStateMgr.h"

class Skeleton;

/// The opening: at first a notice and the logo, then and ever after only the title's picture.
class GameStateCG : public GameStateBase {
 public:
  GameStateCG() : GameStateBase(EGameState_CG) { m_CanBreakToOwn = true; }
  void Begin() override;
  void Excute() override;
  void End() override;
  /// For a title whose picture has five idle clips: plays the next of them.
  void CirculateOver(Skeleton& title);

 private:
  void PlaceStory(std::shared_ptr<Template> story);
  void SceneLoaded();
  void ShowNotice(std::shared_ptr<Template> notice);
  void NoticeOver();
  void ShowLogo(std::shared_ptr<Template> logo);
  Task FadeLogo(Ref<Object> logo);
  void LoadTitle();
  void ShowTitle(std::shared_ptr<Template> title);

  std::shared_ptr<SceneLoad> m_LoadScence;  // while there is something to wait for
  bool m_FirstIn = true;
  int m_iCirculateIndex = 0;
};
