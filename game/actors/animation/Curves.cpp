/*
 * Loads curves from templates and runs a value along them. TickCurves moves the position and
 * CurYValue reads the height there: with length 3 and height 2, position 1.5 gives twice the
 * curve's value at 0.5.
 */
#include "game/actors/animation/Curves.h"

#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "game/core/ResourceMgr.h"

COMPONENT(CurvesControl);

std::shared_ptr<const CurvesControl> CurvesControl::Load(const std::string& path) {
  const auto holder = ResourceMgr::Instance().Load<Template>(path);
  const auto* found = holder ? holder->Root().TryGet<CurvesControl>() : nullptr;
  // Points at the component but shares ownership of the template that carries it.
  return found ? std::shared_ptr<const CurvesControl>(holder, found) : nullptr;
}

CurvesFunction::CurvesFunction(const std::string& curves, float xValue, float yValue)
    : CurvesFunction(CurvesControl::Load("Curves/" + curves), xValue, yValue) {
  if (m_CurFluCurves) return;
  Log::Error("Can not find this curves, Please check the source : {}", curves);
  // With length 0, IsOver is true from the start.
  m_XValue = 0;
}

CurvesFunction::CurvesFunction(std::shared_ptr<const CurvesControl> curves, float xValue, float yValue)
    : m_CurFluCurves(std::move(curves)), m_XValue(std::max(xValue, 0.0f)), m_YValue(yValue) {}

void CurvesFunction::TickCurves(float xChange) { m_CurXValue = std::clamp(m_CurXValue + xChange, 0.0f, m_XValue); }

float CurvesFunction::CurYValue() const {
  if (!m_CurFluCurves) return 0;
  // A run without length stands at the curve's end, which also avoids dividing by zero.
  return m_YValue * m_CurFluCurves->animationCurve.At(m_XValue > 0 ? m_CurXValue / m_XValue : 1);
}
