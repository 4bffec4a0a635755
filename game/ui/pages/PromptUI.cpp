/*
 * Puts a question on one of two panels and passes the answer to the callbacks of whoever asked.
 * Opening resets both lists and leaves the keys deaf for a moment; Fill then writes the texts and
 * chooses the list that the left and right keys move in. Confirming runs the callback that belongs
 * to the current button and closes the page, and HidePage forgets both answers before it reports
 * the closing.
 */
#include "game/ui/pages/PromptUI.h"

#include "engine/ui/Text.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(PromptUI);

namespace {
constexpr float DeafTime = 0.1f;  // so that the key which asked doesn't answer too
}

void PromptUI::RegisterControl() {
  AddInputListener();
  m_InputListener->m_CoversOthers = true;
  m_HandleSelect = Child("TitlePanel").Add<HandleSelect>();
  m_NorHandleSelect = Child("NormalPanel").Add<HandleSelect>();
  m_HandleSelect->Reresh();
  m_NorHandleSelect->Reresh();
}

void PromptUI::RegisterEvents() {
  for (const Action key : {Action::Left, Action::Left2}) AddKey(key, Trigger::Down, &PromptUI::left);
  for (const Action key : {Action::Right, Action::Right2}) AddKey(key, Trigger::Down, &PromptUI::right);
  for (const Action key : {Action::Cancel, Action::ESC}) AddKey(key, Trigger::Up, &PromptUI::Close);
  for (const Action key : {Action::OK, Action::Enter}) AddKey(key, Trigger::Down, &PromptUI::OnClickConfirm);
  BindItems(*m_NorHandleSelect, "Button", &PromptUI::OnClickConfirm);
  BindItems(*m_HandleSelect, "Button", &PromptUI::OnClickConfirm);
}

// --- asking

void PromptUI::ShowPage(bool, Callback<> callback) {
  // The caller's wish for open input is passed over: the keys stay shut until DelayActiveListener,
  // which leaves them shut if the page has closed by then.
  UIPageBase::ShowPage(false, std::move(callback));
  Delay(DeafTime, &PromptUI::DelayActiveListener);
  // Which panel will be used isn't known before Fill, so both lists start at their first button.
  m_HandleSelect->SetFirstActive();
  m_NorHandleSelect->SetFirstActive();
}

void PromptUI::ShowPage(const std::string& title, const std::string& desc, const std::string& confirm,
                        const std::string& cancel) {
  Child<Text>("TitlePanel/Title").SetText(GetText(title));
  Fill("TitlePanel", desc, confirm, cancel);
}

void PromptUI::ShowPageNoTitle(const std::string& desc, const std::string& confirm, const std::string& cancel) {
  Fill("NormalPanel", desc, confirm, cancel);
}

void PromptUI::Fill(const std::string& panel, const std::string& desc, const std::string& confirm,
                    const std::string& cancel) {
  Child<Text>(panel + "/Des").SetText(GetText(desc));
  Child<Text>(panel + "/Confirm/Text").SetText(GetText(confirm));
  Child<Text>(panel + "/Cancel/Text").SetText(GetText(cancel));
  m_CurSelect = &Child<HandleSelect>(panel);
  for (const auto& list : {m_HandleSelect, m_NorHandleSelect}) list->Self().SetActive(list == m_CurSelect);
}

// --- answering

void PromptUI::left() {
  PlayUIAudio(EUIAudioType::MenuSelect);
  m_CurSelect->Change(HandleSelect::Dirction::Left);
}

void PromptUI::right() {
  PlayUIAudio(EUIAudioType::MenuSelect);
  m_CurSelect->Change(HandleSelect::Dirction::Right);
}

void PromptUI::OnClickConfirm() {
  const std::string& name = m_CurSelect->CurObject().Name();
  // A copy, since the answer may close the page itself, and HidePage would then empty the callback
  // while it runs.
  const Callback<> answer = name == "Confirm" ? ConfirmCallback : name == "Cancel" ? ConcelCallback : nullptr;
  if (!answer) return;
  answer();
  Close();
}

/// An answer may have closed it already, and asked the next question with a new page.
void PromptUI::Close() {
  auto& pages = UIManager::Instance();
  if (pages.GetUIPage<PromptUI>(UIPage::PromptUI) == this) pages.Close(UIPage::PromptUI);
}

void PromptUI::HidePage() {
  ConfirmCallback = ConcelCallback = nullptr;
  UIPageBase::HidePage();
  // Copied too, as whoever is called may open the page again and set a new one.
  const auto closed = ClosedCallback;
  closed();
}
