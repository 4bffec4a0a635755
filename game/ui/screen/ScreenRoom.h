#pragma once
#include <utility>
#include <vector>

#include "engine/base/Math.h"

class Object;

/// Where a widget lies on the canvas, from its lower left corner. So are all boxes below.
Bounds OnCanvas(const Object& widget);
/// 0 to 1, with all that it is part of; 0 also while it is off.
float OpacityOf(const Object& widget);
inline bool IsSeen(const Object& widget) { return OpacityOf(widget) > 0; }
bool Overlap(const Bounds& a, const Bounds& b, float distance = 0);

/// What stays where it is on the screen: the HUD, captions, speech and names, and the touch controls. All else takes
/// the room that is left.
class ScreenRoom {
 public:
  static constexpr float Distance = 8;  // that words keep from all of it

  /// As it is in this frame. All who come late in it look together.
  static const ScreenRoom& Now();
  /// As it is at this moment.
  ScreenRoom() { Look(); }

  Vector2 Size() const { return m_Size; }
  bool IsFree(const Bounds& box) const;
  /// The upper edge for what hangs over heads and things, from here to there: what stays at the top of the picture ends
  /// above it. Whoever passes by there can glide beneath it from this far on.
  float Ceiling(float left, float right, float glide = 0) const;
  /// Left and right end of the gap that is between the thumbs at this height, for who plays with fingers.
  std::pair<float, float> BetweenThumbs(float from, float to) const;

 private:
  void Look();

  Vector2 m_Size{0, 0};
  std::vector<Bounds> m_Fixed, m_Controls;
  std::vector<Bounds> m_AtTheTop;  // of both
};
