/*
 * Drops a loose stone once after a fighter has come beneath it. OnTriggerEnter starts the wait,
 * the inherited DoUpdate changes to Active when it is over, and the end of that clip hides the
 * stone.
 */
#include "game/levels/interactables/traps/StoneSpeace.h"

#include "engine/scene/Classes.h"

COMPONENT(StoneSpeace);

StoneSpeace* StoneSpeace::CreateStoneSpeace(const InteractCreateData& data) {
  return CreateWithBox<StoneSpeace>(
      data, {{EState::Orignal, "idle"}, {EState::WaitForActive, "idle"}, {EState::Active, "activeIn"}});
}

void StoneSpeace::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Play(EState::Orignal);
}

void StoneSpeace::OnTriggerEnter(Collider& other) {
  // A second fighter during the wait neither starts it again nor counts another use.
  if (CharacterOf(&other) && State == EState::Orignal) ChangeState(EState::WaitForActive);
}

void StoneSpeace::ChangeState(EState state) {
  State = state;
  switch (state) {
    case EState::WaitForActive:
      ++CurShowTimes;
      RecordUse();
      return Play(state);
    case EState::Active:
      return Play(state);
    case EState::Die:
      return Hide();
    default:
      return;
  }
}

void StoneSpeace::OnAnimationEnd() {
  if (State == EState::WaitForActive) m_curWaitTime = 0;  // a wait that outlasts the trembling counts from its end
  if (State == EState::Active) ChangeState(EState::Die);
}
