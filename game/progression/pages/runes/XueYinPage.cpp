/*
 * Moves the keys between the framed titles and the two pages behind them. OK or a tab step leads
 * to Enter, which hides the titles and shows one page; TakeKeys goes the other way, framing a
 * title and silencing both pages. The flag isXueyingGuide freezes the frame and decides which
 * title ViewPanel picks.
 */
#include "game/progression/pages/runes/XueYinPage.h"

#include "engine/scene/Classes.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/pages/runes/XueYinSubPage.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(XueYinPage);

namespace {

constexpr UIPage SubPages[] = {UIPage::XueYinActivePage, UIPage::XueYinEquipPage};

// Can be null, which is why TakeKeys and Enter test the result.
XueYinSubPage* SubPage(UIPage id) { return UIManager::Instance().GetUIPage<XueYinSubPage>(id); }

}

void XueYinPage::RegisterControl() {
  AddInputListener();
  m_TableSelect = &Child<HandleSelect>("bg1/Select");
  m_CrystalTex = &Child<SpriteArrayCash>("CrystalCash");
  m_BloodStainTex = &Child<SpriteArrayCash>("XueYinCash");
  m_BloodGradeTex = &Child<SpriteArrayCash>("XueYinGradeCash");
}

/// The way back is the menu's.
void XueYinPage::RegisterEvents() {
  AddKeys(Action::Left, Trigger::Down, &XueYinPage::onLeftPressedEvent);
  AddKeys(Action::Right, Trigger::Down, &XueYinPage::onRightPressedEvent);
  AddKeys(Action::OK, Trigger::Down, &XueYinPage::onOKPressedEvent);
}

void XueYinPage::RefreshLanguage() {
  OfferKeys("Promt", {{"J", Action::OK, "runesOpen"}, {"K", Action::Cancel, "back"}});
}

void XueYinPage::ViewPanel() {
  RefreshLanguage();
  TakeKeys(isXueyingGuide || UIManager::Instance().IsShown(UIPage::XueYinEquipPage) ? "equip" : "active");
}

// It only takes the keys from the two pages; it doesn't switch on the tab's own listener.
void XueYinPage::TakeKeys(std::string_view title) {
  m_TableSelect->SetActiveByName(title);
  for (const UIPage id : SubPages)
    if (auto* page = SubPage(id)) page->CheckInputListener(false);
}

void XueYinPage::HidePage() {
  for (const UIPage id : SubPages) UIManager::Instance().Close(id);
  XueYinMgr::Instance().ChangeWeapon(WeaponMgr::Instance().CurWeapon());
  TabPage::HidePage();
}

// --- choosing a page

void XueYinPage::onLeftPressedEvent() { SoundStep(!isXueyingGuide && m_TableSelect->ChangeLeft()); }

// In the guide the && stops before ChangeRight, so the frame stays and SoundStep gets false.
void XueYinPage::onRightPressedEvent() { SoundStep(!isXueyingGuide && m_TableSelect->ChangeRight()); }

void XueYinPage::onOKPressedEvent() {
  const bool equip = m_TableSelect->CurObject().Name() == "equip";
  PlayUIAudio(EUIAudioType::ShowDrawer);
  Enter(equip ? UIPage::XueYinEquipPage : UIPage::XueYinActivePage);
  // Sent after Enter, so the page is already active and refreshed when the guide hears of it.
  if (isXueyingGuide)
    GameGuideMgr::Instance().SendMessage(equip ? EGuideMsg::enterXueYinEquip : EGuideMsg::enterXueYinActive);
}

// A missing page returns before anything is touched, or the titles would vanish with nothing in
// their place. Refresh comes last, when the page is active and has the keys.
void XueYinPage::Enter(UIPage page) {
  if (!SubPage(page)) return;
  CheckInputListener(false);
  Self().SetActive(false);
  for (const UIPage id : SubPages) {
    auto* one = SubPage(id);
    if (!one) continue;
    one->Self().SetActive(id == page);
    one->CheckInputListener(id == page);
  }
  SubPage(page)->Refresh();
}

// A positive step means the equip page, any other the activating one. Step 1 from the activating
// page enters the equip page; another step 1 finds it shown and returns false, with no sound.
bool XueYinPage::StepInside(int step) {
  const UIPage next = step > 0 ? UIPage::XueYinEquipPage : UIPage::XueYinActivePage;
  if (UIManager::Instance().IsShown(next)) return false;
  PlayUIAudio(EUIAudioType::TabScroll_SE);
  Enter(next);
  return true;
}

// Any guide gives the tab its keys, but only the XueYin one freezes the frame. TakeKeys stands
// last so that "active" is framed in the end, since ViewPanel picks "equip" while the flag is set.
void XueYinPage::EnterGuide(EGuideType type) {
  CheckInputListener(true);
  if (type != EGuideType::XueYin) return;
  isXueyingGuide = true;
  Self().SetActive(true);
  TakeKeys("active");
}
