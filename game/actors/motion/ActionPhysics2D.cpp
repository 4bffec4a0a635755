#include "game/actors/motion/ActionPhysics2D.h"

#include <glm/geometric.hpp>

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"

COMPONENT(ActionPhysics2D);

namespace {

constexpr float SkinWidth = 0.05f;              // the gap between feet and ground
constexpr float ProbeRise = 0.1f;               // rays begin this far above the feet
constexpr float StandingReach = 2 * ProbeRise;  // what such a ray meets within this carries the fighter
constexpr float TouchReach = 100;               // how deep the ground below is looked for
constexpr float RayError = 0.0001f;             // that such long rays may have
constexpr float StepHeight = 0.25f;             // of the box: the shape that meets platforms
constexpr float Still = 0.05f, SlipSpeed = 3;
constexpr float EdgeWidth = 0.05f;  // with her middle this near to an edge the tip of her shape can rest on its corner
constexpr Vector2 Down{0, -1};

bool IsPositive(float value) { return value > std::numeric_limits<float>::denorm_min(); }
bool IsZero(float value) { return !IsPositive(std::abs(value)); }

/// In degrees, without a sign; 0 for a vector without length.
float Angle(Vector2 a, Vector2 b) {
  const float lengths = glm::length(a) * glm::length(b);
  return lengths > 1e-15f ? Degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f))) : 0;
}

/// Along the surface to the right; zero without a hit.
Vector2 Slope(const RayHit& hit) { return hit ? Vector2(hit.normal.y, -hit.normal.x) : Vector2(0, 0); }

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

/// What holds a fighter up without ground below its feet would never let it land: a crate under its box, or the corner
/// of a ledge under its tip. The speed at which it slips off there; 0 when there is nothing of the kind.
float SlipOff(const Collider& box, Vector2 feet, unsigned ground) {
  const unsigned things = Layers::Mask({"InteractiveFloor"});
  const Bounds own = box.WorldBounds();
  if (box.Touches(things))
    for (const Collider* thing :
         Physics::Box({own.Center().x, own.min.y}, Vector2(own.Size().x, 0) + 2 * SkinWidth, things))
      if (!thing->IsTrigger()) return std::copysign(SlipSpeed, own.Center().x - thing->WorldBounds().Center().x);
  if (Physics::Ray(feet + Vector2(0, ProbeRise), Down, 2 * StandingReach, ground)) return 0;  // it is about to land
  for (const float side : {-1.0f, 1.0f})
    if (Physics::Ray(feet + Vector2(side * EdgeWidth, ProbeRise), Down, StandingReach, ground))
      return -side * SlipSpeed;
  return 0;
}

}

// --- the body

void ActionPhysics2D::DoAwake() {
  WhatIsStep = Layers::Mask({"Step"});
  _rig = Self().TryGet<Body>();
  _ownerCol2D = Self().TryGet<BoxCollider>();
  if (!_rig || !_ownerCol2D) return SetEnabled(false);
  _rig->FreezeRotation(true);
  _orgGravityScale = _rig->GravityScale();

  const Vector2 size = _ownerCol2D->Size(), offset = _ownerCol2D->Offset();
  if (offset.x != 0) Log::Error("boxOffset.x != 0, this may cause bug,name={}", Self().Name());
  _groundPoints = BuildPoints(size);
  _groundCollider2D = CreateShape("GroundCollition", offset, _groundPoints);
  Object* probe = Object::Create("groundedCheck", &Self());
  probe->SetPosition(_groundCollider2D->Self().Position() + Vector3(offset.x, offset.y - size.y / 2, 0));
  _groundedCheck = probe;
  _stepPoints = BuildPoints({size.x, size.y * StepHeight});
  _stepCollider2D = CreateShape("StepCollition", {offset.x, offset.y - size.y * (1 - StepHeight) / 2}, _stepPoints);
  _lastGroundTouchPos = Probe();
}

/// A box whose bottom is a V that rises as steeply as the steepest walkable slope, so that it stands on one point and
/// its corners catch on nothing. The widths say how far each lower corner reaches.
std::vector<Vector2> ActionPhysics2D::BuildPoints(Vector2 size, float rightWidth, float leftWidth) const {
  const float steep = std::tan(Radians(float(MaxGroundAngle)));
  const float w = size.x / 2, h = size.y, rise = steep * w;
  if (h > rise)
    return {{-w, h / 2}, {w, h / 2}, {w * rightWidth, rise - h / 2}, {0, -h / 2}, {-w * leftWidth, rise - h / 2}};
  const float d = h / (2 * steep);
  return {{-d, h}, {d, h}, {d * rightWidth, 0}, {0, -h / 2}, {-d * leftWidth, 0}};
}

auto ActionPhysics2D::BuildPoints(Vector2 size) const -> PhysicsColliderPoints {
  return {BuildPoints(size, 1, 1), BuildPoints(size, 1, 0.5f), BuildPoints(size, 0.5f, 1)};
}

Ref<PolygonCollider> ActionPhysics2D::CreateShape(const char* name, Vector2 offset,
                                                  const PhysicsColliderPoints& points) {
  Object* shape = Object::Create(name, &Self());
  shape->m_Layer = Layers::Number(name);
  auto* collider = shape->Add<PolygonCollider>();
  collider->SetFriction(0);
  collider->SetOffset(offset);
  collider->SetPoints(points._normalPoints);
  return collider;
}

Vector2 ActionPhysics2D::Probe() const { return _groundedCheck->Position(); }

void ActionPhysics2D::PlaceProbe(Vector2 point) {
  const Vector3 local = _groundedCheck->LocalPosition() * Self().WorldScale();
  Self().SetPosition({point.x - local.x, point.y - local.y, 0});
}

// --- what is below and ahead

RayHit ActionPhysics2D::GroundBelow(unsigned mask, float checkDis) const {
  return Physics::Ray(Probe() + Vector2(0, ProbeRise), Down, checkDis + StandingReach, mask);
}

/// Where it will stand after this step, if a walkable slope leads there.
RayHit ActionPhysics2D::NextGround(unsigned mask) const {
  const float dx = MoveSpeed() * Time::FixedDelta();
  const float reach = SkinWidth / 2 + std::tan(Radians(float(MaxGroundAngle))) * std::abs(dx);
  const Vector2 middle = Probe() + Vector2(dx, -SkinWidth);
  return Physics::Line(middle + Vector2(0, reach), middle - Vector2(0, reach), mask);
}

// --- requests

void ActionPhysics2D::Move(float speed) { _moveSpeed = speed; }

void ActionPhysics2D::StopMove() { _moveSpeed = _tractionMove = _pushMove = 0; }

void ActionPhysics2D::Jump(float jumpSpeed) {
  _jumpSpeed = jumpSpeed;
  _isSetJumpSpeed = true;
  if (IsZero(JumpSpeed())) StopJump();
}

void ActionPhysics2D::StopJump() {
  _jumpSpeed = _tractionJump = 0;
  if (_rig && (!_IsGrounded || _isSetJumpSpeed)) {
    _rig->SetVelocity({_rig->Velocity().x, 0});
    _VelocityCash.y = 0;  // the end of a pause doesn't bring it back
  }
  _isSetJumpSpeed = false;
}

void ActionPhysics2D::EnableGravity(bool val) {
  _enableGravity = val;
  if (ShowDebug) Log::Info("[{}]{}\n->tryEnableGravity{},isGrounded={}", Time::Frame(), Name(), val, _IsGrounded);
  if (_rig && !_IsGrounded) _rig->SetGravityScale(val ? _orgGravityScale : 0);
}

void ActionPhysics2D::MovePosition(Vector2 pos) {
  if (_rig) _rig->MovePosition(pos);
}

void ActionPhysics2D::LetFall() {
  _IsGrounded = false;
  EnableGravity(_enableGravity);
}

void ActionPhysics2D::Pause(bool val, const Owner& who) {
  const bool stood = IsPause();
  val ? m_Held.Take(who) : m_Held.GiveBack(who);
  if (IsPause() == stood || !_rig) return;
  if (val) _VelocityCash = _rig->Velocity();
  _rig->SetType(val ? BodyType::Kinematic : BodyType::Dynamic);
  _rig->SetVelocity(val ? Vector2(0, 0) : _VelocityCash);
}

void ActionPhysics2D::PauseByPose(float time) {
  Pause(true);
  Delay(time, &ActionPhysics2D::Recover);
}

// --- a step

void ActionPhysics2D::DoFixedUpdate() {
  if (IsPause()) return;
  if (_rig->Type() == BodyType::Kinematic) return _rig->SetVelocity({MoveSpeed(), _rig->Velocity().y});

  unsigned mask = WhatIsGround;
  const bool rising = IsPositive(JumpSpeed()) && IsPositive(_rig->Velocity().y);
  if (rising || !CanStandOnStep) mask &= ~WhatIsStep;

  _lastIsGrounded = _IsGrounded;
  RayHit below = GroundBelow(mask, TouchReach);
  if (KeepGrounded(below)) below = GroundBelow(mask, TouchReach);

  // drawn onto a platform just below
  if (_enableAdsorption && !_lastIsGrounded && _rig->Velocity().y < 0)
    if (const RayHit step = GroundBelow(WhatIsStep, _adsorptionDis)) {
      if (ShowDebug) Log::Info("----------do adsorption!!!");
      PlaceProbe(step.point);
      below = GroundBelow(mask, TouchReach);
    }

  // standing or not
  const RayHit ground = below && below.distance <= StandingReach ? below : RayHit();
  _IsGrounded = bool(ground);
  _curCollider = ground.collider;
  if (_isSetJumpSpeed && IsPositive(JumpSpeed()))
    _IsGrounded = false;
  else if (ground)
    CurGround = &ground.collider->Self();

  ChangCollider2DShape(below);
  const EPhysicState former = PhysicState;
  SetPhysicState();
  if (ShowDebug && PhysicState != former) LogChange();
  if (!IsOn()) return;  // whoever heard of the landing may have put it away
  if (PhysicState == EPhysicState::e_groundedTouch) {
    below = GroundBelow(mask, TouchReach);
    if (below) PlaceProbe(below.point + Vector2(0, SkinWidth));
  }
  _stepCollider2D->SetEnabled(PhysicState != EPhysicState::e_jumpUp && CanStandOnStep);

  // velocity
  if (PhysicState != EPhysicState::e_grounded && PhysicState != EPhysicState::e_groundedTouch) {
    if (_isSetJumpSpeed) {
      _rig->SetVelocity({MoveSpeed(), JumpSpeed()});
      _isSetJumpSpeed = false;
    } else {
      const float rise = _rig->Velocity().y;
      const bool obstructed = CheckIsObstruct();
      const bool hangs = _enableGravity && std::abs(rise) < Still && (obstructed || std::abs(MoveSpeed()) < Still);
      const float slip = hangs ? SlipOff(*_ownerCol2D, Probe(), mask) : 0;
      if (slip != 0 || !obstructed) _rig->SetVelocity({slip != 0 ? slip : MoveSpeed(), rise});
    }
  } else if (IsZero(MoveSpeed())) {
    _rig->SetVelocity({0, 0});
  } else {
    FollowSlope(ground, mask);
  }

  if (_IsGrounded != _lastIsGrounded && _enableGravity) _rig->SetGravityScale(_IsGrounded ? 0 : _orgGravityScale);
  _lastGroundTouchPos = below ? below.point + Vector2(0, SkinWidth) : Probe();
}

/// Whoever walks stays on the ground, downhill and over small drops. A steep drop lets go, and who was put up falls.
/// True when it was moved.
bool ActionPhysics2D::KeepGrounded(const RayHit& below) {
  if (!_lastIsGrounded || PhysicState == EPhysicState::e_groundedLeave || !below) return false;
  const Vector2 place = below.point + Vector2(0, SkinWidth), way = place - _lastGroundTouchPos;
  if (glm::distance(place, Probe()) < 0.00001f) return false;
  const float carried = glm::length(_rig->Velocity()) * Time::FixedDelta();
  if (Probe().y - _lastGroundTouchPos.y > carried + StandingReach) return false;
  const Vector2 direction(IsPositive(MoveSpeed()) ? 1 : -1, 0);
  if (glm::length(way) > RayError && Angle(direction, way) >= float(MaxGroundAngle)) return false;
  PlaceProbe(place);
  return true;
}

/// Pulls in the lower corner behind the motion, so that it doesn't hang on the slope that was just left.
void ActionPhysics2D::ChangCollider2DShape(const RayHit& below) {
  const bool mirrored = !IsPositive(Self().WorldScale().x);
  const bool backward = IsPositive(MoveSpeed()) == mirrored;
  const bool canStand = !below || Angle({1, 0}, Slope(below)) < float(MaxGroundAngle);
  const bool turned = backward == _lastIsForwordRight && !IsZero(MoveSpeed());
  if (!turned && (canStand == _lastCanStand || !_IsGrounded)) return;
  auto choose = [&](const PhysicsColliderPoints& points) -> const std::vector<Vector2>& {
    return !canStand ? points._normalPoints : backward ? points._leftPoints : points._rightPoints;
  };
  _groundCollider2D->SetPoints(choose(_groundPoints));
  _stepCollider2D->SetPoints(choose(_stepPoints));
  _lastIsForwordRight = !backward;
  _lastCanStand = canStand;
}

void ActionPhysics2D::SetPhysicState() {
  const float rise = _rig->Velocity().y;
  if (!_IsGrounded) {
    PhysicState = rise > 0 ? EPhysicState::e_jumpUp : rise < 0 ? EPhysicState::e_jumpDown : EPhysicState::e_jumpStay;
  } else if (!_lastIsGrounded) {
    PhysicState = EPhysicState::e_groundedTouch;
    StopMove();
    StopJump();
    _rig->SetVelocity({0, 0});
    TouchGroundEvent();
  } else if (_isSetJumpSpeed) {
    PhysicState = EPhysicState::e_groundedLeave;
    std::exchange(GroundLeaveEvent, {})();
  } else {
    PhysicState = EPhysicState::e_grounded;
  }
}

void ActionPhysics2D::FollowSlope(const RayHit& ground, unsigned mask) {
  const bool right = IsPositive(MoveSpeed());
  const RayHit next = NextGround(mask);
  const Vector2 here = Slope(ground), ahead = Slope(next);
  const float rise = right ? Cross(here, ahead) : Cross(ahead, here);  // positive: the ground turns up
  const float angle = right ? Angle({1, 0}, ahead) : Angle({-1, 0}, -ahead);
  const float steepest = float(MaxGroundAngle);

  if (!CanMoveJumpDown && (!next || angle > steepest)) {
    _rig->SetVelocity({0, 0});
    GroundBoundaryEvent();
  } else if (rise > 0 && angle >= steepest) {
    _rig->SetVelocity({0, 0});
  } else {
    _rig->SetVelocity((rise > 0 ? ahead : here) * MoveSpeed());
  }
}

/// In the air it isn't driven into what it touches.
bool ActionPhysics2D::CheckIsObstruct() const {
  if (IsZero(MoveSpeed()) && IsZero(_rig->Velocity().y)) return false;
  return _groundCollider2D->Touches(WhatIsGround & ~WhatIsStep) ||
         (_stepCollider2D->Enabled() && _stepCollider2D->Touches(WhatIsStep));
}

void ActionPhysics2D::LogChange() const {
  const Vector2 velocity = _rig->Velocity();
  Log::Info("[{}]{}\n set PhysicState = {},velocity = ({}, {})", Time::Frame(), Name(), ToText(PhysicState), velocity.x,
            velocity.y);
  if (_IsGrounded != _lastIsGrounded) Log::Info("[{}]:change isGrounded = {}", Time::Frame(), _IsGrounded);
}
