/*
 * Adds an event's number to the targets that match it, in whichever groups they are, and finishes
 * the quest through MissionMgr once a group is complete.
 */
#include "game/story/missions/ItemMission.h"

#include "game/core/Util.h"

template <class Target>
void CountedItems<Target>::CheckCondition(const MissionEventData& data) {
  UtilLog::Log("ItemMission check {}", Info().Id);
  if (data.type != Type()) return;
  // The cast holds only because the type was compared first: Type() and Event both come from
  // Target.
  const auto& event = static_cast<const typename Target::Event&>(data);
  for (Group& group : m_ItemTargetList)
    for (Target& target : group.ItemList)
      if (target.Matches(event)) Count(target.Counter(), event.Num);
  if (std::ranges::any_of(m_ItemTargetList, &Group::IsComplete)) Finish();
}

template <class Target>
void CountedItems<Target>::ClearData() {
  SetState(EMissionState::original);
  for (Group& group : m_ItemTargetList)
    for (Target& target : group.ItemList) target.Counter() = 0;
}

template class CountedItems<SItemNode>;
template class CountedItems<SItemGiveNode>;
