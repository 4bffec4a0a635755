/*
 * Plays the two guides that lead through the menu. SetStart() clears away the other one, opens the
 * guide's own page, subscribes to the messages and makes her stand while the main page waits for
 * the menu key. From then on CheckMassage() drives everything: each message that the menu pages
 * send moves the guide on, with Enter() telling a page to play its part and End() telling it to
 * stop. Both guides share the main page and the menu page, which is why they can't run side by
 * side.
 */
#include "game/story/guides/MenuGuides.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/SkillUIGuidePage.h"
#include "game/story/guides/XueYinGuidePage.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MenuPage.h"
#include "game/ui/screen/UIDepth.h"

namespace {

UIManager& Pages() { return UIManager::Instance(); }

// A page that doesn't exist is passed over, so a step can name pages that may not have been made
// yet.
void Enter(UIPage id, EGuideType guide) {
  if (auto* page = Pages().GetUIPage<UIPageBase>(id)) page->EnterGuide(guide);
}

void End(UIPage id) {
  if (auto* page = Pages().GetUIPage<UIPageBase>(id)) page->EndGuide();
}

/// Both want the key of the menu, and the tab that it leads to. The one before is finished, as a card is that makes way
/// for the next.
void MakeWayFor(EGuideType guide) {
  for (const auto& [other, page] :
       {std::pair(EGuideType::SkillUI, UIPage::SkillUIGuidePage), {EGuideType::XueYin, UIPage::XueYinGuidePage}}) {
    // Only a guide whose page is shown makes way; one that isn't running keeps its flag.
    if (other == guide || !Pages().IsShown(page)) continue;
    Pages().Close(page);
    GameGuideMgr::Instance().Finish(other);
  }
}

/// She stands until the menu has been left again. Without the tab there would be no way on.
void WaitForMenu(MenuGuidePage& page, EGuideType guide, MenuFunction tab) {
  MyPlayer& she = *MyPlayer::Instance();
  she.SetMenuFuntion(int(tab), true);
  she.SetPlayerListenerActive(false, &page);
  she.Stand();  // or she would run on, deaf to the key that is let go
  Enter(UIPage::MainPage, guide);
}

}

// --- her moves

void GameGuideSkillUI::SetStart() {
  // Has to come before WaitForMenu(), which gives the main page to this guide.
  MakeWayFor(m_type);
  auto* page = Pages().Open<SkillUIGuidePage>(UIPage::SkillUIGuidePage, true);
  // Returns before subscribing and before she is held, so a page that can't be opened neither
  // stops her nor keeps a script waiting.
  if (!page) return void(m_isFinish = true);
  Subscribe();
  WaitForMenu(*page, m_type, MenuFunction::Skill);
}

void GameGuideSkillUI::CheckMassage(EGuideMsg megs) {
  const auto* menu = Pages().GetUIPage<MenuPage>(UIPage::MenuPage);
  if (megs == EGuideMsg::openProperty) {
    Enter(UIPage::MenuPage, m_type);
    Enter(UIPage::PropertyPage, m_type);
    End(UIPage::MainPage);
    Ref<SkillUIGuidePage>(Pages().GetUIPage<SkillUIGuidePage>(UIPage::SkillUIGuidePage))->OpenProperty();
    // Raised here and put back by RemoveDepth() once the tab has been reached.
    if (menu) UIDepth::SetDepth(menu->GetSkillBtn(), 1, true);
  } else if (megs == EGuideMsg::changeToSkillPage || megs == EGuideMsg::SkillPageCheckIn) {
    if (menu) UIDepth::RemoveDepth(menu->GetSkillBtn());
    Finish();
  }
}

// The flag is set before the page is closed, so the guide counts as finished even if Finish() of
// the manager declines.
void GameGuideSkillUI::Finish() {
  m_isFinish = true;
  End(UIPage::MenuPage);
  End(UIPage::SkillPage);
  Pages().Close(UIPage::SkillUIGuidePage);
}

// --- runes

void GameGuideXueYin::SetStart() {
  MakeWayFor(m_type);
  auto* page = Pages().Open<XueYinGuidePage>(UIPage::XueYinGuidePage, false);
  if (!page) return void(m_isFinish = true);
  Subscribe();
  WaitForMenu(*page, m_type, MenuFunction::Blood);
}

void GameGuideXueYin::CheckMassage(EGuideMsg megs) {
  using enum XueYinGuidePage::ESubState;
  const Ref<XueYinGuidePage> page = Pages().GetUIPage<XueYinGuidePage>(UIPage::XueYinGuidePage);
  // Each message leads to a fixed state, whatever the state before; the order comes from the pages
  // that send them. Enter() and End() go first, so the pages are told before the guide's panel
  // changes.
  switch (megs) {
    case EGuideMsg::openProperty:
      Enter(UIPage::MenuPage, m_type);
      End(UIPage::MainPage);
      return page->ChangeState(ChangeToXueYin);
    case EGuideMsg::changeToXueYinPage:
      Enter(UIPage::MenuPage, m_type);
      Enter(UIPage::XueYinPage, m_type);
      return page->ChangeState(Active_enter);
    case EGuideMsg::enterXueYinActive:
      Enter(UIPage::XueYinActivePage, m_type);
      return page->ChangeState(Active_importInfo);
    case EGuideMsg::xueYinActiveEnd:
      return page->ChangeState(Active_end);
    case EGuideMsg::changeToXueYinEquip:
      // The waking of the rune is over, so its page is let go here and is missing from the list at
      // xueYinEnd.
      End(UIPage::XueYinActivePage);
      return page->ChangeState(Equip_enter);
    case EGuideMsg::enterXueYinEquip:
      Enter(UIPage::XueYinEquipPage, m_type);
      return page->ChangeState(Equip_weapon);
    case EGuideMsg::xueYinEquipEnd:
      return page->ChangeState(Equip_end);
    case EGuideMsg::xueYinEnd:
      m_isFinish = true;
      // No further message reaches this guide until SetStart() subscribes it again.
      Stop();
      for (const UIPage guided : {UIPage::XueYinEquipPage, UIPage::XueYinPage, UIPage::MenuPage}) End(guided);
      return;
    // The event carries the messages of all guides, so those for her moves or the weapon drills
    // arrive here too and change nothing.
    default:
      return;
  }
}
