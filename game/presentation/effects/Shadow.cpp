#include "game/presentation/effects/Shadow.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/render/Motion.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/Template.h"

COMPONENT(Shadow);

namespace {

constexpr float Reach = 10;           // how far down it looks for the ground
constexpr float RayLift = 0.1f;       // from above the feet, which may stand a little inside of it
constexpr float LeastChange = 0.05f;  // of height, before it looks different
constexpr float Behind = 0.05f;       // the fighters: the large ones stand 0.02 behind the others

}

void Shadow::Create(Object& parent) {
  if (parent.TryGetBelow<Shadow>(Object::Inactive::Included)) return;
  const auto shadow = Assets::Load<Template>("Effect/Shadow");
  if (!shadow) return Log::Error("there is no effect Effect/Shadow");
  shadow->Instantiate()->SetParent(&parent, Object::Keep::World);
}

void Shadow::OnStart() {
  if (!Self().Parent()) return SetEnabled(false);
  m_shadowRender = &Self().Get<Sprite>();
  m_Ground = Layers::Mask({"Floor", "Step"});
  if (const auto* collider = Self().TryGetAbove<Collider>()) m_scaleX = (collider->WorldBounds().Size().x - 1) * 2 + 1;
  SetShadowPos();
  SetShadowAlpha();
  SetShadowScale();
}

void Shadow::OnFrame() {
  const Object& parent = *Self().Parent();
  if (parent.Position() != m_OldPos) SetShadowPos();
  if (std::abs(m_dis - m_OldDis) >= LeastChange) {
    SetShadowAlpha();
    SetShadowScale();
  }
  // A body is drawn a little behind where it is, with all that it carries: in a jump the shadow would leave the ground.
  const float lag = m_dis > RayLift ? Motion::DrawnPlace(parent)[3].y - m_OldPos.y : 0;
  if (const Vector3 place = m_pos - Vector3(0, lag, 0); place != Self().Position()) Self().SetPosition(place);
}

void Shadow::SetShadowPos() {
  m_pos = m_OldPos = Self().Parent()->Position();
  const RayHit ground = Physics::Ray({m_pos.x, m_pos.y + RayLift}, {0, -1}, Reach, m_Ground);
  m_dis = ground ? m_pos.y - ground.point.y : Reach;
  if (ground) m_pos.y = ground.point.y;
  m_pos.z += Behind;
  Self().SetPosition(m_pos);
}

void Shadow::SetShadowAlpha() {
  m_shadowRender->m_Color.a = std::clamp(m_dis < 1 ? 1 - 0.5f * m_dis : 0.5f - 2 * (m_dis - 1), 0.0f, 1.0f);
}

void Shadow::SetShadowScale() {
  m_OldDis = m_dis;
  Self().SetScale(Vector3(m_scaleX, 1, 1) * std::max(1 - 0.5f * m_dis, 0.0f));
}
