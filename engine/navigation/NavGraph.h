#pragma once
#include <vector>

#include "engine/navigation/NavGround.h"

/// How one gets from a point of a way to the next.
enum class NavMove {
  Walk,
  Climb,   // to a ladder, along it, or off its top
  JumpUp,  // straight up, through a platform and onto it
  Drop,    // straight down through the platform underfoot
  Fall,    // over a ledge
  Leap,    // across a gap, or onto a ledge
};

struct NavPoint {
  Vector2 at;
  NavMove move = NavMove::Walk;  // onward from here
};

/// Where a walker can stand in a place, and how it gets from there to elsewhere. Points lie half a unit apart along
/// all ground and all ladders, so that a way can be followed from one to the next.
class NavGraph {
 public:
  struct Link {
    int to;
    NavMove move;
    float cost;  // as a length walked; never less than the distance
  };
  struct Node {
    Vector2 at;
    std::vector<Link> links;
  };

  NavGraph() = default;
  explicit NavGraph(NavGround ground);

  /// The shortest way, from the ground below the start to the ground below the goal; who hangs on a ladder is taken
  /// where they are. Empty when there is none. The memory of the way before is used again.
  void FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way) const;

  const std::vector<Node>& Nodes() const { return m_Nodes; }
  const NavGround& Ground() const { return m_Ground; }

 private:
  // --- NavGraphBuild.cpp
  void AddGroundNodes();
  void LinkWalks();
  void LinkPlatforms();
  void LinkLedges();
  void AddLadder(const Bounds& ladder);
  bool CanWalk(Vector2 from, Vector2 to) const;
  bool CanLeap(Vector2 from, Vector2 to) const;
  void Join(int from, int to, NavMove move);

  /// The node on the ground that is nearest to this point of it, with nothing solid between; −1 when none is in reach.
  int Nearest(Vector2 feet, float reach) const;
  int Locate(Vector2 point) const;

  NavGround m_Ground;
  std::vector<Node> m_Nodes;  // those on the ground first, from left to right
  int m_GroundNodes = 0;

  // of the search, kept for their memory
  struct Visit {
    float cost = INFINITY;
    int from = -1;
    NavMove by = NavMove::Walk;
  };
  mutable std::vector<Visit> m_Visits;
  mutable std::vector<std::pair<float, int>> m_Open;
};
