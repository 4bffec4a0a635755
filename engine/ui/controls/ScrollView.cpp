/*
 * Moves content inside its parent and keeps a bar in step. Finger, wheel and run-on shift the
 * content without regard to its bounds. Arrange then finds out whether bar or content has moved,
 * derives m_Down from that, clamps it and writes the content's place. It stores m_Place and
 * m_Value after its own writes, so that these don't look like somebody else's move.
 */
#include "engine/ui/controls/ScrollView.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(Scrollbar);
COMPONENT(ScrollView);

namespace {

constexpr float WheelStep = 100;       // units
constexpr float LeftOfSpeed = 0.135f;  // after a second
constexpr float SlowestSpeed = 20;     // units a second

}

// --- the bar

float Scrollbar::Along(const Pointer& pointer) const {
  const Object& track = m_Handle && m_Handle->Parent() ? *m_Handle->Parent() : Self();
  const Bounds way = track.LocalBounds();
  return way.Size().y > 0 ? (track.ToLocal(Vector3(pointer.position, 0)).y - way.min.y) / way.Size().y : 0;
}

void Scrollbar::OnPointerDown(const Pointer& pointer) {
  // The handle's lower end lies at value × (1 − size): with 0.5 and 0.25 that is 0.375, so a
  // pointer at 0.5 grips it at 0.125.
  m_Grip = Along(pointer) - m_Value * (1 - m_Size);
  if (m_Grip >= 0 && m_Grip <= m_Size) return;
  m_Grip = m_Size / 2;  // beside the handle: it comes to the pointer
  OnDrag(pointer);
}

void Scrollbar::OnDrag(const Pointer& pointer) {
  // A handle as long as its track has nowhere to go, and would mean a division by zero.
  if (Answers() && m_Size < 1) SetValue((Along(pointer) - m_Grip) / (1 - m_Size));
}

void Scrollbar::Arrange() {
  if (!m_Handle) return;
  RectPlace rect = m_Handle->Rect() ? *m_Handle->Rect() : RectPlace();
  rect.anchorMin.y = m_Value * (1 - m_Size);
  rect.anchorMax.y = rect.anchorMin.y + m_Size;
  m_Handle->SetRect(rect);
}

// --- the view

void ScrollView::SetContent(Object* content) {
  m_Content = content;
  m_Down = m_Speed = 0;
  // Without a remembered place, the new content's position isn't taken for a move, and m_Down
  // stays 0.
  m_Place.reset();
  m_Value = 1;
  if (m_Bar) m_Bar->SetValue(1);
  ++Object::s_WidgetChanges;
}

void ScrollView::Scroll(float down) { m_Content->SetLocalPosition(m_Content->LocalPosition() + Vector3(0, down, 0)); }

void ScrollView::OnDrag(const Pointer& pointer) {
  if (!m_Content || !m_Content->Parent()) return;
  const float up = pointer.moved.y / m_Content->Parent()->ToWorld()[1].y;
  m_Dragged += up;
  Scroll(up);
}

void ScrollView::OnWheel(const Pointer& pointer) {
  m_Speed = 0;
  if (m_Content) Scroll(-pointer.wheel.y * WheelStep);
}

void ScrollView::OnFrame() {
  const float seconds = Time::RealDelta();
  if (m_Held) {
    if (seconds > 0) m_Speed = Lerp(m_Speed, std::exchange(m_Dragged, 0.0f) / seconds, 0.3f);
  } else if (m_Speed != 0) {
    // The power makes the slowing independent of the frame rate: 1000 becomes 135 after a second.
    m_Speed *= std::pow(LeftOfSpeed, seconds);
    if (std::abs(m_Speed) < SlowestSpeed) m_Speed = 0;
    if (m_Content) Scroll(m_Speed * seconds);
  }
}

void ScrollView::Arrange() {
  if (!m_Content || !m_Content->Parent()) return;
  const Bounds view = m_Content->Parent()->LocalBounds(), own = m_Content->LocalBounds();
  const float scale = m_Content->Scale().y, height = own.Size().y * scale, visible = view.Size().y;
  const float most = std::max(height - visible, 0.0f);
  const Vector3 place = m_Content->LocalPosition();

  const bool barMoved = m_Bar && m_Value != m_Bar->Value();
  // The bar wins if both have moved. With a view of 400 and a content of 1000, up to 600 lies
  // above; a bar at 0.25 gives 450.
  if (barMoved)
    m_Down = (1 - m_Bar->Value()) * most;
  else if (m_Place && *m_Place != place.y)
    m_Down = place.y + own.max.y * scale - view.max.y;
  m_Down = std::clamp(m_Down, 0.0f, most);

  m_Content->SetLocalPosition({place.x, view.max.y + m_Down - own.max.y * scale, place.z});
  m_Place = m_Content->LocalPosition().y;
  if (!m_Bar) return;
  m_Bar->SetSize(height > 0 ? visible / height : 1);
  if (!barMoved && most > 0) m_Bar->SetValue(1 - m_Down / most);
  m_Value = m_Bar->Value();
}
