#pragma once
#include "engine/base/Enum.h"

enum class EMissionRootType { MainMission, BranchMission, RandomMission, unknow };
ENUM_NAMES(EMissionRootType, MainMission, BranchMission, RandomMission, unknow)

enum class EMissionType { ScriptType, MonsterType, ItemType, ItemGiveType, unknow };
ENUM_NAMES(EMissionType, ScriptType, MonsterType, ItemType, ItemGiveType, unknow)

/// A quest.
class BaseMission {
 public:
  /// Which quest a script list belongs to. ScriptID 0 is a script that was given as text.
  struct MissionScriptData {
    int MissionID = 0;
    int ScriptID = 0;
  };

  /// False once she has talked to this NPC for the quest, in this place.
  bool CheckSmallTalkNPC(int) const { return true; }
};
