/*
 * Marks a wall as within a character's reach and acts on her contact with its face. The region's
 * events enter and leave InClimbWall, while a touch of the box is reported to the climbing state
 * or, during a jump, may lift her over the top.
 */
#include "game/levels/interactables/traversal/ClimbWall.h"

#include "engine/physics/Body.h"
#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/climbing/ActionStateClimbingWall.h"

COMPONENT(ClimbWall);

namespace {
constexpr float WallWidth = 0.06f;
constexpr float Handhold = 0.7f;  // her feet may be so far below its top when a leap ends
constexpr float PullUpSpeed = 11;
}

ClimbWall* ClimbWall::CreateClimbWallTemp(const InteractCreateData& data) {
  auto* wall = Create<ClimbWall>(data);
  wall->Shape({WallWidth, data.BaseObj.ObjPhy.height});
  return wall;
}

void ClimbWall::InOperateRegionEvent(Collider& other) {
  if (Character* character = CharacterOf(&other)) EnterReach(*character, EInteractState::InClimbWall);
}

void ClimbWall::OutOperateRegionEvent(const Ref<Collider>& other) {
  if (Character* character = CharacterOf(other.Get())) LeaveReach(*character, EInteractState::InClimbWall);
}

void ClimbWall::OnTriggerStay(Collider& other) {
  Character* character = CharacterOf(&other);
  if (!character) return;
  if (character->CurActionState() == EActionState::climbingWall)
    character->State<ActionStateClimbingWall>(EActionState::climbingWall).TouchTheWall();
  if (character->CurActionState() == EActionState::playerJump) HelpOverTheEdge(*character);
}

/// While she steers or flies towards it, and no longer rises.
void ClimbWall::HelpOverTheEdge(Character& character) const {
  const auto& wish = character._behaviorData;
  const bool right = character.Postion().x < Postion().x;
  const bool fliesOn = character.State<ActionStatePlayerJump>(EActionState::playerJump).FliesOn();
  // While she steers, her wish alone decides, so steering away refuses the help. Without steering
  // she must fly on and face the wall.
  const bool pushes = wish.MoveSpeed > 0 ? wish.FaceRight == right : fliesOn && character.FaceRight() == right;
  // For a wall at y = 5 with a height of 4 the edge is at 7. Feet at 6.5 miss it by 0.5 and are
  // helped, feet at 6 miss it by 1 and are not.
  const float missing = Postion().y + 0.5f * BaseData.BaseObj.ObjPhy.height - character.Postion().y;
  // The test of her speed also keeps the push from being repeated while she rises from it.
  if (pushes && missing > 0 && missing < Handhold && character.Self().Get<Body>().Velocity().y <= 0)
    character.ActionPhysicsEx()->Jump(PullUpSpeed);
}
