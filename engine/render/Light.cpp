/*
 * Batches one glowing quad whose alpha is scaled by the intensity; zero or less draws nothing.
 */
#include "engine/render/Light.h"

#include "engine/render/Batch.h"
#include "engine/scene/Classes.h"

COMPONENT(Light);

void Light::Draw(Batch& batch) {
  if (m_Intensity > 0) batch.Quad(nullptr, nullptr, Place(), Rect(), m_Color * Color{1, 1, 1, m_Intensity}, 1);
}
