#pragma once
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Object.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/ui/UIPage.h"

/// Where the heroine is in the world, and how she gets elsewhere. A level is a scene that bears its number; it is cut
/// into parts, of which one stands at a time.
class LevelMgr : public GameMgrBase<LevelMgr> {
 public:
  /// Goes to a part of a level. Born id: an actor to stand at, −1 for the saved place, else the part's own.
  void Load(int level, int part, int bornId, UIPage page);
  /// Places the part in the scene that is loaded.
  void InitLevelData() { NotBuilt(); }
  /// Calls back when it is known where the heroine is to go.
  void JudgeLevelPart(const Callback<>& finishCallback);
  void Next();

  /// The part that stands, or none.
  Object* CurPartObj() const { return m_CurPartObj.Get(); }
  void ClearCurPart() { m_CurPartObj = nullptr; }
  bool IsFirstIn(int, int) const { return true; }

  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }

  int m_Level = -1;
  int m_Part = 1;
  UIPage m_LastPage = UIPage::BeginPage;  // from which the last change of place came
  std::string m_LevelBeginToTarget;       // "1->2"

 private:
  Ref<Object> m_CurPartObj;
};
