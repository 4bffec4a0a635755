/*
 * Evaluates a curve by a cubic between neighbouring keys, and reads its keys from text.
 */
#include "engine/tween/Curve.h"

#include <algorithm>

#include "engine/base/Text.h"

float Curve::At(float time) const {
  // The first key later than time, so span is above zero even when keys share a time; the last of
  // those counts.
  const auto right =
      std::upper_bound(m_Keys.begin(), m_Keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (m_Keys.empty()) return 0;
  if (right == m_Keys.begin()) return right->value;
  const Key& a = right[-1];
  if (right == m_Keys.end()) return a.value;
  const Key& b = *right;

  const float span = b.time - a.time;
  const float t = (time - a.time) / span;
  // Hermite weights. Slopes are per unit of time, hence the factor span.
  const float t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out +  //
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.in;
}

bool FromText(std::string_view text, Curve& curve) {
  Curve read;
  for (const auto part : Split(text, ' ')) {
    Vector4 key;
    if (part.empty()) continue;
    // A key that goes back in time rejects the text and leaves curve untouched.
    if (!FromText(part, key) || (!read.m_Keys.empty() && key.x < read.m_Keys.back().time)) return false;
    read.m_Keys.push_back({key.x, key.y, key.z, key.w});
  }
  curve = std::move(read);
  return true;
}
