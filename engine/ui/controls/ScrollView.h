#pragma once
#include "engine/ui/controls/Button.h"

/// An upright bar beside what it scrolls: 1 is the top, 0 the bottom. The handle travels over its parent's height.
class Scrollbar : public Selectable {
 public:
  float Value() const { return m_Value; }
  void SetValue(float value) { Change(m_Value, std::clamp(value, 0.0f, 1.0f)); }
  /// The handle's part of the way.
  float Size() const { return m_Size; }
  void SetSize(float size) { Change(m_Size, std::clamp(size, 0.0f, 1.0f)); }

  void OnPointerDown(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void Arrange() override;

  void Fields(auto& f) {
    Selectable::Fields(f);
    f("value", m_Value);
    f("size", m_Size);
    f("handle", m_Handle);
  }

 private:
  /// How far up the handle's track the pointer is, 0 to 1.
  float Along(const Pointer& pointer) const;

  float m_Value = 1;
  float m_Size = 1;
  Ref<Object> m_Handle;
  float m_Grip = 0;  // where the handle was taken, from its lower end
};

/// Shows a part of a content that is higher than the rectangle in which it lies, its parent. Finger, wheel and bar move
/// it, and so may code, by the content's place or the bar's value; it always stays within its bounds.
class ScrollView : public Touchable {
 public:
  Object* Content() const { return m_Content.Get(); }
  /// Begins at its top.
  void SetContent(Object* content);
  Scrollbar* Bar() const { return m_Bar.Get(); }

  void OnPointerDown(const Pointer&) override { m_Speed = 0; }
  void OnDragBegin(const Pointer&) override { m_Held = true; }
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override { m_Held = false; }
  void OnWheel(const Pointer& pointer) override;
  /// Once let go, the content runs on for a moment.
  void OnFrame() override;
  void Arrange() override;

  void Fields(auto& f) {
    f("content", m_Content);
    f("bar", m_Bar);
  }

 private:
  void Scroll(float down);

  Ref<Object> m_Content;
  Ref<Scrollbar> m_Bar;
  float m_Down = 0;  // how much of the content lies above the view
  // How content and bar were left; when they are found elsewhere, somebody has moved them.
  std::optional<float> m_Place;
  float m_Value = 1;

  bool m_Held = false;
  float m_Dragged = 0;  // in this frame
  float m_Speed = 0;    // units a second
};
