#pragma once
#include <optional>

#include "game/progression/pages/TabPage.h"
#include "game/progression/pages/runes/widgets/RuneFigures.h"
#include "game/progression/pages/runes/widgets/WPXueyin.h"

class HandleMgr;

/// The menu's first tab: her weapons and her potion, what is told of each, and a weapon's figures and runes. It changes
/// nothing, and the way back is the menu's.
class PropertyPage : public TabPage {
 public:
  void RefreshLanguage() override;
  /// The guides through the menu take its keys.
  void EnterGuide(EGuideType type) override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  void InitWeapon();
  void ShowInfo();
  void ShowWeapon(WeaponType weapon);

  void OnClick_WeaponBtn();
  void onLeftPressedEvent();
  void onRightPressedEvent();
  void onUpPressedEvent();
  void onDownPressedEvent();
  void Moved(bool moved);

  Ref<HandleMgr> m_HandleMgr;
  Ref<HandleSelect> m_WeaponSelect;
  std::vector<WPXueyin> m_WPXueyins;  // by weapon
  std::optional<RuneFigures> m_Figures;
};

/// Fills a list of her properties, as far as it has texts that are called like them.
class PropertyDataPage {
 public:
  /// The values, in "HP_Info" and so on. With onlyMax her health is told as if it were full.
  static void InitData(const Object& rootTransform, bool onlyMax);
  /// Their labels, in "HP" and so on, and the "title".
  static void InitLanguage(const Object& rootTransform);
};
