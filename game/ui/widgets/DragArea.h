#pragma once
#include "engine/base/Event.h"
#include "engine/ui/Pointers.h"

/// Tells of every drag over its widget, in any direction.
class DragArea : public Touchable {
 public:
  /// The way since the last time, in the widget's own units.
  Event<Vector2> m_Dragged;

  void OnDrag(const Pointer& pointer) override { m_Dragged(pointer.moved / Vector2(Self().WorldScale())); }
};
