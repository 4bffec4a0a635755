#pragma once
#include "engine/scene/Component.h"

/// Lifts a widget above the pages, as a guide does with what it explains.
class UIDepth : public Component {
 public:
  /// Lifted without canClick, it can be seen but not touched, unless an earlier lift has allowed that.
  static void SetDepth(Object& obj, int order, bool canClick);
  static void RemoveDepth(Object& obj);

  void OnStart() override { SetDepth(Self(), m_Order, true); }

  void Fields(auto& f) { f("order", m_Order); }

 private:
  int m_Order = 0;
};
