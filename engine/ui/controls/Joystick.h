#pragma once
#include "engine/base/Event.h"
#include "engine/ui/Pointers.h"

/// A stick for a thumb: a base and, inside of it, the knob that follows the finger. It stands where it was put or, as a
/// floating one, comes to where the finger lands in its rectangle. A finger that is there before the stick pushes it as
/// soon as that is back.
///
///   <Joystick base="Base" knob="Base/Knob" floating="true"/>
class Joystick : public Touchable {
 public:
  /// How far it is pushed, up to a length of 1; only when that has changed. In its middle it isn't pushed.
  Event<Vector2> m_Moved;
  /// The finger is lifted, or the stick switched off under it.
  Event<> m_Released;
  /// It has come to point straight in one of the four directions; between them none is pressed.
  Event<> m_Up, m_Down, m_Left, m_Right;

  /// Where the base can be seen now: a floating one only under a finger.
  bool Visible() const { return m_Held || !m_Floating; }
  /// As if the finger were lifted.
  void Release();

  void OnPointerDown(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnPointerUp(const Pointer& pointer) override;
  bool TakesResting() const override { return true; }
  void OnDisable() override;
  void OnEnable() override;

  void Fields(auto& f) {
    f("base", m_Base);
    f("knob", m_Knob);
    f("floating", m_Floating);
  }

 private:
  void Centre();

  Ref<Object> m_Base, m_Knob;
  bool m_Floating = false;
  bool m_Held = false;
  Pointer m_Finger;  // that holds it; another one means nothing meanwhile
  Vector2 m_Push{0, 0};
  Event<>* m_Direction = nullptr;  // the last one pressed
};
