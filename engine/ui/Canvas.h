#pragma once
#include "engine/ui/Widget.h"

/// The top of all pages. What lies below it is drawn over the cameras' picture, later siblings on top. It is 1920 by
/// 1080 units large, and larger in one direction where the screen has another shape. A widget's place in the world is
/// the pixel on which it lies.
class Canvas : public Widget {
 public:
  static constexpr Vector2 Reference{1920, 1080};
  /// Pixels of one unit on a screen of this size.
  static float ScaleOn(Vector2 screen);
  static float Scale();

  /// The topmost widget that catches a pointer at this pixel, or none.
  static Object* At(Vector2 pixel);

  void OnEnable() override;
  void OnDisable() override;
  /// Takes the screen's size.
  void Fit();
  void Surround(Surroundings& all) const override { all.order = m_Order; }

  void Fields(auto& f) { f("order", m_Order); }

 private:
  int m_Order = 0;
};

/// Makes all that lies below more or less visible, and decides whether it hears pointers.
class CanvasGroup : public Widget {
 public:
  /// Also off: its buttons, toggles and sliders don't answer, yet nothing below the group hears the pointer instead.
  bool m_Interactable = true;
  /// Off: pointers go through to what lies below.
  void SetCatchesPointer(bool catches) { Change(m_CatchesPointer, catches); }

  float Alpha() const { return m_Alpha; }
  void SetAlpha(float alpha) { Change(m_Alpha, std::clamp(alpha, 0.0f, 1.0f)); }

  void Surround(Surroundings& all) const override;

  void Fields(auto& f) {
    f("alpha", m_Alpha);
    f("interactable", m_Interactable);
    f("catchesPointer", m_CatchesPointer);
  }

 private:
  float m_Alpha = 1;
  bool m_CatchesPointer = true;
};

/// Cuts off what lies below at the edges of its rectangle, which must stand upright.
class Mask : public Widget {
 public:
  void Surround(Surroundings& all) const override;
};

/// Draws its object and all below it later than widgets of a lower order; others have 0.
class OrderOverride : public Widget {
 public:
  int Order() const { return m_Order; }
  bool CatchesPointer() const { return m_CatchesPointer; }
  /// Without pointers it can be seen but not touched.
  void Set(int order, bool catchesPointer);

  void Surround(Surroundings& all) const override;

  void Fields(auto& f) {
    f("order", m_Order);
    f("catchesPointer", m_CatchesPointer);
  }

 private:
  int m_Order = 1;
  bool m_CatchesPointer = true;
};
