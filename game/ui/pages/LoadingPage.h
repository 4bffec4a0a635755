#pragma once
#include "game/ui/UIPageBase.h"

/// Covers the time until a level is there: with a picture and a tip, or in black after an animation.
class LoadingPage : public UIPageBase {
 public:
  void SetLastPage(UIPage lastPage) override;
  /// The animation that it followed goes too.
  void HidePage(bool fadeOut) override;
  using UIPageBase::HidePage;

 private:
  void ViewPanel() override;
};
