#include "game/levels/interactables/traversal/SwingPoint.h"

#include "engine/scene/Classes.h"
#include "game/actors/Character.h"

COMPONENT(SwingPoint);

namespace {
constexpr double HangingLength = 2.2;  // from the ring to her feet
constexpr float CatchWidth = 1;
}

void SwingPoint::Init() {
  m_first = true;
  InteractiveItem::Init();
}

void SwingPoint::InOperateRegionEvent(Collider& other) {
  if (Character* character = CharacterOf(&other)) EnterReach(*character, EInteractState::InSwing);
}

void SwingPoint::OutOperateRegionEvent(const Ref<Collider>& other) {
  m_first = true;
  if (Character* character = CharacterOf(other.Get())) LeaveReach(*character, EInteractState::InSwing);
}

void SwingPoint::OnTriggerStay(Collider& other) {
  Character* character = CharacterOf(&other);
  if (!character) return;
  if (character->CurActionState() == EActionState::swing) m_first = false;  // or it would catch her as she jumps off
  const Vector3 feet = character->Postion(), ring = Postion();
  if (!m_first || feet.y + HangingLength >= ring.y || std::abs(feet.x - ring.x) >= CatchWidth) return;
  m_first = false;
  character->Swing();
}
