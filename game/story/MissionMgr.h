#pragma once
#include <cstdint>

#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/story/BaseMission.h"

class XmlFile;

/// The quests and their states.
class MissionMgr : public GameMgrBase<MissionMgr> {
 public:
  /// Something that quests may be waiting for.
  struct MissionEventData {
    EMissionType type = EMissionType::ScriptType;
  };
  struct MonsterEventData : MissionEventData {
    int64_t monsterId = 0;
    int templetId = 0;
    int monsterNum = 0;
    int mission = 0;
    int part = 0;
  };

  void initData(const XmlFile&, EMissionRootType) { NotBuilt(); }
  BaseMission* GetBaseMissionById(int) const { return NotBuilt(), nullptr; }
  void SendMessage(const MissionEventData&) { NotBuilt(); }
  /// The script of a quest's state has ended.
  void CheckScriptState(const BaseMission::MissionScriptData&) { NotBuilt(); }

  void ClearTalkList() { NotBuilt(); }
  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
