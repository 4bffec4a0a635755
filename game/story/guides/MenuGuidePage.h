#pragma once
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

/// The page of a guide that leads through the menu: one of its panels at a time, over whatever has opened meanwhile.
class MenuGuidePage : public UIPageBase {
 protected:
  void ShowPanel(std::string_view name) {
    Self().SetIndex(std::numeric_limits<int>::max());
    if (m_CurGuide) m_CurGuide->SetActive(false);
    m_CurGuide = &Child(name);
    m_CurGuide->SetActive(true);
  }

  /// Whose key of the menu it waits for; none without one.
  static MainPage* Hud() { return UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage); }

  Ref<Object> m_CurGuide;
};
