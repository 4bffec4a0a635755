/*
 * Components through which a place changes what the cameras show. Fog and sun work on the FogOfWar
 * of the main camera, the colours on a CurvesEffect of its "Near Camera" child, and the weather
 * layer moves its own object. The first three apply their settings in OnEnable and keep a
 * reference to what they changed, so that OnDisable reaches the same one even if the main camera
 * is another by then.
 */
#include "game/presentation/atmosphere/Atmosphere.h"

#include "engine/render/Camera.h"
#include "engine/render/effects/ColorEffects.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/atmosphere/FogOfWar.h"
#include "game/presentation/audio/TickMusicControl.h"

COMPONENT(FogOfWarColor);
COMPONENT(SunControl);
COMPONENT(PartColorCorrectionCures);
COMPONENT(WeatherLayer);

static FogOfWar* FogOfCamera() { return Camera::Main() ? Camera::Main()->Self().TryGet<FogOfWar>() : nullptr; }

void FogOfWarColor::OnEnable() {
  _fogcmt = FogOfCamera();
  if (!_fogcmt || !_fogcmt->_fog) return;
  _fogcmt->_fog->SetActive(_IsShowFogOfWar);
  if (_IsShowFogOfWar) _fogcmt->_fog->Get<Sprite>().m_Color = _fogOfWarColor;
}

void FogOfWarColor::OnDisable() {
  if (_fogcmt) ToolBox::SetActiveSafe(_fogcmt->_fog.Get(), false);
}

void SunControl::OnEnable() {
  _fogcmt = FogOfCamera();
  if (!_fogcmt || !_fogcmt->_sun) return;
  _fogcmt->_sun->SetActive(_IsShowSun);
  if (_IsShowSun) _fogcmt->_sun->Get<Sprite>().m_Picture = _Sun;
}

void SunControl::OnDisable() {
  if (_fogcmt) ToolBox::SetActiveSafe(_fogcmt->_sun.Get(), false);
}

void PartColorCorrectionCures::OnEnable() {
  Object* near = Camera::Main() ? Camera::Main()->Self().TryChild("Near Camera") : nullptr;
  if (!near) return;
  const int level = LevelMgr::Instance().m_Level;
  // In other levels the effect is still fetched, or added, but only to be switched off.
  const bool shown = level == 1 || level == 2;
  _ColorCorrection = near->GetOrAdd<CurvesEffect>();
  _ColorCorrection->SetEnabled(shown);
  if (!shown) return;
  _ColorCorrection->m_Saturation = saturation;
  _ColorCorrection->SetCurves(redChannel, greenChannel, blueChannel);
}

void PartColorCorrectionCures::OnDisable() {
  if (!_ColorCorrection) return;
  // Its values go back too, so that whoever switches it on next doesn't inherit these colours.
  _ColorCorrection->SetEnabled(false);
  _ColorCorrection->m_Saturation = 1;
  _ColorCorrection->SetCurves(Curve::Line(), Curve::Line(), Curve::Line());
}

void WeatherLayer::OnStart() {
  TickMusicControl::AddBelow(&Self());
  // Places it at once, without waiting for the first late update.
  OnLate();
}

void WeatherLayer::OnLate() {
  if (const Camera* camera = Camera::Main())
    Self().SetPosition({Vector2(camera->Self().Position()), Self().Position().z});
}
