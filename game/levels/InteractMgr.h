#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/Manager.h"
#include "game/levels/interactables/InteractiveItem.h"

/// What has become of the things in each part of the world, so that they are as she left them when she comes back.
class InteractMgr : public GameMgrBase<InteractMgr> {
 public:
  using EState = InteractiveItem::EState;

  struct InteractActiveData {
    std::string Tag;  // of its place: "3-2"
    int64_t ID = 0;
    int ShowTimes = 0;
    Vector3 Pos{0, 0, 0};
    int State = 0;  // an EState
    void Fields(auto& f) {
      f("Tag", Tag);
      f("ID", ID);
      f("ShowTimes", ShowTimes);
      f("Pos", Pos);
      f("State", State);
    }
  };
  struct InteractSaveStr {
    std::vector<InteractActiveData> m_Data;
    void Fields(auto& f) { f("m_Data", m_Data); }
  };

  /// The uses are added to those that are recorded. Level and part 0 mean the place where she is.
  void Record(int64_t id, int showTimes, Vector3 pos, EState state, int level = 0, int part = 0);
  /// Only the state, and only of a thing that has a record.
  void Record(int64_t id, EState state, int level = 0, int part = 0);

  /// What is known of a thing of this level and part, or none.
  const InteractActiveData* GetData(int level, int part, int64_t id) const;
  /// Of a thing of the place where she is; zero without a record.
  Vector3 GetDataPos(int64_t id) const;

  /// She is in this place now: its things get the states that they had.
  void CheckByInitLevel(int level, int part);

  void Clear() { m_AllInteractDic.Clear(); }
  void Save();
  void Load();

 private:
  std::string KeyOf(int level, int part) const;

  OrderedMap<std::string, OrderedMap<int64_t, InteractActiveData>> m_AllInteractDic;
  int m_Level = 0;
  int m_Part = 0;
};
