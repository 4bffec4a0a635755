/*
 * Finds the fighters that overlap a box and sets them down at spots found by rays. RoomBeside
 * tests one side, and MakeRoom asks it for the nearer side first.
 */
#include "game/levels/interactables/traps/MakeRoom.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "game/actors/Character.h"

namespace {

constexpr float Clearance = 0.1f, HalfAFighter = 0.4f;

/// The ground beside it on this side, unless a wall is in the way.
RayHit RoomBeside(Vector2 middle, Vector2 halfSize, float side) {
  const float aside = halfSize.x + HalfAFighter;
  // With a half width of 1 she would stand at 1.4, and the ray goes to 1.8 to leave room for her
  // far half.
  if (Physics::Ray(middle, {side, 0}, aside + HalfAFighter, Layers::Mask({"Default"}))) return {};
  // The ray ends 1 below the bottom, so deeper ground counts as no room.
  return Physics::Ray(middle + Vector2(side * aside, halfSize.y), {0, -1}, 2 * halfSize.y + 1, Layers::Mask({"Floor"}));
}

}

void MakeRoom(Vector2 middle, Vector2 halfSize) {
  for (const Collider* inside : Physics::Box(middle, 2.0f * halfSize, Layers::Mask({"Player", "Monster"}))) {
    auto* fighter = inside->Self().TryGet<Character>();
    if (!fighter) continue;
    const float nearer = fighter->Postion().x < middle.x ? -1 : 1;
    RayHit ground = RoomBeside(middle, halfSize, nearer);
    if (!ground) ground = RoomBeside(middle, halfSize, -nearer);
    const Vector2 spot = ground ? ground.point : middle + Vector2(0, halfSize.y);
    fighter->SetPostion({spot.x, spot.y + Clearance, 0});
  }
}
