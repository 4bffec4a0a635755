#pragma once
#include "game/ui/UIPageBase.h"

/// Asks for the key of the menu, and there points at the tab of her moves. The keys stay with the HUD and the menu.
class SkillUIGuidePage : public UIPageBase {
 public:
  /// The menu has opened.
  void OpenProperty();
  using UIPageBase::HidePage;
  void HidePage() override;

  // --- for its template
  /// The first panel has come, or gone.
  void AnimationEnd();
  void ReadyToClose();
  void OpenSkillPage();
  /// Of the pointers at the tab, shows that for the device in hand.
  void CheckDeviesType();

 private:
  void ViewPanel() override;
  void ShowPanel(std::string_view name);

  Ref<Object> m_CurGuide;
  bool m_In = false;  // it isn't closing
};
