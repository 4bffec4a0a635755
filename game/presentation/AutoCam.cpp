#include "game/presentation/AutoCam.h"

#include "engine/render/Camera.h"
#include "engine/render/Motion.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/tween/Tween.h"
#include "game/presentation/CameraMgr.h"

COMPONENT(AutoCam);

namespace {
constexpr float ShakeFollow = 0.2f;  // how quickly a shake shows during a move, times the speed
/// Below the middle of the lowest view, on a high screen or in a wide fight; the ground is drawn so far down.
constexpr float TallestReach = 7.9f;
/// To the sides of the widest view at an end of a place. The land is drawn a little further, for the view comes after.
constexpr float WidestReach = 12.8f;
}

void AutoCam::OnStart() {
  if (m_AutoTargetPlayer) FindAndTargetPlayer();
}

void AutoCam::OnFixedStep() { Step(EFollowUpdate::FixedUpdate); }

void AutoCam::OnLate() {
  Step(EFollowUpdate::LateUpdate);
  // a move fixes the camera's place, so that the shake of its parent must be put back
  if (!m_bShake || !m_bMove || !Self().Parent()) return;
  float shake = Self().Parent()->Position().y;
  if (m_Limit) shake = std::clamp(shake, RightDown.y, std::max(RightDown.y, LeftUp.y));
  const Vector3 place = Self().Position();
  Self().SetPosition(Lerp(place, place + Vector3(0, shake, 0), m_MoveSpeed * ShakeFollow));
}

void AutoCam::Step(EFollowUpdate update) {
  if (m_AutoTargetPlayer && (!m_Target || !m_Target->ActiveInTree())) FindAndTargetPlayer();
  if (m_UpdateType == update) FollowTarget(Time::Delta());
}

void AutoCam::FindAndTargetPlayer() {
  if (Object* player = Object::FindByTag("Player")) SetTarget(player);
}

void AutoCam::SetTarget(Object* newTransform) { m_Target = newTransform; }

void AutoCam::SetLimit(Vector2 leftUp, Vector2 rightDown) {
  m_Limit = true;
  LeftUp = leftUp;
  RightDown = rightDown;
}

Vector2 AutoCam::Within(Vector2 place) const {
  return {std::max(LeftUp.x, std::min(place.x, RightDown.x)), std::max(RightDown.y, std::min(place.y, LeftUp.y))};
}

Vector2 AutoCam::Reach() const {
  const auto* camera = Self().TryGet<Camera>();
  if (!camera) return {0, 0};
  const Vector2 screen = camera->PixelSize();
  return {camera->m_Size * screen.x / screen.y, camera->m_Size};
}

Vector2 AutoCam::Framed(Vector2 place) const {
  const Vector2 reach = Reach(), middle = CameraMgr::Instance().Frame().Middle(Within(place), reach);
  const float inward = reach.x - WidestReach;
  return {std::max(LeftUp.x + inward, std::min(middle.x, RightDown.x - inward)),
          std::max(middle.y, RightDown.y + std::min(reach.y - TallestReach, 0.0f))};
}

Vector3 AutoCam::GetNextCameraPos() const {
  // once a frame it goes after what is seen, which moves more evenly than the steps of physics
  const Vector3 target =
      m_UpdateType == EFollowUpdate::LateUpdate ? Vector3(Motion::DrawnPlace(*m_Target)[3]) : m_Target->Position();
  const float depth = Self().Position().z;
  if (m_Limit) return {Framed(Vector2(target + m_smoothDis)), depth};
  return {Vector2(target), IS2DCamera ? depth : target.z};
}

void AutoCam::FollowTarget(float deltaTime) {
  if (deltaTime <= 0 || !m_Target || (m_Limit && !IsFollowing())) return;
  const Vector3 next = GetNextCameraPos();
  Self().SetPosition(m_isLock ? next : Lerp(Self().Position(), next, m_MoveSpeed * deltaTime));
}

void AutoCam::SetPosToTarget() {
  if (!m_Target) return;
  const Vector2 target(m_Target->Position());
  Self().SetPosition({m_Limit ? Framed(target) : target, Self().Position().z});
}

void AutoCam::IsSmooth(bool isSmooth) {
  m_smoothDis = {0, 0, 0};
  if (isSmooth && m_Target) m_smoothDis = {Vector2(Self().Position() - m_Target->Position()), 0};
}

void AutoCam::CameraLock(float time) {
  m_isLock = true;
  Tween().Wait(time).Then(this, [this] { m_isLock = false; }).RealTime();
}

void AutoCam::EndMoves() {
  Tween::StopAll(&Self());
  Self().SetRotation(0);
  m_bMove = m_isLock = false;
  RecoverFollow();
}

void AutoCam::MoveToPos(Vector3 pos, float time) {
  Follow(false, this);
  m_bMove = true;
  const Vector2 place = CameraMgr::Instance().Frame().AboveThumbs(Vector2(pos), Reach());
  Tween()
      .Move(&Self(), {place, Self().Position().z}, time, Ease::Linear)
      .Then(this, [this] { m_bMove = false; })
      .RealTime();
}

void AutoCam::MoveAutoRestore(Vector3 targetPos, float time, float delayTime, float restoreTime) {
  Follow(false, this);
  m_bMove = true;
  Tween()
      .Move(&Self(), {targetPos.x, targetPos.y, Self().Position().z}, time, Ease::Linear)
      .Then(this, [this] { m_bMove = false; })
      .Wait(delayTime)
      .Then(this, [this, restoreTime] { ReturnToTarget(restoreTime); })
      .RealTime();
}

void AutoCam::ReturnToTarget(float restoreTime) {
  Tween way;
  if (m_Target) {
    m_bMove = true;
    way.Move(&Self(), {Framed(Vector2(m_Target->Position())), Self().Position().z}, restoreTime, Ease::Linear);
  }
  way.Then(this,
           [this] {
             RecoverFollow();
             m_bMove = false;
           })
      .RealTime();
}

void AutoCam::RotateAutoRestore(float offset, float time, float delayTime, float restoreTime) {
  Tween()
      .Turn(&Self(), offset, time, Ease::OutQuart)
      .Wait(delayTime)
      .Turn(&Self(), 0, restoreTime, Ease::OutQuart)
      .RealTime();
}
