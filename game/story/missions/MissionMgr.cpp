/*
 * Finds quests, changes their states and carries each change on to group and root. In
 * ChangeMissionStateById the quest switches itself first, with its script and its successor, and
 * only then is the root marked or the group checked. That check may pass over other quests through
 * the same function, so changes nest, and m_Depth bounds them. Accepting goes in two steps: offer
 * what can be accepted, then begin the one asked for.
 */
#include "game/story/missions/MissionMgr.h"

#include "game/core/SingletonMaking.h"

SINGLETON(MissionMgr);

namespace {

/// Changes that lead to changes, deeper than this, go round in a circle.
constexpr int DeepestChange = 16;

// An unknown quest is not open, so a stray id can't keep a root from finishing.
bool IsOpen(const BaseMission* quest) { return quest && quest->State() <= EMissionState::nowDoing; }

}

bool RootMission::CheckIdeaShow(int id) const {
  const auto rule = IdeaCutDownInfo.find(id);
  if (!IdeaDic.contains(id) || rule == IdeaCutDownInfo.end()) return false;
  const BaseMission* quest = MissionMgr::Instance().Named(rule->second.removeID);
  // Shown while the named quest is still short of the rule's state: with finished as the limit, it
  // shows up to nowDoing and is gone from finished on.
  return quest && quest->State() < ToolBox::GetEnumByValue<EMissionState>(rule->second.State);
}

// --- questions

BaseMission* MissionMgr::GetBaseMissionById(int id) const {
  const auto* found = m_BaseMissionList.Find(id);
  return found ? found->get() : nullptr;
}

BaseMission* MissionMgr::Named(int id) const {
  BaseMission* quest = GetBaseMissionById(id);
  if (!quest) Log::Error("there is no quest {}", id);
  return quest;
}

// The result is a list of its own, so states may change while a caller walks through it.
std::vector<const BaseMission*> MissionMgr::GetBaseMissionByState(EMissionState state) const {
  std::vector<const BaseMission*> found;
  for (const auto& [id, quest] : m_BaseMissionList)
    if (quest->State() == state) found.insert(found.begin(), quest.get());
  return found;
}

std::vector<const RootMission*> MissionMgr::GetRootMissionByState(EMissionState state) const {
  std::vector<const RootMission*> found;
  for (const auto& [id, root] : m_RootMissionList)
    if (root.State == state) found.insert(found.begin(), &root);
  return found;
}

bool MissionMgr::IsInState(int id, EMissionState state) const {
  const BaseMission* quest = GetBaseMissionById(id);
  return quest && quest->State() == state;
}

/// One that has failed can be tried again; what is done stays done.
bool MissionMgr::IsCanAccept(int id) const {
  using enum EMissionState;
  const BaseMission* quest = GetBaseMissionById(id);
  if (!quest) return false;
  for (const EMissionState state : {nowDoing, finished, passed, locked})
    if (quest->State() == state) return false;
  const RootMission* root = m_RootMissionList.Find(quest->Info().RootQuestId);
  if (!root) return false;  // its table broke off
  // The opener must have left the open states, and whatever it waits for itself must be finished.
  // With 0 there is no such bound.
  if (root->MinBaseId != 0) {
    const BaseMission* opener = Named(root->MinBaseId);
    if (!opener || IsOpen(opener) || !IsPreMissionDone(opener->Info().PreID)) return false;
  }
  if (root->MaxBaseId == 0) return true;
  const BaseMission* closer = Named(root->MaxBaseId);
  // Once the closer is in progress or beyond, the root takes no more quests.
  return closer && closer->State() <= canAccept;
}

// --- changes

void MissionMgr::ChangeMissionStateById(int id, EMissionState state) {
  BaseMission* quest = Named(id);
  if (!quest) return;
  // Sixteen changes may be under way, one inside the other; the seventeenth is logged and dropped.
  if (m_Depth == DeepestChange) return Log::Error("quest {} switches its state without end", id);
  bool changed = false;
  ++m_Depth;
  Guard("a quest", [&] { changed = quest->SwitchState(state); });
  --m_Depth;
  RootMission* root = m_RootMissionList.Find(quest->Info().RootQuestId);
  if (!changed || !root) return;
  if (state == EMissionState::nowDoing) root->State = EMissionState::nowDoing;
  // The next quest has begun inside SwitchState by now. If it belongs to the same root it counts
  // as open, so finishing the first of a chain doesn't finish the root.
  if (state == EMissionState::finished) CheckSingleMission(*root, quest->Info().PreID);
}

/// When enough of a group are finished, the others are passed over, and the root is finished whatever else is open.
void MissionMgr::CheckSingleMission(RootMission& root, int preId) {
  const auto found = root.SingleList.find(preId);
  if (found == root.SingleList.end()) return CheckRootMissionFinished(root);
  const std::vector<int>& group = found->second;
  const auto finished = std::ranges::count_if(group, [this](int id) { return IsInState(id, EMissionState::finished); });
  // The first quest of the group speaks for all. If it asks for 2 out of three, the first finish
  // only leads to the check of the root, and the second passes over the third quest if that is
  // open.
  if (finished < GetBaseMissionById(group.front())->Info().SingleInfor.ParallelNum)
    return CheckRootMissionFinished(root);
  for (const int id : group)
    if (IsOpen(GetBaseMissionById(id))) ChangeMissionStateById(id, EMissionState::passed);
  // Set last, so that nothing the passed quests set off can leave the root in progress.
  root.State = EMissionState::finished;
}

void MissionMgr::CheckRootMissionFinished(RootMission& root) const {
  // Failed and passed quests hold nothing back: the root needs none open, not all finished.
  if (std::ranges::none_of(root.QuestList, [this](int id) { return IsOpen(GetBaseMissionById(id)); }))
    root.State = EMissionState::finished;
}

void MissionMgr::FindCanAcceptMission(int asked) {
  // Calls the quest directly, since being offered changes nothing for its group or root. One that
  // is already offered stays as it is, and its script doesn't run again.
  for (const auto& [id, quest] : m_BaseMissionList)
    if (IsCanAccept(id) && (id == asked || quest->State() != EMissionState::failed))
      quest->SwitchState(EMissionState::canAccept);
}

void MissionMgr::AcceptMissionByCondition(int id) {
  FindCanAcceptMission(id);
  // Asked afresh, because the script of canAccept may already have moved the quest on.
  if (const BaseMission* quest = Named(id); quest && quest->State() == EMissionState::canAccept)
    ChangeMissionStateById(id, EMissionState::nowDoing);
}

void MissionMgr::CheckScriptState(const BaseMission::MissionScriptData& data) const {
  if (BaseMission* quest = GetBaseMissionById(data.MissionID)) quest->CheckScriptState(data.ScriptID);
}
