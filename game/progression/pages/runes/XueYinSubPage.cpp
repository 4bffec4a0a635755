/*
 * Gives both rune pages their direction keys, their handover of keys with the tab, and their tips.
 * The four keys end in the Move of the derived page, and losing the keys ends in its EndHold.
 */
#include "game/progression/pages/runes/XueYinSubPage.h"

#include "game/progression/pages/runes/XueYinPage.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/ShowTipsPage.h"

namespace {
constexpr float TipTime = 2;
}

// A derived page that overrides this must call it as well, or its Move gets no direction keys.
void XueYinSubPage::RegisterEvents() {
  AddKeys(Action::Left, Trigger::Down, &XueYinSubPage::onLeftPressedEvent);
  AddKeys(Action::Right, Trigger::Down, &XueYinSubPage::onRightPressedEvent);
  AddKeys(Action::Up, Trigger::Down, &XueYinSubPage::onUpPressedEvent);
  AddKeys(Action::Down, Trigger::Down, &XueYinSubPage::onDownPressedEvent);
}

void XueYinSubPage::CheckInputListener(bool isActive) {
  TabPage::CheckInputListener(isActive);
  Child("Promt").SetActive(isActive);
  // A press begun before the keys were taken away must not go on counting towards a long one.
  if (!isActive) EndHold();
}

XueYinPage& XueYinSubPage::Tab() {
  // The detour through Ref turns a missing tab into an exception instead of a null reference.
  return *Ref<XueYinPage>(UIManager::Instance().GetUIPage<XueYinPage>(UIPage::XueYinPage));
}

void XueYinSubPage::TakeKeys() {
  // An active tab means that the titles are showing. In the guide the click is ignored, so that
  // only the tab's own OK key leads on.
  if (Tab().Active() && !Tab().IsInGuide()) Tab().Enter(ThisPage);
}

void XueYinSubPage::BackToTitles() {
  UIManager::Instance().Open(UIPage::XueYinPage, true);
  PlayUIAudio(EUIAudioType::HideDrawer);
}

void XueYinSubPage::BringGuideToFront() {
  UIManager::Instance().SetPageSibling(UIPage::XueYinGuidePage, std::numeric_limits<int>::max());
}

void XueYinSubPage::Tell(const std::string& words) { ShowTipsPage::Tell(words, TipTime); }
