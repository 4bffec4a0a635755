/*
 * Takes one quest through its states and its small talk. SwitchState sets the state, starts or
 * stops listening, runs the script of the state, and then asks MissionMgr for the next quest and
 * for any further switch, so that groups and roots follow too. SetState does only the first two
 * steps, which is what loading and clearing need. Small talk keeps its own lock and counter, apart
 * from the state.
 */
#include "game/story/missions/BaseMission.h"

#include <climits>

#include "game/levels/LevelMgr.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

STalkObjectInfor Here(int npcId) { return {npcId, LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part}; }

// Leans on the order of the enum: finished, failed, passed and locked end a quest, while unknow
// comes after them and doesn't.
bool Ends(EMissionState state) { return state >= EMissionState::finished && state <= EMissionState::locked; }

}

// --- its state

bool BaseMission::SwitchState(EMissionState next) {
  // False tells MissionMgr that nothing has changed, so it leaves the group and the root alone.
  if (next == m_State) return false;
  m_State = next;
  if (Ends(next)) {
    if (NewIdeaPage* page = NewIdeaPage::Shown()) page->RemoveChildByName(fmt::format("mission_{}", m_Info.Id), false);
    Listen(false);
  }
  if (next == EMissionState::nowDoing) Listen(true);

  // Taken from the state entered here, so the switch below is looked up for that one even if the
  // script has moved the quest on.
  const std::string name = ToText(next);
  if (const auto script = m_Info.ScriptList.find(name); script != m_Info.ScriptList.end())
    RunStateScript(script->second);

  // The script may have changed the state again.
  auto& missions = MissionMgr::Instance();
  // Asks m_State, not next: a script that takes the quest out of finished again keeps the next one
  // from starting here.
  if (m_State == EMissionState::finished && m_Info.NextID != 0)
    missions.ChangeMissionStateById(m_Info.NextID, EMissionState::nowDoing);

  // With finished leading to locked, for example, the quest runs its finished script first and is
  // then changed once more, one level deeper.
  if (const auto onward = m_Info.SwitchState.find(name); onward != m_Info.SwitchState.end()) {
    if (EMissionState state{}; FromText(onward->second, state))
      missions.ChangeMissionStateById(m_Info.Id, state);
    else
      Log::Error("quest {}: there is no state {}", m_Info.Id, onward->second);
  }
  return true;
}

void BaseMission::SetState(EMissionState state) {
  m_State = state;
  Listen(state == EMissionState::nowDoing);
}

void BaseMission::ClearData() {
  SetState(EMissionState::original);
  RestoreSmallTalk(false, true, 0);
}

void BaseMission::Listen(bool listen) {
  // Nothing is done when the flag already has this value, so the handler is added once at most,
  // however often the state is set.
  if (std::exchange(m_IsAddEvent, listen) == listen) return;
  auto& events = MissionMgr::Instance().MissonEvent;
  listen ? events.Add(this, &BaseMission::CheckCondition) : events.Remove(this, &BaseMission::CheckCondition);
}

void BaseMission::Finish() const { MissionMgr::Instance().ChangeMissionStateById(m_Info.Id, EMissionState::finished); }

void BaseMission::Count(int& counter, int more) {
  // Adds in 64 bits, since an int sum could overflow before it is clamped: INT_MAX plus 1 stays
  // INT_MAX.
  counter = int(std::clamp<int64_t>(int64_t(counter) + more, INT_MIN, INT_MAX));
}

// --- the scripts of its states

void BaseMission::RunStateScript(const SMissionScriptData& script) {
  auto& scripts = ScriptMgr::Instance();
  scripts.DestroyScriptList(m_CurScriptId);
  std::shared_ptr<ScriptList> list;
  // A script given as text has no id to report back with, so it counts as finished from the start.
  if (script.ScriptId <= 0) {
    m_ScriptListState[script.ScriptId] = EScriptState::finished;
    list = scripts.CreateMissionScriptList(script.Script, {m_Info.Id, 0}, false);
  } else if (const auto* entry = BaseDataMananger::Instance().GetMissionScriptData(script.ScriptId)) {
    // Must be noted before the start: CheckScriptState passes over an id that isn't in the map.
    m_ScriptListState[script.ScriptId] = EScriptState::nowDoing;
    list = scripts.CreateMissionScriptList(entry->m_ScriptList, {m_Info.Id, script.ScriptId}, entry->m_IsCutScene);
    list->SetSequence(entry->m_IsSequence);
  } else {
    return Log::Error("quest {}: there is no script {}", m_Info.Id, script.ScriptId);
  }
  // Kept before Start, because the script may change the state at once, and the nested call then
  // has to find this list to destroy it.
  m_CurScriptId = list->ID();
  list->Start();
}

void BaseMission::CheckScriptState(int scriptId) {
  if (m_ScriptListState.contains(scriptId)) m_ScriptListState[scriptId] = EScriptState::finished;
}

BaseMission::EScriptState BaseMission::ScriptState(int scriptId) const {
  return m_ScriptListState.contains(scriptId) ? m_ScriptListState.at(scriptId) : EScriptState::original;
}

// --- small talk

void BaseMission::SmallTalkCheck(int npcId) {
  SSmallTalkInfor& talk = m_Info.SmallTalkInfor;
  if (talk.isLock || talk.IsFinish || !talk.TalkObjByObjectId.contains(npcId)) return;
  // The turn is read before the counter goes up. With two scripts, turns 0 and 1 play them; a
  // third talk raises Tag to 3 and plays nothing.
  const size_t turn = size_t(talk.Tag);
  Count(talk.Tag, 1);
  if (turn >= talk.SmallTalkScriptList.size()) return;
  HaveCreateTalkObj.push_back(Here(npcId));
  ScriptMgr::Instance().RunScriptListById(talk.SmallTalkScriptList[turn]);
}

void BaseMission::FinishSmallTalk() {
  SSmallTalkInfor& talk = m_Info.SmallTalkInfor;
  if (talk.isLock || talk.IsFinish) return;
  // Both are set before the last script runs, so a second call from within it stops at the check
  // above.
  talk.isLock = talk.IsFinish = true;
  ScriptMgr::Instance().RunScriptListById(talk.SmallTalkFinishedScript);
}

void BaseMission::RestoreSmallTalk(bool finished, bool locked, int tag) {
  SSmallTalkInfor& talk = m_Info.SmallTalkInfor;
  talk.IsFinish = finished;
  talk.isLock = locked;
  // Tag serves as an index into the scripts, so a negative one from a slot becomes 0.
  talk.Tag = std::max(tag, 0);
}

bool BaseMission::CheckSmallTalkNPC(int id) const {
  return std::ranges::find(HaveCreateTalkObj, Here(id)) == HaveCreateTalkObj.end();
}
