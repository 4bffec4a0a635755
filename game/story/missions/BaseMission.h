#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "game/story/missions/MissionEvents.h"

/// Rules compare these by their order: up to nowDoing a quest is open.
enum class EMissionState { original, canAccept, nowDoing, finished, failed, passed, locked, unknow };
ENUM_NAMES(EMissionState, original, canAccept, nowDoing, finished, failed, passed, locked, unknow)

enum class EMissionRootType { MainMission, BranchMission, RandomMission, unknow };
ENUM_NAMES(EMissionRootType, MainMission, BranchMission, RandomMission, unknow)

/// An NPC in a place.
struct STalkObjectInfor {
  int Id = 0, Mission = 0, Part = 0;
  friend bool operator==(const STalkObjectInfor&, const STalkObjectInfor&) = default;
};

/// What people say by the way: one script after another, whichever of them she talks to.
struct SSmallTalkInfor {
  bool isLock = true;
  bool IsFinish = false;
  int Tag = 0;  // talks so far
  int SmallTalkFinishedScript = 0;
  std::map<int, STalkObjectInfor> TalkObjByObjectId;
  std::vector<int> SmallTalkScriptList;
};

struct SSingleInfor {
  bool IsSingle = true;
  int ParallelNum = 0;  // so many finished quests close its group
};

/// A quest. This kind is moved on by scripts alone; derived ones count events and finish by themselves.
class BaseMission : public Tracked {
 public:
  enum class EScriptState { original, nowDoing, finished, passed, unknow };

  /// An entry of the script tables, or with ScriptId 0 a text.
  struct SMissionScriptData {
    int ScriptId = 0;
    std::string Script;
  };
  /// Which quest a script list belongs to. ScriptID 0 is a script that was given as text.
  struct MissionScriptData {
    int MissionID = 0;
    int ScriptID = 0;
  };
  struct SBaseInfo {
    int Id = 0;
    int RootQuestId = 0;
    int PreID = 0;   // names its group
    int NextID = 0;  // begins when this one is finished
    SSmallTalkInfor SmallTalkInfor;
    SSingleInfor SingleInfor;
    std::map<std::string, SMissionScriptData> ScriptList;  // by the name of the state that starts it
    std::vector<std::vector<std::string>> ConditionList;   // no rule asks for these
    std::map<std::string, std::string> SwitchState;        // from a state at once on to another
    float RandomRate = 0;
  };

  virtual ~BaseMission() = default;
  void InitInfo(SBaseInfo info) { m_Info = std::move(info); }
  const SBaseInfo& Info() const { return m_Info; }
  virtual EMissionType Type() const { return EMissionType::ScriptType; }

  // --- its state
  EMissionState State() const { return m_State; }
  /// With all that follows for itself: its script, the next quest, its switch. False for the state that it is in.
  bool SwitchState(EMissionState next);
  /// Nothing follows, but that it hears events if it is in progress, and only then.
  void SetState(EMissionState state);
  /// As before any game.
  virtual void ClearData();
  /// Hears the events.
  virtual void CheckCondition(const MissionEventData&) {}

  // --- the scripts of its states
  /// One has ended.
  void CheckScriptState(int scriptId);
  EScriptState ScriptState(int scriptId) const;

  // --- small talk, in whatever state
  void SmallTalkActive() { m_Info.SmallTalkInfor.isLock = false; }
  /// She talks to this NPC.
  void SmallTalkCheck(int npcId);
  /// The last words; after them it is over for good.
  void FinishSmallTalk();
  void RestoreSmallTalk(bool finished, bool locked, int tag);
  /// False once she has talked to this NPC for the quest, in this place.
  bool CheckSmallTalkNPC(int id) const;
  void ClearTalkList() { HaveCreateTalkObj.clear(); }

 protected:
  void Finish() const;
  /// A counter stops at the ends of its range.
  static void Count(int& counter, int more);

 private:
  void Listen(bool listen);
  void RunStateScript(const SMissionScriptData& script);

  EMissionState m_State = EMissionState::original;
  SBaseInfo m_Info;
  bool m_IsAddEvent = false;
  int m_CurScriptId = 0;  // the list of the last script
  std::map<int, EScriptState> m_ScriptListState;
  std::vector<STalkObjectInfor> HaveCreateTalkObj;
};
