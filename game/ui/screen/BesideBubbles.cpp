#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"

namespace {

constexpr float Beside = 0.3f;   // of the world
constexpr float UpperBand = 60;  // of the canvas: the band of the captions

/// For a sign over the way: a speech bubble that would cover it makes it step aside, and the upper edge pushes it down.
class BesideBubbles : public Component {
 public:
  void OnStart() override { m_Home = Self().LocalPosition(); }

  void OnLate() override {
    const Camera* camera = Camera::Main();
    Self().SetLocalPosition(m_Home);
    if (!camera) return;
    Bounds sign{Vector2(1e6f), Vector2(-1e6f)};
    for (const Renderer* part : Self().GetAllBelow<Renderer>())
      sign = {glm::min(sign.min, part->WorldBounds().min), glm::max(sign.max, part->WorldBounds().max)};
    const Vector2 upperEdge = Vector2(Window::Size()) - UpperBand * Canvas::Scale();
    const float down = std::max(0.0f, sign.max.y - camera->PixelsToWorld(upperEdge).y);
    const Vector3 place = Self().Position() - Vector3(0, down, 0);
    sign = {sign.min - Vector2(0, down), sign.max - Vector2(0, down)};
    Self().SetPosition(place);
    for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList) {
      if (!bubble || !bubble->IsOnScreen()) continue;
      const Object& back = bubble->Self().Child("buttomIcon");
      const Bounds own = back.LocalBounds();
      const Vector2 low = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.min, 0)))) - Beside;
      const Vector2 high = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.max, 0)))) + Beside;
      if (sign.max.x < low.x || sign.min.x > high.x || sign.max.y < low.y || sign.min.y > high.y) continue;
      const float left = low.x - sign.max.x, right = high.x - sign.min.x;
      Self().SetPosition(place + Vector3(-left < right ? left : right, 0, 0));
    }
  }

 private:
  Vector3 m_Home{0, 0, 0};
};
COMPONENT(BesideBubbles).Before(-1);  // it comes after them

}
