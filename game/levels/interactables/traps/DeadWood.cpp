/*
 * Takes a plank from a fighter's touch through a wait and two clips until it is hidden. The touch
 * leads to WaitForActive, the inherited DoUpdate moves on to Active when the time is up, and
 * OnAnimationEnd leads from there to Active2 and Die.
 */
#include "game/levels/interactables/traps/DeadWood.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/levels/InteractMgr.h"

COMPONENT(DeadWood);

DeadWood* DeadWood::CreateDeadWood(const InteractCreateData& data) {
  return CreateWithBox<DeadWood>(data, {{EState::Active, "activeIn_01"}, {EState::Active2, "activeIn_02"}});
}

void DeadWood::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Ref(Animation()->Skeleton())->Self().SetScale(BaseData.BaseObj.Scale);

  // one that a script has switched off and on again is whole
  State = EState::Orignal;
  RootBox().SetEnabled(true);
  ToolBox::SetActiveSafe(Self().TryChild("Step"), true);
  Play("idle", true);
}

void DeadWood::OnTriggerEnter(Collider& other) {
  if (!CharacterOf(&other)) return;
  m_curWaitTime = 0;
  // With the box off, no later touch can start the wait again.
  RootBox().SetEnabled(false);
  ChangeState(EState::WaitForActive);
}

void DeadWood::ChangeState(EState state) {
  State = state;
  switch (state) {
    case EState::WaitForActive:
      // Die is recorded at the touch, before anything has cracked, so leaving in the middle counts
      // as broken too.
      return InteractMgr::Instance().Record(ActorParm().ID, 0, Postion(), EState::Die);
    case EState::Active:
    case EState::Active2:
      return Play(state);
    case EState::Die:
      return Hide();
    default:
      return;
  }
}

void DeadWood::OnAnimationEnd() {
  if (State == EState::Active)
    ChangeState(EState::Active2);
  else if (State == EState::Active2)
    ChangeState(EState::Die);
}

void DeadWood::CloseFloor() const { ToolBox::SetActiveSafe(Self().TryChild("Step"), false); }
