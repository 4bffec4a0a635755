#include <glm/geometric.hpp>

#include "engine/navigation/NavGraph.h"

// How the lines of a place become a graph.

namespace {

constexpr float Spacing = 0.5f;
constexpr float SameSpot = 0.05f;
constexpr float Feeler = 0.1f;    // the ground between two nodes is felt at every such step
constexpr float Shin = 0.15f;     // what is lower stops nobody
constexpr float Rim = 0.45f;      // nobody jumps off or lands nearer to a ledge
constexpr float FallOut = 0.7f;   // so far from its ledge a fall comes down
constexpr float DeepestLeap = 4;  // down
constexpr int ArcPieces = 12;
constexpr float LadderFoot = 1.5f;  // a ladder may begin so high above the ground
constexpr float LadderSide = 1.3f;  // and its ground lie so far to the side

/// What a move costs beyond its distance: nobody jumps where they can walk.
float Effort(NavMove move, float distance) {
  switch (move) {
    case NavMove::Walk:
    case NavMove::Climb:
      return 0;
    case NavMove::Drop:
    case NavMove::Fall:
      return 1;
    case NavMove::JumpUp:
      return 2;
    case NavMove::Leap:
      return 3 + distance / 2;
  }
  return 0;
}

}

NavGraph::NavGraph(NavGround ground) : m_Ground(std::move(ground)) {
  AddGroundNodes();
  LinkWalks();
  LinkPlatforms();
  LinkLedges();
  for (const Bounds& ladder : m_Ground.ladders) AddLadder(ladder);
}

void NavGraph::Join(int from, int to, NavMove move) {
  if (from < 0 || to < 0 || from == to) return;
  const Vector2 start = m_Nodes[size_t(from)].at;
  const float distance = glm::distance(start, m_Nodes[size_t(to)].at);
  // of two ways that are alike, the one that leaves the platform sooner
  const auto footing = m_Ground.At(start);
  const float wobble = move == NavMove::Walk && footing && footing->oneWay ? distance / 100 : 0;
  m_Nodes[size_t(from)].links.push_back({to, move, distance + Effort(move, distance) + wobble});
}

/// At the corners of the ground, and between them in columns, so that one floor's nodes lie right above another's.
void NavGraph::AddGroundNodes() {
  std::vector<Vector2> spots;
  for (const auto& line : m_Ground.lines) {
    if (!m_Ground.IsWalkable(line)) continue;
    spots.insert(spots.end(), {line.a, line.b});
    for (int column = int(std::ceil(line.Left() / Spacing)); float(column) * Spacing < line.Right(); ++column)
      spots.emplace_back(float(column) * Spacing, line.HeightAt(float(column) * Spacing));
  }
  std::ranges::sort(spots, {}, [](Vector2 spot) { return std::pair(spot.x, spot.y); });
  for (const Vector2 spot : spots) {
    bool known = false;
    for (auto node = m_Nodes.rbegin(); node != m_Nodes.rend() && spot.x - node->at.x < SameSpot; ++node)
      known |= std::abs(spot.y - node->at.y) < SameSpot;
    if (!known && m_Ground.HasRoom(spot)) m_Nodes.push_back({spot, {}});
  }
  m_GroundNodes = int(m_Nodes.size());
}

bool NavGraph::CanWalk(Vector2 from, Vector2 to) const {
  const Vector2 extent = glm::abs(to - from), shin(0, Shin);
  if (extent.y > extent.x * std::tan(Radians(m_Ground.walker.steepest)) + SameSpot) return false;
  for (float x = Feeler; x < extent.x; x += Feeler)
    if (!m_Ground.At(Lerp(from, to, x / extent.x))) return false;
  return !m_Ground.Blocks(from + shin, to + shin);
}

void NavGraph::LinkWalks() {
  for (int a = 0; a < m_GroundNodes; ++a) {
    const Vector2 left = m_Nodes[size_t(a)].at;
    for (int b = a + 1; b < m_GroundNodes && m_Nodes[size_t(b)].at.x - left.x <= Spacing + SameSpot; ++b) {
      if (!CanWalk(left, m_Nodes[size_t(b)].at)) continue;
      Join(a, b, NavMove::Walk);
      Join(b, a, NavMove::Walk);
    }
  }
}

/// Down through a platform and up again, well away from its ends.
void NavGraph::LinkPlatforms() {
  const auto isPlatform = [&](Vector2 point) {
    const auto footing = m_Ground.Below(point + Vector2(0, Rim), 2 * Rim);
    return footing && footing->oneWay;
  };
  for (int upper = 0; upper < m_GroundNodes; ++upper) {
    const Vector2 top = m_Nodes[size_t(upper)].at;
    if (!isPlatform(top) || !isPlatform(top - Vector2(Rim, 0)) || !isPlatform(top + Vector2(Rim, 0))) continue;
    const auto below = m_Ground.Below(top - Vector2(0, Spacing), INFINITY);
    if (!below) continue;
    const Vector2 foot(top.x, below->y);
    const int lower = Nearest(foot, SameSpot);
    if (lower < 0 || m_Ground.Blocks(top, foot + Vector2(0, Shin))) continue;
    Join(upper, lower, NavMove::Drop);
    if (top.y - foot.y <= m_Ground.walker.highestStep) Join(lower, upper, NavMove::JumpUp);
  }
}

/// Feet and head meet nothing on the way, and no platform catches it early.
bool NavGraph::CanLeap(Vector2 from, Vector2 to) const {
  const NavWalker& walker = m_Ground.walker;
  const Vector2 gap = to - from;
  const auto time = walker.FlightTime(gap.y);
  if (!time || gap.y > walker.highestStep || gap.y < -DeepestLeap) return false;
  if (std::abs(gap.x) < Spacing || std::abs(gap.x) > *time * walker.leapSpeed) return false;
  const Vector2 shin(0, Shin), head(0, walker.height);
  Vector2 before = from;
  for (int piece = 1; piece <= ArcPieces; ++piece) {
    const float part = float(piece) / ArcPieces, t = *time * part;
    const Vector2 next = from + Vector2(gap.x * part, (walker.jumpSpeed - walker.gravity * t / 2) * t);
    if (m_Ground.Blocks(before + shin, next + shin, next.y < before.y) || m_Ground.Blocks(before + head, next + head) ||
        m_Ground.IsHazard(next + shin))
      return false;
    before = next;
  }
  return true;
}

/// Where the ground ends one can fall, and near there one can leap away and arrive.
void NavGraph::LinkLedges() {
  const auto walksOn = [&](int node, float side) {
    return std::ranges::any_of(m_Nodes[size_t(node)].links, [&](const Link& link) {
      return link.move == NavMove::Walk && (m_Nodes[size_t(link.to)].at.x - m_Nodes[size_t(node)].at.x) * side > 0;
    });
  };
  std::vector<bool> isEnd(m_Nodes.size());
  std::vector<std::pair<int, float>> brinks;  // a safe step from an end, and the side of that
  for (int end = 0; end < m_GroundNodes; ++end)
    for (const float side : {-1.0f, 1.0f}) {
      if (walksOn(end, side)) continue;
      isEnd[size_t(end)] = true;
      const Vector2 at = m_Nodes[size_t(end)].at;
      const Vector2 inside = at - Vector2((Rim + Spacing / 2) * side, 0);
      if (const auto ground = m_Ground.Below(inside + Vector2(0, 2 * Spacing), 4 * Spacing))
        if (const int brink = Nearest({inside.x, ground->y}, Spacing); brink >= 0) brinks.emplace_back(brink, side);

      const Vector2 out = at + Vector2(FallOut * side, Shin);
      const auto below = m_Ground.Below(out, INFINITY);
      if (!below || m_Ground.Blocks(at + Vector2(0, Shin), out) || m_Ground.Blocks(out, {out.x, below->y + Shin}))
        continue;
      if (below->y < at.y - Shin) Join(end, Nearest({out.x, below->y}, Spacing), NavMove::Fall);
    }

  for (const auto& [brink, side] : brinks) {
    const Vector2 at = m_Nodes[size_t(brink)].at;
    for (int other = 0; other < m_GroundNodes; ++other) {
      const Vector2 there = m_Nodes[size_t(other)].at;
      if (isEnd[size_t(other)] || (there.x - at.x) * side <= Rim) continue;
      if (CanLeap(at, there)) Join(brink, other, NavMove::Leap);
      if (CanLeap(there, at)) Join(other, brink, NavMove::Leap);
    }
  }
}

/// It is climbed from the ground at its foot, and left at its top.
void NavGraph::AddLadder(const Bounds& ladder) {
  const float x = ladder.Center().x;
  const auto ground = m_Ground.Below({x, ladder.min.y + Spacing}, LadderFoot + Spacing);
  const float bottom = ground ? ground->y : ladder.min.y;
  int below = ground ? Nearest({x, bottom}, LadderSide) : -1;
  for (int rung = 1; bottom + float(rung) * Spacing <= ladder.max.y + SameSpot; ++rung) {
    m_Nodes.push_back({{x, bottom + float(rung) * Spacing}, {}});
    const int node = int(m_Nodes.size()) - 1;
    Join(below, node, NavMove::Climb);
    Join(node, below, NavMove::Climb);
    below = node;
  }
  Join(below, Nearest({x, ladder.max.y}, LadderSide), NavMove::Climb);
}
