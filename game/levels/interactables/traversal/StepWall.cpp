/*
 * Counts as floor although it stands upright: turned to 90 for the type StepWallRight, 270 for any
 * other.
 */
#include "game/levels/interactables/traversal/StepWall.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(StepWall);

int StepWall::GetLayer() const { return Layers::Number("Floor"); }

void StepWall::Init() {
  InteractiveItem::Init();
  Self().SetRotation(BaseData.BaseObj.Type == InteractType::StepWallRight ? 90 : 270);
}
