#pragma once
#include <map>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/ui/UIPage.h"

/// Where the heroine is in the world, and how she gets elsewhere. A level is a scene that bears its number; it is cut
/// into parts, templates in "ScenePart", of which one stands at a time.
class LevelMgr : public GameMgrBase<LevelMgr> {
 public:
  /// Goes to a part of a level. Born id: an actor to stand at, −1 for the saved place, else the part's own.
  void Load(int level, int part, int bornId, UIPage page);
  /// Enters the part in the scene that is loaded.
  void InitLevelData();
  /// Calls back when it is known where the heroine is to go. A level scene that was started by itself has its part
  /// already.
  void JudgeLevelPart(const Callback<>& finishCallback);
  void Next();

  /// The part that stands, or none.
  Object* CurPartObj();
  void ClearCurPart() { m_CurPartObj = nullptr; }
  bool IsFirstIn(int level, int part) const;

  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }

  int m_Level = -1;
  int m_Part = 1;
  Vector3 m_MCSavePos{0, 0, 0};
  UIPage m_LastPage = UIPage::BeginPage;  // from which the last change of place came
  std::string m_LevelBeginToTarget;       // "1->2"

 private:
  void ClearByScene();
  /// Monsters, things, triggers and music of the part.
  void CreateObjectsByCreateOnEnter() { NotBuilt(); }
  Task LoadPart();
  Task WaitFor();
  void SetCameraLimit() const;
  Vector3 BornPlace() const;
  void ResetUIPage();
  int FindPart();

  int m_BornID = 0;
  std::map<std::string, bool> m_PartActive;  // whether the last visit was the first, by "level-part"
  Ref<Object> m_CurPartObj;
};
