/*
 * Breaks in a single call: the use is counted, what it controls goes on, the use is recorded, and
 * it is hidden without waiting for its clip.
 */
#include "game/levels/interactables/switches/DestoryTrigger.h"

#include "engine/scene/Classes.h"

COMPONENT(DestoryTrigger);

DestoryTrigger* DestoryTrigger::CreateDestoryTriggerTemp(const InteractCreateData& data) {
  return CreateWithBox<DestoryTrigger>(data, {{EState::BeHurt, "crashing_01"}, {EState::WaitForDie, "crashed_01"}});
}

void DestoryTrigger::Init() {
  CheckAnimation();
  InteractiveItem::Init();
}

void DestoryTrigger::ChangeState(EState state) {
  State = state;
  if (state == EState::WaitForDie) {
    ++CurShowTimes;
    Play(EState::WaitForDie);
    SwitchControlled(EState::Active);
    RecordUse();
    // Only after RecordUse does the state become Die, which the check below needs to hide it.
    State = EState::Die;
  }
  if (State == EState::Die) Hide();
}

void DestoryTrigger::SetState(EState state) {
  // Whatever was recorded, other than Die, it starts whole.
  State = EState::Orignal;
  if (state == EState::Die) Hide();
}
