#pragma once
#include "game/story/guides/drills/DrillPage.h"

/// The drill with the dual blades: one step, which is also over when her partner is.
class DualBladeGuidePage : public DrillPage {
 public:
  DualBladeGuidePage() : DrillPage(EGuideType::DBSkill) {}

  /// Together with the button that goes on.
  void CheckInputListener(bool isActive) override;

 private:
  void RegisterEvents() override;
  void ViewPanel() override;
  void WatchDrill() override;
  int Partner() const override { return 900; }
  const char* LongestLine() const override { return "iconText"; }
};
