#pragma once
#include <set>

#include "engine/ui/Pointers.h"
#include "game/input/InputMapData.h"

/// A button on the screen that stands for an action. It is down while any finger holds it, and no longer than it is
/// there; meanwhile its child "Light" shows, if it has one. The mouse is no finger.
class TouchKey : public Touchable {
 public:
  /// Pressed: a finger holds it from going down on it until it is lifted. Entered: for as long as it lies on it.
  enum class Hold { Pressed, Entered };
  void Init(InputMapData::EEventFunctionType action, Hold hold, bool dips);
  /// As if all fingers were lifted.
  void Release();

  void OnPointerDown(const Pointer& pointer) override { Touch(Hold::Pressed, pointer, true); }
  void OnPointerUp(const Pointer& pointer) override { Touch(Hold::Pressed, pointer, false); }
  void OnPointerEnter(const Pointer& pointer) override { Touch(Hold::Entered, pointer, true); }
  void OnPointerExit(const Pointer& pointer) override { Touch(Hold::Entered, pointer, false); }
  void OnDisable() override {
    Release();
    GiveWay();
  }

 private:
  void Touch(Hold hold, const Pointer& pointer, bool down);
  void Send(bool down) const;
  void Dip();

  InputMapData::EEventFunctionType m_Action = InputMapData::EEventFunctionType::Max;
  Hold m_Hold = Hold::Pressed;
  bool m_Dips = false;
  Vector3 m_BornScale{1, 1, 1};
  std::set<int> m_Fingers;
};
