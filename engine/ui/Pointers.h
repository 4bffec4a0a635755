#pragma once
#include <map>
#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/Widget.h"

/// A finger on the screen, or the mouse. Places are pixels of the screen.
struct Pointer {
  int number = 0;  // the mouse is 0
  Vector2 position{0, 0};
  Vector2 moved{0, 0};  // since the last call
  Vector2 pressedAt{0, 0};
  Vector2 wheel{0, 0};
};

/// A component that hears the pointers over its object. The topmost graphic under a pointer catches it; from there
/// upward the nearest object hears it whose components have a method for it. They also hear how it ends, even when they
/// are switched off by then or the pointer has gone elsewhere.
class Touchable : public Widget {
 public:
  /// These two are for every object from the one that caught the pointer up to the canvas. A finger enters as it goes
  /// down and exits as it is lifted; when one slides, the old objects hear the exit before the new ones are entered.
  virtual void OnPointerEnter(const Pointer&) {}
  virtual void OnPointerExit(const Pointer&) {}

  virtual void OnPointerDown(const Pointer&) {}
  virtual void OnPointerUp(const Pointer&) {}
  /// Whether a finger that came down here before it was there presses it as it appears.
  virtual bool TakesResting() const { return false; }
  /// Pressed and released on the same object, with no drag between.
  virtual void OnPointerClick(const Pointer&) {}

  virtual void OnDragBegin(const Pointer&) {}
  virtual void OnDrag(const Pointer&) {}
  virtual void OnDragEnd(const Pointer&) {}

  virtual void OnWheel(const Pointer&) {}

  /// For what is tapped, as it goes: whoever taps its place in the next moment still meant this one, so nothing else
  /// that has come there hears a click.
  void GiveWay() const;

  /// What a class listens to; kept with its hooks.
  enum Ear : unsigned { Hover = 1 << 8, Press = 1 << 9, Click = 1 << 10, Drag = 1 << 11, Wheel = 1 << 12 };
  template <class T>
  static constexpr unsigned HooksOf() {
    using Base = Touchable;
    const bool hover =
        Differ(&T::OnPointerEnter, &Base::OnPointerEnter) || Differ(&T::OnPointerExit, &Base::OnPointerExit);
    const bool press = Differ(&T::OnPointerDown, &Base::OnPointerDown) || Differ(&T::OnPointerUp, &Base::OnPointerUp);
    const bool drag = Differ(&T::OnDragBegin, &Base::OnDragBegin) || Differ(&T::OnDrag, &Base::OnDrag) ||
                      Differ(&T::OnDragEnd, &Base::OnDragEnd);
    return Component::HooksOf<T>() | hover * Hover | press * Press | drag * Drag |
           Differ(&T::OnPointerClick, &Base::OnPointerClick) * Click | Differ(&T::OnWheel, &Base::OnWheel) * Wheel;
  }
};

/// Knows the selected widget: the button, toggle or other control that was pressed last, none after a press beside them
/// all. Nothing in the engine acts on it.
class EventSystem : public Component {
 public:
  Ref<Object> m_Selected;

  void OnEnable() override { s_Current = this; }
  void OnDisable() override { s_Current = nullptr; }
  static EventSystem* Current() { return s_Current; }

 private:
  static inline EventSystem* s_Current = nullptr;
};

/// Follows each pointer over the widgets and tells them.
class PointerTracker {
 public:
  /// What the pointers did in this frame.
  void Hear(const std::vector<PointerEvent>& events);
  /// Nothing is pressed or dragged any more, and nothing was clicked.
  void LetGo();

 private:
  using Listeners = std::vector<Ref<Touchable>>;
  using Method = void (Touchable::*)(const Pointer&);

  struct Track {
    Pointer pointer;
    Vector2 anchor{0, 0};  // where the finger rests, more or less
    Listeners over, pressed, clicked, dragged;
    bool dragging = false;
  };

  static Listeners Nearest(Object* caught, Touchable::Ear ear);
  static Listeners AllAbove(Object* caught, Touchable::Ear ear);
  static void Tell(const Listeners& listeners, Method method, const Pointer& pointer);

  void ShowMouse(const std::vector<PointerEvent>& events);
  static Vector2 PlaceOf(Track& track, const PointerEvent& event);
  void Move(Track& track, Object* caught);
  void Down(Track& track, Object* caught);
  void Rest(Track& track);
  void Drag(Track& track);
  void Up(Track& track, Object* caught);

  std::map<int, Track> m_Tracks;
  bool m_MouseInHand = false;
  float m_MouseAtRest = 0;  // seconds
  uint32_t m_Changes = 0;
};
