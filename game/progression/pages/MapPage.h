#pragma once
#include "game/progression/pages/TabPage.h"

/// The map of the river country, larger than its view. It opens on the level that she is in, and is moved by the
/// directions or dragged.
class MapPage : public TabPage {
 public:
  void RefreshLanguage() override;
  void DoUpdate() override;

  /// The nearest place of the map at which it covers the view.
  static Vector3 GetTruePos(Vector3 pos);

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  template <bool MapPage::*direction>
  void BindDirection(Action action);
  template <bool MapPage::*direction, bool held>
  void Hold() {
    this->*direction = held;
  }
  void Pan(Vector2 by);
  void onCancelPressedEvent() { LeaveMenu(); }

  Ref<Object> m_Map, m_Pos;
  bool m_Right = false, m_Left = false, m_Up = false, m_Down = false;
};
