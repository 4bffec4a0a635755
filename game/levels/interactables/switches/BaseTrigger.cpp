/*
 * Passes the load on a plate on to what it controls, and records each change. PlateLoad calls
 * ChangeState only for the first that comes and the last that goes.
 */
#include "game/levels/interactables/switches/BaseTrigger.h"

#include "engine/scene/Classes.h"

COMPONENT(BaseTrigger);

BaseTrigger* BaseTrigger::CreateBaseTriggerTemp(const InteractCreateData& data) {
  return CreateWithBox<BaseTrigger>(
      data, {{EState::Orignal, "idle_01"}, {EState::Active, "activeIn_01"}, {EState::WaitForOriganal, "activeOut_01"}});
}

void BaseTrigger::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  // With a count left from before, the next to come wouldn't be the first, and would switch
  // nothing on.
  m_Load = {};
  if (State == EState::Active)
    Play(EState::Active);
  else
    Play(EState::Orignal, true);
}

void BaseTrigger::ChangeState(EState state) {
  State = state;
  switch (state) {
    case EState::Active:
      ++CurShowTimes;
      SwitchControlled(state);
      // What it controls is on already, and Die doesn't switch it off.
      if (IsUsedUp()) return ChangeState(EState::Die);
      Play(EState::Active);
      return Record(state);
    case EState::Orignal:
      SwitchControlled(state);
      Play(EState::WaitForOriganal);
      return Record(state);
    case EState::Die:
      Hide();
      return Record(state);
    default:
      return;
  }
}
