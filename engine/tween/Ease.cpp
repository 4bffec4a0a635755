/*
 * Turns a part of the time into the part of the change done by then, from the curve if it has
 * keys, otherwise by formula. Only the In kinds have formulas; At mirrors them for the others.
 */
#include "engine/tween/Ease.h"

#include "engine/base/Math.h"

namespace {

// Four parabolas that each reach 1 where they meet; this is the Out form, which In turns round.
float Bounce(float t) {
  constexpr float strength = 7.5625f, length = 2.75f;
  if (t < 1 / length) return strength * t * t;
  const float landing = t < 2 / length ? 1.5f : t < 2.5f / length ? 2.25f : 2.625f;
  const float height = t < 2 / length ? 0.75f : t < 2.5f / length ? 0.9375f : 0.984375f;
  t -= landing / length;
  return strength * t * t + height;
}

/// The first kind of each group; Out is the same backwards, InOut both halves.
float In(Ease ease, float t) {
  switch (ease) {
    case Ease::InSine:
      return 1 - std::cos(t * Pi / 2);
    case Ease::InQuad:
      return t * t;
    case Ease::InCubic:
      return t * t * t;
    case Ease::InQuart:
      return t * t * t * t;
    case Ease::InQuint:
      return t * t * t * t * t;
    case Ease::InExpo:
      return std::exp2(10 * (t - 1));
    case Ease::InCirc:
      return 1 - std::sqrt(1 - t * t);
    case Ease::InBack:
      return t * t * (2.70158f * t - 1.70158f);
    case Ease::InElastic:
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case Ease::InBounce:
      return 1 - Bounce(1 - t);
    default:
      return t;
  }
}

}

float Easing::At(float time) const {
  if (!m_Curve.m_Keys.empty()) return m_Curve.At(time);
  // The ends are exact, which InExpo alone would miss: it gives 2^-10 at 0.
  if (m_Ease == Ease::Linear || time <= 0 || time >= 1) return std::clamp(time, 0.0f, 1.0f);
  // Relies on the enum's groups of three: InOutQuad has place 5, so 5 % 3 = 2 leads back to
  // InQuad.
  const int place = int(m_Ease) - int(Ease::InSine);
  const auto kind = Ease(int(m_Ease) - place % 3);
  switch (place % 3) {
    case 0:
      return In(kind, time);
    case 1:
      return 1 - In(kind, 1 - time);
    default:
      return time < 0.5f ? In(kind, 2 * time) / 2 : 1 - In(kind, 2 - 2 * time) / 2;
  }
}
