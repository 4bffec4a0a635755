#pragma once
#include <optional>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

class Painter;

/// What holds for a widget because of what lies above it in the tree.
struct Surroundings {
  float alpha = 1;
  bool catchesPointer = true;
  int order = 0;               // a higher one lies on top, whatever the tree says
  std::optional<Bounds> clip;  // in pixels of the screen
};

/// A component that takes part in a page below a Canvas.
class Widget : public Component {
 public:
  /// Changes what holds for its object and all below it.
  virtual void Surround(Surroundings&) const {}
  /// Brings rectangles in order, before a picture in which anything has changed; again as long as something moves.
  virtual void Arrange() {}

 protected:
  /// Writes a field that can be seen.
  template <class T>
  static bool Change(T& field, const T& value) {
    if (field == value) return false;
    field = value;
    ++Object::s_WidgetChanges;
    return true;
  }
};

/// What can be seen of a widget: images and texts. It catches the pointers over its rectangle, even while it has
/// nothing to show; what should not keep them from widgets below says catchesPointer="false". Only enabled ones count.
class Graphic : public Widget {
 public:
  bool m_CatchesPointer = true;

  ::Color Color() const { return m_Color; }
  void SetColor(::Color color) { Change(m_Color, color); }

  /// In its own units, over LocalBounds().
  virtual void Draw(Painter& painter) const = 0;

  void Fields(auto& f) {
    f("color", m_Color);
    f("catchesPointer", m_CatchesPointer);
  }

 private:
  ::Color m_Color;
};

/// In which directions a rectangle takes the size of what it holds.
enum class Fit { None, Width, Height, Both };
ENUM_NAMES(Fit, None, Width, Height, Both)
void FitSize(Object& object, Fit fit, Vector2 size);
