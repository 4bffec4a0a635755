/*
 * Holds a block in place until ChangeState lets its body fall, and fixes it where a trigger meets
 * floor. State is Die from the start of the fall, so it is the body's type that tells falling from
 * lying. OnTriggerEnter ends the fall and records it, and Land makes the block solid again.
 */
#include "game/levels/interactables/traps/DropTrap.h"

#include "engine/physics/Body.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/traps/MakeRoom.h"

COMPONENT(DropTrap);

static constexpr float Slack = 0.1f;  // who stands on it is not in its place

/// Its second box feels for the ground, along the bottom of the first.
DropTrap* DropTrap::CreateDropTrapTemp(const InteractCreateData& data) {
  auto* block = CreateWithBox<DropTrap>(data);
  const PhyShap& shape = data.BaseObj.ObjPhy;
  BoxCollider& feeler = *block->Self().GetAll<BoxCollider>().at(1);
  feeler.SetSize({shape.width, feeler.Size().y});
  // With a height of 2 and no offset the feeler is centred at y = -1, on the lower edge.
  feeler.SetOffset(shape.Offset() - Vector2(0, shape.height / 2));
  return block;
}

int DropTrap::GetLayer() const { return Layers::Number("InteractiveFloor"); }

void DropTrap::CheckAnimation() {
  Object& look = Self().Child("Sprite");
  look.Get<Sprite>().m_Picture = BaseData.m_Sprite;
  look.SetScale({BaseData.BaseObj.IsFacaRight ? 1 : -1, 1, 1});
}

void DropTrap::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  if (State == EState::Die && isGetLoad) SetPostion(InteractMgr::Instance().GetDataPos(ActorParm().ID));
  if (State == EState::Active) ChangeState(EState::Active);  // she left before it had landed
}

void DropTrap::ChangeState(EState state) {
  if (State == EState::Die) return;
  State = state;
  if (state != EState::Active) return;
  Record(EState::Active);
  SetSolid(false);
  _rig->SetType(BodyType::Dynamic);
  // Die turns away later calls of ChangeState, so the fall can't begin twice.
  State = EState::Die;
}

void DropTrap::OnTriggerEnter(Collider& other) {
  // The shift comes before the &, so this tests the bit of the other's layer.
  if (!(Layers::Mask({"Floor", "Step"}) >> other.Self().m_Layer & 1)) return;
  // A touch without a fall shows no landing and moves nobody.
  if (_rig->Type() == BodyType::Dynamic) Land();
  _rig->SetType(BodyType::Static);
  Record(EState::Die);
}

void DropTrap::Land() {
  ToolBox::SetActiveSafe(Self().TryChild("Landing"), true);
  const PhyShap& shape = BaseData.BaseObj.ObjPhy;
  // Fighters are moved before the block turns solid, or it would close around them.
  MakeRoom(Vector2(Postion()) + shape.Offset(), 0.5f * shape.Size() - Vector2(Slack));
  SetSolid(true);
}

/// In its fall no head holds it up.
void DropTrap::SetSolid(bool solid) {
  Self().m_Layer = solid ? GetLayer() : Layers::Number("FallingBlock");
  for (EdgeCollider* top : Self().GetAllBelow<EdgeCollider>()) top->SetEnabled(solid);
}
