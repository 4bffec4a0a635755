#include "game/presentation/WholeInTheView.h"

#include "engine/render/Camera.h"
#include "engine/render/Motion.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/AutoCam.h"

COMPONENT(WholeInTheView);

namespace {

constexpr Bounds HerFigure{{-1, -0.3f}, {1, 2.3f}};  // around her feet
constexpr float Arm = 0.5f;                          // that a blow stretches beyond it
constexpr float NearAnEdge = 1.5f;
constexpr float Slowing = 9;
constexpr float Still = 0.05f;     // a frame: below this the view turns back to where it wants to be
constexpr float Leap = 1;          // she was put elsewhere
constexpr float ReturnSpeed = 15;  // at the least, to one who was left out of the picture

/// As she is drawn.
std::optional<Bounds> Her() {
  const MyPlayer* she = MyPlayer::Instance();
  const Skeleton* figure = she && she->IsReady() ? she->Animation()->Skeleton() : nullptr;
  if (!figure || !figure->IsOn()) return std::nullopt;
  const Vector2 feet(Motion::DrawnPlace(she->Self())[3]);
  return Bounds{feet + HerFigure.min, feet + HerFigure.max};
}

/// With her arm, while she strikes.
Bounds WithArm(Bounds her) {
  const MyPlayer& she = *MyPlayer::Instance();
  if (she.CurActionState() != EActionState::playerAttack) return her;
  she.FaceRight() ? her.max.x += Arm : her.min.x -= Arm;
  return her;
}

}

void WholeInTheView::OnLate() {
  const auto& rig = Self().Get<AutoCam>();
  const Bounds view = Self().Get<Camera>().WorldBounds(0);
  const Vector2 reach = view.Size() / 2.0f;
  Vector2 next = view.Center();
  const std::optional<Bounds> last = std::exchange(m_Her, Her());
  const Vector2 before = std::exchange(m_View, next);
  if (!m_Her || !last || !rig.IsOn() || !rig.Target() || !rig.IsFollowing() || Time::Delta() <= 0) return;

  const float lowest = std::min(next.y, rig.GetNextCameraPos().y) + HerFigure.min.y;  // below that nothing is drawn
  const Vector2 way = m_Her->min - last->min;
  const Bounds her = WithArm(*m_Her);
  for (const int axis : {0, 1}) {
    // The nearer she comes to an edge, the more the view moves as she does. When she stops at once, it still slows
    // down.
    const float side = way[axis] > 0 ? 1 : -1, edge = way[axis] > 0 ? m_Her->max[axis] : m_Her->min[axis];
    const float room = reach[axis] - (edge - before[axis]) * side;
    const float along = way[axis] * std::clamp(1 - room / NearAnEdge, 0.0f, 1.0f);
    float& pace = m_Pace[axis];
    pace *= std::max(1 - Slowing * Time::Delta(), 0.0f);
    if (std::abs(way[axis]) < Leap && std::abs(along) > std::abs(pace)) pace = along;
    const float own = next[axis] - before[axis], against = own * pace < 0 ? own : 0;
    if ((pace - own) * pace > 0)
      next[axis] = before[axis] + pace + against * std::max(1 - std::abs(pace) / Still, 0.0f);

    // Whatever else has moved the edge to her: it isn't torn away, where a scene had looked elsewhere.
    const float most = std::abs(way[axis]) + ReturnSpeed * Time::Delta();
    const float whole = std::max(her.max[axis] - reach[axis], std::min(next[axis], her.min[axis] + reach[axis]));
    next[axis] += std::clamp(whole - next[axis], -most, most);
  }
  next.y = std::max(next.y, lowest);
  m_View = next;
  Self().SetPosition({next, Self().Position().z});
}
