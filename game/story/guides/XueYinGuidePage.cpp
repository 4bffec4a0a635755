/*
 * Leads the player step by step through activating and equipping a rune, as a state machine laid
 * over the menu pages. ChangeState is the hub: it raises the widgets in question, shows the panel
 * named like the state, and decides who hears the keys, this page or the one below. Explanations
 * move on through onOKPressedEvent to the next enumerator, while other steps wait for ChangeState
 * to be called from outside. Two listeners are at work, the page's own and m_WayOut, which only
 * serves leaving. Both End and HidePage give back what the guide has taken.
 */
#include "game/story/guides/XueYinGuidePage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/CameraMgr.h"
#include "game/progression/pages/runes/XueYinActivePage.h"
#include "game/progression/pages/runes/XueYinEquipPage.h"
#include "game/progression/pages/runes/XueYinPage.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/KeyLine.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/MenuPage.h"
#include "game/ui/screen/UIDepth.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(XueYinGuidePage).Message("AnimationEnd", &XueYinGuidePage::AnimationEnd);

namespace {

using enum XueYinGuidePage::ESubState;

constexpr float LastInputDelay = 0.1f;
constexpr float NarrowestBlock = 575, BlockMargins = 60, BlockPicture = 265;

/// A click anywhere goes on from these.
constexpr XueYinGuidePage::ESubState Explanations[] = {
    Active_importInfo, Active_iconInfo,     Active_special,     Active_normal, Equip_weapon,
    Equip_weaponInfo,  Equip_weaponSpecial, Equip_weaponNormal, Equip_infoEnd, Equip_end};

template <class T>
T* PageOf(UIPage id) {
  return UIManager::Instance().GetUIPage<T>(id);
}
XueYinActivePage* ActivePage() { return PageOf<XueYinActivePage>(UIPage::XueYinActivePage); }
XueYinEquipPage* EquipPage() { return PageOf<XueYinEquipPage>(UIPage::XueYinEquipPage); }

// A page that isn't there is passed over, so callers needn't check.
void SetKeys(UIPageBase* page, bool on) {
  if (page) page->CheckInputListener(on);
}

}

void XueYinGuidePage::RegisterControl() {
  AddInputListener();
  // A second listener, so that leaving can stay possible while the page's own keys are off.
  // DoDestroy has to remove it again.
  m_WayOut = CheckKeyboardInput::Instance().AddInputListener(&Self());
}

void XueYinGuidePage::DoDestroy() {
  MenuGuidePage::DoDestroy();
  CheckKeyboardInput::Instance().RemoveListener(m_WayOut);
}

void XueYinGuidePage::RegisterEvents() {
  for (const Action key : {Action::OK, Action::Enter}) AddKey(key, Trigger::Down, &XueYinGuidePage::onOKPressedEvent);
  AddKey(Action::Cancel, Trigger::Down, &XueYinGuidePage::onCancelPressedEvent);
  AddKey(Action::ESC, Trigger::Up, &XueYinGuidePage::onCancelPressedEvent);
  for (const Action key : {Action::Cancel, Action::ESC})
    m_WayOut->AddDelegate(key, Trigger::Up, -1, Handler<>(this, &XueYinGuidePage::Leave));
  AddEvent(Child<Button>("Leave").m_Clicked, &XueYinGuidePage::Leave);
  // The buttons are named like their states, so a state added to the list needs a child of the
  // same name.
  for (const ESubState state : Explanations)
    AddEvent(Child<Button>(ToText(state)).m_Clicked, &XueYinGuidePage::onOKPressedEvent);
  AddEvent(Child<Button>("Active_enter").m_Clicked, &XueYinGuidePage::OnClick_Enter);
  AddEvent(Child<Button>("Active_end").m_Clicked, &XueYinGuidePage::onCancelPressedEvent);
  AddEvent(Child<Button>("Menu/PlayerInfo/propertyButton").m_Clicked, &XueYinGuidePage::OnClick_PlayerBtn);
}

// --- on the way into the menu

void XueYinGuidePage::ViewPanel() {
  ChangeState(Menu);
  Child<TweenAnimation>("Menu/Down").Play(true);
}

void XueYinGuidePage::AnimationEnd() {
  if (IsClose) return;
  Child("Menu/C").SetActive(true);
  if (MainPage* hud = Hud()) hud->AwaitMenuKey();
}

void XueYinGuidePage::OnClick_PlayerBtn() {
  if (MainPage* hud = Hud()) hud->buttonDownAndUp(Action::Property);
}

// --- its states

void XueYinGuidePage::ChangeState(ESubState state) {
  m_curState = state;
  RaiseWhatIsExplained();
  ShowPanel(ToText(state));
  // Where a page of the tab is to be entered, the keys are the tab's: one press would count for both.
  CheckInputListener(state >= Active_importInfo && state != Equip_enter && state != Equip_end);
  // In Active_end the key for the way back leads on, and in Equip_enter it may still be down.
  const bool leavable = state >= Active_enter && state != Active_end && state != Equip_enter && state != Equip_end;
  // Key and button share one condition, and Leave checks the listener again, so the two can't
  // disagree.
  m_WayOut->setLActive(leavable);
  Child("Leave").SetActive(leavable);

  if (state == Menu) CameraMgr::Instance().SetCameraTarget(nullptr);
  if (const auto* menu = PageOf<MenuPage>(UIPage::MenuPage); menu && state == ChangeToXueYin)
    MenuPage::PutBelow(menu->GetBloodBtn(), Child("ChangeToXueYin/back"));
  if (state == Active_iconInfo) JudgeActiveInfoBack();
  if (state == Active_infoEnd) {
    // With nothing to activate there would be no way out.
    if (!ActivePage() || !ActivePage()->CanActiveXueYin()) return End();
    // This page's own listener stays on as well, but onOKPressedEvent does nothing in this state,
    // so a confirming key acts only on the page below.
    SetKeys(ActivePage(), true);
  }
  if (state == Equip_infoEnd && CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch)
    LetHerPick();
  // The keys go from the page below to this one with a pause of 0.1 seconds between, so that the
  // press which put the rune on doesn't also dismiss the last panel. Until OpenInput runs, a click
  // on that panel is ignored too, as onOKPressedEvent asks the listener first.
  if (state == Equip_end) {
    SetKeys(EquipPage(), false);
    Delay(LastInputDelay, &XueYinGuidePage::OpenInput);
  }
}

// Starts by dropping what the last state had raised, so no widget stays lifted by mistake. Some
// states, such as Active_iconInfo and Active_end, raise nothing. Only widgets that the player has
// to press are raised with clicks allowed; the others are just to be looked at.
void XueYinGuidePage::RaiseWhatIsExplained() {
  DropAll();
  if (const auto* menu = PageOf<MenuPage>(UIPage::MenuPage))
    if (m_curState == ChangeToXueYin || m_curState == Active_enter) Raise(menu->GetBloodBtn(), true);
  if (const XueYinActivePage* page = ActivePage()) {
    if (m_curState == Active_importInfo)
      for (Object* part : page->GetInfo()) Raise(*part);
    if (m_curState == Active_special)
      for (Object* part : {&page->GetTitle1(), &page->GetGridBase()}) Raise(*part);
    if (m_curState == Active_normal)
      for (Object* part : {&page->GetTitle2(), &page->GetGrid()}) Raise(*part);
    if (m_curState == Active_infoEnd) Raise(page->GetActiveBtn(), true);
    if (m_curState == Equip_enter) Raise(page->GetEquipBtn(), true);
  }
  if (const XueYinEquipPage* page = EquipPage()) {
    if (m_curState == Equip_weapon) {
      Raise(page->GetWeaponList());
      for (const char* figures : {"Infos/DBInfo", "Infos/GSInfo", "Infos/LBInfo"}) Raise(page->Self().Child(figures));
    }
    if (m_curState == Equip_weaponInfo) Raise(page->GetWeaponPanel());
    if (m_curState == Equip_weaponSpecial) Raise(page->GetDBList().Child("Base"));
    if (m_curState == Equip_weaponNormal)
      for (const char* slot : {"1", "2", "3"}) Raise(page->GetDBList().Child(slot));
  }
}

// Widgets must be lifted through here, since DropAll lowers only what is in m_Raised.
void XueYinGuidePage::Raise(Object& widget, bool canClick) {
  UIDepth::SetDepth(widget, 1, canClick);
  m_Raised.push_back(&widget);
}

void XueYinGuidePage::DropAll() {
  // The list is emptied as it is taken, so calling this twice does no harm. References that have
  // become empty are skipped.
  for (const Ref<Object>& widget : std::exchange(m_Raised, {}))
    if (widget) UIDepth::RemoveDepth(*widget);
}

/// All three blocks become as wide as the longest line in any of them.
void XueYinGuidePage::JudgeActiveInfoBack() const {
  const char* blocks[] = {"back_1", "back_2", "back_3"};
  // Measured first over all blocks, then applied to all. If the longest line is 610 wide, the
  // inner backs become 670 and the blocks 935; with lines shorter than 575 it stays at 635 and
  // 900.
  float width = NarrowestBlock;
  for (const char* name : blocks)
    for (const KeyLine* line : m_CurGuide->Child(name).GetAllBelow<KeyLine>())
      width = std::max(width, line->ShownSize().x);
  for (const char* name : blocks) {
    Object &block = m_CurGuide->Child(name), &inner = block.Child("back");
    inner.SetSize({width + BlockMargins, inner.Size().y});
    block.SetSize({width + BlockMargins + BlockPicture, block.Size().y});
  }
}

// --- going on

void XueYinGuidePage::OnClick_Enter() {
  if (auto* tab = PageOf<XueYinPage>(UIPage::XueYinPage)) tab->onOKPressedEvent();
}

void XueYinGuidePage::onOKPressedEvent() {
  // Buttons call this directly, past the listener, so without the check a click would count while
  // the keys are off.
  if (!m_InputListener->LActive()) return;
  switch (m_curState) {
    case Active_infoEnd:  // only what the page below asks for will do it
    case Active_end:
      return;
    case Equip_infoEnd:
      return LetHerPick();
    case Equip_end:
      return End();
    default:
      // Goes to the next enumerator, for instance from Active_normal to Active_infoEnd. Reordering
      // the enum or inserting a state changes the path of the guide.
      return ChangeState(ESubState(int(m_curState) + 1));
  }
}

/// Fingers come here without a word before, so that their first tap on a rune counts.
void XueYinGuidePage::LetHerPick() {
  // The state remains Equip_infoEnd while she picks, so m_WayOut stays active and the guide can
  // still be left. Only the panel changes, and the keys pass to the page below.
  CheckInputListener(false);
  ShowPanel("Equip_Mask");
  if (!EquipPage()) return End();
  SetKeys(EquipPage(), true);
  Raise(EquipPage()->GetListPanel(), true);
}

void XueYinGuidePage::onCancelPressedEvent() {
  // Cancel leads on in Active_end alone; in states that can be left, its release is heard by
  // m_WayOut instead.
  if (!m_InputListener->LActive() || m_curState != Active_end) return;
  CheckInputListener(false);
  GameGuideMgr::Instance().SendMessage(EGuideMsg::changeToXueYinEquip);
}

void XueYinGuidePage::Leave() {
  if (m_WayOut->LActive()) End();
}

/// Whichever page shows has the keys afterwards.
void XueYinGuidePage::End() {
  // Taken before the message goes out, so the choices below hold even if an answer to it changes
  // m_curState.
  const ESubState state = m_curState;
  m_WayOut->setLActive(false);
  GameGuideMgr::Instance().SendMessage(EGuideMsg::xueYinEnd);
  if (state >= Active_importInfo && state <= Active_infoEnd && ActivePage()) ActivePage()->EndGuide();
  if (state >= Equip_weapon) SetKeys(EquipPage(), true);
  UIManager::Instance().Close(ThisPage);
}

void XueYinGuidePage::HidePage() {
  UIPageBase::HidePage();
  // Otherwise a pending OpenInput would switch on the keys of a hidden page.
  CancelDelay(&XueYinGuidePage::OpenInput);
  DropAll();
  m_WayOut->setLActive(false);
  GameGuideMgr::Instance().Stop(EGuideType::XueYin);
  if (MainPage* hud = Hud()) hud->EndGuide();
  // The counterpart to the state Menu, which set the camera's target to null.
  CameraMgr::Instance().SetCameraTarget(MyPlayer::Instance()->Self().TryChild("CameraFollow"));
}
