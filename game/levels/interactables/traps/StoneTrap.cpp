/*
 * Drops a hammer when its region is entered and then keeps it pounding. ChangeState counts and
 * records the use and plays the blow on hammer and plate, and OnAnimationEnd goes on with the
 * pounding clip.
 */
#include "game/levels/interactables/traps/StoneTrap.h"

#include "engine/scene/Classes.h"

COMPONENT(StoneTrap);

StoneTrap* StoneTrap::CreateStoneTrapTemp(const InteractCreateData& data) {
  return CreateWithBox<StoneTrap>(data, {{EState::Orignal, "idle"}, {EState::Active, "activeIn"}});
}

void StoneTrap::Init() {
  PlateTrap::Init();
  Play(EState::Orignal, true);
}

void StoneTrap::InOperateRegionEvent(Collider&) {
  // A step on the plate while it pounds drops it anew and counts again.
  if (State != EState::Die) ChangeState(EState::Active);
}

void StoneTrap::ChangeState(EState state) {
  State = state;
  if (state == EState::Active) {
    ++CurShowTimes;
    Play(EState::Active);
    PlayPlate("activeIn_01");
    RecordUse();
  } else if (state == EState::Die) {
    Play(EState::Orignal);
    PlayPlate("idle_01");
  }
}

void StoneTrap::OnAnimationEnd() {
  if (State == EState::Active) Play("activeIng");
}
