#pragma once
#include "game/core/MessageManager.h"
#include "game/ui/UIPageBase.h"

/// The menu, behind which the world stands still: what she owns, the date, a row of tabs, and the page of one of them.
/// Its keys step through the tabs, however deep the player is in a page, and leave it when that page has no use for
/// them.
class MenuPage : public UIPageBase {
 public:
  MenuPage();

  /// The name of the tab that shows; empty when she has none.
  std::string CurTab() const;
  /// Back to the play.
  void onEscEvent();

  /// In a guide the keys lead to the tab that it is about, and nowhere else.
  void EnterGuide(EGuideType type) override;
  Object& GetBloodBtn() const { return Child("menuButton/Blood"); }
  Object& GetSkillBtn() const { return Child("menuButton/Skill"); }
  /// Puts a guide's note where it covers no other tab.
  static void PutBelow(Object& tab, Object& note);

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void RegisterMessage() override;
  void ViewPanel() override;
  void CloseInput() override;
  void OnDataChange(const MsgParam& = {});

  // --- tabs
  void RefreshFunctions();
  void PreviousTab() { StepTab(-1); }
  void NextTab() { StepTab(1); }
  void StepTab(int step);
  void ChooseTab(std::string name);
  void OpenNextPage();
  void CloseChildPages();
  void CheckGuidePage(const std::string& name);

  // --- leaving
  void CancelPressed() { BackPressed(Action::Cancel); }
  void EscPressed() { BackPressed(Action::ESC); }
  void MenuPressed() { BackPressed(Action::Property); }
  void BackPressed(Action key);
  void BackReleased();

  Ref<HandleSelect> m_MenuButtonSelect;
  Ref<UIPageBase> m_ChildPage;
  EGuideType m_GuideType;
  bool m_BackIsDown = false;                // and the press was meant for the menu
  std::optional<std::string> m_TextBefore;  // what a slot would have kept of the book as it was opened
};
