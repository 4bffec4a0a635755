#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
#include "game/presentation/CameraMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/settings/SettingPanel.h"

// The screen's mode and the window's size. A change that isn't confirmed in time is taken back.

namespace {

constexpr float TimeToConfirm = 20;
constexpr Color SizeApplies{0.74f, 0.74f, 0.74f, 1}, SizeIdle{0.15f, 0.15f, 0.15f, 1};

SystermMgr& Settings() { return SystermMgr::Instance(); }
bool InAWindow() { return Settings().m_SceneType == ESceneSizeType::ViewSize; }

template <class E>
E Stepped(E value, int step) {
  return E((int(value) + int(E::Max) + step) % int(E::Max));
}

void Apply() {
  CameraMgr::Instance().SetScreenType(Settings().m_SceneType);
  if (InAWindow()) CameraMgr::Instance().SetScreenResolution(Settings().m_SceneSize);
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

void SettingPanel::ApplyDisplay() {
  const bool changed = Settings().m_SceneType != m_CashSizeType || Settings().m_SceneSize != m_CashESceneSize;
  UIPageBase::PlayUIAudio(changed ? EUIAudioType::CursorSelect_Normal : EUIAudioType::CursorError);
  if (!changed) return;
  Apply();
  ShowScreenPrompt();
}

void SettingPanel::RecoverScreenSet() {
  Settings().m_SceneType = m_CashSizeType;
  if (InAWindow()) Settings().m_SceneSize = m_CashESceneSize;
  Apply();
  ShowDisplay();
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
