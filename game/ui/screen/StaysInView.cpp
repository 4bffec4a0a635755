#include "game/ui/screen/StaysInView.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/ui/screen/GivesWay.h"

COMPONENT(StaysInView).Before(-1);  // it comes after the camera

static constexpr float UpperBand = 60;  // of the canvas: the band of the captions

void StaysInView::OnLate() {
  Self().SetLocalPosition(m_Home);
  Self().SetPosition(PlaceFor(Self()));
}

Vector3 StaysInView::PlaceFor(const Object& sign) {
  const Camera* camera = Camera::Main();
  Bounds box{Vector2(1e6f), Vector2(-1e6f)};
  for (const Renderer* part : sign.GetAllBelow<Renderer>())
    box = {glm::min(box.min, part->WorldBounds().min), glm::max(box.max, part->WorldBounds().max)};
  if (!camera || box.min.x > box.max.x) return sign.Position();
  const float left = camera->WorldToPixels(Vector3(box.min, 0)).x / Canvas::Scale();
  const float nearPanel = std::clamp(2 - left / GivesWay::HerPanel.x, 0.0f, 1.0f);
  const float band = UpperBand + nearPanel * (GivesWay::HerPanel.y - UpperBand);
  const Vector2 upperEdge = Vector2(Window::Size()) - band * Canvas::Scale();
  return sign.Position() - Vector3(0, std::max(0.0f, box.max.y - camera->PixelsToWorld(upperEdge).y), 0);
}
