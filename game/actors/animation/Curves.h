#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "engine/tween/Curve.h"

/// A curve and a colour, carried by a template in "Curves".
class CurvesControl : public Component {
 public:
  void Fields(auto& f) {
    f("animationCurve", animationCurve);
    f("AniColor", AniColor);
  }
  Curve animationCurve;
  Color AniColor;
};

/// One run along a curve, stretched to a length and a height.
class CurvesFunction {
 public:
  CurvesFunction() = default;
  /// By the name of a template in "Curves". A missing one is logged, and its run is over at once.
  CurvesFunction(const std::string& curves, float xValue, float yValue);
  CurvesFunction(const CurvesControl* curves, float xValue, float yValue);

  void TickCurves(float xChange);
  float CurYValue() const;
  bool IsOver() const { return m_CurXValue == m_XValue; }
  Color AniColor() const { return m_Color; }

 private:
  Curve m_Curve;
  Color m_Color;
  bool m_HasCurve = false;
  float m_XValue = 0, m_CurXValue = 0, m_YValue = 0;
};
