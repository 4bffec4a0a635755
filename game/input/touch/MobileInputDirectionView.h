#pragma once
#include <map>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/ui/Pointers.h"

/// A pad over which a finger drags a knob. It holds one of four directions, and none near its middle.
class MobileInputDirectionView : public Touchable {
 public:
  enum class Direction { None, Up, Down, Left, Right };
  /// Called with true as the direction is pressed and with false as it is let go. The first one of a direction stays.
  void RegisterDirection(Direction dir, Callback<bool> callback);

  void OnStart() override { Self().SetSize({m_InputSize, m_InputSize}); }
  void OnEnable() override { EndDrag(); }
  void OnDisable() override { EndDrag(); }
  void OnPointerDown(const Pointer& pointer) override { OnDrag(pointer); }
  void OnDrag(const Pointer& pointer) override;
  void OnPointerUp(const Pointer&) override { EndDrag(); }

  void Fields(auto& f) {
    f("m_ImgControl", m_ImgControl);
    f("m_InputSize", m_InputSize);
    f("m_IgnoreSize", m_IgnoreSize);
  }

 private:
  void EndDrag();
  void Hold(Direction dir);

  Ref<Object> m_ImgControl;  // the knob
  float m_InputSize = 238;   // the pad's side
  float m_IgnoreSize = 50;   // around its middle
  std::map<Direction, Callback<bool>> m_InputEventDict;
  Direction m_CurDir = Direction::None;
};
ENUM_NAMES(MobileInputDirectionView::Direction, None, Up, Down, Left, Right)
