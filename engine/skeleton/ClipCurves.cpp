/*
 * Turns the keys of a clip into cubics that can be sampled without looking at neighbouring keys.
 * DrawCurves gathers for each value the keys that name it, drops values that stay the same, and
 * has Curve::From cut the rest into one cubic for each key of the clip, even where a value has no
 * key of its own.
 */
#include "engine/skeleton/ClipCurves.h"

namespace {

/// One value's own keys, and the curve through them.
class Curve {
 public:
  struct Knot {
    float frame, value;
    Way way;
  };
  std::vector<Knot> knots;
  bool loops = false;
  bool steps = false;

  bool Moves() const {
    return std::any_of(knots.begin(), knots.end(), [this](const Knot& k) { return k.value != knots[0].value; });
  }

  /// The cubic that describes it from this frame up to the next key, with the time counted from this frame.
  SkeletonData::Cubic From(float frame) const {
    size_t i = knots.size() - 1;
    while (i > 0 && knots[i].frame > frame) --i;
    const Knot& a = knots[i];
    if (i + 1 == knots.size() || steps || knots[i + 1].way == Way::Sudden) return {a.value, 0, 0, 0};
    const Knot& b = knots[i + 1];
    const float time = b.frame - a.frame, slope = Slope(i);
    float leave = slope, arrive = slope;
    if (b.way == Way::Smooth) leave = Through(i), arrive = Through(i + 1);
    if (b.way == Way::Speeding) leave = 0, arrive = 2 * slope;
    if (b.way == Way::Braking) leave = 2 * slope, arrive = 0;
    // With keys 0 at frame 0 and 5 at frame 10, Speeding, the slope is 0.5, leave 0 and arrive 1,
    // so c is 0.05 and d is 0: the value is 0.05 t². From(4) moves the origin there: 0.8, 0.4,
    // 0.05, 0.
    const float c = (3 * slope - 2 * leave - arrive) / time;
    const float d = (leave + arrive - 2 * slope) / (time * time);
    const float t = frame - a.frame;
    return {a.value + t * (leave + t * (c + t * d)), leave + t * (2 * c + t * 3 * d), c + t * 3 * d, d};
  }

 private:
  float Slope(size_t i) const {
    const Knot &a = knots[i], &b = knots[i + 1];
    return b.way == Way::Sudden ? 0 : (b.value - a.value) / (b.frame - a.frame);
  }
  /// The speed at which it passes a key: none where it turns back or ends, so that it never swings past a pose.
  float Through(size_t i) const {
    const size_t last = knots.size() - 1;
    // Slopes of 1 and 3 meet at 1.5, their harmonic mean. In a loop, the first and last key look
    // across the seam, so the speed is the same on both sides.
    const float before = i > 0 ? Slope(i - 1) : loops ? Slope(last - 1) : 0;
    const float after = i < last ? Slope(i) : loops ? Slope(0) : 0;
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
  }
};

}

void DrawCurves(SkeletonData::Clip& clip, const std::vector<PoseKey>& keys, size_t firstStep) {
  const PoseKey& first = keys[0];
  clip.still = first.values;
  // Rises from 0 to 1 until the first key. If that key is at frame 0, it is 1 throughout.
  clip.arrival = Curve{{{0, 0, Way::Smooth}, {first.frame, 1, first.way}}}.From(0);
  std::vector<Curve> curves;
  Curve curve{{}, clip.loop};
  for (size_t value = 0; value < first.values.size(); ++value) {
    curve.knots.clear();
    curve.steps = value >= firstStep;
    for (const PoseKey& key : keys)
      if (key.named[value]) curve.knots.push_back({key.frame, key.values[value], key.way});
    // A loop of 20 frames with its first key at 5 gets a closing key at 25, which leads back into
    // the first pose.
    const float lap = first.frame + clip.length;
    if (clip.loop && curve.knots.back().frame < lap) curve.knots.push_back({lap, first.values[value], first.way});
    if (!curve.Moves()) continue;
    clip.moving.push_back(uint16_t(value));
    curves.push_back(curve);
  }
  // Laid out key by key, and within each key in the order of clip.moving.
  clip.curves.reserve(keys.size() * curves.size());
  for (const PoseKey& key : keys) {
    clip.starts.push_back(key.frame);
    for (const Curve& moving : curves) clip.curves.push_back(moving.From(key.frame));
  }
}
