/*
 * Answers where a walker can stand and what is in its way, by testing a query against the plain
 * list of lines. Below picks the best walkable line under a point, and At asks it within a thin
 * band about the feet. Blocks crosses a segment with the lines, and HasRoom tries an upright and a
 * level one in place of a body.
 */
#include "engine/navigation/NavGround.h"

namespace {

constexpr float Seam = 0.06f;    // a crack that is this narrow is none
constexpr float Uneven = 0.12f;  // nor is such a step

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

bool Meet(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  if (std::max(a.x, b.x) < std::min(c.x, d.x) || std::min(a.x, b.x) > std::max(c.x, d.x)) return false;
  const float across = Cross(b - a, d - c);
  // Parallel lines never meet, not even when one lies upon the other; dividing needs this too.
  if (across == 0) return false;
  const float first = Cross(c - a, d - c) / across, second = Cross(c - a, b - a) / across;
  return first >= 0 && first <= 1 && second >= 0 && second <= 1;
}

}

std::optional<float> NavWalker::FlightTime(float rise) const {
  // The later root is the way down: with speed 15 and gravity 30, a rise of 3 takes (15 + √45) /
  // 30 = 0.72 seconds, and above 3.75 there is none.
  const float squared = jumpSpeed * jumpSpeed - 2 * gravity * rise;
  if (squared < 0 || gravity <= 0) return {};
  return (jumpSpeed + std::sqrt(squared)) / gravity;
}

bool NavGround::IsWalkable(const Line& line) const {
  const Vector2 extent = glm::abs(line.b - line.a);
  return line.facesUp && extent.x > 0 && extent.y < extent.x * std::tan(Radians(walker.steepest));
}

auto NavGround::Below(Vector2 point, float depth) const -> std::optional<Footing> {
  std::optional<Footing> best;
  for (const Line& line : lines) {
    // Upright lines drop out here, before HeightAt would divide by their width of zero.
    if (point.x < line.Left() - Seam || point.x > line.Right() + Seam || !IsWalkable(line)) continue;
    const float y = line.HeightAt(point.x);
    if (y > point.y || y < point.y - depth) continue;
    const bool level = best && std::abs(y - best->y) < Uneven;
    // Within 0.12 of the best a solid line wins even when it is lower: a floor at 1.95 replaces a
    // platform at 2.
    if (level ? !line.oneWay : !best || y > best->y) best = {y, line.oneWay};
  }
  return best;
}

auto NavGround::At(Vector2 point) const -> std::optional<Footing> {
  return Below(point + Vector2(0, Uneven), 2 * Uneven);
}

bool NavGround::Blocks(Vector2 from, Vector2 to, bool platformsToo) const {
  return std::ranges::any_of(
      lines, [&](const Line& line) { return (platformsToo || !line.oneWay) && Meet(from, to, line.a, line.b); });
}

bool NavGround::HasRoom(Vector2 feet) const {
  const Vector2 chest = feet + Vector2(0, walker.height / 2), arm(walker.width / 2, 0);
  // Starts a little above the feet, or the ground underfoot would block it.
  return !Blocks(feet + Vector2(0, Uneven), feet + Vector2(0, walker.height)) && !Blocks(chest - arm, chest + arm) &&
         !IsHazard(feet + Vector2(0, Uneven));
}

bool NavGround::IsHazard(Vector2 point) const {
  return std::ranges::any_of(hazards, [point](const Bounds& hazard) { return hazard.Contains(point); });
}
