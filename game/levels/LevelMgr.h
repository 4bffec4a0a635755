#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"
#include "game/monsters/MonsterFactory.h"
#include "game/ui/UIPage.h"

class Template;
template <class T>
struct AssetRequest;

/// Where the heroine is in the world, and how she gets elsewhere. A level is a scene that bears its number; it is cut
/// into parts, templates in "ScenePart", of which one stands at a time.
class LevelMgr : public GameMgrBase<LevelMgr> {
 public:
  struct LevelSaveStr {
    int m_Level = 0;
    int m_Part = 0;
    std::vector<bool> m_LevelActive;
    Vector3 MCPos{0, 0, 0};
    void Fields(auto& f) {
      f("m_Level", m_Level);
      f("m_Part", m_Part);
      f("m_LevelActive", m_LevelActive);
      f("MCPos", MCPos);
    }
  };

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
  /// She leaves for the title: whatever was under way here ends.
  void ClearCurPart();
  /// She is in a place, and not on her way to one or at the title.
  bool HasArrived() const { return m_Abyss.has_value(); }
  bool IsCurrent(int level, int part) const { return level == m_Level && part == m_Part; }
  bool IsFirstIn(int level, int part) const;

  /// "3-2"
  static std::string PartKey(int level, int part);
  /// Something is wrong with what this place says of a thing, which is named by its id or its name. The rest of the
  /// place goes on.
  void Complain(const auto& who, std::string_view what) const {
    Log::Error("place {}: {}: {}", PartKey(m_Level, m_Part), who, what);
  }

  /// Nobody falls out of the place for ever.
  void Update() override;

  /// The monsters and NPCs that the part has placed, by id; also those that wait for a script to call them.
  const std::map<int, MonsterCreateData>& Monsterdatas() const { return m_Monsterdatas; }

  // --- progress
  void Clear();
  void Save();
  void Load();

  int m_Level = -1;
  int m_Part = 1;
  Vector3 m_MCSavePos{0, 0, 0};           // where she saved
  UIPage m_LastPage = UIPage::BeginPage;  // from which the last change of place came
  std::string m_LevelBeginToTarget;       // "1->2"

 private:
  void ClearByScene();
  Task LoadPart();
  Task WaitFor(Ref<Object> oldPart);
  void StopEntering();
  /// Returns how far down the place reaches.
  float SetCameraLimit() const;
  Vector3 BornPlace() const;
  Vector3 BornPoint() const;
  void ResetUIPage();
  int FindPart();

  // --- population
  /// Has the templates of the part's fighters and things loaded in the background. They arrive in this order.
  std::vector<std::shared_ptr<AssetRequest<Template>>> AskForActors() const;
  void CreateObjectsByCreateOnEnter();
  void CreateMonsterFromFactory() { CreateFromFactory("MonsterFactory"); }
  void CreateNPCFromFactory() { CreateFromFactory("NPCFactory"); }
  void CreateFromFactory(const char* child);
  void CreateNewInteractionFromFactory();
  void CreateTriggerFromTriggerRoot();
  void CreateSenceEffect() const;
  /// False, with a complaint, when somebody has it already.
  bool IsFree(int id) const;

  Task m_Entering, m_Loading;
  std::optional<float> m_Abyss;  // while she is in a place: who is below this has fallen out of it
  int m_BornID = 0;
  int m_VisitsOfSlot = -1;                   // the game that the first visits belong to
  std::map<std::string, bool> m_PartActive;  // whether the last visit was the first, by "level-part"
  OrderedMap<int, bool> m_LevelActive{{1, false}, {2, false}, {3, false}, {4, false}, {5, false},
                                      {6, false}, {7, false}, {8, false}, {9, false}};  // entered, by level
  Ref<Object> m_CurPartObj;
  std::map<int, MonsterCreateData> m_Monsterdatas;
};
