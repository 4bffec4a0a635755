/*
 * Breaks a door in two steps: WaitForDie opens the way while the clip plays, and the end of the
 * clip leads on to Die, which records the use and hides it.
 */
#include "game/levels/interactables/obstacles/Door.h"

#include "engine/scene/Classes.h"

COMPONENT(Door);

Door* Door::CreateDoorTemp(const InteractCreateData& data) {
  return CreateWithBox<Door>(data, {{EState::Orignal, "idle"}, {EState::BeHurt, "hurt"}, {EState::WaitForDie, "dead"}});
}

void Door::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Play(EState::Orignal, true);
}

void Door::ChangeState(EState state) {
  State = state;
  if (state == EState::WaitForDie) {
    ++CurShowTimes;
    // As a trigger the box no longer blocks, so she needn't wait for the clip.
    RootBox().SetTrigger(true);
    Play(EState::WaitForDie);
  } else if (state == EState::Die) {
    RecordUse();
    Hide();
  }
}

void Door::OnAnimationEnd() {
  if (State == EState::WaitForDie)
    ChangeState(EState::Die);
  else if (State == EState::Die)
    Hide();
}
