/*
 * Lists the constants that the physics runs with as pairs of name and text. Most values are read
 * from Box2D, Physics and PhysicsSettings themselves, so the list follows when they change.
 */
#include "engine/physics/PhysicsSettings.h"

#include <box2d/box2d.h>
#include <fmt/format.h>

#include "engine/physics/Physics.h"

std::vector<std::pair<const char*, std::string>> PhysicsSettings::All() {
  using fmt::to_string;
  // Box2D keeps its angles in radians, hence Degrees for the two angular ones. The two entries
  // about rays are plain text: they describe what CastLine does and must be changed by hand along
  // with it.
  return {{"gravity", fmt::format("({}, {})", Physics::Gravity().x, Physics::Gravity().y)},
          {"defaultContactOffset", to_string(b2_polygonRadius)},
          {"angularSleepTolerance", to_string(Degrees(b2_angularSleepTolerance))},
          {"linearSleepTolerance", to_string(b2_linearSleepTolerance)},
          {"timeToSleep", to_string(b2_timeToSleep)},
          {"baumgarteScale", to_string(b2_baumgarte)},
          {"baumgarteTOIScale", to_string(b2_toiBaumgarte)},
          {"maxAngularCorrection", to_string(Degrees(b2_maxAngularCorrection))},
          {"maxLinearCorrection", to_string(b2_maxLinearCorrection)},
          {"maxTranslation", to_string(b2_maxTranslation)},
          {"positionIterations", to_string(PositionIterations)},
          {"raysHitTriggers", "false"},
          {"raysStartInColliders", "false"},
          {"velocityIterations", to_string(VelocityIterations)},
          {"velocityThreshold", to_string(b2FixtureDef().restitutionThreshold)}};
}
