#pragma once
#include "game/story/guides/GameGuide.h"

/// Leads into the menu, and to the tab of her moves.
class GameGuideSkillUI : public GameGuide {
 public:
  GameGuideSkillUI() : GameGuide(EGuideType::SkillUI) {}

  void SetStart() override;
  void CheckMassage(EGuideMsg megs) override;

 private:
  void Finish();
};

/// Leads into the menu, where she wakes a rune and puts it on a weapon.
class GameGuideXueYin : public GameGuide {
 public:
  GameGuideXueYin() : GameGuide(EGuideType::XueYin) {}

  void SetStart() override;
  void CheckMassage(EGuideMsg megs) override;
};
