#pragma once
#include <vector>

#include "engine/navigation/NavGraph.h"
#include "engine/render/shapes/HasShape.h"
#include "engine/scene/Component.h"

/// Finds ways over the colliders of the scene, for one kind of walker:
///
///   navigation.m_Solid = Layers::Mask({"Floor", "Default"});
///   navigation.FindPath(guard, thief, way);
///
/// It follows the ground as that changes: a gate that has opened, or a plank that has broken, counts within a second.
/// The layer of lines shows its graph, and the ways that it has found just now.
class Navigation final : public Component, public HasShape {
 public:
  // layers
  unsigned m_Solid = 0;
  unsigned m_OneWay = 0;
  unsigned m_Hazard = 0;  // no way leads through the bounds of these colliders
  NavWalker m_Walker;

  /// Makes the graph anew, from the colliders and ladders that are switched on.
  void Survey();
  /// As NavGraph::FindPath.
  void FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way);
  const NavGraph& Graph() const { return m_Graph; }

  void DrawShape() const override;

 private:
  struct Shown {
    double since;
    std::vector<NavPoint> way;
  };

  NavGround ReadGround() const;

  NavGraph m_Graph;
  double m_Looked = 0;  // when the ground was last read
  std::vector<Shown> m_Shown;
};

/// Makes the box collider of its object a ladder to every Navigation.
class NavLadder final : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};
