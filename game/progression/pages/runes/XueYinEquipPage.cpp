/*
 * Puts runes into the slots of her body and her weapons and takes them off again. The cursor works
 * on three levels, weapon, slot and rune list, and m_PanelType says which one has it: OK goes
 * deeper, Cancel goes back, and a click jumps to its level and acts like OK. The chosen slot and
 * m_CurWeapon decide which runes fit. Changes go to XueYinMgr, and RefreshEquipXueYin then redraws
 * the page from there. Key and button for taking off share one press, kept in m_Press, which is
 * short, long or none.
 */
#include "game/progression/pages/runes/XueYinEquipPage.h"

#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/pages/runes/XueYinPage.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/HoldButton.h"

COMPONENT(XueYinEquipPage);

using namespace RuneLook;

namespace {

// In seconds. A press released before this takes off one rune; after it, the press counts as long.
constexpr float ShortPress = 0.2f;

/// In the order of WeaponType.
constexpr std::string_view WeaponNames[] = {"DB", "GS", "LB"};

constexpr std::pair<const char*, const char*> EquipLabels[] = {
    {"Infos/proData/HP", "SuckHP"}, {"Infos/proData/Defence", "DotDamage"}, {"Infos/proData/Toughness", "HitKill"}};

XueYinMgr& Runes() { return XueYinMgr::Instance(); }

}

void XueYinEquipPage::RegisterControl() {
  AddInputListener();
  // Ties a click to the level and the list of its item, so that one OnClick serves all three
  // levels.
  const auto bind = [this](EPanelType level, Ref<HandleSelect> list, Ref<SelectControl> item) {
    AddEvent(item->Self().Child("Button").Get<Button>().m_Clicked, &XueYinEquipPage::OnClick, level, list, item);
  };

  m_wpSelect = &GetWeaponList().Get<HandleSelect>();
  // Slots and rune lists are added in this order, which makes their index the WeaponType.
  for (const std::string_view name : WeaponNames) {
    bind(EPanelType::SelectWP, m_wpSelect, &GetWeaponList().Child(name).Get<SelectControl>());
    const Object& row = GetWeaponPanel().Child(fmt::format("container/{}List", name));
    const Ref<HandleSelect> slots = m_xySelectArray.emplace_back(&row.Get<HandleSelect>());
    m_WPXueyins.emplace_back(row, Tab().GetBloodStainTex(), Tab().GetBloodGradeTex());
    slots->Reresh();
    for (const auto& slot : slots->Items()) bind(EPanelType::SelectXueyin, slots, slot);
  }

  m_ListXueyinSelect = &GetListPanel().Child("Container").Get<HandleSelect>();
  // Has to come before the loop below, which binds the items that it sets up.
  m_XueYinListPanel.InitAllXueYin(GetListPanel(), Tab());
  for (const auto& item : m_XueYinListPanel.AllItems())
    bind(EPanelType::SelectList, m_ListXueyinSelect, item->SControl);

  m_Figures.emplace(Child("Infos/proData"), Child("Infos"));
  m_AdjustOperateWeaponMgr = GetWeaponPanel().Child("Promt").Add<AdjustOperateMgr>();
  m_RemoveButton = &GetWeaponPanel().Child("RemoveButton").Get<HoldButton>();
  // The button's events share their handlers with the key. RegisterEvents binds only press and
  // release of the key; its full hold comes through m_Held too, because the press also starts the
  // button's hold.
  AddEvent(m_RemoveButton->m_Pressed, &XueYinEquipPage::ShowAllXueYinDeleteTex);
  AddEvent(m_RemoveButton->m_Held, &XueYinEquipPage::AskToRestAll);
  AddEvent(m_RemoveButton->m_Released, &XueYinEquipPage::RestXueyinSingle);
  AddEvent(Child<Button>("bg1/Select/active/Button").m_Clicked, &XueYinEquipPage::activeBtnOnClicked);
}

void XueYinEquipPage::RegisterEvents() {
  XueYinSubPage::RegisterEvents();
  AddKeys(Action::OK, Trigger::Down, &XueYinEquipPage::onOKPressedEvent);
  AddKeys(Action::Cancel, Trigger::Up, &XueYinEquipPage::onCancelPressedEvent);
  AddKey(Action::Search, Trigger::Down, &XueYinEquipPage::ShowAllXueYinDeleteTex);
  AddKey(Action::Search, Trigger::Up, &XueYinEquipPage::RestXueyinSingle);
}

void XueYinEquipPage::RefreshLanguage() {
  for (const auto& [path, key] : EquipLabels) Say(path, key);
  m_AdjustOperateWeaponMgr->AdjustOperateImage({{Action::Search, true}});
  for (const auto& [line, key] : {std::pair("Text", "pressItoRemoveRunes"), {"Hint", "holdItoRemoveRunes"}})
    m_RemoveButton->Self().Child(line).Get<Text>().SetText(
        BaseDataMananger::Instance().LSData().GetTextByDeviesType(key));
  // Sets the level that it already has, which writes the effect and the prompts anew.
  SetPanelType(m_PanelType);
  Refresh();
}

void XueYinEquipPage::ViewPanel() {
  // The weapons come first, since the slots depend on the chosen one. The page then opens with the
  // cursor in the rune list.
  OpenSelectWPPanel();
  OpenSelectXueyinPanel();
  RefreshLanguage();
}

void XueYinEquipPage::Refresh() {
  RefreshEquipXueYin();
  // RefreshEquipXueYin writes the figures anew, so the preview of a chosen rune has to follow it.
  if (m_PanelType == EPanelType::SelectList) SetXueYinAddInfo();
}

// --- from weapon to slot to rune

void XueYinEquipPage::SetPanelType(EPanelType type) {
  m_PanelType = type;
  GetWeaponList().Child("Focus").SetActive(type == EPanelType::SelectWP);
  GetWeaponPanel().Child("Focus").SetActive(type == EPanelType::SelectXueyin);
  GetListPanel().Child("Focus").SetActive(type == EPanelType::SelectList);
  // The prompts depend on the level, so this comes after m_PanelType is set.
  ShowEffect();
}

void XueYinEquipPage::OpenSelectWPPanel() {
  SetPanelType(EPanelType::SelectWP);
  for (size_t i = 0; i < std::size(WeaponNames); ++i) {
    const Object& entry = GetWeaponList().Child(WeaponNames[i]);
    const bool lacking = !WeaponMgr::Instance().IsHadWeapon(WeaponType(i));
    // Set for all weapons before Reresh, so that the list goes by the current state. OnClick
    // ignores hidden entries as well.
    entry.Get<SelectControl>().Hide = lacking;
    entry.Child("grey").SetActive(lacking);
    entry.Child("noHaveIcon").SetActive(lacking);
  }
  m_wpSelect->Reresh();
  ChooseWeapon();
}

/// Only its slots and figures show, so that no click goes to those of another one.
void XueYinEquipPage::ChooseWeapon() {
  const auto* found = std::ranges::find(WeaponNames, m_wpSelect->CurObject().Name());
  // The place among the names is the weapon: "GS" stands at 1 and gives WeaponType 1. An unknown
  // name keeps the weapon chosen before.
  if (found != std::end(WeaponNames)) m_CurWeapon = WeaponType(found - WeaponNames);
  for (const auto& slots : m_xySelectArray) slots->Self().SetActive(slots == &Slots());
  m_Figures->ShowOnly(m_CurWeapon);
  Slots().Reresh();
  CoverOtherRunes();
  RefreshEquipXueYin();
}

/// All the way to the runes for her body; while she has none, to those for the weapon's first slot.
void XueYinEquipPage::OpenSelectXueyinPanel() {
  ChooseWeapon();
  OpenListPanel();
  // OpenListPanel chooses a fitting rune if it finds one. If the choice doesn't fit now, there is
  // none for this slot, and the search is repeated for the next.
  if (FitsSlot(m_ListXueyinSelect->CurSelect())) return;
  Slots().SetActiveByIndex(1);
  OpenListPanel();
}

void XueYinEquipPage::OpenListPanel() {
  SetPanelType(EPanelType::SelectList);
  CoverOtherRunes();
  m_ListXueyinSelect->Reresh();
  const auto& items = m_ListXueyinSelect->Items();
  const auto first = std::ranges::find_if(items, [this](const auto& item) { return FitsSlot(item.Get()); });
  // If none fits, the choice stays as Reresh left it, and SetXueYinAddInfo shows no preview for
  // it.
  if (first != items.end()) m_ListXueyinSelect->SetActiveBySC(first->Get());
  SetXueYinAddInfo();
}

void XueYinEquipPage::Offer(const XueYin& rune) {
  // Looks for the first empty slot of the weapon: with slot 1 taken and slot 2 empty it is 2. If
  // all before the last are taken it ends at the last one, whether that is empty or not.
  int free = 1;
  while (free < XueYin::WeaponSlots && Runes().GetEquipXueYin(m_CurWeapon, free)) ++free;
  // Index 0 is her body's slot. A rune that this weapon already wears leads to its own slot,
  // another one to the slot found above.
  Slots().SetActiveByIndex(rune.Fits(XueYin::BodySlot) ? 0 : rune.WT() == m_CurWeapon ? rune.EquipPos() : free);
  OpenListPanel();
  // Comes after OpenListPanel, which has just chosen the first rune that fits and not the offered
  // one.
  for (const auto& item : m_ListXueyinSelect->Items())
    if (XueyinItem::RuneOf(item.Get()) == &rune) m_ListXueyinSelect->SetActiveBySC(item.Get());
  SetXueYinAddInfo();
}

/// Her body's slot comes first.
int XueYinEquipPage::ChosenSlot() const { return Slots().GetIndex() == 0 ? XueYin::BodySlot : Slots().GetIndex(); }

bool XueYinEquipPage::FitsSlot(const SelectControl* item) const {
  const XueYin* rune = XueyinItem::RuneOf(item);
  // An entry without a rune doesn't fit anywhere. SetXueYinAddInfo relies on that before it uses
  // the rune.
  return rune && rune->Fits(ChosenSlot());
}

/// Dims those that don't belong into the chosen slot.
void XueYinEquipPage::CoverOtherRunes() {
  const bool body = ChosenSlot() == XueYin::BodySlot;
  // One of the two covers is up at a time, the first for a weapon's slot and the second for her
  // body's.
  GetListPanel().Child("zhezhao1").SetActive(!body);
  GetListPanel().Child("zhezhao2").SetActive(body);
}

// --- keys and clicks

void XueYinEquipPage::Move(Dirction dirction) {
  HandleSelect& list = m_PanelType == EPanelType::SelectWP       ? *m_wpSelect
                       : m_PanelType == EPanelType::SelectXueyin ? Slots()
                                                                 : *m_ListXueyinSelect;
  if (!list.Change(dirction)) {
    PlayUIAudio(EUIAudioType::CursorError);
    return;
  }
  // A press for taking off was meant for the slot chosen before. Ending it here keeps its release
  // from emptying another one.
  EndHold();
  PlayUIAudio(m_PanelType == EPanelType::SelectList ? EUIAudioType::CursorMove_Runes : EUIAudioType::CursorMove_Normal);
  // Another weapon brings other slots, so they are exchanged before the covers and the preview are
  // worked out from them.
  if (m_PanelType == EPanelType::SelectWP) ChooseWeapon();
  CoverOtherRunes();
  SetXueYinAddInfo();
}

void XueYinEquipPage::onOKPressedEvent() {
  EndHold();
  switch (m_PanelType) {
    case EPanelType::SelectWP:
      OpenSelectXueyinPanel();
      // The call above ends in the rune list. The cursor goes back to the slots, with a fitting
      // rune already chosen in the list, if there is one.
      SetPanelType(EPanelType::SelectXueyin);
      break;
    case EPanelType::SelectXueyin:
      OpenListPanel();
      break;
    case EPanelType::SelectList:
      // On a refusal the cursor stays in the list, and the sound of a selection is left out.
      if (!EquipedXueYin()) return;
      SetPanelType(EPanelType::SelectXueyin);
      RefreshEquipXueYin();
      GameGuideMgr::Instance().SendMessage(EGuideMsg::xueYinEquipEnd);
      break;
  }
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
}

void XueYinEquipPage::onCancelPressedEvent() {
  if (isGuide) return;
  // Only the topmost level leaves the page; the others go back by one.
  if (m_PanelType == EPanelType::SelectWP) return QuitPage();
  EndHold();
  PlayUIAudio(EUIAudioType::HideDrawer);
  SetPanelType(m_PanelType == EPanelType::SelectList ? EPanelType::SelectXueyin : EPanelType::SelectWP);
  // The preview belongs to a rune chosen in the list, which the cursor has now left.
  m_Figures->ClearAddText();
}

void XueYinEquipPage::OnClick(EPanelType level, Ref<HandleSelect> list, Ref<SelectControl> item) {
  if (item->Hide) return;
  TakeKeys();
  // Level and item are set first, because onOKPressedEvent works on the current ones. A click on a
  // rune thus tries to wear it at once.
  SetPanelType(level);
  list->SetActiveBySC(item.Get());
  onOKPressedEvent();
}

void XueYinEquipPage::activeBtnOnClicked() {
  PlayUIAudio(EUIAudioType::MenuSelect);
  Tab().Enter(UIPage::XueYinActivePage);
}

void XueYinEquipPage::QuitPage() {
  BackToTitles();
  // The runes may have changed here, so the buff is set again for the weapon in her hand.
  WeaponMgr::Instance().ChangeWeaponPropertyBuff(WeaponMgr::Instance().CurWeapon());
}

void XueYinEquipPage::EnterGuide(EGuideType type) {
  if (type != EGuideType::XueYin) return;
  // From here on Cancel is ignored, so that the guide can't be left halfway.
  isGuide = true;
  Tab().Enter(ThisPage);
  BringGuideToFront();
  OpenSelectXueyinPanel();
  CheckInputListener(false);
}

// --- putting on

bool XueYinEquipPage::EquipedXueYin() {
  XueYin* rune = XueyinItem::RuneOf(m_ListXueyinSelect->CurSelect());
  const int slot = ChosenSlot();
  // The first reason that applies is told: a rune that isn't activated and also doesn't fit gets
  // the notice about the slot.
  const char* refusal = !rune || rune->CurState() == XueYin::State::NotGet ? "runesNoticeofItem"
                        : !rune->Fits(slot)                                ? "runesNoticeofSlot"
                        : rune->CurState() == XueYin::State::NotActive     ? "runesNoticeofInactive"
                                                                           : nullptr;
  if (refusal) {
    PlayUIAudio(EUIAudioType::CursorError);
    Tell(refusal);
    return false;
  }
  // A rune that is already worn moves: it leaves its old slot first, so that it isn't in two at
  // once.
  if (rune->CurState() == XueYin::State::Equiped) Runes().RemoveXueYinByXueYin(rune);
  return slot == XueYin::BodySlot ? Runes().EquipBaseXueYin(rune) : Runes().EquipXueYinByPos(slot, rune, m_CurWeapon);
}

void XueYinEquipPage::RefreshEquipXueYin() {
  for (size_t i = 0; i < m_WPXueyins.size(); ++i) m_WPXueyins[i].SetItems(WeaponType(i));
  m_XueYinListPanel.RefreshXueYin(false);
  m_Figures->RefreshPropertyData();
  // With nothing to take off, neither the button nor its prompt is shown.
  for (const char* part : {"RemoveButton", "Promt"}) GetWeaponPanel().Child(part).SetActive(WearsAny());
  // Chooses the same entries again after their contents were filled anew.
  for (HandleSelect* list : {&Slots(), m_ListXueyinSelect.Get()}) list->SetActiveBySC(list->CurSelect());
  ShowEffect();
}

/// Of the rune that is chosen, or of the one in the chosen slot; and what can be done with it.
void XueYinEquipPage::ShowEffect() const {
  const bool inList = m_PanelType == EPanelType::SelectList;
  const XueYin* inSlot = XueyinItem::RuneOf(Slots().CurSelect());
  const XueYin* rune = inList ? XueyinItem::RuneOf(m_ListXueyinSelect->CurSelect()) : inSlot;
  // The effect of a rune that she hasn't found yet isn't given away.
  const bool known = rune && rune->CurState() != XueYin::State::NotGet;
  Child<Text>("bg1/Effect").SetText(known ? Words(RowOf(rune->ID()).effectStr) : "");
  // Wearing is offered only if it would change something: the rune is activated, fits and isn't
  // the one in the slot already.
  const bool wearable = rune && IsActivated(*rune) && rune->Fits(ChosenSlot()) && rune != inSlot;
  const char* choice = !inList ? "equipRunes" : wearable ? "runesWear" : "";
  OfferKeys("Promt", {{"J", Action::OK, choice}, {"K", Action::Cancel, "back"}});
}

void XueYinEquipPage::SetXueYinAddInfo() {
  ShowEffect();
  // Cleared in any case, so that no preview of an earlier rune remains when the new choice has
  // none.
  m_Figures->ClearAddText();
  const SelectControl* chosen = m_ListXueyinSelect->CurSelect();
  // FitsSlot makes sure that the entry has a rune. It is compared with the one in the slot, which
  // may be none.
  if (m_PanelType == EPanelType::SelectList && FitsSlot(chosen))
    m_Figures->SetXueYinAddInfo(*XueyinItem::RuneOf(chosen), XueyinItem::RuneOf(Slots().CurSelect()), m_CurWeapon);
}

// --- taking off

bool XueYinEquipPage::WearsAny() const {
  // Counts the same runes that RestXueyinAll takes off, those of her body and of the current
  // weapon. What other weapons wear doesn't matter.
  return Runes().BodyEquipXueyin() || !Runes().GetEquipXueYinList(m_CurWeapon).empty();
}

void XueYinEquipPage::ShowAllXueYinDeleteTex() {
  TakeKeys();
  // Key and button can overlap. The earlier press ends first, so that its timer and animation
  // don't run on beside the new one.
  EndHold();
  // m_Press is still None here, so the release that follows does nothing.
  if (!WearsAny()) return Tell("runesNoticeNotEquip");
  m_Press = Press::Short;
  Delay(ShortPress, &XueYinEquipPage::InvokeToShow);
  m_AdjustOperateWeaponMgr->ShowHoldAni(Action::Search, HoldTime);
  m_RemoveButton->BeginHold(HoldTime);
}

void XueYinEquipPage::InvokeToShow() {
  // From now on the release no longer takes off the single rune.
  m_Press = Press::Long;
  m_Figures->ClearAddText();
}

/// On the page beside this one, the same key held activates a rune.
void XueYinEquipPage::AskToRestAll() {
  // The press may have been ended meanwhile, for example by a move to another slot.
  if (m_Press == Press::None) return;
  // Also sets m_Press to None, so that letting go while the question is open takes nothing off.
  EndHold();
  auto* prompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true);
  if (!prompt) return;
  prompt->ShowPage("Prompt_RunesOff", "Prompt_RunesOffInfo", "confirm", "Prompt_No");
  prompt->ConfirmCallback = {this, &XueYinEquipPage::RestXueyinAll};
  prompt->ConcelCallback = {prompt, &PromptUI::Close};
}

void XueYinEquipPage::RestXueyinAll() {
  // Without a rune this empties her body's slot. The other weapons keep theirs.
  Runes().EquipBaseXueYin(nullptr);
  Runes().RemoveXueYinByWeaponType(m_CurWeapon);
  Refresh();
}

void XueYinEquipPage::RestXueyinSingle() {
  // Kept before EndHold, which resets it.
  const Press press = m_Press;
  if (press == Press::None) return;
  EndHold();
  if (press == Press::Short) Runes().RemoveXueYinByXueYin(XueyinItem::RuneOf(Slots().CurSelect()));
  // Also after a long press that was let go too early: no rune comes off, but the preview that
  // InvokeToShow cleared is brought back.
  Refresh();
}

void XueYinEquipPage::EndHold() {
  if (std::exchange(m_Press, Press::None) == Press::None) return;
  // Left running, the timer would set m_Press to Long with no press under way, and the next call
  // would take that for a real one.
  CancelDelay(&XueYinEquipPage::InvokeToShow);
  m_AdjustOperateWeaponMgr->StopHoldAni(Action::Search);
  m_RemoveButton->EndHold();
}
