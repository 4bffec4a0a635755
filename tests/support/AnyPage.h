#pragma once
#include "game/ui/UIPageBase.h"

/// Looks into pages: what hears a page's keys must end with it.
struct AnyPage : UIPageBase {
  static std::weak_ptr<InputListener> ListenerOf(const UIPageBase& page) { return page.*&AnyPage::m_InputListener; }
};
