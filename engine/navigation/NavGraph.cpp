#include "engine/navigation/NavGraph.h"

#include <glm/geometric.hpp>

namespace {

constexpr float Knee = 0.3f;       // from here one looks for the ground, and for the nodes on it
constexpr float NodeReach = 1.2f;  // who stands against a wall is so far from a node at the most
constexpr float LadderReach = 0.5f;

}

int NavGraph::Nearest(Vector2 feet, float reach) const {
  int best = -1;
  const Vector2 up(0, Knee);
  for (int i = 0; i < m_GroundNodes; ++i) {
    const float distance = glm::distance(feet, m_Nodes[size_t(i)].at);
    if (distance >= reach || m_Ground.Blocks(feet + up, m_Nodes[size_t(i)].at + up)) continue;
    best = i;
    reach = distance;
  }
  return best;
}

int NavGraph::Locate(Vector2 point) const {
  const auto ground = m_Ground.Below(point + Vector2(0, Knee), INFINITY);
  if (!ground || point.y - ground->y > Knee) {
    if (const int rim = Nearest(point, Knee); rim >= 0) return rim;  // with its middle just over the drop
    for (size_t i = size_t(m_GroundNodes); i < m_Nodes.size(); ++i) {
      const Vector2 gap = glm::abs(m_Nodes[i].at - point);
      if (gap.x < LadderReach && gap.y < Knee) return int(i);
    }
  }
  return ground ? Nearest({point.x, ground->y}, NodeReach) : -1;
}

void NavGraph::FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way) const {
  way.clear();
  const int start = Locate(from), goal = Locate(to);
  if (start < 0 || goal < 0) return;

  // the most promising first, by what lies behind and the straight line ahead
  const auto ahead = [&](int node) { return glm::distance(m_Nodes[size_t(node)].at, m_Nodes[size_t(goal)].at); };
  m_Visits.assign(m_Nodes.size(), {});
  m_Visits[size_t(start)].cost = 0;
  m_Open.assign(1, {ahead(start), start});
  while (!m_Open.empty() && m_Open.front().second != goal) {
    std::ranges::pop_heap(m_Open, std::greater());
    const int node = m_Open.back().second;
    m_Open.pop_back();
    for (const Link& link : m_Nodes[size_t(node)].links) {
      const float cost = m_Visits[size_t(node)].cost + link.cost;
      if (cost >= m_Visits[size_t(link.to)].cost) continue;
      m_Visits[size_t(link.to)] = {cost, node, link.move};
      m_Open.emplace_back(cost + ahead(link.to), link.to);
      std::ranges::push_heap(m_Open, std::greater());
    }
  }
  if (m_Open.empty()) return;

  NavMove onward = NavMove::Walk;
  for (int node = goal; node >= 0; node = m_Visits[size_t(node)].from) {
    way.push_back({m_Nodes[size_t(node)].at, onward});
    onward = m_Visits[size_t(node)].by;
  }
  std::ranges::reverse(way);
}
