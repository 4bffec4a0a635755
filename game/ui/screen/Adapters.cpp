/*
 * Fits the window, widgets and animations to the screen through four components that work
 * independently. CheckResolution compares sizes each frame, FitsHeight works when enabled and at
 * each Arrange, and the other two act when enabled.
 */
#include "game/ui/screen/Adapters.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"

COMPONENT(CheckResolution);
COMPONENT(UIAdapter);
COMPONENT(FitsHeight);
COMPONENT(SpineScaleAdapter);

/// A window that has grown on any side covers the larger stretch; one that has shrunk fits into the smaller.
void CheckResolution::OnFrame() {
  const Vector2 kept(m_CurWidth, m_CurHeight), screen = Window::WholeSize();
  // A side of 0 would be kept, and the next stretch would divide by it.
  if (screen == kept || screen.x * screen.y == 0) return;
  const Vector2 stretch = screen / kept;
  // From 1280 × 720, a window of 1600 × 720 gives 1.25 and so 1600 × 900; one of 1280 × 576 gives
  // 0.8 and so 1024 × 576.
  const float larger = std::max(stretch.x, stretch.y), factor = larger > 1 ? larger : std::min(stretch.x, stretch.y);
  m_CurWidth = int(factor * kept.x);
  m_CurHeight = int(factor * kept.y);
  Window::SetFullScreen(false);
  Window::SetSize({m_CurWidth, m_CurHeight});
}

void UIAdapter::OnWake() { ScreenVector2 = Window::Size(); }

void UIAdapter::OnEnable() {
  if (std::ranges::find(AdapterList, ScreenVector2) == AdapterList.end()) return;
  Self().SetAnchoredPosition(AnchoredPosition);
  Self().SetScale(LocalSize);
}

void FitsHeight::OnWake() {
  // Kept from before Arrange moves the child, or each further Arrange would divide an already
  // divided place.
  if (m_Except) m_Place = m_Except->AnchoredPosition();
}

void FitsHeight::Arrange() {
  const Vector2 canvas = Self().GetAbove<Canvas>().Self().Size();
  const float scale = canvas.y / Canvas::Reference.y;
  Self().SetRect({.size = {std::min(canvas.x / scale, Canvas::Reference.x), Canvas::Reference.y}});
  Self().SetScale({scale, scale, 1});
  if (!m_Except) return;
  // Cancels the page's own scale for this child.
  m_Except->SetScale({1 / scale, 1 / scale, 1});
  m_Except->SetAnchoredPosition(m_Place / scale);
}

void SpineScaleAdapter::OnEnable() {
  const Vector2 screen = Window::Size();
  if (screen.x * screen.y == 0) return;
  // 1024 × 768 against 16:9 gives 0.75: "vertical" scales the width by it, "horizontal" the height
  // by 1.33.
  const float wider = screen.x / screen.y / (ReferRatio.x / ReferRatio.y);
  const bool across = AdaptType == AdapterType::all || AdaptType == AdapterType::vertical;
  const bool upward = AdaptType == AdapterType::all || AdaptType == AdapterType::horizontal;
  Self().SetScale({across ? wider : 1, upward ? 1 / wider : 1, 1});
}
