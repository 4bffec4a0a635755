#pragma once
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/core/MonoBehaviourEx.h"

/// A plainer way to move than ActionPhysics2D, which no fighter of ours takes: it has the body's own collider alone,
/// finds the ground by one ray, and what is asked of it acts at once. Its object stands at its feet.
class ActionPhysics2Dbak : public MonoBehaviourEx {
 public:
  enum class EPhysicState { e_null, e_grounded, e_groundedLeave, e_groundedTouch, e_jumpUp, e_jumpDown };

  void DoAwake() override;
  void DoFixedUpdate() override;

  virtual void Move(float speed);
  virtual void StopMove();
  virtual void Jump(float jumpSpeed);
  virtual void StopJump() { Jump(0); }
  void EnableGravity(bool val);

  float OrgGravityScale() const { return _orgGravityScale; }
  void SetOrgGravityScale(float scale) { _orgGravityScale = scale; }
  float MoveSpeed() const { return _moveSpeed; }
  float JumpSpeed() const { return _jumpSpeed; }
  float CurYSpeed() const { return _rig->Velocity().y; }

  bool _IsGrounded = false;
  EPhysicState PhysicState = EPhysicState::e_null;
  unsigned WhatIsGround = 0;  // layers
  float MaxUpGradeAngle = 60, MaxDownGradeAngle = 60;

  Event<> AdvanceTouchGroundEvent;  // in the step that will bring it down
  Event<> TouchGroundEvent;

  void Fields(auto& f) {
    f("MaxUpGradeAngle", MaxUpGradeAngle);
    f("MaxDownGradeAngle", MaxDownGradeAngle);
  }

 private:
  Vector2 AlongTheGround() const;
  Vector2 Clipped(Vector2 velocity);

  Ref<Body> _rig;
  Ref<BoxCollider> _ownerCol2D;
  Ref<Object> _groundedLettingDown;  // a narrow foot for landings on what is too steep
  float _moveSpeed = 0, _jumpSpeed = 0;
  float _orgGravityScale = 1;
  bool _enableGravity = true;
};
