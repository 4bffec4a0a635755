/*
 * Takes a switched-on trap through a wait, a shot and a pause, and then from shot to pause again
 * and again. DoUpdate ends the wait and the pause, OnAnimationEnd ends the shot, and they all go
 * through ChangeState, which records and plays the shot.
 */
#include "game/levels/interactables/traps/Crossbow.h"

#include "engine/scene/Classes.h"
#include "game/levels/InteractMgr.h"

COMPONENT(Crossbow);

namespace {
constexpr float AimAngles[] = {180, 0, -90, 90};  // by EDir
}

Crossbow* Crossbow::CreateCrossbow(const InteractCreateData& data) {
  return Create<Crossbow>(data, {{EState::Orignal, "idle"}, {EState::Active, "activeIn"}});
}

void Crossbow::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Self().SetLocalRotation({0, 0, AimAngles[size_t(BaseData.BaseObj.Direction)]});
  if (State == EState::Active)
    ChangeState(EState::Active);
  else
    Play(EState::Orignal, true);
}

void Crossbow::ChangeState(EState state) {
  // An Active that finds it off only begins the wait. From WaitForActive, Active2 or a restored
  // Active the same request shoots at once.
  State = state == EState::Active && State == EState::Orignal ? EState::WaitForActive : state;
  if (State == EState::Orignal) Play(State, true);
  if (State != EState::Active) return;
  InteractMgr::Instance().Record(ActorParm().ID, 0, Postion(), State);
  Play(State);
}

void Crossbow::OnAnimationEnd() {
  if (State == EState::Active) ChangeState(EState::Active2);
}

void Crossbow::DoUpdate() {
  InteractiveItem::DoUpdate();
  if ((State == EState::WaitForActive && Waited(m_curWaitTime, BaseData.BaseObj.WaitTime)) ||
      (State == EState::Active2 && Waited(m_curSpaceTime, BaseData.BaseObj.SpaceTime)))
    ChangeState(EState::Active);
}
