/*
 * Lets the heroine drag a thing whose body is Dynamic while it moves or falls and Kinematic once
 * it rests on a floor. Entering the region puts it in her reach, DragDir moves it, and DragStop or
 * a landing settles it. Its position is recorded along the way, and Init puts it back there.
 */
#include "game/levels/interactables/boxes/Box.h"

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/actors/Character.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/looks/ThingPrompt.h"

COMPONENT(Box);

namespace {

constexpr float DragSpeed = 1.5f;
constexpr float Skin = 0.05f;  // what is this near below it carries it

unsigned FloorLayers() { return Layers::Mask({"Floor", "Default", "Step"}); }

/// What stops boxes alone may be newer than a save, and one behind it would never get back.
bool IsCutOff(Vector2 from, Vector2 to) {
  constexpr Vector2 Lift{0, 0.5f};
  return bool(Physics::Line(from + Lift, to + Lift, Layers::Mask({"FallingBlock"})));
}

}

int Box::GetLayer() const { return Layers::Number("InteractiveFloor"); }

void Box::Init() {
  InteractiveItem::Init();
  const Vector3 left = InteractMgr::Instance().GetDataPos(ActorParm().ID);
  // A recorded position of exactly zero is taken as none.
  if (isGetLoad && left != Vector3(0) && !IsCutOff(Postion(), left)) SetPostion(left);
  _rig->SetType(BodyType::Dynamic);  // until it has found its floor
}

void Box::InOperateRegionEvent(Collider& other) {
  Character* heroine = HeroineOf(&other);
  if (!heroine) return;
  EnterReach(*heroine, EInteractState::InBox);
  ShowPrompt(true);
}

void Box::OutOperateRegionEvent(const Ref<Collider>& other) {
  Character* heroine = HeroineOf(other.Get());
  if (!heroine) return;
  LeaveReach(*heroine, EInteractState::InBox);
  Record(EState::Orignal);
  DragStop();
  ShowPrompt(false);
}

void Box::ShowPrompt(bool show) const {
  const std::string wanted = show ? std::string("use") + ThingPrompt::DeviceSuffix() : "";
  for (const char* name : {"use", "use_Xbox", "use_PS4"}) ToolBox::SetActiveSafe(Self().TryChild(name), name == wanted);
}

void Box::DragDir(bool isRight) {
  isDrag = true;
  _rig->SetType(BodyType::Dynamic);
  // Scaled by frame time over physics step: a frame of 0.01 with a step of 0.02 gives 0.75, not
  // 1.5.
  _rig->SetVelocity({Time::Delta() / Time::FixedDelta() * (isRight ? DragSpeed : -DragSpeed), 0});
}

void Box::DragStop() {
  // Callers needn't know whether a drag is on; without one nothing happens.
  if (!std::exchange(isDrag, false)) return;
  _rig->SetVelocity({0, 0});
  _rig->SetType(HasFloor() ? BodyType::Kinematic : BodyType::Dynamic);
  Record(EState::Orignal);
}

/// A wall that it scrapes along on its way down is no floor.
bool Box::HasFloor() const {
  const Bounds box = RootBox().WorldBounds();
  // A flat strip around the bottom edge, reaching 0.05 below it. It is 0.05 narrower than the box,
  // 0.025 on each side, so walls beside it stay out.
  const auto below = Physics::Box({box.Center().x, box.min.y}, {box.Size().x - Skin, 2 * Skin}, FloorLayers());
  return std::ranges::any_of(below, [](const Collider* collider) { return !collider->IsTrigger(); });
}

void Box::OnCollisionEnter(Collider& other) {
  if (!(FloorLayers() >> other.Self().m_Layer & 1) || !HasFloor()) return;
  _rig->SetType(BodyType::Kinematic);
  _rig->SetVelocity({0, 0});
  // During a drag the record is left to DragStop.
  if (!isDrag) Record(EState::Orignal);
}

void Box::PutBack() {
  // This is the place from the data, not the recorded one.
  SetPostion(BaseData.BaseObj.Pos);
  _rig->SetVelocity({0, 0});
}
