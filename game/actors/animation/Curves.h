#pragma once
#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/tween/Curve.h"

/// A curve and a colour, carried by a template in "Curves".
class CurvesControl : public Component {
 public:
  /// The one on the template at this path, or none.
  static std::shared_ptr<const CurvesControl> Load(const std::string& path);

  void Fields(auto& f) {
    f("animationCurve", animationCurve);
    f("AniColor", AniColor);
  }
  Curve animationCurve = Curve::Line();
  Color AniColor;
};

/// One run along a curve, stretched to a length and a height. Without a curve its value is 0.
class CurvesFunction {
 public:
  CurvesFunction() = default;
  /// On the template of this name in "Curves". A missing one is logged and over at once.
  CurvesFunction(const std::string& curves, float xValue, float yValue);
  CurvesFunction(std::shared_ptr<const CurvesControl> curves, float xValue, float yValue);

  void TickCurves(float xChange);
  float CurYValue() const;
  bool IsOver() const { return m_CurXValue == m_XValue; }
  Color AniColor() const { return m_CurFluCurves ? m_CurFluCurves->AniColor : Color(); }

 private:
  std::shared_ptr<const CurvesControl> m_CurFluCurves;
  float m_XValue = 0, m_CurXValue = 0, m_YValue = 0;
};
