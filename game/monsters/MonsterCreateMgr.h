#pragma once
#include <vector>

#include "game/core/Manager.h"

class ScriptParams;

/// Monsters that come one after another: each some seconds after the one before has died.
struct MonsterCreateSequence {
  float WaitTime = 0;
  float CurTime = 0;
  size_t Index = 0;          // whose death it waits for, or who is about to come
  std::vector<int> MIdList;  // placements
  bool IsWait = false;       // it counts down
};

/// The waves of a place, and whoever can't come yet. They are forgotten when it is left.
class MonsterCreateMgr : public GameMgrBase<MonsterCreateMgr> {
 public:
  /// From the arguments of a command: the wait, then the ids. The first of them is there already.
  void CreateMonsterCreateSequenceList(const ScriptParams& param);
  void CreateMonsterCreateRemainList(const ScriptParams& param) { CreateMonsterCreateSequenceList(param); }
  /// This one has died: the oldest chain that waits for it goes on.
  void CheckMonsterID(int64_t id);

  /// True when the last monster from this placement lies there dead: the next one comes as soon as it is gone.
  bool ComesLater(int id);

  void Update() override;
  void CleanUp() override;

 private:
  std::vector<int> m_Later;
  std::vector<MonsterCreateSequence> m_PointCreateData;
};
