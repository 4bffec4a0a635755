/*
 * Sends stakes out and in by turns after a first wait. The end of either clip sets m_SpaceEnd, and
 * from then on DoUpdate counts WaitEndTime outside or SpaceTime inside before it asks for the
 * other state. The step on top appears when the outward clip has ended and goes as the inward one
 * begins.
 */
#include "game/levels/interactables/traps/Thron.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(Thron);

Thron* Thron::CreateThronTemp(const InteractCreateData& data) {
  return CreateWithBox<Thron>(
      data, {{EState::Orignal, "hideIdle"}, {EState::Active, "activeIn"}, {EState::Active2, "activeOut"}});
}

void Thron::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  m_SpaceEnd = false;
  m_curWaitTime = 0;
  Self().Child("Step").m_Layer = Layers::Number("Floor");
  ShowFloor(false);
  if (State == EState::Active)
    ChangeState(EState::Active);
  else
    Play(EState::Orignal, true);
}

void Thron::ChangeState(EState state) {
  // The first Active turns into a wait. One from WaitForActive or Active2, or from Init with a
  // restored Active, sends the stakes out at once.
  State = state == EState::Active && State == EState::Orignal ? EState::WaitForActive : state;
  switch (State) {
    case EState::Orignal:
      return Play(State, true);
    case EState::WaitForActive:
      // Recorded at the wait already, so that stakes left during it are on at the next visit.
      return Record(EState::Active);
    case EState::Active2:
      ShowFloor(false);
      [[fallthrough]];
    case EState::Active:
      // Otherwise the time at rest would count while the clip still plays.
      m_SpaceEnd = false;
      return Play(State);
    default:
      return;
  }
}

void Thron::OnAnimationEnd() {
  if (State == EState::Orignal) return Play(State, true);
  if (State != EState::Active && State != EState::Active2) return;
  m_SpaceEnd = true;
  m_curSpaceTime = 0;
  if (State == EState::Active) ShowFloor(true);
}

void Thron::DoUpdate() {
  InteractiveItem::DoUpdate();
  const SBaseObjectData& times = BaseData.BaseObj;
  if (State == EState::WaitForActive) {
    if (Waited(m_curWaitTime, times.WaitTime)) ChangeState(EState::Active);
  } else if (State == EState::Active && m_SpaceEnd) {
    if (Waited(m_curWaitTime, times.WaitEndTime)) ChangeState(EState::Active2);
  } else if (State == EState::Active2 && m_SpaceEnd) {
    if (Waited(m_curSpaceTime, times.SpaceTime)) ChangeState(EState::Active);
  }
}

void Thron::ShowFloor(bool show) const { ToolBox::SetActiveSafe(&Self().Child("Step"), show); }
