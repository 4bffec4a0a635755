/*
 * Turns a pointer's place along the handle's track into a value, and reports changes. Arrange
 * later shows it by the anchors of handle and fill, or by an image's fill amount.
 */
#include "engine/ui/controls/Slider.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"

COMPONENT(Slider);

void Slider::SetValue(float value) {
  if (Change(m_Value, std::clamp(value, 0.0f, 1.0f))) m_Changed(m_Value);
}

void Slider::Follow(const Pointer& pointer) {
  if (!Answers()) return;
  const Object& track = m_Handle && m_Handle->Parent() ? *m_Handle->Parent() : Self();
  const Bounds way = track.LocalBounds();
  // On a track from −100 to 100, a pointer at 50 gives 150 / 200 = 0.75.
  if (way.Size().x > 0) SetValue((track.ToLocal(Vector3(pointer.position, 0)).x - way.min.x) / way.Size().x);
}

void Slider::Arrange() {
  if (m_Handle) {
    RectPlace rect = m_Handle->Rect() ? *m_Handle->Rect() : RectPlace();
    rect.anchorMin.x = rect.anchorMax.x = m_Value;
    m_Handle->SetRect(rect);
  }
  if (!m_Fill) return;
  if (auto* image = m_Fill->TryGet<Image>(); image && image->IsFilled()) return image->SetFillAmount(m_Value);
  RectPlace rect = m_Fill->Rect() ? *m_Fill->Rect() : RectPlace();
  rect.anchorMin.x = 0;
  rect.anchorMax.x = m_Value;
  m_Fill->SetRect(rect);
}
