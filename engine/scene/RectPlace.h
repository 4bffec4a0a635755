#pragma once
#include <string_view>

#include "engine/base/Math.h"

/// The place of a widget inside its parent's rectangle. Positions are in the parent's units, y up.
struct RectPlace {
  Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // parts of the parent's rectangle, 0 to 1
  Vector2 pivot{0.5f, 0.5f};                             // the part of the own rectangle that stands at the place
  Vector2 position{0, 0};                                // of the pivot, from the anchors
  Vector2 size{100, 100};                                // added to what the anchors span

  /// How far its lower left and upper right corners are from those that the anchors span.
  Vector2 OffsetMin() const { return position - pivot * size; }
  Vector2 OffsetMax() const { return position + (Vector2(1) - pivot) * size; }
  void SetOffsets(Vector2 min, Vector2 max) {
    size = max - min;
    position = min + pivot * size;
  }

  friend bool operator==(const RectPlace&, const RectPlace&) = default;
};

/// In files a rectangle is anchors, pivot, position and size:
///
///   "0,1 0,1 0,1 40,-30 400x24"
///
/// or says in words to which sides it keeps, then its position and size where they matter:
///
///   "left top 40,-30 400x24"   the same
///   "400x24"                   in the middle
///   "bottom wide 0,20 -80x60"  as wide as its parent but for 80 units
///   "fill"                     all of its parent
bool FromText(std::string_view text, RectPlace& rect);
