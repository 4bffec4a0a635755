/*
 * Turns the scene's colliders and ladders into a NavGround, has a NavGraph built from it, and
 * passes searches on to that. FindPath reads the scene again when the last reading is a second
 * old, but builds a new graph only when lines, ladders or hazards differ. Survey builds one at
 * once. Ways found while the lines are on are kept briefly for DrawShape.
 */
#include "engine/navigation/Navigation.h"

#include "engine/physics/Physics.h"
#include "engine/render/shapes/Lines.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(Navigation);
COMPONENT(NavLadder);

namespace {

constexpr float LookAgain = 1;  // seconds
constexpr float ShowTime = 0.6f;
constexpr Vector2 Everywhere{20000, 20000};
constexpr Vector2 Lift{0, 0.15f};  // of the lines, off those of the colliders
constexpr Color WayColor{1, 1, 1, 1};

// Shared by every Navigation; a ladder is in it from OnEnable to OnDisable, so the pointers stay
// valid.
std::vector<const NavLadder*> s_Ladders;

Color ColorOf(NavMove move) {
  // In the order of NavMove, whose value is the index.
  constexpr Color colors[] = {{0.3f, 0.7f, 1, 1},  {1, 0.6f, 0.1f, 1},    {0.3f, 1, 1, 0.5f},
                              {0.3f, 1, 1, 0.25f}, {1, 0.4f, 0.4f, 0.7f}, {1, 0.4f, 1, 0.15f}};
  return colors[size_t(move)];
}

// The sign of the area tells which way an outline runs, and so which edges are tops. The square
// 0,0 1,0 1,1 0,1 sums to 2, counter-clockwise, so its edge that runs left faces up; clockwise it
// is the one that runs right. The lines of an open outline all face up.
void AddLines(NavGround& ground, std::vector<Vector2> points, bool closed, bool oneWay) {
  float area = 0;  // positive: counter-clockwise
  if (closed) points.push_back(points.front());
  for (size_t i = 1; i < points.size(); ++i) area += (points[i - 1].x - points[i].x) * (points[i - 1].y + points[i].y);
  for (size_t i = 1; i < points.size(); ++i)
    ground.lines.push_back(
        {points[i - 1], points[i], oneWay, !closed || (points[i].x < points[i - 1].x) == (area > 0)});
}

}

void NavLadder::OnEnable() { s_Ladders.push_back(this); }
void NavLadder::OnDisable() { std::erase(s_Ladders, this); }

NavGround Navigation::ReadGround() const {
  NavGround ground;
  ground.walker = m_Walker;
  for (const Collider* collider : Physics::Box({0, 0}, Everywhere, m_Solid | m_OneWay | m_Hazard)) {
    const unsigned layer = 1u << collider->Self().m_Layer;
    // Asked before IsTrigger, so that a trigger can be a hazard too, though it never becomes
    // ground.
    if (layer & m_Hazard) {
      ground.hazards.push_back(collider->WorldBounds());
    } else if (!collider->IsTrigger()) {
      auto [points, closed] = collider->WorldOutline();
      // Discs come without points, so nobody walks on them.
      if (!points.empty()) AddLines(ground, std::move(points), closed, layer & m_OneWay);
    }
  }
  const Bounds everywhere{Everywhere / -2.0f, Everywhere / 2.0f};
  for (const NavLadder* ladder : s_Ladders) {
    const Bounds bounds = ladder->Self().Get<BoxCollider>().WorldBounds();
    if (everywhere.Contains(bounds.min) && everywhere.Contains(bounds.max)) ground.ladders.push_back(bounds);
  }
  return ground;
}

void Navigation::Survey() {
  m_Looked = Time::Now();
  m_Graph = NavGraph(ReadGround());
}

void Navigation::FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way) {
  if (Time::Now() - m_Looked >= LookAgain) {
    // Set even when nothing has changed, so that the scene is read once a second at the most.
    m_Looked = Time::Now();
    NavGround now = ReadGround();
    const NavGround& known = m_Graph.Ground();
    if (now.lines != known.lines || now.ladders != known.ladders || now.hazards != known.hazards)
      m_Graph = NavGraph(std::move(now));
  }
  m_Graph.FindPath(from, to, way);

  std::erase_if(m_Shown, [](const Shown& shown) { return Time::Now() - shown.since > ShowTime; });
  if (Lines::On()) m_Shown.push_back({Time::Now(), way});
}

void Navigation::DrawShape() const {
  for (const auto& node : m_Graph.Nodes())
    for (const auto& link : node.links)
      Lines::Line(node.at + Lift, m_Graph.Nodes()[size_t(link.to)].at + Lift, ColorOf(link.move));
  for (const auto& [since, way] : m_Shown)
    for (size_t i = 0; i < way.size() && Time::Now() - since <= ShowTime; ++i) {
      Lines::Disc(way[i].at + Lift * 2.0f, way[i].move == NavMove::Walk ? 0.05f : 0.12f, WayColor);
      if (i > 0) Lines::Line(way[i - 1].at + Lift * 2.0f, way[i].at + Lift * 2.0f, WayColor);
    }
}
