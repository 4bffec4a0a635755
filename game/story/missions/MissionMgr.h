#pragma once
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "game/core/Manager.h"
#include "game/story/missions/RootMission.h"

class TableElement;

/// The quests and their states. An id that names no quest is logged, and nothing comes of it.
class MissionMgr : public GameMgrBase<MissionMgr> {
 public:
  /// Reads one of the three tables; MissionTables.cpp shows their form.
  void initData(const XmlFile& file, EMissionRootType type);

  // --- questions
  /// None for an unknown id, without a word.
  BaseMission* GetBaseMissionById(int id) const;
  /// The same with a line in the log.
  BaseMission* Named(int id) const;
  /// Those that were read last come first.
  std::vector<const BaseMission*> GetBaseMissionByState(EMissionState state) const;
  std::vector<const RootMission*> GetRootMissionByState(EMissionState state) const;
  bool IsInState(int id, EMissionState state) const;
  bool IsCanAccept(int id) const;

  // --- changes
  /// With all that follows, for its group and its root too.
  void ChangeMissionStateById(int id, EMissionState state);
  /// Offers all quests that can be accepted, and begins this one if it is among them. One that has failed is offered
  /// only by itself.
  void AcceptMissionByCondition(int id);
  /// Those hear it that are in progress as it is sent.
  void SendMessage(const MissionEventData& data) const { MissonEvent(data); }
  Event<const MissionEventData&> MissonEvent;
  /// The script of a quest's state has ended.
  void CheckScriptState(const BaseMission::MissionScriptData& data) const;

  // --- her progress (MissionSaves.cpp)
  /// A slot keeps which quests are finished or have failed, and which are in progress with all that they have counted.
  void Save();
  void Load();
  void Clear();
  void ClearTalkList();

 private:
  static BaseMission::SBaseInfo InitMissionBaseData(const TableElement& quest, RootMission& root);
  void FindCanAcceptMission(int asked);
  bool IsPreMissionDone(int preId) const { return preId == 0 || IsInState(preId, EMissionState::finished); }
  void CheckSingleMission(RootMission& root, int preId);
  void CheckRootMissionFinished(RootMission& root) const;
  void ChangeMissionStateByLoad();

  OrderedMap<int, RootMission> m_RootMissionList;
  OrderedMap<int, std::shared_ptr<BaseMission>> m_BaseMissionList;
  int m_Depth = 0;  // changes under way, one inside the other
};
