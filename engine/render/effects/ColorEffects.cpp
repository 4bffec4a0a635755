/*
 * Sets each colour effect's numbers on its material by parameter name and then makes a single pass
 * over the picture. Curves go in as a texture of 256 by 1, one pixel for each shade.
 */
#include "engine/render/effects/ColorEffects.h"

#include "engine/scene/Classes.h"

COMPONENT(GrayscaleEffect);
COMPONENT(ContrastEffect);
COMPONENT(CurvesEffect);

void GrayscaleEffect::Render(ScreenPicture& picture, Material& material) {
  material.Set("_RampOffset", m_RampOffset);
  picture.Pass(material);
}

void ContrastEffect::Render(ScreenPicture& picture, Material& material) {
  material.Set("_Stretch", m_LimitMinimum);
  picture.Pass(material);
}

void CurvesEffect::SetCurves(const Curve& red, const Curve& green, const Curve& blue) {
  constexpr int shades = 256, brightest = shades - 1;
  if (!m_Lookup) m_Lookup = std::make_shared<Texture>(shades, 1);
  for (int shade = 0; shade < shades; ++shade) {
    // Clamped first, since a value beyond 1 would not fit into the byte. A curve that gives 0.5
    // yields 127.5, rounded to 128.
    const auto through = [shade](const Curve& curve) {
      return uint8_t(std::lround(std::clamp(curve.At(float(shade) / brightest), 0.0f, 1.0f) * brightest));
    };
    const uint8_t pixel[] = {through(red), through(green), through(blue), brightest};
    m_Lookup->Write(shade, 0, 1, 1, pixel);
  }
}

void CurvesEffect::Render(ScreenPicture& picture, Material& material) {
  // Lets the saturation work even when no curves were ever set.
  if (!m_Lookup) SetCurves(Curve::Line(), Curve::Line(), Curve::Line());
  material.Set("_Lookup", m_Lookup);
  material.Set("_Saturation", m_Saturation);
  picture.Pass(material);
}
