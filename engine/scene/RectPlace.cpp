/*
 * Reads a RectPlace from text, either as numbers or as words for the sides it keeps to. Both forms
 * fill a local rect and then share the optional position and size at the end.
 */
#include "engine/scene/RectPlace.h"

#include <string>

#include "engine/base/Text.h"

namespace {

/// Anchors and pivot of one axis.
void Keep(RectPlace& rect, int axis, float low, float high) {
  rect.anchorMin[axis] = low;
  rect.anchorMax[axis] = high;
  rect.pivot[axis] = (low + high) / 2;
  // A stretched axis drops the default size of 100, so "wide" alone is just as wide as its parent.
  if (low < high) rect.size[axis] = 0;
}

bool Word(std::string_view word, RectPlace& rect) {
  if (word == "left") return Keep(rect, 0, 0, 0), true;
  if (word == "right") return Keep(rect, 0, 1, 1), true;
  if (word == "wide") return Keep(rect, 0, 0, 1), true;
  if (word == "bottom") return Keep(rect, 1, 0, 0), true;
  if (word == "top") return Keep(rect, 1, 1, 1), true;
  if (word == "tall") return Keep(rect, 1, 0, 1), true;
  return word == "fill" && Word("wide", rect) && Word("tall", rect);
}

bool Size(std::string_view text, Vector2& size) {
  const size_t by = text.find('x');
  return by != text.npos && FromText(text.substr(0, by), size.x) && FromText(text.substr(by + 1), size.y);
}

}

bool FromText(std::string_view text, RectPlace& rect) {
  RectPlace read;
  auto parts = Split(text, ' ');
  std::erase(parts, "");
  size_t next = 0;
  // The numeric form needs all five parts; anything else is read as words.
  if (parts.size() == 5 && FromText(parts[0], read.anchorMin)) {
    if (!FromText(parts[1], read.anchorMax) || !FromText(parts[2], read.pivot)) return false;
    next = 3;
  } else {
    while (next < parts.size() && Word(parts[next], read)) ++next;
  }
  if (next < parts.size() && FromText(parts[next], read.position)) ++next;
  if (next < parts.size() && Size(parts[next], read.size)) ++next;
  if (next < parts.size()) return false;
  // Written only after every part was understood, so a failure leaves the caller's rect untouched.
  rect = read;
  return true;
}
