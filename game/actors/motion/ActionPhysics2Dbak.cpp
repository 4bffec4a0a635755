/*
 * Moves a body by writing its velocity directly. Each fixed step looks for ground with a ray,
 * derives the state from this and the previous result, and sets the feet down on landing. It then
 * bends the speed along the slope and shortens it before obstacles. Move, StopMove and Jump change
 * the velocity at once, but the next step works it out anew from the stored walking speed and the
 * body's vertical speed.
 */
#include "game/actors/motion/ActionPhysics2Dbak.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/core/Util.h"

COMPONENT(ActionPhysics2Dbak);

namespace {

// The ray starts above the feet, so it also finds ground they have sunk into; with Skin it ends
// 0.03 below them.
constexpr float RayRise = 0.5f, RayLength = 0.51f;
constexpr float Skin = 0.02f;  // Box2D keeps bodies this far from what they rest on
constexpr float FootWidth = 0.2f;
constexpr float WallAngle = 60;
constexpr Vector2 Up{0, 1};

// Degrees between the surface and the horizontal: 0 for floors and ceilings, 90 for upright walls.
// The bound keeps rounding above 1 from making acos return NaN.
float Steepness(const RayHit& hit) { return Degrees(std::acos(std::min(std::abs(hit.normal.y), 1.0f))); }

}

void ActionPhysics2Dbak::DoAwake() {
  _rig = Self().TryGet<Body>();
  _ownerCol2D = Self().TryGet<BoxCollider>();
  if (!_rig || !_ownerCol2D) return SetEnabled(false);
  _rig->FreezeRotation(true);
  _orgGravityScale = _rig->GravityScale();
  _ownerCol2D->SetFriction(0);
  _ownerCol2D->SetBounciness(0);

  _groundedLettingDown = Object::Create("_groundedLettingDown", &Self(), false);
  _groundedLettingDown->m_Layer = Layers::Number("GroundedLettingDown");
  auto* foot = _groundedLettingDown->Add<BoxCollider>();
  foot->SetSize({FootWidth, _ownerCol2D->Size().y / 2});
  foot->SetOffset({0, _ownerCol2D->Size().y / 4});
}

void ActionPhysics2Dbak::Move(float speed) {
  UtilLog::Log("Move {}", speed);
  _moveSpeed = speed;
  _rig->SetVelocity({speed, CurYSpeed()});
}

void ActionPhysics2Dbak::StopMove() {
  UtilLog::Log("StopMove");
  _moveSpeed = 0;
  // Walking up a slope gives the body a vertical speed, which would carry it on after the stop.
  _rig->SetVelocity({0, _IsGrounded ? 0 : CurYSpeed()});
}

void ActionPhysics2Dbak::Jump(float jumpSpeed) {
  UtilLog::Log("Jump {}", jumpSpeed);
  _jumpSpeed = jumpSpeed;
  _rig->SetVelocity({_rig->Velocity().x, jumpSpeed});
}

void ActionPhysics2Dbak::EnableGravity(bool val) {
  _enableGravity = val;
  _rig->SetGravityScale(val && !_IsGrounded ? _orgGravityScale : 0);
}

void ActionPhysics2Dbak::DoFixedUpdate() {
  using enum EPhysicState;
  const RayHit ground = Physics::Ray(Vector2(Self().Position()) + RayRise * Up, -Up, RayLength + Skin, WhatIsGround);
  // Both conditions are needed: walking uphill also rises, and just after takeoff the ray still
  // reaches the ground.
  const bool jumping = _jumpSpeed > 0 && CurYSpeed() > 0;
  const bool wasGrounded = std::exchange(_IsGrounded, ground && !jumping);
  if (_IsGrounded)
    PhysicState = wasGrounded ? e_grounded : e_groundedTouch;
  else
    PhysicState = wasGrounded ? e_groundedLeave : CurYSpeed() > 0 ? e_jumpUp : e_jumpDown;

  const bool lands = PhysicState == e_groundedTouch;
  _groundedLettingDown->SetActive(lands && Steepness(ground) > MaxUpGradeAngle);
  if (lands) {
    // The feet are placed before the velocity is worked out, as AlongTheGround measures from them.
    Self().SetPosition({ground.point, Self().Position().z});
    _jumpSpeed = 0;
  }
  EnableGravity(_enableGravity);
  _rig->SetVelocity(Clipped(_IsGrounded ? AlongTheGround() : Vector2(_moveSpeed, CurYSpeed())));
  // Raised last, so that a handler's Move or Jump is not overwritten by this step's velocity.
  if (lands) TouchGroundEvent();
}

/// Toward the point of the ground that this step leads to.
Vector2 ActionPhysics2Dbak::AlongTheGround() const {
  if (_moveSpeed == 0) return {0, 0};
  const Vector2 feet(Self().Position()), ahead = feet + Vector2(_moveSpeed * Time::FixedDelta(), 0);
  const RayHit next = Physics::Line(ahead + RayRise * Up, ahead - RayRise * Up, WhatIsGround);
  if (!next) return {_moveSpeed, 0};
  const Vector2 way = next.point - feet;
  // The absolute width makes uphill positive and downhill negative in both walking directions.
  const float grade = Degrees(std::atan2(way.y, std::abs(way.x)));
  if (grade > MaxUpGradeAngle) return {0, 0};
  if (-grade > MaxDownGradeAngle) return {_moveSpeed, 0};
  // The speed along the slope stays the same: 5 on a 45 degree rise becomes about 3.54 across and
  // 3.54 up.
  return glm::normalize(way) * std::abs(_moveSpeed);
}

/// So that the step ends short of walls, ceilings and floors.
Vector2 ActionPhysics2Dbak::Clipped(Vector2 velocity) {
  const float seconds = Time::FixedDelta();
  const Vector2 half = _ownerCol2D->Size() / 2.0f, middle = Vector2(Self().Position()) + half.y * Up;
  const auto meets = [&](int axis) {
    Vector2 way(0, 0);
    way[axis] = std::copysign(half[axis], velocity[axis]) + velocity[axis] * seconds;
    return velocity[axis] == 0 ? RayHit() : Physics::Line(middle, middle + way, WhatIsGround);
  };
  const auto stop = [&](int axis, const RayHit& hit) {
    // The speed that just closes the gap in one step: half width 0.4, hit at 0.45 and a step of
    // 0.02 seconds leave 2.5. An overlap gives 0, not a push back.
    velocity[axis] = std::copysign(std::max(hit.distance - half[axis], 0.0f) / seconds, velocity[axis]);
  };
  if (const RayHit wall = meets(0); wall && Steepness(wall) > WallAngle) stop(0, wall);
  // On the ground this is skipped, or the floor itself would cut the motion along a slope.
  if (const RayHit end = _IsGrounded ? RayHit() : meets(1)) {
    const bool falls = velocity.y < 0;
    stop(1, end);
    if (falls) AdvanceTouchGroundEvent();
  }
  return velocity;
}
