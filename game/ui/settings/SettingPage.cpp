/*
 * Hosts the SettingPanel as a page and holds the scene paused while it is open. RegisterControl
 * builds the panel on this same object and gives it the page's input listener. When the panel is
 * done it calls PanelOver, which closes the page after a short delay, saves and gives the screen
 * back to the page before it. DoUpdate keeps the pad's icon in step with the device.
 */
#include "game/ui/settings/SettingPage.h"

#include "engine/ui/Image.h"
#include "game/flow/save/SystermMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/settings/SettingPanel.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(SettingPage);

namespace {

constexpr float QuitDelay = 0.1f;

UIManager& Pages() { return UIManager::Instance(); }

}

void SettingPage::RegisterControl() {
  AddInputListener();
  m_InputListener->m_CoversOthers = true;
  m_SettingPanel = Self().Add<SettingPanel>();
  m_SettingPanel->Init(*this, *m_InputListener);
  m_SettingPanel->OverCallback = {this, &SettingPage::PanelOver};
}

void SettingPage::ViewPanel() {
  m_SettingPanel->ViewPanel();
  PauseScene();
  SetLastPage(Pages().IsShown(UIPage::NewIdeaPage) ? UIPage::NewIdeaPage : UIPage::MainPage);
  // The ideas page is only hidden, not closed; QuitPage makes it active again.
  if (LastPage() == UIPage::NewIdeaPage) Pages().GetUIPage<UIPageBase>(UIPage::NewIdeaPage)->Self().SetActive(false);
}

void SettingPage::RefreshLanguage() { m_SettingPanel->RefreshLanuage(); }

/// A pad shows for as long as it is plugged in.
void SettingPage::DoUpdate() {
  const auto device = CheckKeyboardInput::Instance().CurDeviesType();
  // Works only in the frame in which the device changes: to PC it plays the icon's animation, to a
  // pad it sets that pad's picture.
  if (std::exchange(m_CurDeviesType, device) == device) return;
  if (device == CheckKeyboardInput::DeviesType::PC) return Child<TweenAnimation>("Handle/icon").Play(true);
  Image& icon = Child<Image>("Handle/icon");
  icon.SetPicture(Child<SpriteArrayCash>("Handle").GetByName(ToText(device)));
  Color color = icon.Color();
  color.a = 1;
  icon.SetColor(color);
}

// --- leaving

void SettingPage::CloseInput() {
  ResumeScene(true);
  UIPageBase::CloseInput();
}

void SettingPage::PanelOver() { Delay(QuitDelay, &SettingPage::QuitPage); }

void SettingPage::QuitPage() {
  // The page may already have been closed during the delay.
  if (IsClose) return;
  Pages().Close(UIPage::PromptUI);  // a finger may have raised a question meanwhile, which holds the keys
  Pages().Close(UIPage::SettingPage);
  SystermMgr::Instance().Save();
  if (auto* title = Pages().GetUIPage<BeginPage>(UIPage::BeginPage); title && LastPage() == UIPage::BeginPage)
    return title->BackToBeginPage();
  auto* ideas = Pages().GetUIPage<UIPageBase>(UIPage::NewIdeaPage);
  if (ideas && LastPage() == UIPage::NewIdeaPage) ideas->Self().SetActive(true);
}
