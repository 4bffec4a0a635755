#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
#include "engine/window/Window.h"
#include "game/presentation/CameraMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/settings/SettingPanel.h"

// The screen's mode and the window's size. A change that isn't confirmed in time is taken back.

namespace {

constexpr float TimeToConfirm = 20;
constexpr Color SizeApplies{0.74f, 0.74f, 0.74f, 1}, SizeIdle{0.5f, 0.5f, 0.5f, 1};

SystermMgr& Settings() { return SystermMgr::Instance(); }
bool InAWindow() { return Settings().m_SceneType == ESceneSizeType::ViewSize; }

template <class E>
E Stepped(E value, int step) {
  return E((int(value) + int(E::Max) + step) % int(E::Max));
}

/// The next size that makes another window: all those that the desktop has no room for make the same.
ESceneSize SteppedSize(int step) {
  const ESceneSize old = Settings().m_SceneSize;
  ESceneSize next = Stepped(old, step);
  while (next != old && CameraMgr::WindowSize(next) == CameraMgr::WindowSize(old)) next = Stepped(next, step);
  return next;
}

}

/// Only a window has a size to choose.
void SettingPanel::ShowDisplay() {
  if (!m_DisplaySetSelect) return;
  Write("DisplaySettings/type/info", ToText(Settings().m_SceneType));
  const Vector2 window = CameraMgr::WindowSize(Settings().m_SceneSize);
  Write("DisplaySettings/size/info", fmt::format("{} × {}", window.x, window.y));
  const Object& size = Self().Child("DisplaySettings/size");
  size.Child("info").Get<Text>().SetColor(InAWindow() ? SizeApplies : SizeIdle);
  size.Get<SelectControl>().Hide = !InAWindow();
  m_DisplaySetSelect->CheckChild();
}

void SettingPanel::EnterDisplay() {
  ShowDisplay();
  m_DisplaySetSelect->SetControl(true, 0);
  m_PanelType = EPanelType::DisplaySettings;
  m_CashSizeType = Settings().m_SceneType;
  m_CashESceneSize = Settings().m_SceneSize;
}

void SettingPanel::ChangeDisplay(int step) {
  if (RowOf(*m_DisplaySetSelect) == "type")
    Settings().m_SceneType = Stepped(Settings().m_SceneType, step);
  else if (InAWindow())
    Settings().m_SceneSize = SteppedSize(step);
  ShowDisplay();
}

bool SettingPanel::DisplayChanged() const {
  return Settings().m_SceneType != m_CashSizeType || Settings().m_SceneSize != m_CashESceneSize;
}

void SettingPanel::OnClick_Apply() {
  if (m_PanelType != EPanelType::DisplaySettings) EnterDisplay();
  ApplyDisplay();
}

void SettingPanel::ApplyDisplay() {
  const bool changed = DisplayChanged();
  UIPageBase::PlayUIAudio(changed ? EUIAudioType::CursorSelect_Normal : EUIAudioType::CursorError);
  if (!changed) return;
  m_CashWindow = Window::WholeSize();
  CameraMgr::Instance().FollowSettings();
  ShowScreenPrompt();
}

void SettingPanel::RecoverScreenSet() {
  Settings().m_SceneType = m_CashSizeType;
  Settings().m_SceneSize = m_CashESceneSize;
  ShowDisplay();
}

/// Who leaves the group, and hasn't applied what he looked at, doesn't want it.
void SettingPanel::DropDisplay() {
  if (m_PanelType == EPanelType::DisplaySettings) RecoverScreenSet();
}

/// The groups below it close the gap.
void SettingPanel::LeaveOutDisplay() {
  Object* group = Self().TryChild("table/DisplaySettings");
  if (!group) return;
  group->SetActive(false);
  for (const auto& item : m_TitleSelect->Items())
    if (Object& other = item->Self(); other.AnchoredPosition().y < group->AnchoredPosition().y)
      other.SetAnchoredPosition(other.AnchoredPosition() + Vector2(0, group->Size().y));
  m_TitleSelect->CheckChild();
}

// --- the question

void SettingPanel::ShowScreenPrompt() {
  m_ScreenPrompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true);
  if (!m_ScreenPrompt) return RecoverScreen();
  m_PanelType = EPanelType::Confrim;
  m_BasePage->CheckInputListener(false);
  m_CountdownTime = TimeToConfirm;
  ChangeCountDown();
  m_ScreenPrompt->ConfirmCallback = {this, &SettingPanel::KeepScreenSet};
  m_ScreenPrompt->ConcelCallback = {m_ScreenPrompt.Get(), &PromptUI::Close};
  m_ScreenPrompt->ClosedCallback = {this, &SettingPanel::ScreenPromptClosed};
}

void SettingPanel::OnFrame() {
  ShowPrompts();
  if (!m_ScreenPrompt) return;
  m_CountdownTime -= Time::Delta();
  ChangeCountDown();
}

void SettingPanel::ChangeCountDown() {
  if (m_CountdownTime < 0) return m_ScreenPrompt->Close();
  m_ScreenPrompt->ShowPageNoTitle(Fill(GetText("SaveOperate_Text"), {ToText(int(m_CountdownTime))}), "SaveOperate",
                                  "no");
}

void SettingPanel::KeepScreenSet() {
  m_CashSizeType = Settings().m_SceneType;
  m_CashESceneSize = Settings().m_SceneSize;
  Settings().Save();
  BackToTitle();
}

/// The window gets the size that it had, which may have been one that the player has drawn himself.
void SettingPanel::RecoverScreen() {
  RecoverScreenSet();
  m_DisplaySetSelect->SetControl(true, 0);  // the row of the size may have gone
  CameraMgr::Instance().SetScreenType(m_CashSizeType);
  if (!InAWindow()) return;
  Window::SetSize(m_CashWindow);
  Window::Centre();
}

void SettingPanel::ScreenPromptClosed() {
  m_ScreenPrompt = nullptr;
  m_BasePage->CheckInputListener(!m_BasePage->IsClose);
  if (m_PanelType != EPanelType::Confrim) return;  // it was confirmed
  RecoverScreen();
  m_PanelType = EPanelType::DisplaySettings;
}
