#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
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

}

/// Only a window has a size to choose.
void SettingPanel::ShowDisplay() {
  if (!m_DisplaySetSelect) return;
  Write("DisplaySettings/type/info", ToText(Settings().m_SceneType));
  Write("DisplaySettings/size/info", ToText(Settings().m_SceneSize));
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
    m_CashESceneSize = std::exchange(Settings().m_SceneSize, Stepped(Settings().m_SceneSize, step));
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
  CameraMgr::Instance().FollowSettings();
  ShowScreenPrompt();
}

/// A window that the player has drawn larger himself stays so, unless there is something to take back.
void SettingPanel::RecoverScreenSet() {
  if (!DisplayChanged()) return;
  Settings().m_SceneType = m_CashSizeType;
  if (InAWindow()) Settings().m_SceneSize = m_CashESceneSize;
  CameraMgr::Instance().FollowSettings();
  ShowDisplay();
}

/// The group is left for another one, which keeps what it shows: so that becomes true.
void SettingPanel::LeaveDisplay() {
  if (m_PanelType == EPanelType::DisplaySettings && DisplayChanged()) CameraMgr::Instance().FollowSettings();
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
  if (!m_ScreenPrompt) return RecoverScreenSet();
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
  BackToTitle();
}

void SettingPanel::ScreenPromptClosed() {
  m_ScreenPrompt = nullptr;
  m_BasePage->CheckInputListener(!m_BasePage->IsClose);
  if (m_PanelType != EPanelType::Confrim) return;  // it was confirmed
  RecoverScreenSet();
  m_PanelType = EPanelType::DisplaySettings;
}
