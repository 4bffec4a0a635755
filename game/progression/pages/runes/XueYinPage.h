#pragma once
#include "game/progression/pages/TabPage.h"
#include "game/ui/widgets/SpriteArrayCash.h"

/// The menu's tab of runes. It has two pages, one to activate them and one to put them on, and keeps the pictures of
/// both. It shows, as a frame around one of their two titles, only while the player chooses between them; of the three
/// only one has the keys at any time.
class XueYinPage : public TabPage {
 public:
  /// Shows XueYinActivePage or XueYinEquipPage in place of the other, and gives it the keys.
  void Enter(UIPage page);
  /// The keys that turn the menu's tabs go through its pages.
  bool StepInside(int step) override;
  /// Enters the one whose title is framed, and tells a guide.
  void onOKPressedEvent();

  using TabPage::HidePage;
  /// Its two pages go with it, and what was put on the weapon in her hand begins to work.
  void HidePage() override;
  void RefreshLanguage() override;

  /// In its guide the frame can't be moved: it stands on the first title, and on the second when the player is back.
  void EnterGuide(EGuideType type) override;
  void EndGuide() override { isXueyingGuide = false; }
  bool IsInGuide() const { return isXueyingGuide; }

  SpriteArrayCash& GetCrystalTex() const { return *m_CrystalTex; }
  SpriteArrayCash& GetBloodStainTex() const { return *m_BloodStainTex; }
  SpriteArrayCash& GetBloodGradeTex() const { return *m_BloodGradeTex; }

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  void TakeKeys(std::string_view title);
  void onLeftPressedEvent();
  void onRightPressedEvent();

  Ref<HandleSelect> m_TableSelect;
  Ref<SpriteArrayCash> m_CrystalTex, m_BloodStainTex, m_BloodGradeTex;
  bool isXueyingGuide = false;
};
