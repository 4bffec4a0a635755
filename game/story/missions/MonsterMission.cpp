/*
 * Counts deaths for kill quests and finishes a quest as soon as one of its groups is complete.
 * CheckCondition sorts each death into the counters of all groups, then has CheckFinish look at
 * them; ClearData takes the quest back to its start.
 */
#include "game/story/missions/MonsterMission.h"

#include "game/levels/LevelMgr.h"

// With three targets and m_ParallelNum 2, two full ones are enough; with 0 all three are needed.
bool MonsterMission::SMonsterData::IsComplete() const {
  int complete = 0, all = 0;
  for (const auto* targets : {&m_MonsterByType, &m_MonsterByObjectId})
    for (const auto& [id, target] : *targets) {
      complete += target.KillNum >= target.Num;
      ++all;
    }
  return m_ParallelNum >= 0 && complete >= (m_ParallelNum > 0 ? m_ParallelNum : all);
}

void MonsterMission::CheckCondition(const MissionEventData& data) {
  // The type must be checked first, since the cast below relies on it.
  if (data.type != Type()) return;
  const auto& death = static_cast<const MonsterEventData&>(data);
  const LevelMgr& here = LevelMgr::Instance();
  for (SMonsterData& group : m_MonsterTargetList) {
    // One death can count twice in a group, for its type and for the single monster.
    if (SMonsterNode* kind = group.m_MonsterByType.Find(death.templetId)) Count(kind->KillNum, death.monsterNum);
    SMonsterNode* single = group.m_MonsterByObjectId.Find(death.monsterId);
    if (single && single->Level == here.m_Level && single->Part == here.m_Part)
      Count(single->KillNum, death.monsterNum);
  }
  CheckFinish();
}

void MonsterMission::CheckFinish() const {
  if (std::ranges::any_of(m_MonsterTargetList, &SMonsterData::IsComplete)) Finish();
}

void MonsterMission::ClearData() {
  SetState(EMissionState::original);
  for (SMonsterData& group : m_MonsterTargetList)
    for (auto* targets : {&group.m_MonsterByType, &group.m_MonsterByObjectId})
      for (auto& [id, target] : *targets) target.KillNum = 0;
}
