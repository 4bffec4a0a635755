#include "game/levels/interactables/traversal/SwingPoint.h"

#include <glm/geometric.hpp>

#include "engine/physics/Body.h"
#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/climbing/ActionStateSwing.h"

COMPONENT(SwingPoint);

namespace {
constexpr float Reach = 2.3f;  // from her hands, with a stretch
constexpr float Touch = 0.3f;
}

void SwingPoint::InOperateRegionEvent(Collider& other) {
  if (Character* character = CharacterOf(&other)) EnterReach(*character, EInteractState::InSwing);
}

void SwingPoint::OutOperateRegionEvent(const Ref<Collider>& other) {
  Character* character = CharacterOf(other.Get());
  if (!character) return;
  LeaveReach(*character, EInteractState::InSwing);
  m_HasLetGo = false;
}

/// However she flies by, she takes hold as soon as her hands come no nearer to it. Who has let go must come back first.
void SwingPoint::OnTriggerStay(Collider& other) {
  Character* character = HeroineOf(&other);
  if (!character) return;
  const Vector2 hands = Vector2(character->Postion()) + Vector2(0, ActionStateSwing::HangingLength);
  const Vector2 way = Vector2(Postion()) - hands;
  const float distance = glm::length(way);
  const bool comesNearer = distance > Touch && glm::dot(way, character->Self().Get<Body>().Velocity()) > 0;
  if (character->CurActionState() == EActionState::swing)
    m_HasLetGo = true;  // from now on, whatever makes her do so
  else if (comesNearer)
    m_HasLetGo = false;

  if (m_HasLetGo || comesNearer || distance > Reach || character->ActionPhysicsEx()->_IsGrounded) return;
  if (!character->InReach(EInteractState::InSwing)) EnterReach(*character, EInteractState::InSwing);
  if (IsInReach(*character, EInteractState::InSwing)) character->Swing();  // or she has the last one in reach still
}
