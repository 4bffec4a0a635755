#pragma once
#include "game/story/guides/MenuGuidePage.h"

/// Asks for the key of the menu, and there points at the tab of her moves. The keys stay with the HUD and the menu.
class SkillUIGuidePage : public MenuGuidePage {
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

  bool m_In = false;  // it isn't closing
};
