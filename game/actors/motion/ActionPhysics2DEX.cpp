/*
 * Turns imposed motions into the walking and jumping speeds that the base class steps with. A
 * start method sets speeds or a curve, along with a flag or a time left. DoUpdate counts the times
 * down each frame, while DoFixedUpdate runs the base step first and then samples the curves into
 * Move and Jump. While the fighter is held, neither times nor curves advance.
 */
#include "game/actors/motion/ActionPhysics2DEX.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(ActionPhysics2DEX);

/// Sums of frame times end just above nothing.
static constexpr float Tolerance = 1e-5f;

void ActionPhysics2DEX::DoUpdate() {
  if (IsPause()) return;
  CallDue();
  // a pull ends where it leads to, each way for itself
  if (m_bInTraction) {
    const Vector2 place(Self().Position());
    // The side it started from decides what counts as past the goal, so a pull to the right ends
    // once x exceeds the destination.
    if (m_bTrackRight ? place.x > m_TractDestination.x : place.x < m_TractDestination.x) _tractionMove = 0;
    if (m_bTrackUp ? place.y > m_TractDestination.y : place.y < m_TractDestination.y) _tractionJump = 0;
  }
  if (m_bInPush && (m_PushTime -= Time::Delta()) < 0) {
    m_bInPush = false;
    _pushMove = 0;
  }
  if (m_bInTimeMove && (m_MoveTime -= Time::Delta()) < 0) StopMove();
}

void ActionPhysics2DEX::CallDue() {
  for (Due& due : m_Due) due.left -= Time::Delta();
  const auto isDue = [](const Due& due) { return due.left < Tolerance; };
  // The search starts over after each call, since the called method may add or remove entries and
  // leave the iterator dangling. For the same reason the handler is copied and its entry erased
  // first.
  for (auto due = std::ranges::find_if(m_Due, isDue); due != m_Due.end(); due = std::ranges::find_if(m_Due, isDue)) {
    const Handler<> call = due->call;
    m_Due.erase(due);
    call();
  }
}

void ActionPhysics2DEX::CancelDue(void (ActionPhysics2DEX::*method)()) {
  const Handler<> call(this, method);
  std::erase_if(m_Due, [&](const Due& due) { return due.call == call; });
}

/// What the curves ask for here acts in the next step.
void ActionPhysics2DEX::DoFixedUpdate() {
  ActionPhysics2D::DoFixedUpdate();
  if (IsPause()) return;
  const float step = Time::FixedDelta();

  if (m_bSpecialMoving) {
    if (m_SpeacilMoveCurves.IsOver()) {
      m_bSpecialMoving = false;
      // Only the walking speed is cleared here; StopMove would also end a push or a rise that is
      // still running.
      Move(0);
    } else {
      m_SpeacilMoveCurves.TickCurves(step);
      Move(m_SpeacilMoveCurves.CurYValue());
    }
  }
  if (m_bPickOning) {
    if (m_PickOnCurves.IsOver()) {
      StopPickOn();
      Jump(0);
    } else {
      m_PickOnCurves.TickCurves(step);
      Jump(m_PickOnCurves.CurYValue());
    }
  }
  if (m_bInFlu) {
    if (m_CurFluCurves.IsOver()) {
      EnableGravity(true);
      m_bInFlu = false;
      Jump(0);
      // The action is taken out and the flight closed before the call, so the action can start
      // another flight without losing it.
      std::exchange(m_FluAction, {})();
    } else {
      m_CurFluCurves.TickCurves(step);
      Jump(m_CurFluCurves.CurYValue());
    }
  }
}

float ActionPhysics2DEX::SpeedFor(float distance, float time) {
  // 3 units in 0.5 seconds give 6. The finite check catches times so small that the quotient
  // overflows.
  return time > 0 && std::isfinite(distance / time) ? distance / time : 0;
}

void ActionPhysics2DEX::Move(float speed) {
  ActionPhysics2D::Move(speed);
  // A stop still due from an earlier motion, such as Parabolic, must not end this new one.
  CancelDue(&ActionPhysics2DEX::StopMove);
}

void ActionPhysics2DEX::StopMove() {
  ActionPhysics2D::StopMove();
  m_bSpecialMoving = m_bInTimeMove = m_bPickOning = m_bInPush = false;
  EnableGravity(true);
}

void ActionPhysics2DEX::Move(float distance, float time) {
  // Otherwise the curve would overwrite the speed in the next fixed step.
  m_bSpecialMoving = false;
  Move(SpeedFor(distance, time));
  m_MoveTime = time;
  m_bInTimeMove = true;
}

void ActionPhysics2DEX::Jump(float height, float time) {
  Jump(SpeedFor(height, time));
  After(time, this, &ActionPhysics2DEX::StopJump);
}

void ActionPhysics2DEX::Parabolic(float distance, float hight) {
  // The time of a free fall from that height at gravity scale 1: with a gravity of -10, 5 units
  // take 1 second. The lower bound keeps flat throws from ending at once.
  const float time = std::max(std::sqrt(2 * std::abs(hight) / -Physics::Gravity().y), 0.1f);
  Move(SpeedFor(distance, time));
  Jump(SpeedFor(hight, time));
  // This has to follow Move, which cancels any StopMove that is due.
  After(time, this, &ActionPhysics2DEX::StopMove);
}

void ActionPhysics2DEX::AngleMove(float angle, float speed, float xDir) {
  EnableGravity(true);
  m_bInFlu = false;
  const float a = Radians(std::abs(angle));
  // Angle 30, speed 10 and xDir -1 give about -8.66 across and 5 up; angle -30 gives 5 down.
  Move(std::cos(a) * speed * xDir);
  Jump(std::sin(a) * speed * (angle > 0 ? 1.0f : -1.0f));
}

void ActionPhysics2DEX::Traction(float speedX, float speedY, float time, Vector2 destination, bool hadDest) {
  _tractionMove = speedX;
  _tractionJump = speedY;
  if (hadDest) {
    const Vector2 place(Self().Position());
    m_TractDestination = destination;
    m_bTrackRight = place.x < destination.x;
    m_bTrackUp = place.y < destination.y;
    m_bInTraction = true;
  }
  After(time, this, &ActionPhysics2DEX::ClearTraction);
}

void ActionPhysics2DEX::ClearTraction() {
  _tractionMove = _tractionJump = 0;
  m_bInTraction = false;
}

void ActionPhysics2DEX::Push(float distance, float time) {
  if (m_bInPush) return;
  // This comes before the flag is set, because StopMove clears it.
  StopMove();
  m_bInPush = true;
  _pushMove = SpeedFor(distance, time);
  m_PushTime = time;
}

void ActionPhysics2DEX::SpecialMove(float speed, float time) {
  // The curve first calls Move in a fixed step, and a stop falling due before that would clear the
  // flag.
  CancelDue(&ActionPhysics2DEX::StopMove);
  Synchronous();
  m_SpeacilMoveCurves = CurvesFunction(MoveCurves, time, speed);
  m_bSpecialMoving = true;
}

void ActionPhysics2DEX::PickOn(float speed, float time) {
  Synchronous();
  m_PickOnCurves = CurvesFunction(PickOnCurves, time, speed);
  m_bPickOning = true;
  EnableGravity(false);
}

void ActionPhysics2DEX::JumpByCurve(const std::string& curves, float speed, float time) {
  Synchronous();
  m_PickOnCurves = CurvesFunction(curves, time, speed);
  m_bPickOning = true;
  EnableGravity(false);
  // A first sample is taken now because the base step runs before the curves are sampled, and
  // would otherwise still use the old jump speed.
  m_PickOnCurves.TickCurves(0.01f);
  Jump(m_PickOnCurves.CurYValue());
}

void ActionPhysics2DEX::FluByCurves(float speed, float time, const std::string& curves, Callback<> fluOver) {
  m_CurFluCurves = CurvesFunction(curves, time, speed);
  m_bInFlu = true;
  EnableGravity(false);
  m_FluAction = std::move(fluOver);
}

void ActionPhysics2DEX::StopFlight() {
  // Unlike the curve's own end, this neither calls the action nor touches gravity.
  m_bInFlu = false;
  m_FluAction = {};
}

void ActionPhysics2DEX::StopPickOn() {
  m_bPickOning = false;
  EnableGravity(true);
}

void ActionPhysics2DEX::JumpDown() {
  CanStandOnStep = false;
  After(0.3f, this, &ActionPhysics2DEX::CancelJumpDown);
}

void ActionPhysics2DEX::CancelJumpDown() { CanStandOnStep = true; }

// Without the pending call, it keeps dropping through platforms until CanStandOnStep is set again.
void ActionPhysics2DEX::StopCancelJumpDown() { CancelDue(&ActionPhysics2DEX::CancelJumpDown); }

void ActionPhysics2DEX::Synchronous() {
  bSynchronous = false;
  m_AccTime = std::clamp(m_AccTime, 0.1f, 10.0f);
  // Chosen so that sqrt(m_Acceleration * time) reaches m_MaxSpeed exactly at m_AccTime: 6 * 6 /
  // 0.2 = 180, and sqrt(180 * 0.2) = 6.
  m_Acceleration = m_MaxSpeed * m_MaxSpeed / m_AccTime;
  SetOrgGravityScale(m_GravityScale);
  // A speed falling evenly from m_SlowAcc * m_SlowDownTime to 0 covers m_SlowDistance.
  // m_SlowDownTime has to be above 0.
  m_SlowAcc = 2 * m_SlowDistance / (m_SlowDownTime * m_SlowDownTime);
}
