/*
 * Drives two lights of the sky. SunShield gathers its points once in OnStart, then counts every
 * few frames how many of them have a free way to the camera, and moves the glow's alpha towards
 * that share. Lightning runs one task, Storm, that waits, flares and fades until m_Strikes is off
 * or the component is switched off.
 */
#include "game/presentation/atmosphere/SkyLights.h"

#include <glm/geometric.hpp>

#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/presentation/ImageEffectMgr.h"

COMPONENT(SunShield);
COMPONENT(Lightning);

namespace {

constexpr int FramesBetweenLooks = 5;
constexpr Vector2 Pinhole{0.01f, 0.01f};

// A flash heads for a value beyond its peak, and then for one below nothing.
constexpr float Peak = 0.3f;
constexpr float RisesTo = 0.4f, RiseSpeed = 15;
constexpr float FallsTo = -0.1f, FallSpeed = 3;

}

void SunShield::OnStart() {
  if (auto* outline = Self().TryGet<PolygonCollider>()) {
    for (const Vector2 point : outline->Points()) m_RayPoints.emplace_back(point, 0);
    Object::Destroy(*outline);
  }
  // The middle is always among the points, so the division by their number in OnFrame never meets
  // 0.
  m_RayPoints.emplace_back(0, 0, 0);
}

void SunShield::OnFrame() {
  const Camera* camera = Camera::Main();
  if (Time::Frame() % FramesBetweenLooks != 0 || !camera || !SunSprite) return;
  const auto seen = std::ranges::count_if(
      m_RayPoints, [&](Vector3 point) { return !IsHidden(Self().Position() + point, camera->Self().Position()); });
  // Swings from 0 to 1 and back within two seconds: 0 at 2 s, 0.5 at 2.5 s, 1 at 3 s. With 3 of 4
  // points seen, the alpha goes half of the way to 0.75 at 2.5 s.
  const auto swing = float(1 - std::abs(std::fmod(Time::Now(), 2) - 1));
  SunSprite->m_Color.a = Lerp(SunSprite->m_Color.a, float(seen) / float(m_RayPoints.size()), swing);
}

/// The way to the eye is as long as the sun is deep, and meets each collider in that one's plane.
bool SunShield::IsHidden(Vector3 point, Vector3 eye) const {
  const unsigned layers = Layers::Mask({"Parallax"});
  const Vector3 way = glm::normalize(eye - point) * Self().Position().z;
  // The wide box around the whole way only gathers candidates; the pinhole further down decides.
  // For a sun at depth 20 and an eye straight before it, the way is -20 deep, and a collider at
  // depth 5 is met at (5 - 20) / -20 = 0.75 of it.
  for (const Collider* collider : Physics::Box(point + way / 2.0f, glm::abs(Vector2(way)) + Pinhole, layers)) {
    const float along = (collider->Self().Position().z - point.z) / way.z;
    // Put as a negation, so that the NaN of 0 / 0, from a way without depth, is passed over too.
    if (!(along > 0 && along <= 1)) continue;
    const auto there = Physics::Box(point + way * along, Pinhole, layers);
    if (std::ranges::find(there, collider) != there.end()) return true;
  }
  return false;
}

void Lightning::OnEnable() {
  if (TargetLight && m_Strikes) Storm();
}

void Lightning::OnDisable() {
  StopTasks();
  // A flash that is cut off halfway would otherwise stay lit.
  if (TargetLight) TargetLight->m_Intensity = 0;
}

Task Lightning::Storm() {
  do {
    co_await Seconds(Random::Float(MinWaitTime, MaxWaitTime));
    while (!ImageEffectMgr::Instance().MayFlash()) co_await NextFrame();
    TargetLight->m_Intensity = 0;
    if (Sound) Sound->Play();
    // Lerp only nears its goal, so the goal lies beyond the peak. At 60 frames a second each step
    // covers a quarter of the rest: 0.1, 0.175, 0.231, 0.273, 0.305, and the rise is over.
    while (TargetLight->m_Intensity < Peak) {
      TargetLight->m_Intensity = Lerp(TargetLight->m_Intensity, RisesTo, Time::Delta() * RiseSpeed);
      co_await NextFrame();
    }
    while (TargetLight->m_Intensity > 0) {
      TargetLight->m_Intensity = Lerp(TargetLight->m_Intensity, FallsTo, Time::Delta() * FallSpeed);
      co_await NextFrame();
    }
    // The last step of the fall may have gone below 0.
    TargetLight->m_Intensity = 0;
  } while (m_Strikes);
}
