/*
 * Answers where a character can go: paths, places to enter from, drops and walls. Paths come from
 * one Navigation object, surveyed at the first need and again in a new scene. Entrance builds on
 * FindPath and drops ways over trapped ground, while IsAbyss and WallAhead cast rays from where
 * the character stands.
 */
#include "game/monsters/Ways.h"

#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/levels/interactables/traps/DeadWood.h"
#include "game/levels/interactables/traps/FloorTrap.h"

namespace {

constexpr float UsualGravity = 3;  // of monsters, times the world's
constexpr float ProbeRise = 0.5f, WallReach = 1;
constexpr float StepAhead = 0.6f, DeepestFall = 30;
constexpr float Entrances[] = {14, 17, 20, 23, 26, 29, 8};  // from her, the best first
constexpr float HalfAStorey = 2, TwoStoreys = 8;
constexpr float FigureWidth = 2, FigureHeight = 3;  // of the largest

Ref<Navigation> s_Navigation;  // it goes with the scene

}

void Ways::Survey() {
  if (!s_Navigation) s_Navigation = Object::Create("Navigation")->Add<Navigation>();
  s_Navigation->m_Solid = Layers::Mask({"Floor", "Default"});
  s_Navigation->m_OneWay = Layers::Mask({"Step"});
  s_Navigation->m_Hazard = Layers::Mask({"PathFinder_obstructor"});
  // World gravity points down, so the sign is turned to make the walker's positive.
  s_Navigation->m_Walker = {.gravity = -Physics::Gravity().y * UsualGravity, .jumpSpeed = ActionStateJump::JumpSpeed};
  s_Navigation->Survey();
}

void Ways::FindPath(Vector2 from, Vector2 to, std::vector<NavPoint>& way) {
  if (!s_Navigation) Survey();
  s_Navigation->FindPath(from, to, way);
}

/// Somewhere on this way the ground would give way beneath him.
static bool IsTrapped(const std::vector<NavPoint>& way) {
  const auto& things = ActorObjectMgr::Instance();
  const auto carries = [&](const InteractiveItem* floor) {
    const Bounds box = floor->Self().Get<BoxCollider>().WorldBounds();
    // Only the points of the way are tested, not the stretches between. For a box from x 3 to 5
    // with its bottom at 2, a point at (5.4, 2.3) counts and one at (5.4, 2.6) doesn't.
    return std::ranges::any_of(way, [&](const NavPoint& point) {
      return point.at.x > box.min.x - ProbeRise && point.at.x < box.max.x + ProbeRise &&
             std::abs(point.at.y - box.min.y) < ProbeRise;
    });
  };
  return std::ranges::any_of(things.Get<DeadWood>(), carries) || std::ranges::any_of(things.Get<FloorTrap>(), carries);
}

std::optional<Vector2> Ways::Entrance(const Character& who, bool right) {
  if (!who.ActionPhysicsEx()->_IsGrounded) return std::nullopt;
  const Vector2 here(who.Postion());
  // Without a camera the picture shrinks to the point where he stands.
  const Bounds picture = Camera::Main() ? Camera::Main()->WorldBounds(0) : Bounds{here, here};
  std::optional<Vector2> seen;
  std::vector<NavPoint> way;
  // With right set, the probes go (14, 2), (14, 8), (-14, 2), (-14, 8), then (17, 2) and so on.
  for (const float away : Entrances)
    for (const float side : {right ? away : -away, right ? -away : away})
      for (const float rise : {HalfAStorey, TwoStoreys}) {
        FindPath(here + Vector2(side, rise), here, way);
        if (way.empty() || IsTrapped(way)) continue;
        const Vector2 place = way.front().at;
        // A place wholly out of the picture wins at once; the first one within it is kept in case
        // there is no other.
        if (place.x < picture.min.x - FigureWidth || place.x > picture.max.x + FigureWidth) return place;
        if (!seen) seen = place;
      }
  if (!seen) return std::nullopt;
  const Vector2 above(seen->x, std::max(seen->y, picture.max.y));
  // In view he should drop in from the top edge. With the place at y 1 and the edge at 9, the line
  // from 1.5 to 12 must be free of ground; otherwise he appears at the place itself.
  const bool isOpen = !Physics::Line(*seen + Vector2(0, ProbeRise), above + Vector2(0, FigureHeight),
                                     who.ActionPhysicsEx()->WhatIsGround);
  return isOpen ? above : *seen;
}

bool Ways::IsAbyss(const Character& who, bool right) {
  const Vector2 chest = Vector2(who.Postion()) + Vector2(0, 1),
                ahead = chest + Vector2(right ? StepAhead : -StepAhead, 0);
  const unsigned ground = who.ActionPhysicsEx()->WhatIsGround;
  const RayHit below = Physics::Ray(ahead, {0, -1}, DeepestFall, ground);
  if (!below) return !Physics::Line(chest, ahead, ground);  // behind a wall there may well be nothing
  // Ground with a hazard on it counts as an abyss too, but only once there has been a survey.
  return s_Navigation && s_Navigation->Graph().Ground().IsHazard(below.point + Vector2(0, ProbeRise / 2));
}

bool Ways::WallAhead(const Character& who, bool right, float within) {
  // The look ahead ends at 1 however large within is: 5 gives 1, while 0.4 stays 0.4.
  return bool(Physics::Ray(Vector2(who.Postion()) + Vector2(0, ProbeRise), {right ? 1 : -1, 0},
                           std::min(within, WallReach), Layers::Mask({"Default"})));
}
