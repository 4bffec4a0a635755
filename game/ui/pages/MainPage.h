#pragma once
#include <string>

#include "game/core/NotBuilt.h"
#include "game/ui/UIPageBase.h"

/// The display over the game: HP, potions, bosses, countdowns.
class MainPage : public UIPageBase {
 public:
  void InitSelf() override;

  void InitBossHP(int) { NotBuilt(); }
  void SetBossHP(float) { NotBuilt(); }
  void SetBossHPText(float, float) { NotBuilt(); }
  void CloseBossHP() { NotBuilt(); }
  void TimeCountShow(float, const std::string&) { NotBuilt(); }
  void EndTimeCountShow() { NotBuilt(); }
  void SmokeCountDown(float, float) { NotBuilt(); }
  void RefreshMCData() { NotBuilt(); }
  void FadeLevelTitle(bool, const std::string&) { NotBuilt(); }
  void InitProp() { NotBuilt(); }
  void SaveEffectBegin() { NotBuilt(); }
  void ShowHurtEffect() { NotBuilt(); }
  void ShowSkipPanel(bool) { NotBuilt(); }
  void ShowMCProByLevel(bool) { NotBuilt(); }
};
