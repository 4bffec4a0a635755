#pragma once
#include "engine/base/Enum.h"
#include "engine/tween/Curve.h"

/// How a change is spread over its time. In: slow at first; Out: slow at the end. Back and Elastic go too far at times.
// clang-format off
enum class Ease {
  Linear,
  InSine, OutSine, InOutSine,
  InQuad, OutQuad, InOutQuad,
  InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart,
  InQuint, OutQuint, InOutQuint,
  InExpo, OutExpo, InOutExpo,
  InCirc, OutCirc, InOutCirc,
  InBack, OutBack, InOutBack,
  InElastic, OutElastic, InOutElastic,
  InBounce, OutBounce, InOutBounce
};
// clang-format on
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
           OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
           InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce)

/// One of the usual kinds, or a curve over 0 to 1. A curve without keys is a straight line.
class Easing {
 public:
  Easing(Ease ease = Ease::OutQuad) : m_Ease(ease) {}
  Easing(Curve curve) : m_Ease(Ease::Linear), m_Curve(std::move(curve)) {}

  /// How much of the change is done after this part of the time.
  float At(float time) const;

 private:
  Ease m_Ease;
  Curve m_Curve;
};
