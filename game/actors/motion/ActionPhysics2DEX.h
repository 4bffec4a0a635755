#pragma once
#include <vector>

#include "game/actors/animation/Curves.h"
#include "game/actors/motion/ActionPhysics2D.h"

/// Motions that attacks, hits and scripts impose: timed ones, pulls, pushes, rises and flights along a curve.
class ActionPhysics2DEX : public ActionPhysics2D {
 public:
  void DoUpdate() override;
  void DoFixedUpdate() override;

  /// What covers the distance in the time. Without time nothing does: 0.
  static float SpeedFor(float distance, float time);

  void Move(float speed) override;
  void StopMove() override;
  using ActionPhysics2D::Jump;
  virtual void Move(float distance, float time);
  virtual void Jump(float height, float time);

  void Parabolic(float distance, float hight);
  void AngleMove(float angle, float speed, float xDir);
  void Traction(float speedX, float speedY, float time, Vector2 destination, bool hadDest);
  void ClearTraction();
  /// Ignored while another push runs.
  void Push(float distance, float time);
  void SpecialMove(float speed, float time);
  void PickOn(float speed, float time);
  void JumpByCurve(const std::string& curves, float speed, float time);
  void FluByCurves(float speed, float time, const std::string& curves, Callback<> fluOver);
  /// What throws it up carries it no further.
  void StopFlight();
  void StopPickOn();

  /// Drops through the platform below.
  void JumpDown();
  void CancelJumpDown();
  void StopCancelJumpDown();

  /// Calls a method after so many seconds of the fighter's own time, which stands still while it is held.
  template <class T, class U>
  void After(float seconds, T* object, void (U::*method)()) {
    m_Due.push_back({Handler<>(object, method), seconds});
  }

  /// Takes over changed run values.
  void Synchronous();

  std::shared_ptr<const CurvesControl> PickOnCurves, MoveCurves;
  bool bSynchronous = true;
  float m_AccTime = 0.2f;
  float m_MaxSpeed = 6;
  float m_GravityScale = 6.5f;
  float m_SlowDownTime = 0.01f;
  float m_SlowDistance = 0.01f;

  void Fields(auto& f) {
    ActionPhysics2D::Fields(f);
    f("m_AccTime", m_AccTime);
    f("m_MaxSpeed", m_MaxSpeed);
    f("m_GravityScale", m_GravityScale);
    f("m_SlowDownTime", m_SlowDownTime);
    f("m_SlowDistance", m_SlowDistance);
  }

 protected:
  bool m_bPickOning = false;  // a rise along a curve
  bool m_bSpecialMoving = false;
  float m_Acceleration = 0;
  float m_SlowAcc = 0;

 private:
  struct Due {
    Handler<> call;
    float left;
  };
  void CallDue();
  void CancelDue(void (ActionPhysics2DEX::*method)());

  std::vector<Due> m_Due;
  CurvesFunction m_PickOnCurves, m_SpeacilMoveCurves, m_CurFluCurves;
  bool m_bInTimeMove = false;
  float m_MoveTime = 0;
  bool m_bInTraction = false;
  Vector2 m_TractDestination{0, 0};
  bool m_bTrackRight = false, m_bTrackUp = false;
  bool m_bInFlu = false;
  Callback<> m_FluAction;
  bool m_bInPush = false;
  float m_PushTime = 0;
};
