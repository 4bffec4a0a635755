#pragma once
#include "engine/base/OrderedMap.h"
#include "game/story/missions/BaseMission.h"

/// A quest that is finished when enough monsters have died: those of any one of its groups.
class MonsterMission : public BaseMission {
 public:
  struct SMonsterNode {
    std::string MonsterName;
    int Id = 0;
    int Num = 0;  // that must die
    int KillNum = 0;
    int Level = 0, Part = 0;  // where a single one counts
  };
  struct SMonsterData {
    int m_ParallelNum = 0;  // so many targets must be complete; 0: all, below that it never is
    OrderedMap<int64_t, SMonsterNode> m_MonsterByType, m_MonsterByObjectId;
    bool IsComplete() const;
  };

  EMissionType Type() const override { return EMissionType::MonsterType; }
  void CheckCondition(const MissionEventData& data) override;
  /// Its small talk stays.
  void ClearData() override;

  std::vector<SMonsterData> m_MonsterTargetList;

 private:
  void CheckFinish() const;
};
