/*
 * Turns a mission table into chapters and their quests. For each chapter, initData picks a reader
 * by element name; the reader makes the quest object and fills only the targets of its kind.
 * InitMissionBaseData then reads what the kinds share and also enters the quest in the chapter's
 * groups, so it needs the chapter it works for. The chapter is stored last, as a copy, when its
 * quests and its log have been read into it.
 */
#include "game/story/TableElement.h"
#include "game/story/missions/ItemMission.h"
#include "game/story/missions/MissionMgr.h"
#include "game/story/missions/MonsterMission.h"

// The tables MainMission, BranchMission and RandomMission:
//
//   <mainQuest ID="1" preMQminID="0" preMQmaxID="0">                  a root, and the quests that open and close it
//     <baseQuest id="11" preID="0" nextID="12">
//       <script><script state="nowDoing" scriptID="200"/></script>    or script="text"; may be empty
//       <stateSwitch original="passed" switch="finished"/>
//       <isSingle isSingle="true" parallelNum="1"/>                   joins the group of its preID
//       <smallTalk>
//         <talkObjList><talkObj talkObjectID="110" level="1" part="1"/></talkObjList>
//         <smallTalkScript><smallTalkScript scriptID="500"/></smallTalkScript>
//         <smallTalkFinishedScript scriptID="509"/>
//       </smallTalk>
//     </baseQuest>
//     <monsterQuest …><target parallelNum="0"><typeTarget …/><idTarget …/></target></monsterQuest>
//     <itemQuest …><itemMgr><item …/></itemMgr></itemQuest>
//     <itemGiveQuest …><itemMgr><itemGive …/></itemMgr></itemGiveQuest>
//     <QuestLogConfig>
//       <InformationLog QuestID="11" removeQuestID="11" removeState="finished">
//         <ideaInfo state="nowDoing" name="Quest_Flame" ideaScript="211" major=""/>
//
// Groups, item targets and conditions are kept the other way round, the last one first.

namespace {

// Each item goes to the front, so a, b, c in the table become c, b, a in the list.
template <class T>
void Prepend(std::vector<T>& list, T item) {
  list.insert(list.begin(), std::move(item));
}

// A script quest has no targets, so the element is ignored here; its scripts come with the shared
// data.
std::shared_ptr<BaseMission> ReadScriptQuest(const TableElement&) { return std::make_shared<BaseMission>(); }

std::shared_ptr<BaseMission> ReadKillQuest(const TableElement& element) {
  auto quest = std::make_shared<MonsterMission>();
  for (const auto& target : element.Children("target")) {
    MonsterMission::SMonsterData group;
    group.m_ParallelNum = target.Or("parallelNum", 0);
    // A single monster is one kill at one place: Num is fixed at 1, and the attribute "mission"
    // fills Level, which CheckCondition compares with the level being played.
    for (const auto& one : target.Children("idTarget"))
      group.m_MonsterByObjectId[one.Int("objectID")] = {one.Text("MonsterName"), one.Int("objectID"), 1, 0,
                                                        one.Int("mission"),      one.Int("part")};
    // Level and Part stay 0 here, since kills by type count wherever they happen.
    for (const auto& kind : target.Children("typeTarget"))
      group.m_MonsterByType[kind.Int("typeID")] = {"", kind.Int("typeID"), kind.Int("num")};
    Prepend(quest->m_MonsterTargetList, std::move(group));
  }
  return quest;
}

// Quest must offer a Group that starts with its parallel number and has an ItemList, and an
// m_ItemTargetList to hold such groups. The readTarget passed in turns one element into one node
// of that list.
template <class Quest>
std::shared_ptr<BaseMission> ReadItemGroups(const TableElement& element, const char* name, auto readTarget) {
  auto quest = std::make_shared<Quest>();
  for (const auto& items : element.Children("itemMgr")) {
    typename Quest::Group group{items.Or("parallelNum", 0), {}};
    for (const auto& item : items.Children(name)) Prepend(group.ItemList, readTarget(item));
    Prepend(quest->m_ItemTargetList, std::move(group));
  }
  return quest;
}

std::shared_ptr<BaseMission> ReadCollectQuest(const TableElement& element) {
  return ReadItemGroups<ItemMission>(element, "item", [](const TableElement& item) {
    return SItemNode{item.Int("typeID"), item.Int("num"), 0, item.Text("information"), item.Int("carriedType")};
  });
}

std::shared_ptr<BaseMission> ReadDeliverQuest(const TableElement& element) {
  return ReadItemGroups<ItemGiveMission>(element, "itemGive", [](const TableElement& item) {
    // The designators must keep the order in which the node declares its fields, or this doesn't
    // compile.
    return SItemGiveNode{.typeID = item.Int("typeID"),
                         .num = item.Int("num"),
                         .receiveId = item.Int("receivedID"),
                         .mission = item.Int("mission"),
                         .part = item.Int("part"),
                         .infor = item.Text("information")};
  });
}

SSmallTalkInfor ReadSmallTalk(const TableElement& element) {
  SSmallTalkInfor talk;
  for (const auto& npc : element.Child("talkObjList").Children("talkObj"))
    talk.TalkObjByObjectId[npc.Int("talkObjectID")] = {npc.Int("talkObjectID"), npc.Int("level"), npc.Int("part")};
  // The list and its entries bear the same tag, hence the two steps down. Unlike the groups, these
  // scripts keep the order of the table.
  for (const auto& script : element.Child("smallTalkScript").Children("smallTalkScript"))
    talk.SmallTalkScriptList.push_back(script.Int("scriptID"));
  talk.SmallTalkFinishedScript = element.Child("smallTalkFinishedScript").Int("scriptID");
  return talk;
}

void ReadQuestLog(const TableElement& config, RootMission& root) {
  for (const auto& log : config.Children("InformationLog")) {
    const int id = log.Int("QuestID");
    // Without removeQuestID no rule is stored for the quest, and CheckIdeaShow needs one for the
    // log to show.
    if (log.Has("removeQuestID")) root.IdeaCutDownInfo[id] = {log.Int("removeQuestID"), log.Text("removeState")};
    auto& entries = root.IdeaDic[id];
    // A second log for the same quest replaces the entries of the first instead of adding to them.
    entries.clear();
    // One state can have several entries, kept in table order. For "major" only its presence
    // counts, so major="" makes an entry major.
    for (const auto& entry : log.Children("ideaInfo"))
      entries[entry.Text("state")].push_back({entry.Text("state"), entry.Text("name"), entry.Int("ideaScript"),
                                              IdeaData::AnimationOf(entry), entry.Has("major")});
  }
}

}

// Besides returning the shared data it writes to root.SingleList, so it should run once for each
// quest element.
BaseMission::SBaseInfo MissionMgr::InitMissionBaseData(const TableElement& quest, RootMission& root) {
  BaseMission::SBaseInfo info;
  info.Id = quest.Int("id");
  info.RootQuestId = root.RootId;
  info.PreID = quest.Int("preID");
  info.NextID = quest.Int("nextID");
  for (const auto& accept : quest.Children("acceptCondition")) {
    std::vector<std::string> conditions;
    for (const auto& condition : accept.Children("condition")) Prepend(conditions, condition.Text("script"));
    Prepend(info.ConditionList, std::move(conditions));
  }
  if (quest.HasChild("randomRate")) info.RandomRate = quest.Child("randomRate").Need<float>("rate");
  // The element alone puts the quest into the group, whatever its isSingle says. PreID must have
  // been read by now, as it is the key: quests 11 and 12, read in that order with preID 10, give
  // SingleList[10] = {12, 11}.
  if (quest.HasChild("isSingle")) {
    const TableElement single = quest.Child("isSingle");
    info.SingleInfor = {single.Need<bool>("isSingle"), single.Or("parallelNum", 0)};
    Prepend(root.SingleList[info.PreID], info.Id);
  }
  if (quest.HasChild("smallTalk")) info.SmallTalkInfor = ReadSmallTalk(quest.Child("smallTalk"));
  // A script is given by number or by text. When there is a scriptID the text is left empty,
  // otherwise the number is 0.
  for (const auto& script : quest.Child("script").Children("script"))
    info.ScriptList[script.Text("state")] = {script.Or("scriptID", 0),
                                             script.Has("scriptID") ? "" : script.Text("script")};
  for (const auto& onward : quest.Children("stateSwitch"))
    info.SwitchState[onward.Text("original")] = onward.Text("switch");
  return info;
}

void MissionMgr::initData(const XmlFile& file, EMissionRootType type) {
  using Reader = std::shared_ptr<BaseMission> (*)(const TableElement&);
  // The order of this list is the order of reading: a chapter's baseQuests enter QuestList before
  // its monsterQuests, wherever they stand in the table.
  constexpr std::pair<const char*, Reader> kinds[] = {{"baseQuest", ReadScriptQuest},
                                                      {"monsterQuest", ReadKillQuest},
                                                      {"itemQuest", ReadCollectQuest},
                                                      {"itemGiveQuest", ReadDeliverQuest}};
  for (const auto& chapter : TableElement(file, file.Root()).Children("mainQuest")) {
    RootMission root;
    root.RootId = chapter.Int("ID");
    root.Type = type;
    root.MinBaseId = chapter.Int("preMQminID");
    root.MaxBaseId = chapter.Int("preMQmaxID");
    for (const auto& [kind, read] : kinds)
      for (const auto& element : chapter.Children(kind)) {
        auto quest = read(element);
        quest->InitInfo(InitMissionBaseData(element, root));
        // Taken before the move below, which leaves quest empty.
        const int id = quest->Info().Id;
        m_BaseMissionList[id] = std::move(quest);
        // When an id comes twice, the later quest has just replaced the earlier one in
        // m_BaseMissionList; the chapter still lists the id once.
        if (std::ranges::count(root.QuestList, id) == 0) root.QuestList.push_back(id);
      }
    if (chapter.HasChild("QuestLogConfig")) ReadQuestLog(chapter.Child("QuestLogConfig"), root);
    m_RootMissionList[root.RootId] = root;
  }
}
