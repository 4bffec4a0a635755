#pragma once
#include "game/progression/pages/TabPage.h"
#include "game/progression/pages/runes/XueYinListPanel.h"
#include "game/ui/widgets/selection/HandleSelect.h"

class XueYinPage;

/// What the two pages of the tab of runes share: a list to walk in, a key that is held, and the way back to the tab.
class XueYinSubPage : public TabPage {
 public:
  /// Shows what has happened to her runes meanwhile; what is chosen stays so.
  virtual void Refresh() = 0;

  /// Its key prompts show only while it has the keys.
  void CheckInputListener(bool isActive) override;
  void DoDisable() override { EndHold(); }

 protected:
  using Dirction = HandleSelect::Dirction;
  static constexpr float HoldTime = 1;

  void RegisterEvents() override;
  /// A direction key is pressed.
  virtual void Move(Dirction dirction) = 0;
  /// The key that is being held counts for nothing any more.
  virtual void EndHold() = 0;

  /// Throws when it isn't there.
  static XueYinPage& Tab();
  /// A click on it gives it the keys back.
  void TakeKeys();
  /// The keys go to the tab's titles.
  static void BackToTitles();
  static void BringGuideToFront();
  static void Tell(const std::string& words);

  XueYinListPanel m_XueYinListPanel;

 private:
  void onLeftPressedEvent() { Move(Dirction::Left); }
  void onRightPressedEvent() { Move(Dirction::Right); }
  void onUpPressedEvent() { Move(Dirction::Up); }
  void onDownPressedEvent() { Move(Dirction::Down); }
};
