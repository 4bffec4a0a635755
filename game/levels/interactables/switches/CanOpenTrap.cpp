/*
 * Switches a barrier between closed and open when others call ChangeState. Open means that its box
 * is a mere trigger, and that its floors and its sprite are off. A use is counted as it opens but
 * weighed only as it is to close, so the last opening lasts until then, and the barrier goes
 * instead of closing.
 */
#include "game/levels/interactables/switches/CanOpenTrap.h"

#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"

COMPONENT(CanOpenTrap);

CanOpenTrap* CanOpenTrap::CreateCanOpenTrapTemp(const InteractCreateData& data) {
  return CreateWithBox<CanOpenTrap>(
      data, {{EState::Orignal, "idle_01"}, {EState::Active, "crashed_01"}, {EState::WaitForOriganal, "crashing_01"}});
}

void CanOpenTrap::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  if (State == EState::Die) return Hide();
  SetOpen(State == EState::Active);
  if (State == EState::Active)
    Play(EState::Active);
  else
    Play(EState::Orignal, true);
}

/// One that a script has let down stays there.
void CanOpenTrap::DoEnable() {
  InteractiveItem::DoEnable();
  if (BaseData.BaseObj.Create == InteractCreateType::NoCreate && State != EState::Die) Record(State);
}

void CanOpenTrap::SetState(EState state) {
  InteractiveItem::SetState(state);
  // Goes with the record that DoEnable makes: with any state but Die the object is made active.
  if (state != EState::Die) ToolBox::SetActiveSafe(&Self(), true);
}

void CanOpenTrap::ChangeState(EState state) {
  // Die is final: no later call can open or close it.
  if (State == EState::Die) return;
  State = state;
  switch (state) {
    case EState::Active:
      ++CurShowTimes;
      SetOpen(true);
      Play(EState::Active);
      return Record(state);
    case EState::Orignal:
      if (IsUsedUp()) {
        State = EState::Die;
        Hide();
        return Record(State);
      }
      SetOpen(false);
      // The closing clip plays once; OnAnimationEnd then goes over to the idle loop.
      Play(EState::WaitForOriganal);
      return Record(state);
    case EState::Die:
      return Hide();
    default:
      return;
  }
}

void CanOpenTrap::OnAnimationEnd() {
  if (State == EState::Orignal) Play(EState::Orignal, true);
}

void CanOpenTrap::SetOpen(bool open) const {
  RootBox().SetTrigger(open);
  HanldeFloor(!open);
  if (m_CurSprite) m_CurSprite->SetEnabled(!open);
}

void CanOpenTrap::HanldeFloor(bool isActive) const {
  // Floors that are switched off have to be found too, or closing couldn't bring them back.
  for (const EdgeCollider* floor : Self().GetAllBelow<EdgeCollider>(Object::Inactive::Included))
    ToolBox::SetActiveSafe(&floor->Self(), isActive);
}
