#pragma once
#include <algorithm>

#include "game/story/missions/BaseMission.h"

/// A quest that counts items, and is finished when any one of its groups of targets is complete. The target says which
/// events it counts, and where.
template <class Target>
class CountedItems : public BaseMission {
 public:
  struct Group {
    int ParallelNum = 0;  // so many complete targets are enough; all of them always are
    std::vector<Target> ItemList;

    bool IsComplete() const {
      const auto complete = std::ranges::count_if(ItemList, &Target::IsComplete);
      return complete == std::ssize(ItemList) || (ParallelNum > 0 && complete >= ParallelNum);
    }
  };

  EMissionType Type() const override { return Target::Kind; }
  void CheckCondition(const MissionEventData& data) override;
  /// Its small talk stays.
  void ClearData() override;

  std::vector<Group> m_ItemTargetList;
};

/// So many items of a type, from one carrier.
struct SItemNode {
  using Event = ItemEventData;
  static constexpr EMissionType Kind = EMissionType::ItemType;
  bool Matches(const Event& event) const { return event.Id == TypeID && event.CarryId == CarriedId; }
  bool IsComplete() const { return GetNum >= Num; }
  int& Counter() { return GetNum; }

  int TypeID = 0, Num = 0, GetNum = 0;
  std::string Infor;
  int CarriedId = 0;
};
using ItemMission = CountedItems<SItemNode>;

/// So many items of a type, to one receiver.
struct SItemGiveNode {
  using Event = ItemGiveEventData;
  static constexpr EMissionType Kind = EMissionType::ItemGiveType;
  bool Matches(const Event& event) const { return event.Id == typeID && event.ReceiveId == receiveId; }
  bool IsComplete() const { return sendNum >= num; }
  int& Counter() { return sendNum; }

  int typeID = 0, num = 0, receiveId = 0, sendNum = 0;
  int mission = 0, part = 0;
  std::string infor;
};
using ItemGiveMission = CountedItems<SItemGiveNode>;

extern template class CountedItems<SItemNode>;
extern template class CountedItems<SItemGiveNode>;
