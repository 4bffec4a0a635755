/*
 * Shows the pages of the menu under one row of tabs, while the scene is paused. The item selected
 * in m_MenuButtonSelect is the record of the current tab: ChooseTab moves it, then OpenNextPage
 * reads it, closes the old pages and opens the new one. A guide, kept in m_GuideType, bends this:
 * the pages open mostly without keys, stepping leads to the guide's tab, and the keys for leaving
 * do nothing. CloseInput lets the scene go on and closes what lies in the menu.
 */
#include "game/ui/pages/MenuPage.h"

#include "engine/ui/Grid.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/interactables/looks/WayLantern.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/MonsterReadPage.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/Fades.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(MenuPage);

namespace {

constexpr float GapToNote = 45;  // with room for its pointer

struct Tab {
  // Also the name of the button below menuButton, so the two have to change together.
  std::string_view name;
  UIPage page;
  const char* panel;  // where the page lies; without one, over the whole menu
};
/// In the order of her menu functions.
constexpr Tab Tabs[] = {
    {"Property", UIPage::PropertyPage, "PropertyPanel"},  {"Blood", UIPage::XueYinPage, "XueYinPanel"},
    {"Skill", UIPage::SkillPage, "SkillPanel"},           {"Map", UIPage::MapPage, nullptr},
    {"Achieve", UIPage::MenuAchievePage, "AchievePanel"}, {"Monster", UIPage::MonsterReadPage, nullptr},
    {"Literature", UIPage::LiteraturePage, nullptr}};
// Holds pages without a tab of their own too. CloseChildPages and BackPressed go by this list: a
// page left out would stay open behind the menu's back, and its keys would be overlooked.
constexpr UIPage ChildPages[] = {UIPage::PropertyPage,    UIPage::XueYinPage,      UIPage::XueYinActivePage,
                                 UIPage::XueYinEquipPage, UIPage::SkillPage,       UIPage::MapPage,
                                 UIPage::MenuAchievePage, UIPage::MonsterReadPage, UIPage::LiteraturePage};

struct Guide {
  EGuideType type;
  const char* tab;
  EGuideMsg arrived;
  UIPage page;
};
constexpr Guide Guides[] = {{EGuideType::XueYin, "Blood", EGuideMsg::changeToXueYinPage, UIPage::XueYinGuidePage},
                            {EGuideType::SkillUI, "Skill", EGuideMsg::changeToSkillPage, UIPage::SkillUIGuidePage}};

// Null for no guide, and for one that leads to no tab here.
const Guide* GuideOf(EGuideType type) {
  const auto* found = std::ranges::find(Guides, type, &Guide::type);
  return found == std::end(Guides) ? nullptr : found;
}

UIManager& OtherPages() { return UIManager::Instance(); }

}

MenuPage::MenuPage() : m_GuideType(EGuideType::None) {}

void MenuPage::RegisterControl() {
  AddInputListener();
  m_InputListener->m_CoversOthers = true;
  m_MenuButtonSelect = &Child<HandleSelect>("menuButton");
  AddEvent(Child<Button>("topPanel/backButton").m_Clicked, &MenuPage::onEscEvent);
  for (const Tab& tab : Tabs)
    AddEvent(Child<Button>(fmt::format("menuButton/{}", tab.name)).m_Clicked, &MenuPage::ChooseTab,
             std::string(tab.name));
}

void MenuPage::RegisterEvents() {
  // Binding the keys anew also ends a guide for this page.
  m_GuideType = EGuideType::None;
  AddKey(Action::CWBefore, Trigger::Down, &MenuPage::PreviousTab);
  AddKey(Action::Tab, Trigger::Down, &MenuPage::NextTab);
  AddKey(Action::Cancel, Trigger::Down, &MenuPage::CancelPressed);
  AddKey(Action::ESC, Trigger::Down, &MenuPage::EscPressed);
  for (const Action key : {Action::Property, Action::Property2, Action::Property3}) {  // they opened it
    AddKey(key, Trigger::Down, &MenuPage::MenuPressed);
    AddKey(key, Trigger::Up, &MenuPage::BackReleased);
  }
  for (const Action key : {Action::Cancel, Action::ESC}) AddKey(key, Trigger::Up, &MenuPage::BackReleased);
}

void MenuPage::RegisterMessage() { MessageManager::Instance().RegMsg("MenuDataChange", this, &MenuPage::OnDataChange); }

void MenuPage::ViewPanel() {
  // Kept for CloseInput, which compares the book with it.
  m_TextBefore = GameSaveMgr::Instance().TextOfBook();
  PauseScene();
  // Before OpenNextPage, which takes its tab from the selection that is renewed here.
  RefreshFunctions();
  OnDataChange();
  OpenNextPage();
}

void MenuPage::CloseInput() {
  ResumeScene(true);
  UIPageBase::CloseInput();
  CloseChildPages();
  // Read after the pages have closed, so that what they change in doing so counts too. The
  // exchange empties the member, so a second closing has nothing to compare.
  const auto before = std::exchange(m_TextBefore, std::nullopt);
  if (before && *before != GameSaveMgr::Instance().TextOfBook()) WayLantern::OnBookChanged();
}

void MenuPage::OnDataChange(const MsgParam&) {
  const int coins = PackageMgr::Instance().Count(ItemID::Coins);
  // At 0 the coins vanish, whereas the souls show their 0.
  Child("topPanel/showInfo/coin").SetActive(coins > 0);
  Child<Text>("topPanel/showInfo/coin").SetText(ToText(coins));
  Child<Text>("topPanel/showInfo/soul").SetText(ToText(PackageMgr::Instance().Count(ItemID::Souls)));
  Child<Text>("topPanel/showInfo/time").SetText(GameTimeMgr::Instance().getGameTime());
  Child<Text>("topPanel/showInfo/timeDetial").SetText(GameTimeMgr::Instance().getGameTimeOnDay());
}

// --- tabs

void MenuPage::RefreshFunctions() {
  const auto& open = MyPlayer::Instance()->MenuFunctions();
  // The list of her functions needs an entry for each tab, in the same order: open[3] decides
  // about Map.
  for (size_t i = 0; i < std::size(Tabs); ++i) {
    auto& item = Child<SelectControl>(fmt::format("menuButton/{}", Tabs[i].name));
    item.Hide = !open[i];
    item.Self().SetActive(open[i]);
  }
  m_MenuButtonSelect->Reresh();
}

std::string MenuPage::CurTab() const {
  // With no tab unlocked the name is empty; OpenNextPage then finds no entry and opens nothing.
  return m_MenuButtonSelect->Items().empty() ? "" : m_MenuButtonSelect->CurObject().Name();
}

void MenuPage::StepTab(int step) {
  const auto& tabs = m_MenuButtonSelect->Items();
  if (tabs.empty()) return;
  const int count = int(tabs.size());
  const Guide* guide = GuideOf(m_GuideType);
  auto* page = dynamic_cast<TabPage*>(m_ChildPage.Get());
  // A page with parts of its own steps through them first, and only then does the tab change. In a
  // guide this is left out.
  if (!guide && page && page->StepInside(step)) return;
  // Adding count keeps the sum from going negative: of 4 tabs, a step of -1 from 0 gives (0 + 4 -
  // 1) % 4 = 3, and a step of 1 from 3 gives 0. In a guide either direction leads to its tab.
  ChooseTab(guide ? guide->tab : tabs[size_t((m_MenuButtonSelect->GetIndex() + count + step) % count)]->Self().Name());
}

void MenuPage::ChooseTab(std::string name) {
  // While the last page is still fading, another choice is dropped, not kept for later.
  if (name == CurTab() || (m_ChildPage && m_ChildPage->Self().Get<PageFadeInOrOut>().IsDoing())) return;
  m_MenuButtonSelect->SetActiveByName(name);
  PlayUIAudio(EUIAudioType::TabScroll_SE);
  OpenNextPage();
}

void MenuPage::OpenNextPage() {
  CloseChildPages();
  const std::string name = CurTab();
  const Tab* tab = std::ranges::find(Tabs, name, &Tab::name);
  if (tab == std::end(Tabs)) return;
  // In a guide the pages come without keys; only the bestiary keeps them.
  const bool keys = m_GuideType == EGuideType::None || tab->page == UIPage::MonsterReadPage;
  Object* panel = tab->panel ? &Child(tab->panel) : nullptr;
  m_ChildPage = OtherPages().Open(tab->page, keys, {}, panel);
  if (!m_ChildPage) return CheckGuidePage(name);

  if (tab->page == UIPage::XueYinPage) {  // of its three pages, the one on which runes are woken shows first
    OtherPages().Open(UIPage::XueYinActivePage, keys, {}, panel);
    if (const UIPageBase* equip = OtherPages().Open(UIPage::XueYinEquipPage, false, {}, panel))
      equip->Self().SetActive(false);
    // m_ChildPage remains the first page though it is hidden, so StepTab and ChooseTab still ask
    // that one.
    m_ChildPage->CheckInputListener(false);
    m_ChildPage->Self().SetActive(false);
  }
  if (tab->page == UIPage::MenuAchievePage || tab->page == UIPage::LiteraturePage)
    m_ChildPage->SetLastPage(UIPage::MenuPage);
  if (auto* bestiary = dynamic_cast<MonsterReadPage*>(m_ChildPage.Get())) bestiary->Refresh();
  CheckGuidePage(name);
  // Asked again, because the message to the guide may have closed the pages meanwhile.
  if (m_ChildPage) m_ChildPage->Self().Get<PageFadeInOrOut>().FadeIn();
}

void MenuPage::CloseChildPages() {
  // Forgotten before the pages close, so that nothing reaches for a closed one.
  m_ChildPage = nullptr;
  for (const UIPage page : ChildPages) OtherPages().Close(page);
}

// --- guides

void MenuPage::EnterGuide(EGuideType type) {
  m_GuideType = type;
  // For a guide the menu was opened without keys; the tabs need them now.
  CheckInputListener(true);
}

void MenuPage::PutBelow(Object& tab, Object& note) {
  tab.Parent()->Get<Grid>().Arrange();  // the menu may have opened in this very frame
  // Measured from the tab's lower edge in its own space: an edge at -20 puts the note at -65.
  note.SetPosition(tab.ToWorld({tab.LocalBounds().Center().x, tab.LocalBounds().min.y - GapToNote, 0}));
}

void MenuPage::CheckGuidePage(const std::string& name) {
  const Guide* guide = GuideOf(m_GuideType);
  if (!guide) return;
  if (name == guide->tab) GameGuideMgr::Instance().SendMessage(guide->arrived);
  // The page just opened may lie over the guide's, which is therefore brought to the front again.
  if (OtherPages().IsShown(guide->page)) OtherPages().SetPageSibling(guide->page, std::numeric_limits<int>::max());
}

// --- leaving

void MenuPage::BackPressed(Action key) {
  // Only notes the press; leaving waits for the release. A press that one of the pages hears
  // belongs to that page, and in a guide none counts.
  m_BackIsDown = m_GuideType == EGuideType::None && std::ranges::none_of(ChildPages, [key](UIPage id) {
                   const auto* page = OtherPages().GetUIPage<UIPageBase>(id);
                   return page && page->Hears(key);
                 });
}

void MenuPage::BackReleased() {
  // A release without a noted press does nothing, such as that of a key which went down before the
  // menu was there.
  if (std::exchange(m_BackIsDown, false)) onEscEvent();
}

void MenuPage::onEscEvent() {
  // The button and a key may both ask to leave; the second finds the menu closed.
  if (IsClose) return;
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  OtherPages().Close(UIPage::MenuPage);
  OtherPages().Open(UIPage::MainPage, true);
}
