#include "game/levels/interactables/traversal/ClimbWall.h"

#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/states/climbing/ActionStateClimbingWall.h"

COMPONENT(ClimbWall);

namespace {
constexpr float WallWidth = 0.06f;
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
  const Character* character = CharacterOf(&other);
  if (character && character->CurActionState() == EActionState::climbingWall)
    character->State<ActionStateClimbingWall>(EActionState::climbingWall).TouchTheWall();
}
