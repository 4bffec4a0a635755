#pragma once
#include "game/story/guides/drills/DrillPage.h"

/// The drill with the great sword: a guard, then a shield. Any key goes on from its cards.
class GreatSwordGuidePage : public DrillPage {
 public:
  GreatSwordGuidePage() : DrillPage(EGuideType::GSSkill) {}

  using UIPageBase::HidePage;
  void HidePage() override;
  void DoUpdate() override;

 private:
  void WatchDrill() override;
  /// Who guards, then who has a shield.
  int Partner() const override { return m_state == ESubState::page1 ? 900 : 901; }
  const char* LongestLine() const override { return m_state == ESubState::page1 ? "iconText_1" : "str_1"; }

  float m_AloneTime = 0;  // for which she has had no partner in this step
};
