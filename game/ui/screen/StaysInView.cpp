/*
 * Pushes a sign down until its top is under the ceiling that ScreenRoom gives for its width, anew
 * in each late update.
 */
#include "game/ui/screen/StaysInView.h"

#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "game/ui/screen/ScreenRoom.h"
#include "game/ui/screen/Sights.h"

COMPONENT(StaysInView).Before(-1);  // it comes after the camera

static constexpr float Glide = 580;  // of the canvas, on the way under what stays at the top

void StaysInView::OnLate() {
  // Home first: PlaceFor measures the sign where it stands, and the last push would otherwise
  // count again.
  Self().SetLocalPosition(m_Home);
  Self().SetPosition(PlaceFor(Self()));
}

Vector3 StaysInView::PlaceFor(const Object& sign) {
  const Camera* camera = Camera::Main();
  const Bounds box = Sights::BoundsOf(sign);
  if (!camera || box.Size().x == 0) return sign.Position();
  const auto place = [&](Vector2 world) { return camera->WorldToPixels(Vector3(world, 0)) / Canvas::Scale(); };
  const float ceiling = ScreenRoom::Now().Ceiling(place(box.min).x, place(box.max).x, Glide);
  const float highest = camera->PixelsToWorld({0, ceiling * Canvas::Scale()}).y;
  // Only ever down: a top at 7 under a limit of 5 moves by 2, one at 4 stays.
  return sign.Position() - Vector3(0, std::max(0.0f, box.max.y - highest), 0);
}
