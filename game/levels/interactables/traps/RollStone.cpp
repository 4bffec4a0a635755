/*
 * Rolls a boulder by physics, with a bullet as its hit box, until it lies still as a step.
 * ChangeState to Active frees the body and creates the bullet, and a collision with the Default
 * layer leads to Die. Die means that it has hit a wall but may still move, so DoUpdate goes on
 * until the body is slow and then calls Rest. Until then DoUpdate also moves the bullet along and
 * holds the body during a pause.
 */
#include "game/levels/interactables/traps/RollStone.h"

#include "engine/physics/Body.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/combat/bullets/Bullet.h"
#include "game/levels/interactables/traps/MakeRoom.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(RollStone);

namespace {
// At a speed of 4 to the right it turns by -2 degrees a frame, which is clockwise.
constexpr float Spin = -0.5f;  // degrees a frame, for each unit of speed
constexpr int StoneBullet = 5001002;
constexpr float DangerTime = 10;
constexpr float RestSpeed = 0.2f;

}

RollStone* RollStone::CreateRollStoneTemp(const InteractCreateData& data) {
  auto* stone = Create<RollStone>(data);
  // Circles on inactive children are sized too, so they fit when they are switched on.
  for (CircleCollider* circle : stone->Self().GetAllBelow<CircleCollider>(Object::Inactive::Included)) {
    circle->SetRadius(data.BaseObj.ObjPhy.radius);
    circle->SetOffset(data.BaseObj.ObjPhy.Offset());
  }
  stone->Self().Child("Look").SetScale(Vector3(data.BaseObj.ObjPhy.radius));
  return stone;
}

int RollStone::GetLayer() const { return Layers::Number("InteractiveFloor"); }

/// No plate calls it back once it rolls, or starts it again where it has stopped.
void RollStone::ChangeState(EState state) {
  // A second Active would count another use and create another bullet.
  if (State == EState::Die || (State == EState::Active && (state == EState::Active || state == EState::Orignal)))
    return;
  State = state;
  if (state == EState::Active) {
    ToolBox::SetActiveSafe(&Self().Child("Step"), false);
    ++CurShowTimes;
    CreateBullet();
    Self().m_Layer = Layers::Number("GroundCollition");  // it rolls over fighters: none could stop it with its body
    _rig->SetType(BodyType::Dynamic);
    _rig->FreezeRotation(false);
    RecordUse();
    AudioMananger::Instance().Play({.Path = "rumble", .Type = AudioMananger::AudioType::SE});
  } else if (state == EState::Die) {
    AudioMananger::Instance().Play({.Path = "crash", .Type = AudioMananger::AudioType::SE});
    EndHitBox();
  }
}

/// It has met a wall, perhaps in the air, and now it lies.
void RollStone::Rest() {
  m_Rests = true;
  _rig->SetType(BodyType::Static);
  // Fighters are moved out before the step comes back. The space cleared is the square around the
  // circle.
  MakeRoom(Vector2(Postion()) + BaseData.BaseObj.ObjPhy.Offset(), Vector2(BaseData.BaseObj.ObjPhy.radius));
  Self().m_Layer = GetLayer();
  ToolBox::SetActiveSafe(&Self().Child("Step"), true);
}

void RollStone::DoUpdate() {
  InteractiveItem::DoUpdate();
  if (m_Rests || (State != EState::Active && State != EState::Die)) return;
  Hold(ScriptMgr::Instance().Pause());
  Self().SetLocalRotation(Self().LocalRotation() + Vector3(0, 0, _rig->Velocity().x * Spin));
  if (m_Bullet) m_Bullet->SetPostion(Postion());
  // A held body has no speed and would pass for one at rest, so a pause must not count.
  if (State == EState::Die && !m_HeldVelocity && glm::length(_rig->Velocity()) < RestSpeed) Rest();
}

void RollStone::Hold(bool hold) {
  // m_HeldVelocity has a value just while the body is held, so a repeated call changes nothing.
  if (hold == m_HeldVelocity.has_value()) return;
  const Vector2 velocity = _rig->Velocity();
  _rig->SetType(hold ? BodyType::Kinematic : BodyType::Dynamic);
  // The member is still empty when a hold begins, which gives 0, and still full when it ends. A
  // stone held at (3, -1) stops and later rolls on at (3, -1).
  _rig->SetVelocity(m_HeldVelocity.value_or(Vector2(0)));
  m_HeldVelocity = hold ? std::optional(velocity) : std::nullopt;
}

void RollStone::OnCollisionEnter(Collider& other) {
  if (other.Self().m_Layer == Layers::Number("Default")) ChangeState(EState::Die);
}

void RollStone::OnAnimationEnd() {
  if (State == EState::WaitForDie) ChangeState(EState::Die);
}

void RollStone::DoDisable() {
  InteractiveItem::DoDisable();
  EndHitBox();
}

// --- its hit box

void RollStone::CreateBullet() {
  const BulletBaseData* data = BaseDataMananger::Instance().GetBulletData(StoneBullet);
  // Without its table entry the stone still rolls, but hurts nobody.
  if (!data) return Log::Error("{}: there is no bullet {}", Name(), StoneBullet);
  const auto parm = BulletParam::From(*data, *this);
  parm->_shape = EPhysicsShape::circle;
  parm->_size.x = BaseData.BaseObj.ObjPhy.radius;
  parm->_disappearTime = DangerTime;
  m_Bullet = ScriptMgr::CreateBulletObj(parm);
}

void RollStone::EndHitBox() {
  if (m_Bullet) m_Bullet->DestroyBullet();
}
