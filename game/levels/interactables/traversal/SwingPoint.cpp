#include "game/levels/interactables/traversal/SwingPoint.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/climbing/ActionStateSwing.h"

COMPONENT(SwingPoint);

namespace {
constexpr float Reach = 2.3f;  // from her hands, with a stretch
constexpr float Touch = 0.3f;
}

void SwingPoint::Init() {
  m_first = true;
  InteractiveItem::Init();
}

void SwingPoint::InOperateRegionEvent(Collider& other) {
  if (Character* character = CharacterOf(&other)) EnterReach(*character, EInteractState::InSwing);
}

void SwingPoint::OutOperateRegionEvent(const Ref<Collider>& other) {
  Character* character = CharacterOf(other.Get());
  if (!character) return;
  LeaveReach(*character, EInteractState::InSwing);
  m_first = true;
  m_Distance = m_Aside = std::numeric_limits<float>::max();
}

/// She takes hold where her hands come nearest to it, however she flies.
void SwingPoint::OnTriggerStay(Collider& other) {
  Character* character = HeroineOf(&other);
  if (!character) return;
  const bool grounded = character->ActionPhysicsEx()->_IsGrounded;
  const Vector2 way = Vector2(Postion()) - Vector2(character->Postion()) - Vector2(0, ActionStateSwing::HangingLength);
  const bool comesNearer = glm::length(way) < std::exchange(m_Distance, glm::length(way));
  const bool comesBack = std::abs(way.x) < std::exchange(m_Aside, std::abs(way.x)) && m_Aside > Touch;
  if (character->CurActionState() == EActionState::swing)
    m_first = false;  // or it would catch her as she jumps off
  else if (grounded || comesBack)
    m_first = true;
  if (!m_first || grounded || m_Distance > Reach || (comesNearer && m_Distance > Touch)) return;
  if (!character->InReach(EInteractState::InSwing)) EnterReach(*character, EInteractState::InSwing);
  if (IsInReach(*character, EInteractState::InSwing)) character->Swing();  // or she has the last one in reach still
}
