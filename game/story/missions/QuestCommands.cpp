/*
 * Gives scripts their commands for quests: changing or asking a state, accepting, and running
 * small talk. Each command takes the quest's id as its first parameter and passes the work on to
 * MissionMgr or to the quest itself. The small talk commands share Quest() for the lookup and must
 * check its result for null. The table at the end ties the names used in scripts to the functions.
 */
#include "game/script/ScriptLock.h"
#include "game/script/ScriptMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

// What scripts do with quests. One that isn't there is logged. It is in no state, and nobody waits for its small talk.

namespace {

MissionMgr& Missions() { return MissionMgr::Instance(); }
BaseMission* Quest(const ScriptParams& param) { return Missions().Named(param.Int(0)); }

// Runs with true or false as the lock is taken or let go. Without a main page there is nothing to
// switch.
ScriptLock s_Bars([](bool on) {
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->QuestScene(on);
});

// --- states

/// The state by its name or its number.
void SetQuestState(const ScriptParams& param) {
  // A number is tried first and must lie between 0 and unknow, so that the cast gives a state of
  // the enum. Other text has to be the name of a state, or the command throws before any quest is
  // changed.
  EMissionState state{};
  if (int number = 0; FromText(param.Text(1), number) && number >= 0 && number <= int(EMissionState::unknow))
    state = EMissionState(number);
  else if (!FromText(param.Text(1), state))
    throw std::runtime_error(fmt::format("there is no state {}", param.Text(1)));
  Missions().ChangeMissionStateById(param.Int(0), state);
}

void AcceptQuest(const ScriptParams& param) { Missions().AcceptMissionByCondition(param.Int(0)); }

/// For a quest that isn't there the line fails: that is no yes, and nobody waits for one.
bool IsQuestInState(const ScriptCaller&, const ScriptParams& param) {
  const BaseMission* quest = Missions().GetBaseMissionById(param.Int(0));
  // Throwing keeps a missing quest apart from one that is merely in another state, which gives
  // false.
  if (!quest) throw std::runtime_error(fmt::format("there is no quest {}", param.Int(0)));
  return quest->State() == ToolBox::GetEnumByValue<EMissionState>(param.Text(1));
}

// --- small talk

void SmallTalk(const ScriptParams& param) {
  if (BaseMission* quest = Quest(param)) quest->SmallTalkCheck(param.Int(1));
}

void SmallTalkActive(const ScriptParams& param) {
  if (BaseMission* quest = Quest(param)) quest->SmallTalkActive();
}

bool SetSmallTalkFinish(const ScriptCaller&, const ScriptParams& param) {
  BaseMission* quest = Quest(param);
  if (quest) quest->FinishSmallTalk();
  return !quest;
}

bool IsSmallTalkActive(const ScriptCaller&, const ScriptParams& param) {
  const BaseMission* quest = Quest(param);
  // A missing quest counts as active, and below as finished, so that a script waiting for either
  // can go on.
  return !quest || !quest->Info().SmallTalkInfor.isLock;
}

bool IsSmallTalkFinish(const ScriptCaller&, const ScriptParams& param) {
  const BaseMission* quest = Quest(param);
  return !quest || quest->Info().SmallTalkInfor.IsFinish;
}

// Filled in when the program's statics are set up. The functions that return nothing are wrapped
// in Now; those that return a bool stand as they are and take the caller too.
const bool questCommandsRegistered = ScriptMgr::Register({{"questScene", Locks<s_Bars>},
                                                          {"setQuestState", Now<SetQuestState>},
                                                          {"acceptQuest", Now<AcceptQuest>},
                                                          {"isQuestInState", IsQuestInState},
                                                          {"smallTalk", Now<SmallTalk>},
                                                          {"smallTalkActive", Now<SmallTalkActive>},
                                                          {"setSmallTalkFinish", SetSmallTalkFinish},
                                                          {"isSmallTalkActive", IsSmallTalkActive},
                                                          {"isSmallTalkFinish", IsSmallTalkFinish}});

}
