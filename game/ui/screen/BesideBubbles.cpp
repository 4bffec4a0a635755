#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Object.h"
#include "engine/window/Window.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"

namespace {

constexpr float Beside = 0.3f;  // of the world

/// For a sign over the way: a speech bubble that would cover it makes it step aside.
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
    for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList) {
      if (!bubble || !bubble->IsOnScreen()) continue;
      const Object& back = bubble->Self().Child("buttomIcon");
      const Bounds own = back.LocalBounds();
      const Vector2 low = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.min, 0)))) - Beside;
      const Vector2 high = camera->PixelsToWorld(Vector2(back.ToWorld(Vector3(own.max, 0)))) + Beside;
      if (sign.max.x < low.x || sign.min.x > high.x || sign.max.y < low.y || sign.min.y > high.y) continue;
      const float left = low.x - sign.max.x, right = high.x - sign.min.x;
      Self().SetLocalPosition(m_Home + Vector3(-left < right ? left : right, 0, 0));
    }
  }

 private:
  Vector3 m_Home{0, 0, 0};
};
COMPONENT(BesideBubbles).Before(-1);  // it comes after them

}
