#include "game/ui/screen/BesideBubbles.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/screen/GivesWay.h"

COMPONENT(BesideBubbles).Before(-1);  // it comes after them

namespace {
constexpr float Beside = 0.3f;   // of the world
constexpr float UpperBand = 60;  // of the canvas: the band of the captions
}

void BesideBubbles::OnLate() {
  Self().SetLocalPosition(m_Home);
  Self().SetPosition(PlaceFor(Self()));
}

Vector3 BesideBubbles::PlaceFor(const Object& sign) {
  const Camera* camera = Camera::Main();
  if (!camera) return sign.Position();
  Bounds box{Vector2(1e6f), Vector2(-1e6f)};
  for (const Renderer* part : sign.GetAllBelow<Renderer>())
    box = {glm::min(box.min, part->WorldBounds().min), glm::max(box.max, part->WorldBounds().max)};
  if (box.min.x > box.max.x) return sign.Position();
  const float left = camera->WorldToPixels(Vector3(box.min, 0)).x / Canvas::Scale();
  const float nearPanel = std::clamp(2 - left / GivesWay::HerPanel.x, 0.0f, 1.0f);
  const float band = UpperBand + nearPanel * (GivesWay::HerPanel.y - UpperBand);
  const Vector2 upperEdge = Vector2(Window::Size()) - band * Canvas::Scale();
  const float down = std::max(0.0f, box.max.y - camera->PixelsToWorld(upperEdge).y);
  const Vector3 place = sign.Position() - Vector3(0, down, 0);
  box = {box.min - Vector2(0, down), box.max - Vector2(0, down)};
  Vector3 best = place;
  for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList) {
    if (!bubble || !bubble->IsOnScreen()) continue;
    const Object& back = bubble->Self().Child("buttomIcon");
    const Bounds own = back.LocalBounds();
    const Vector2 low = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.min, 0)))) - Beside;
    const Vector2 high = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.max, 0)))) + Beside;
    if (box.max.x < low.x || box.min.x > high.x || box.max.y < low.y || box.min.y > high.y) continue;
    const float toLeft = low.x - box.max.x, toRight = high.x - box.min.x;
    best = place + Vector3(-toLeft < toRight ? toLeft : toRight, 0, 0);
  }
  return best;
}
