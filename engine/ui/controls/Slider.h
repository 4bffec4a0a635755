#pragma once
#include "engine/ui/controls/Button.h"

/// A value from 0 to 1, set by a click or a drag along it. The handle travels over its parent's width, and the fill, an
/// image, grows with the value: over its parent's width, or by its fill amount when it is of a filled type.
class Slider : public Selectable {
 public:
  /// Only when it has really changed, by pointer or by code.
  Event<float> m_Changed;

  float Value() const { return m_Value; }
  void SetValue(float value);

  void OnPointerDown(const Pointer& pointer) override { Follow(pointer); }
  void OnDrag(const Pointer& pointer) override { Follow(pointer); }
  void Arrange() override;

  void Fields(auto& f) {
    Selectable::Fields(f);
    f("value", m_Value);
    f("fill", m_Fill);
    f("handle", m_Handle);
  }

 private:
  void Follow(const Pointer& pointer);

  float m_Value = 0;
  Ref<Object> m_Fill, m_Handle;
};
