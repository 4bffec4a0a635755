/*
 * Blends four vignette settings between a stored rest and a target. Init stores the rest,
 * SetDarkCorner sets times or a curve and starts the clock through Begin, and Update turns the
 * time passed into a part that Show writes to the effect. Past the end, Stop drops the curve and
 * puts the rest back.
 */
#include "game/presentation/screen/CameraDarkCorner.h"

#include "engine/base/Log.h"
#include "engine/render/effects/LensEffects.h"
#include "engine/scene/Time.h"
#include "game/actors/animation/Curves.h"

static constexpr float Extra = 0.01f;  // on each phase, so that none is empty

void CameraDarkCorner::Init(VignetteEffect* effect) {
  DarkCorner = effect;
  if (!effect) return;
  // Must be read before Stop, which writes these values back into the effect.
  m_CurDarkCornerData = {effect->m_Intensity, effect->m_Blur, effect->m_BlurSpread, effect->m_ChromaticAberration};
  Stop();
}

void CameraDarkCorner::SetDarkCorner(CornerData target, float inTime, float keepTime, float outTime) {
  m_inTime = inTime + Extra;
  m_outTime = outTime + Extra;
  Begin(target, keepTime);
}

void CameraDarkCorner::SetDarkCorner(CornerData target, float keepTime, const std::string& curveName) {
  // Loaded into a local first, so a missing curve leaves the present run as it was.
  auto curve = CurvesControl::Load("Curves/" + curveName);
  if (!curve) return Log::Error("there is no curve {}", curveName);
  m_Curve = std::move(curve);
  Begin(target, keepTime);
}

void CameraDarkCorner::Begin(CornerData target, float keepTime) {
  m_TargetDarkCornerData = target;
  m_keepTime = keepTime + Extra;
  m_curTime = 0;
  ready = true;
}

void CameraDarkCorner::Stop() {
  ready = false;
  m_Curve = nullptr;
  Show(0);
}

void CameraDarkCorner::Update() {
  if (!ready) return;
  m_curTime += Time::Delta();
  // Along a curve the keep time is the whole run. Otherwise the smaller of rise and fall counts:
  // with times of 1, 2 and 1 the end is 4.03, and at 0.505 the part is 0.5.
  const float end = m_Curve ? m_keepTime : m_inTime + m_keepTime + m_outTime;
  if (m_curTime > end)
    Stop();
  else if (m_Curve)
    Show(m_Curve->animationCurve.At(m_curTime / m_keepTime));
  else
    Show(std::min(m_curTime / m_inTime, (end - m_curTime) / m_outTime));
}

void CameraDarkCorner::Show(float part) const {
  VignetteEffect* effect = DarkCorner.Get();
  if (!effect) return;
  const CornerData &rest = m_CurDarkCornerData, &target = m_TargetDarkCornerData;
  effect->m_Intensity = Lerp(rest.V, target.V, part);
  effect->m_Blur = Lerp(rest.BC, target.BC, part);
  effect->m_BlurSpread = Lerp(rest.BD, target.BD, part);
  effect->m_ChromaticAberration = Lerp(rest.CA, target.CA, part);
  // One that would show nothing costs nothing.
  effect->SetEnabled(effect->m_Intensity != 0 || effect->m_Blur != 0 || effect->m_ChromaticAberration != 0);
}
