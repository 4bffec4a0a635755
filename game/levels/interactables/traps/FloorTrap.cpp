/*
 * Turns a trapdoor's floor, its own clips and those of its plate together. Coming and going in the
 * region is handed to m_Load, while ChangeState counts an opening, flips the parts and records the
 * state, or hides a trap that is used up.
 */
#include "game/levels/interactables/traps/FloorTrap.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"

COMPONENT(FloorTrap);

namespace {
/// Of its skeleton, by EDir: for one that turns counter-clockwise, and for one that turns clockwise.
constexpr float FlapAngles[][2] = {{180, 90}, {0, -90}, {-90, 180}, {90, 0}};
}

FloorTrap* FloorTrap::CreateFloorTrapTemp(const InteractCreateData& data) {
  auto* trap = CreateWithBox<FloorTrap>(data);
  if (const PhyShap& shape = data.BaseObj.ObjPhy; shape.phyType == PhysicType::Cicle) {
    // A round shape takes the place of the box from CreateWithBox.
    Object::Destroy(trap->RootBox());
    auto* circle = trap->Self().Add<CircleCollider>();
    circle->SetTrigger(true);
    circle->SetRadius(shape.radius);
    circle->SetOffset(shape.Offset());
  }
  return trap;
}

void FloorTrap::Init() {
  PlateTrap::Init();
  const SBaseObjectData& data = BaseData.BaseObj;
  Object& spine = Ref(Animation()->Skeleton())->Self();
  spine.SetScale(data.Scale);
  // The second index is 0 or 1 from IsClockwise: Direction 2 gives -90 counter-clockwise and 180
  // clockwise.
  spine.SetLocalRotation({0, 0, FlapAngles[size_t(data.Direction)][data.IsClockwise]});
  m_Load = {};
  Play(Clip("idle"), true);
  // Flip and not ChangeState, so that restoring an open trap spends no further use.
  if (State == EState::Active) Flip(true);
}

std::string FloorTrap::Clip(const char* name) const {
  return name + std::string(BaseData.BaseObj.IsClockwise ? "_02" : "_01");
}

void FloorTrap::ChangeState(EState state) {
  State = state;
  switch (state) {
    case EState::Active:
      // The check comes before the count and so sees the earlier openings alone.
      if (IsUsedUp()) return ChangeState(EState::Die);
      ++CurShowTimes;
      Flip(true);
      return Record(state);
    case EState::Orignal:
      Flip(false);
      return Record(state);
    case EState::Die:
      Hide();
      return Record(state);
    default:
      return;
  }
}

void FloorTrap::Flip(bool open) const {
  Play(Clip(open ? "activeIn" : "activeOut"));
  PlayPlate(open ? "activeIn_01" : "activeOut_01");
  Self().Child("Step").SetLocalRotation({0, 0, !open ? 0 : BaseData.BaseObj.IsClockwise ? -90 : 90});
}

void FloorTrap::OnAnimationEnd() {
  // An open trap must not fall back to the idle pose.
  if (State != EState::Orignal) return;
  Play(Clip("idle"), true);
  PlayPlate("idle_01");
}
