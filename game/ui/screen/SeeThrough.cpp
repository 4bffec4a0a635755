#include "game/ui/screen/SeeThrough.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"

namespace {
constexpr float LeastAlpha = 0.3f, FadeSpeed = 4;  // a second
}

void SeeThrough(CanvasGroup& cover, unsigned layers, float core) {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Object& widget = cover.Self();
  const Vector2 middle(widget.ToWorld(Vector3(widget.LocalBounds().Center(), 0)));
  const Vector2 half = 0.5f * core * Canvas::ScaleOn(Window::Size()) * widget.Size();
  const Vector2 low = camera->PixelsToWorld(middle - half), high = camera->PixelsToWorld(middle + half);
  const float alpha = Physics::Box(0.5f * (low + high), high - low, layers).empty() ? 1 : LeastAlpha;
  const float step = FadeSpeed * Time::Delta();
  cover.SetAlpha(std::clamp(alpha, cover.Alpha() - step, cover.Alpha() + step));
}
