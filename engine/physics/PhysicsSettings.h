#pragma once
#include <string>
#include <utility>
#include <vector>

/// What the physics works with. Nothing changes it.
struct PhysicsSettings {
  static constexpr int VelocityIterations = 8, PositionIterations = 3;

  /// Each one's name and value, for a log.
  static std::vector<std::pair<const char*, std::string>> All();
};
