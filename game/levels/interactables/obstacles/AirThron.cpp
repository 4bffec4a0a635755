/*
 * Takes thorns from whole to struck or broken. The end of the clip leads a struck one back to
 * whole and hides a broken one, whose use was recorded as it broke.
 */
#include "game/levels/interactables/obstacles/AirThron.h"

#include "engine/scene/Classes.h"

COMPONENT(AirThron);

AirThron* AirThron::CreateAirThron(const InteractCreateData& data) {
  return CreateWithBox<AirThron>(
      data, {{EState::Orignal, "idle_01"}, {EState::BeHurt, "crashing_01"}, {EState::Die, "crashed_01"}});
}

void AirThron::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Play(EState::Orignal, true);
}

void AirThron::ChangeState(EState state) {
  // There is no waiting state here: WaitForDie becomes Die at once, so OnAnimationEnd can hide it.
  State = state == EState::WaitForDie ? EState::Die : state;
  if (State == EState::Orignal) {
    Play(EState::Orignal, true);
  } else if (State == EState::Die) {
    Play(EState::Die);
    ++CurShowTimes;
    RecordUse();
  }
}

void AirThron::OnAnimationEnd() {
  if (State == EState::Die)
    Hide();
  else if (State == EState::BeHurt)
    ChangeState(EState::Orignal);
}
