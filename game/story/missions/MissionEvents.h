#pragma once
#include <cstdint>

#include "engine/base/Enum.h"

enum class EMissionType { ScriptType, MonsterType, ItemType, ItemGiveType, unknow };
ENUM_NAMES(EMissionType, ScriptType, MonsterType, ItemType, ItemGiveType, unknow)

/// Something that quests may be waiting for. Each kind of quest counts the events of its own type.
struct MissionEventData {
  const EMissionType type = EMissionType::ScriptType;
};

/// Somebody has died.
struct MonsterEventData : MissionEventData {
  MonsterEventData(int64_t id, int asset, int num, int inLevel, int inPart)
      : MissionEventData{EMissionType::MonsterType},
        monsterId(id),
        templetId(asset),
        monsterNum(num),
        mission(inLevel),
        part(inPart) {}
  int64_t monsterId;
  int templetId, monsterNum;
  int mission, part;  // quests go by the place that she is in instead
};

/// She has got items from a carrier.
struct ItemEventData : MissionEventData {
  ItemEventData(int id, int num, int carryId)
      : MissionEventData{EMissionType::ItemType}, Id(id), Num(num), CarryId(carryId) {}
  int Id, Num, CarryId;
};

/// She has handed items over.
struct ItemGiveEventData : MissionEventData {
  ItemGiveEventData(int id, int num, int receiveId)
      : MissionEventData{EMissionType::ItemGiveType}, Id(id), Num(num), ReceiveId(receiveId) {}
  int Id, Num, ReceiveId;
};
