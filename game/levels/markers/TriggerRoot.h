#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/files/Template.h"

/// What a trigger does. A script is a text, or the number of one in the tables.
struct TriggerScripts {
  /// Again and again, once a visit, once in a game.
  enum class EEffectTimes { Always, ResetOnce, OnlyOnce };

  std::string RegMsg, EnterMsg, ExitMsg, StayMsg;
  std::string BookMsg;       // of a lantern: as she closes her book in its light, and has changed something in it
  std::string ConditionMsg;  // nothing runs before all of its lines hold
  bool IsKey = false;        // the script of the stay waits for her key
  bool IsMC = true;          // only the heroine sets it off
  EEffectTimes Times = EEffectTimes::Always;
};
ENUM_NAMES(TriggerScripts::EEffectTimes, Always, ResetOnce, OnlyOnce)

struct ScenePointData {
  /// All but the first wait, hidden, for a script.
  enum class CreateType { CreateOnEnter, NoCreate, NoEffect };

  int ID = 0;
  Vector3 Pos{0, 0, 0};
};
ENUM_NAMES(ScenePointData::CreateType, CreateOnEnter, NoCreate, NoEffect)

struct SceneTriggerData : TriggerScripts {
  int ID = 0;
  ScenePointData::CreateType Create = ScenePointData::CreateType::CreateOnEnter;
  std::shared_ptr<Template> Look;  // scenery that stands where it is
  Vector3 Pos{0, 0, 0};
  Vector2 Size{0, 0}, Offset{0, 0};
  std::vector<Vector2> Points;  // none for a box
};

/// Marks a point:
///
///   <object name="FromTheReeds" position="72,11"><ScenePoint ID="401"/></object>
class ScenePoint : public Component, public ScenePointData {
 public:
  void Fields(auto& f) { f("ID", ID); }
};

/// Marks a trigger, beside a box or a polygon that isn't turned or scaled:
///
///   <object name="Ambush" position="30,2">
///     <BoxCollider size="1,6" offset="0,3"/>
///     <SceneTrigger ID="302" Times="ResetOnce" EnterMsg="createMonsterList(3,4)"/>
///   </object>
class SceneTrigger : public Component, public SceneTriggerData {
 public:
  void Fields(auto& f) {
    f("ID", ID);
    f("RegMsg", RegMsg);
    f("EnterMsg", EnterMsg);
    f("ExitMsg", ExitMsg);
    f("StayMsg", StayMsg);
    f("BookMsg", BookMsg);
    f("IsKey", IsKey);
    f("ConditionMsg", ConditionMsg);
    f("Create", Create);
    f("Times", Times);
    f("IsMC", IsMC);
    f("Look", Look);
  }
};

/// Its children mark the triggers and points of a place. As it wakes it notes what they say, and they are gone.
class TriggerRoot : public Component {
 public:
  void OnWake() override;

  const std::vector<SceneTriggerData>& GetAllTrigger() const { return m_TriggerChilds; }
  const std::vector<ScenePointData>& GetAllPoint() const { return m_PointChilds; }

 private:
  void Read(const Object& marker);

  std::vector<SceneTriggerData> m_TriggerChilds;
  std::vector<ScenePointData> m_PointChilds;
};
