/*
 * Hands the settings of three blurs to their materials and draws the picture through them. The two
 * timed ones multiply their strength by what Advance() returns, and stop themselves in Apply when
 * their settings would show nothing. The third has no clock and draws twice, first into a texture
 * of its own.
 */
#include "game/presentation/screen/Blurs.h"

#include "engine/scene/Classes.h"

COMPONENT(MyRadialBlur);
COMPONENT(MyStunBlur);
COMPONENT(MyRadialBlur2);

static void SetBlur(Material& material, Vector2 center, float strength) {
  material.Set("_fSampleCenterX", center.x);
  material.Set("_fSampleCenterY", center.y);
  material.Set("_fSampleStrength", strength);
}

void MyRadialBlur::Apply(ScreenPicture& picture) {
  SampleDist == 0 || SampleStrength == 0 ? Stop() : PostEffect::Apply(picture);
}

void MyRadialBlur::Render(ScreenPicture& picture, Material& material) {
  SetBlur(material, {SampleCenterX, SampleCenterY}, SampleStrength * Advance());
  material.Set("_fSampleDist", SampleDist);
  material.Set("_fSampleKeepDist", SampleKeepDist);
  picture.Pass(material);
}

void MyStunBlur::Apply(ScreenPicture& picture) { SampleStrength == 0 ? Stop() : PostEffect::Apply(picture); }

void MyStunBlur::Render(ScreenPicture& picture, Material& material) {
  SetBlur(material, {SampleCenterX, SampleCenterY}, SampleStrength * Advance());
  // A quarter of the time gives the direction (0, 1), half of it (-1, 0).
  const float angle = _fadeCtrl.GetTimePersent() * 2 * Pi;
  material.Set("_fDirX", std::cos(angle));
  material.Set("_fDirY", std::sin(angle));
  picture.Pass(material);
}

void MyRadialBlur2::Render(ScreenPicture& picture, Material& material) {
  if (SampleDist == 0 || SampleStrength == 0) return;
  SetBlur(material, {SampleCenterX, SampleCenterY}, SampleStrength);
  material.Set("_fSampleDist", SampleDist);
  material.Set("_Pass", 0.0f);
  // The last frame left m_Streaks bound here, and the first pass is about to draw into it.
  material.Set("_BlurTex", std::shared_ptr<Texture>());
  DrawnTexture::Fit(m_Streaks, picture.Size());
  m_Streaks->Fill(picture.Now(), material);
  material.Set("_Pass", 1.0f);
  material.Set("_BlurTex", m_Streaks);
  picture.Pass(material);
}
