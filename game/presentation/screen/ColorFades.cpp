/*
 * Turns the picture's colours round while MyInvert is enabled, by giving CurvesEffect three
 * falling curves, and straight ones afterwards.
 */
#include "game/presentation/screen/ColorFades.h"

#include "engine/scene/Classes.h"

COMPONENT(MyBloomFadeInOut);
COMPONENT(MyContrastImageEffect);
COMPONENT(MyGrayscale);
COMPONENT(MySaturation);
COMPONENT(MyInvert);

void MyInvert::OnEnable() {
  EffectDriver::OnEnable();
  // Falls from 1 at 0 to 0 at 1.
  SetAllCurves({{{0, 1, 0, -1}, {1, 0, -1, 0}}});
}

void MyInvert::OnDisable() {
  EffectDriver::OnDisable();
  SetAllCurves(Curve::Line());
}

void MyInvert::SetAllCurves(const Curve& curve) const {
  if (auto* curves = Self().TryGet<CurvesEffect>()) curves->SetCurves(curve, curve, curve);
}
