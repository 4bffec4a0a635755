#pragma once
#include "game/ui/UIPageBase.h"

/// The page of a guide that leads through the menu: one of its panels at a time, over whatever has opened meanwhile.
class MenuGuidePage : public UIPageBase {
 protected:
  void ShowPanel(std::string_view name) {
    Self().SetIndex(std::numeric_limits<int>::max());
    if (m_CurGuide) m_CurGuide->SetActive(false);
    m_CurGuide = &Child(name);
    m_CurGuide->SetActive(true);
  }

  Ref<Object> m_CurGuide;
};
