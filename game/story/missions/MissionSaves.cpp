/*
 * Turns the states and counts of the quests into records and back. Save puts finished and failed
 * quests down by id alone, and sorts those in progress into four lists by their kind. Load clears
 * everything first, then sets states through SetState, so that no script runs and no next quest
 * begins, and writes the counts into the targets. The roots come last, since their state is not
 * saved but worked out from the quests. Quests in other states aren't kept and come back as
 * original.
 */
#include "game/flow/save/GameSaveMgr.h"
#include "game/story/missions/ItemMission.h"
#include "game/story/missions/MissionMgr.h"
#include "game/story/missions/MonsterMission.h"

// What a slot keeps of the quests. Quests and targets that the tables no longer have are passed over.

namespace {

// --- the records; their names are those in the file

struct baseQuestInfo {
  int id = 0;
  bool isSmallTalkFinished = false;
  bool isSmallTalkLocked = false;
  int tag = 0;
  // Hands each name and a reference to its member to f, so one list can serve both writing and
  // reading. A changed name would no longer match what existing slots hold.
  void Fields(auto& f) {
    f("id", id);
    f("isSmallTalkFinished", isSmallTalkFinished);
    f("isSmallTalkLocked", isSmallTalkLocked);
    f("tag", tag);
  }
};

/// What a target has counted, with what tells it from the others of its quest.
struct itemItemStr {
  int typeId = 0, getNum = 0;
  static itemItemStr Of(const SItemNode& target) { return {target.TypeID, target.GetNum}; }
  bool IsOf(const SItemNode& target) const { return target.TypeID == typeId; }
  int Count() const { return getNum; }
  void Fields(auto& f) {
    f("typeId", typeId);
    f("getNum", getNum);
  }
};
struct itemGiveItemStr {
  int receiveId = 0, typeId = 0, sendNum = 0;
  static itemGiveItemStr Of(const SItemGiveNode& target) { return {target.receiveId, target.typeID, target.sendNum}; }
  // Both ids must agree, because a quest may send the same type to two receivers, each with a
  // count of its own.
  bool IsOf(const SItemGiveNode& target) const { return target.typeID == typeId && target.receiveId == receiveId; }
  int Count() const { return sendNum; }
  void Fields(auto& f) {
    f("receiveId", receiveId);
    f("typeId", typeId);
    f("sendNum", sendNum);
  }
};

template <class Item>
struct ItemsInfo : baseQuestInfo {
  std::vector<Item> itemList;
  void Fields(auto& f) {
    // This Fields hides the one of the base, so it has to be called by name; without it the id and
    // the small talk would be missing from the record.
    baseQuestInfo::Fields(f);
    f("itemList", itemList);
  }
};
// These add no members and stay aggregates, which is why Save fills them with a second pair of
// braces.
struct itemQuestInfo : ItemsInfo<itemItemStr> {};
struct itemGiveQuestInfo : ItemsInfo<itemGiveItemStr> {};

/// A group of targets: the single monsters that are dead, the kinds, and how many of each.
struct SMonsterListStr {
  // The last two belong together by index: kinds 7 and 9 with numbers 3 and 1 mean three dead of
  // kind 7 and one of kind 9.
  std::vector<int> objIDList, objTypeIdList, objTypeNumList;
  void Fields(auto& f) {
    f("objIDList", objIDList);
    f("objTypeIdList", objTypeIdList);
    f("objTypeNumList", objTypeNumList);
  }
};
struct monsterQuestInfo : baseQuestInfo {
  std::vector<SMonsterListStr> monsterList;
  void Fields(auto& f) {
    baseQuestInfo::Fields(f);
    f("monsterList", monsterList);
  }
};

struct MissionSaveStr {
  std::vector<baseQuestInfo> baseQuestList;
  std::vector<itemQuestInfo> itemQuestList;
  std::vector<itemGiveQuestInfo> itemGiveQuestList;
  std::vector<monsterQuestInfo> monsterQuestList;
  std::vector<int> finishIDList, failIDList;
  void Fields(auto& f) {
    f("baseQuestList", baseQuestList);
    f("itemQuestList", itemQuestList);
    f("itemGiveQuestList", itemGiveQuestList);
    f("monsterQuestList", monsterQuestList);
    f("finishIDList", finishIDList);
    f("failIDList", failIDList);
  }
};

// --- saving

std::vector<SMonsterListStr> Counted(const MonsterMission& quest) {
  std::vector<SMonsterListStr> groups;
  for (const auto& group : quest.m_MonsterTargetList) {
    // Each group gets a record, even one in which nothing has been counted.
    SMonsterListStr& saved = groups.emplace_back();
    // A single monster is either dead or not, so its id is enough, and loading sets its KillNum to
    // 1.
    for (const auto& [id, single] : group.m_MonsterByObjectId)
      if (single.KillNum > 0) saved.objIDList.push_back(single.Id);
    for (const auto& [id, kind] : group.m_MonsterByType) {
      if (kind.KillNum <= 0) continue;
      saved.objTypeIdList.push_back(kind.Id);
      saved.objTypeNumList.push_back(kind.KillNum);
    }
  }
  return groups;
}

template <class Item>
std::vector<Item> CountedAs(const auto& quest) {
  // The groups are run together into one list. Targets that stand at 0 are left out, as Clear has
  // them at 0 before anything is loaded.
  std::vector<Item> items;
  for (const auto& group : quest.m_ItemTargetList)
    for (const auto& target : group.ItemList)
      if (const Item item = Item::Of(target); item.Count() > 0) items.push_back(item);
  return items;
}

// --- loading

/// The quest is in progress again. It is handed back if it is of this kind.
template <class Quest>
Quest* loadItem(const baseQuestInfo& info) {
  BaseMission* quest = MissionMgr::Instance().GetBaseMissionById(info.id);
  if (!quest) return nullptr;
  // Not SwitchState: the quest listens again, but its script for nowDoing doesn't start a second
  // time.
  quest->SetState(EMissionState::nowDoing);
  quest->RestoreSmallTalk(info.isSmallTalkFinished, info.isSmallTalkLocked, info.tag);
  // If the tables have made it another kind of quest since, the cast gives null. It is in progress
  // all the same, and only its counts are dropped.
  return dynamic_cast<Quest*>(quest);
}

/// Whichever group has a target gets its count, so the groups may have changed since.
void LoadMonster(MonsterMission& quest, const SMonsterListStr& saved) {
  // Each saved group is held against all groups of the quest, not the one at its old position.
  for (auto& group : quest.m_MonsterTargetList) {
    for (const int id : saved.objIDList)
      if (auto* single = group.m_MonsterByObjectId.Find(id)) single->KillNum = 1;
    // Goes by the shorter list, so a record whose two lists differ in length can't be read past
    // its end.
    for (size_t i = 0; i < std::min(saved.objTypeIdList.size(), saved.objTypeNumList.size()); ++i)
      if (auto* kind = group.m_MonsterByType.Find(saved.objTypeIdList[i])) kind->KillNum = saved.objTypeNumList[i];
  }
}

/// In each group the first target that fits gets the count.
template <class Quest>
void LoadItems(const auto& info) {
  Quest* quest = loadItem<Quest>(info);
  if (!quest) return;
  for (const auto& item : info.itemList)
    for (auto& group : quest->m_ItemTargetList) {
      const auto target = std::ranges::find_if(group.ItemList, [&](const auto& one) { return item.IsOf(one); });
      // The count is set, not added. A type that stood at 2 in two groups was saved twice, and
      // each record is written to both groups, which still gives 2 and not 4.
      if (target != group.ItemList.end()) target->Counter() = item.Count();
    }
}

}

void MissionMgr::Save() {
  MissionSaveStr save;
  for (const auto& [id, quest] : m_BaseMissionList) {
    if (quest->State() == EMissionState::finished) save.finishIDList.push_back(id);
    if (quest->State() == EMissionState::failed) save.failIDList.push_back(id);
    if (quest->State() != EMissionState::nowDoing) continue;
    const SSmallTalkInfor& talk = quest->Info().SmallTalkInfor;
    const baseQuestInfo info{id, talk.IsFinish, talk.isLock, talk.Tag};
    // The class decides on the list. What is none of the three counting kinds ends up in
    // baseQuestList, with its small talk but no counts.
    if (const auto* kill = dynamic_cast<const MonsterMission*>(quest.get()))
      save.monsterQuestList.push_back({info, Counted(*kill)});
    else if (const auto* collect = dynamic_cast<const ItemMission*>(quest.get()))
      save.itemQuestList.push_back({{info, CountedAs<itemItemStr>(*collect)}});
    else if (const auto* deliver = dynamic_cast<const ItemGiveMission*>(quest.get()))
      save.itemGiveQuestList.push_back({{info, CountedAs<itemGiveItemStr>(*deliver)}});
    else
      save.baseQuestList.push_back(info);
  }
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Mission);
}

void MissionMgr::Load() {
  // Comes before the slot is read, so a slot without quests leaves them as before any game, not as
  // they were in the game just left.
  Clear();
  const auto save = GameSaveMgr::Instance().LoadModule<MissionSaveStr>(GameSaveMgr::EModule::Mission);
  if (!save) return;
  const auto restore = [this](const std::vector<int>& ids, EMissionState state) {
    for (const int id : ids)
      if (BaseMission* quest = GetBaseMissionById(id)) quest->SetState(state);
  };
  // In progress is restored after these two, so it would win if an id stood in more than one list.
  // Save puts a quest in one at most.
  restore(save->finishIDList, EMissionState::finished);
  restore(save->failIDList, EMissionState::failed);
  for (const auto& info : save->baseQuestList) loadItem<BaseMission>(info);
  for (const auto& info : save->monsterQuestList)
    if (auto* quest = loadItem<MonsterMission>(info))
      for (const auto& group : info.monsterList) LoadMonster(*quest, group);
  for (const auto& info : save->itemQuestList) LoadItems<ItemMission>(info);
  for (const auto& info : save->itemGiveQuestList) LoadItems<ItemGiveMission>(info);
  // Has to wait until the quests have their states, as it reads them.
  ChangeMissionStateByLoad();
}

void MissionMgr::ChangeMissionStateByLoad() {
  // One quest in progress is enough for its root. Roots without one stay at original, where Clear
  // has put them.
  for (const BaseMission* quest : GetBaseMissionByState(EMissionState::nowDoing))
    if (RootMission* root = m_RootMissionList.Find(quest->Info().RootQuestId)) root->State = EMissionState::nowDoing;
}

void MissionMgr::Clear() {
  for (const auto& [id, quest] : m_BaseMissionList) {
    // A script may have put one back that still listens, and that has counted.
    const bool counts = quest->Type() != EMissionType::ScriptType;
    if (counts || quest->State() != EMissionState::original) quest->ClearData();
  }
  // ClearData reaches no further than its own quest, so the roots are set back here.
  for (auto& [id, root] : m_RootMissionList) root.State = EMissionState::original;
  ClearTalkList();
}

// Whom she has talked to is not in the slot either: after loading, CheckSmallTalkNPC is true again
// for each NPC.
void MissionMgr::ClearTalkList() {
  for (const auto& [id, quest] : m_BaseMissionList) quest->ClearTalkList();
}
