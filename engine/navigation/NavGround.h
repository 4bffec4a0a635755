#pragma once
#include <optional>
#include <vector>

#include "engine/base/Math.h"

/// What somebody who walks can do; lengths in units.
struct NavWalker {
  float width = 0.8f, height = 2;
  float steepest = 60;  // degrees
  float gravity = 30;
  float jumpSpeed = 15;   // upward, the same for every jump
  float highestStep = 3;  // of what it jumps onto
  float leapSpeed = 5;    // across, at the most

  /// Seconds until a jump comes down to this height above its start; none when it never gets there.
  std::optional<float> FlightTime(float rise) const;
};

/// A place as plain lines, and what a walker wants to know of them.
struct NavGround {
  struct Line {
    Vector2 a, b;
    bool oneWay = false;  // a platform: it carries, and stops nothing else
    bool facesUp = true;  // false for the underside of something solid

    friend bool operator==(const Line&, const Line&) = default;
    float Left() const { return std::min(a.x, b.x); }
    float Right() const { return std::max(a.x, b.x); }
    float HeightAt(float x) const { return Lerp(a.y, b.y, (x - a.x) / (b.x - a.x)); }
  };
  struct Footing {
    float y;
    bool oneWay;
  };

  std::vector<Line> lines;
  std::vector<Bounds> ladders;
  std::vector<Bounds> hazards;  // nobody wants to go there
  NavWalker walker;

  bool IsWalkable(const Line& line) const;
  /// The highest ground at this point or below it, at most so deep. Of two at one height, the solid one.
  std::optional<Footing> Below(Vector2 point, float depth) const;
  /// The ground that somebody at about this point stands on.
  std::optional<Footing> At(Vector2 point) const;
  /// Something solid lies between the two; coming down, platforms count as well.
  bool Blocks(Vector2 from, Vector2 to, bool platformsToo = false) const;
  /// A walker fits in with its feet here.
  bool HasRoom(Vector2 feet) const;
  bool IsHazard(Vector2 point) const;
};
