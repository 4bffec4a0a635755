#pragma once
#include "game/ui/UIPageBase.h"

/// A question with two answers. Who asks opens the page, fills it and sets the callbacks, in this order.
class PromptUI : public UIPageBase {
 public:
  /// All are keys of the language tables.
  void ShowPage(const std::string& title, const std::string& desc, const std::string& confirm,
                const std::string& cancel);
  void ShowPageNoTitle(const std::string& desc, const std::string& confirm, const std::string& cancel);
  void Close();

  /// An answer without a callback can't be given. After either the page closes.
  Callback<> ConfirmCallback, ConcelCallback;
  /// However it closes, also by the keys that go back, which give neither answer.
  Callback<> ClosedCallback;

  void ShowPage(bool openInput, Callback<> callback) override;
  void HidePage() override;
  using UIPageBase::HidePage;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void Fill(const std::string& panel, const std::string& desc, const std::string& confirm, const std::string& cancel);
  void DelayActiveListener() { CheckInputListener(!IsClose); }
  void left();
  void right();
  void OnClickConfirm();

  Ref<HandleSelect> m_HandleSelect, m_NorHandleSelect;  // the panels with and without a title
  Ref<HandleSelect> m_CurSelect;
};
