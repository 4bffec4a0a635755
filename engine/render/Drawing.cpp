/*
 * Renders one frame from the cameras that are on. Run draws those with a target of their own
 * first, then the rest by depth, either straight to the window or, when an effect is on, into two
 * textures that take turns. Draw picks and sorts what one camera sees, passes it to the batch and
 * flushes that before another target is begun. At Phase::Show only the batch's counts are taken.
 */
#include "engine/render/Drawing.h"
#include "engine/base/Scratch.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Motion.h"
#include "engine/render/Renderer.h"
#include "engine/render/shapes/Lines.h"
#include "engine/scene/Classes.h"
#include "engine/window/Window.h"

namespace {

const bool drawingRegistered = System::Register<Drawing>(Phase::Draw, Phase::Show);

constexpr Color Black{0, 0, 0, 1};
constexpr float RangeSlack = 0.01f;  // about what lies on a border of a camera's range, the graphics card decides
Batch::Counts s_LastFrame;

/// All that is flat on it is equally far away.
bool Faces(const Object& object, Vector3 forward) {
  // The first two columns are the object's own x and y axes. The test is exact, so even a slight
  // tilt counts as not facing.
  const Matrix& place = object.ToWorld();
  return glm::dot(Vector3(place[0]), forward) == 0 && glm::dot(Vector3(place[1]), forward) == 0;
}

/// None unless it is an effect that is on.
ScreenEffect* AsEffect(Component* component) {
  return component->IsOn() ? dynamic_cast<ScreenEffect*>(component) : nullptr;
}

bool HasEffects(const Camera& camera) { return std::ranges::any_of(camera.Self().Components(), AsEffect); }

}

Batch::Counts Drawing::Counts() { return s_LastFrame; }

void ScreenPicture::Pass(const Material& material) {
  // A shader must not read the texture it draws into, so the result goes to the other one, and the
  // swap makes it the input of the next pass.
  m_Next->Fill(*m_Now, material);
  std::swap(m_Now, m_Next);
}

Drawing::Drawing() {
  // Strides and counts are static and outlive a Drawing, so a new one starts by dropping them.
  Motion::Forget();
  Batch::TakeCounts();
}

void Drawing::Run(Phase phase) {
  if (phase == Phase::Show) {
    s_LastFrame = Batch::TakeCounts();
    return;
  }
  // Those with a target of their own come first, then all by depth.
  const auto rank = [](const Camera* camera) { return std::pair(!camera->m_Target, camera->m_Depth); };
  Scratch<Camera*> cameras;
  // Equal ranks keep the order of Camera::All(). False sorts before true, so a camera with a
  // target and depth 5 comes before one without and depth 0.
  for (Camera* camera : Camera::All())
    if (camera->IsOn()) cameras->insert(std::ranges::upper_bound(cameras, rank(camera), {}, rank), camera);
  const auto shared = std::ranges::subrange(
      std::ranges::find_if(cameras, [](const Camera* camera) { return !camera->m_Target; }), cameras.end());

  for (const Camera* camera : std::span(cameras.begin(), shared.begin())) Draw(*camera, camera->m_Target.get());

  // Effects need the picture as a texture. Without any it goes straight to the window.
  const bool changed = std::ranges::any_of(shared, [](const Camera* camera) { return HasEffects(*camera); });
  if (changed) {
    DrawnTexture::Fit(m_Picture.m_Now, Window::Size());
    DrawnTexture::Fit(m_Picture.m_Next, Window::Size());
    m_Picture.m_Now->Begin();
  } else {
    DrawnTexture::BeginWindow();
  }
  DrawnTexture::Clear(Black);
  for (const Camera* camera : shared) {
    // Effects swap m_Now, so it is read anew for each camera. The next one draws over what the
    // effects before it have made.
    Draw(*camera, changed ? m_Picture.m_Now.get() : nullptr);
    for (Component* component : Scratch<Component*>(camera->Self().Components()))
      if (ScreenEffect* effect = AsEffect(component)) Guard(effect->Class().name, [&] { effect->Apply(m_Picture); });
  }
  DrawnTexture::BeginWindow();
  if (changed) {
    m_Batch.Cover(m_Picture.Now(), nullptr);
    m_Batch.Flush();
  }
  if (const Camera* camera = Lines::On() ? Camera::Main() : nullptr) Lines::Draw(m_Batch, *camera);
}

void Drawing::Draw(const Camera& camera, const DrawnTexture* target) {
  if (!Window::Context()) return;
  target ? target->Begin() : DrawnTexture::BeginWindow();
  if (camera.m_Clears || camera.m_Target) DrawnTexture::Clear(camera.m_Background);

  // Both kinds of view grow evenly with the depth.
  const Bounds near = camera.WorldBounds(0), far = camera.WorldBounds(1);
  const Vector3 place = camera.Self().Position(), forward = glm::normalize(Vector3(camera.Self().ToWorld()[2]));
  m_Seen.clear();
  for (Renderer* renderer : Renderer::All()) {
    if (!renderer->IsOn() || !camera.m_Layers.Has(renderer->Self().m_Layer)) continue;
    const Vector3 position = renderer->Self().Position();
    const float distance = glm::dot(position - place, forward);
    const bool outOfRange = distance < camera.m_Near - RangeSlack || distance > camera.m_Far + RangeSlack;
    // A tilted object may reach into the range with a part of it even when its position lies
    // outside, so it stays.
    if (outOfRange && Faces(renderer->Self(), forward)) continue;
    const Bounds bounds = renderer->WorldBounds();
    // Extends the view's edges at z 0 and 1 to the object's z: a left edge of -4 at 0 and -5 at 1
    // gives -7 at 3.
    const Vector2 low = near.min + (far.min - near.min) * position.z,
                  high = near.max + (far.max - near.max) * position.z;
    if (bounds.min.x > high.x || bounds.min.y > high.y || bounds.max.x < low.x || bounds.max.y < low.y) continue;
    m_Seen.push_back({renderer->m_Order, distance, renderer->m_Created, renderer});
  }
  // The distances are crossed over to put the farther one first. The creation number settles ties,
  // which this sort would otherwise leave in no fixed order.
  std::ranges::sort(m_Seen, [](const Seen& a, const Seen& b) {
    return std::tuple(a.order, b.distance, a.created) < std::tuple(b.order, a.distance, b.created);
  });
  m_Batch.SetView(camera.ToScreen());
  for (const Seen& seen : m_Seen) Guard(seen.renderer->Class().name, [&] { seen.renderer->Draw(m_Batch); });
  m_Batch.Flush();
}
