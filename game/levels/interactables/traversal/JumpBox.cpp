/*
 * Sends "Jump" to the AI of a monster that enters the trigger with its feet on the ground. Other
 * visitors, and monsters in the air, are passed over.
 */
#include "game/levels/interactables/traversal/JumpBox.h"

#include "engine/scene/Classes.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"

COMPONENT(JumpBox);

JumpBox* JumpBox::CreateJumpBoxTemp(const InteractCreateData& data) {
  return CreateActor<JumpBox>(data.BaseObj.ID, "JumpBox", data.BaseObj.Pos, data.BaseObj.ID);
}

void JumpBox::OnTriggerEnter(Collider& other) {
  const auto* monster = other.Self().TryGet<Monster>();
  if (monster && monster->ActionPhysicsEx()->_IsGrounded) monster->AI()->sendEvent("Jump");
}
