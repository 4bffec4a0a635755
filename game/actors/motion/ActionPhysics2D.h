#pragma once
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/core/Holds.h"
#include "game/core/MonoBehaviourEx.h"

enum class EPhysicState {
  e_null,
  e_grounded,
  e_groundedLeave,
  e_groundedTouch,  // the one step in which it lands
  e_jumpUp,
  e_jumpStay,
  e_jumpDown
};
ENUM_NAMES(EPhysicState, e_null, e_grounded, e_groundedLeave, e_groundedTouch, e_jumpUp, e_jumpStay, e_jumpDown)

/// How a fighter moves: it asks for speeds, and each fixed step makes them a velocity of its body, along slopes, up to
/// ledges and walls, through the air and onto platforms. Speeds are units a second, right and up positive.
class ActionPhysics2D : public MonoBehaviourEx {
 public:
  void DoAwake() override;
  void DoFixedUpdate() override;

  /// Walks at this speed until StopMove, another Move or a landing.
  virtual void Move(float speed);
  virtual void StopMove();
  /// From the next step on it rises, or sinks, at this speed, and gravity does the rest.
  virtual void Jump(float jumpSpeed);
  /// Cuts a rise at once.
  virtual void StopJump();

  void EnableGravity(bool val);
  void MovePosition(Vector2 pos);
  /// It has been put into the air from elsewhere. If that lay higher, it would be drawn down to the ground at once.
  void LetFall();
  /// Stands still with its body as long as anybody holds it, and goes on later with the same velocity.
  void Pause(bool val, const Owner& who);
  void Pause(bool val) { Pause(val, Owner(this)); }
  /// The same for some seconds.
  void PauseByPose(float time);
  void Recover() { Pause(false); }

  /// The box that others hit, or none.
  const BoxCollider* Figure() const { return _ownerCol2D.Get(); }
  Collider* CurCollider() const { return _curCollider.Get(); }
  bool IsSetJumpSpeed() const { return _isSetJumpSpeed; }
  bool IsPause() const { return !m_Held.Free(); }
  float MoveSpeed() const { return _moveSpeed + _tractionMove + _pushMove; }
  float JumpSpeed() const { return _jumpSpeed + _tractionJump; }
  float OrgGravityScale() const { return _orgGravityScale; }
  void SetOrgGravityScale(float scale) { _orgGravityScale = scale; }

  bool _IsGrounded = false;
  Ref<Object> CurGround;  // what it stood on last
  EPhysicState PhysicState = EPhysicState::e_null;
  unsigned WhatIsGround = 0;  // layers
  unsigned WhatIsStep = 0;
  int MaxGroundAngle = 60;
  bool CanStandOnStep = true;    // false: it drops through platforms
  bool CanMoveJumpDown = false;  // true: it may walk off ledges
  bool _enableAdsorption = true;
  float _adsorptionDis = 0.5f;
  bool ShowDebug = false;  // it logs what it decides

  Event<> TouchGroundEvent;
  Event<> GroundLeaveEvent;  // once
  Event<> GroundBoundaryEvent;

  void Fields(auto& f) {
    f("MaxGroundAngle", MaxGroundAngle);
    f("CanMoveJumpDown", CanMoveJumpDown);
    f("_enableAdsorption", _enableAdsorption);
    f("_adsorptionDis", _adsorptionDis);
    f("ShowDebug", ShowDebug);
  }

 protected:
  Body* Rig() const { return _rig.Get(); }

  float _moveSpeed = 0, _tractionMove = 0, _pushMove = 0;
  float _jumpSpeed = 0, _tractionJump = 0;
  bool _isSetJumpSpeed = false;
  bool _enableGravity = true;

 private:
  /// The three forms of a shape under the fighter: upright, and with the corner behind the motion pulled in.
  struct PhysicsColliderPoints {
    std::vector<Vector2> _normalPoints, _rightPoints, _leftPoints;
  };
  std::vector<Vector2> BuildPoints(Vector2 size, float rightWidth, float leftWidth) const;
  PhysicsColliderPoints BuildPoints(Vector2 size) const;
  Ref<PolygonCollider> CreateShape(const char* name, Vector2 offset, const PhysicsColliderPoints& points);

  Vector2 Probe() const;
  void PlaceProbe(Vector2 point);
  RayHit GroundBelow(unsigned mask, float checkDis) const;
  RayHit NextGround(unsigned mask) const;

  bool KeepGrounded(const RayHit& below);
  void ChangCollider2DShape(const RayHit& below);
  void SetPhysicState();
  void LogChange() const;
  void FollowSlope(const RayHit& ground, unsigned mask);
  bool CheckIsObstruct() const;

  Ref<Body> _rig;
  Ref<BoxCollider> _ownerCol2D;
  Ref<Object> _groundedCheck;  // the probe, at the bottom of the box
  Ref<PolygonCollider> _groundCollider2D, _stepCollider2D;
  PhysicsColliderPoints _groundPoints, _stepPoints;
  Ref<Collider> _curCollider;
  bool _lastIsForwordRight = true;
  bool _lastCanStand = false;
  Vector2 _lastGroundTouchPos{0, 0};
  bool _lastIsGrounded = false;
  float _orgGravityScale = 1;
  Vector2 _VelocityCash{0, 0};
  Holds m_Held;
};
