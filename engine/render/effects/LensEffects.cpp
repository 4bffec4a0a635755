/*
 * Runs the effects that need more than a pixel's own colour. Bloom blurs a small copy across, then
 * upwards, and adds it in a third draw with the same shader; motion blur mixes in the picture it
 * kept from last time.
 */
#include "engine/render/effects/LensEffects.h"

#include "engine/scene/Classes.h"

COMPONENT(VignetteEffect);
COMPONENT(BloomEffect);
COMPONENT(MotionBlurEffect);

namespace {

constexpr float GlowRows = 180;    // of the blurred copy, on any screen
constexpr float MostBlur = 0.92f;  // beyond this the picture would stand still

}

void VignetteEffect::Render(ScreenPicture& picture, Material& material) {
  material.Set("_Intensity", m_Intensity);
  material.Set("_Blur", m_Blur);
  material.Set("_Spread", m_BlurSpread);
  material.Set("_Aberration", m_ChromaticAberration);
  picture.Pass(material);
}

void BloomEffect::Render(ScreenPicture& picture, Material& material) {
  // A window of 1920 by 1080 gives 320 by 180.
  const Vector2 size(std::ceil(GlowRows * picture.Size().x / picture.Size().y), GlowRows);
  DrawnTexture::Fit(m_Across, size);
  DrawnTexture::Fit(m_Glow, size);
  // The material still holds m_Glow from the last frame, which is drawn into below and must not be
  // read meanwhile.
  material.Set("_Glow", std::shared_ptr<Texture>());
  material.Set("_Threshold", m_Threshold);
  material.Set("_Step", Vector2(1 / size.x, 0));
  m_Across->Fill(picture.Now(), material);
  // The first draw has already applied the threshold.
  material.Set("_Threshold", 0.0f);
  material.Set("_Step", Vector2(0, 1 / size.y));
  m_Glow->Fill(*m_Across, material);
  material.Set("_Step", Vector2(0, 0));
  material.Set("_Glow", m_Glow);
  material.Set("_Intensity", m_Intensity);
  picture.Pass(material);
}

void MotionBlurEffect::Render(ScreenPicture& picture, Material& material) {
  // Without a last picture of the same size there is nothing to mix in, so this frame is only
  // kept.
  if (m_Last && m_Last->Size() == picture.Size()) {
    material.Set("_Last", m_Last);
    material.Set("_Amount", std::clamp(m_BlurAmount, 0.0f, MostBlur));
    picture.Pass(material);
  }
  static const Material asItIs;
  DrawnTexture::Fit(m_Last, picture.Size());
  // Copied after the mixing, so older pictures live on in it and fade gradually.
  m_Last->Fill(picture.Now(), asItIs);
}
