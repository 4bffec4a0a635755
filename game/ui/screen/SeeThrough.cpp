#include "game/ui/screen/SeeThrough.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"

namespace {
constexpr float FadeSpeed = 12, ReturnSpeed = 4;  // a second
}

bool LiesOver(const Object& widget, unsigned layers, float core) {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  const Bounds own = widget.LocalBounds();
  const Vector2 half = 0.5f * core * own.Size();
  const Vector2 a = camera->PixelsToWorld(Vector2(widget.ToWorld(Vector3(own.Center() - half, 0))));
  const Vector2 b = camera->PixelsToWorld(Vector2(widget.ToWorld(Vector3(own.Center() + half, 0))));
  return !Physics::Box(0.5f * (a + b), glm::abs(b - a), layers).empty();
}

void SeeThrough(CanvasGroup& cover, bool lets, float least) {
  cover.SetAlpha(lets ? std::max(cover.Alpha() - FadeSpeed * Time::Delta(), least)
                      : cover.Alpha() + ReturnSpeed * Time::Delta());
}
