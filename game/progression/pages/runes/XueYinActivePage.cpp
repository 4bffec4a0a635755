/*
 * Lets the player choose a rune and pay for its activation or upgrade, by holding a key or by
 * clicking a button. TargetOf settles what would be bought, and the prompt, the check of her means
 * and the purchase all ask it, so they speak of the same rune. A change of selection first ends a
 * running hold and then redraws details and prompts. After a purchase the new rune takes over the
 * old one's slot, the list is refreshed and the new rune is chosen. From here an activated rune
 * can be handed to the equip page.
 */
#include "game/progression/pages/runes/XueYinActivePage.h"

#include "engine/ui/controls/Button.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/runes/XueYinEquipPage.h"
#include "game/progression/pages/runes/XueYinPage.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

COMPONENT(XueYinActivePage);

using namespace RuneLook;

namespace {

constexpr char Refusal[] = "无法激活或升级该血印";

/// What would be paid for: the rune itself, or its upgrade. None when nothing is left to do with it.
XueYin* TargetOf(XueYin* rune) { return rune && IsActivated(*rune) ? UpgradeOf(*rune) : rune; }

/// The key of a tip about the first thing that she lacks, or none.
const char* LackFor(const XueYin& target) {
  // The order decides which tip she gets: lacking both souls and crystals, she is told of the
  // souls. A target that she hasn't found comes last.
  const auto& package = PackageMgr::Instance();
  if (package.Count(ItemID::Souls) < target.Info().useSoul) return "runesLackofSoul";
  if (package.Count(target.Info().crystalID) < target.Info().crystalNum) return "runesLackofStone";
  return target.CurState() == XueYin::State::NotGet ? "runesLackofStuff" : nullptr;
}

}

void XueYinActivePage::RegisterControl() {
  AddInputListener();
  m_CurSelect = &List().Child("Container").Get<HandleSelect>();
  // The root is the parent of ActivePanel, because the details also use its neighbours, such as
  // NormalPanel and Name.
  m_XueYinDetailPanel.Init(*ActivePanel().Parent(), Tab());
  m_AdjustOperateActiveMgr = ActivePanel().Child("Promt").Add<AdjustOperateMgr>();
  m_XueYinListPanel.InitAllXueYin(List(), Tab());

  AddEvent(GetActiveBtn().Get<Button>().m_Clicked, &XueYinActivePage::onOKPressedEvent);
  AddEvent(GetEquipBtn().Child("Button").Get<Button>().m_Clicked, &XueYinActivePage::equipBtnOnClicked);
  // Needs InitAllXueYin to have run, which provides the items. One without a Button gets no click
  // handler.
  for (const auto& item : m_XueYinListPanel.AllItems())
    if (const Object* button = item->Self().TryChild("Button"))
      AddEvent(button->Get<Button>().m_Clicked, &XueYinActivePage::OnClick_XueyinBtn, item->SControl);
}

void XueYinActivePage::RegisterEvents() {
  XueYinSubPage::RegisterEvents();
  // One key in three stages: the press starts the hold, the delayed trigger buys after HoldTime,
  // the release ends it.
  AddKey(Action::Search, Trigger::Down, &XueYinActivePage::StartHoldAni);
  AddKey(Action::Search, Trigger::DelayDown, &XueYinActivePage::HeldLongEnough, HoldTime);
  AddKey(Action::Search, Trigger::Up, &XueYinActivePage::EndHold);
  AddKeys(Action::OK, Trigger::Down, &XueYinActivePage::TakeToWear);
  AddKeys(Action::Cancel, Trigger::Up, &XueYinActivePage::onCancelPressedEvent);
}

void XueYinActivePage::RefreshLanguage() { Refresh(); }

void XueYinActivePage::CheckInputListener(bool isActive) {
  XueYinSubPage::CheckInputListener(isActive);
  ActivePanel().Child("Promt/J").SetActive(isActive);
}

/// The key and its words stand in the middle together.
void XueYinActivePage::ShowHoldPrompt() {
  XueYin* rune = XueyinItem::RuneOf(Chosen());
  const Object& entry = ActivePanel().Child("Promt/J");
  Object &icon = entry.Child("J"), &label = entry.Child("Text");
  Text& words = label.Get<Text>();
  // A rune that isn't activated is its own target, and without a rune both sides are null: either
  // way the words speak of activating. An activated one gets the words for upgrading.
  words.SetText(BaseDataMananger::Instance().LSData().GetTextByDeviesType(
      TargetOf(rune) == rune ? "holdJtoActiveRunes" : "holdJtoUpgradeRunes"));
  // Comes before the measuring below, as do the words, since the position depends on the size of
  // both.
  m_AdjustOperateActiveMgr->AdjustOperateImage({{Action::Search, true}});

  // Puts the icon's right edge against the left edge of the centred words, if both are placed by
  // their centres. An icon 40 wide and words 200 wide at scale 0.5 give -20 - 50 = -70, so the
  // icon spans -90 to -50 and the words -50 to 50.
  const float x = -0.5f * icon.Size().x - 0.5f * words.PreferredSize().x * label.Scale().x;
  icon.SetLocalPosition({x, icon.LocalPosition().y, 0});
  if (Object* ring = entry.TryChild("iconHold")) ring->SetLocalPosition(icon.LocalPosition());
  label.SetLocalPosition({0, 0, 0});
}

void XueYinActivePage::ViewPanel() {
  RefreshLanguage();
  m_CurSelect->Reresh();
  // Shown once more, so that the details match whatever is chosen after Reresh.
  ShowXueYinInfo();
}

void XueYinActivePage::Refresh() {
  m_XueYinListPanel.RefreshXueYin(true);
  ActivePage();
  ShowXueYinInfo();
}

// --- choosing

SelectControl* XueYinActivePage::Chosen() const { return m_CurSelect->CurSelect(); }

SelectControl* XueYinActivePage::GetSCByID(int id) const {
  for (const auto& item : m_XueYinListPanel.AllItems())
    if (item->ID == id) return item->SControl.Get();
  // No item of the list has this ID.
  return nullptr;
}

void XueYinActivePage::ActivePage() { m_CurSelect->SetActiveBySC(Chosen()); }

void XueYinActivePage::ShowXueYinInfo() {
  m_XueYinDetailPanel.ViewPanel(Chosen());
  ShowHoldPrompt();
  OfferKeys("Promt", {{"J", Action::OK, CanWear() ? "runesWear" : ""}, {"K", Action::Cancel, "back"}});
}

void XueYinActivePage::Move(Dirction dirction) {
  const bool moved = m_CurSelect->Change(dirction);
  PlayUIAudio(moved ? EUIAudioType::CursorMove_Runes : EUIAudioType::CursorError);
  if (!moved) return;
  // A hold belongs to the rune it began on; left running, it would buy the newly chosen one. A
  // refused move changes no rune and lets it go on.
  EndHold();
  ShowXueYinInfo();
}

void XueYinActivePage::OnClick_XueyinBtn(Ref<SelectControl> item) {
  if (item->Hide) return;
  TakeKeys();
  EndHold();
  m_CurSelect->SetActiveBySC(item.Get());
  ShowXueYinInfo();
  PlayUIAudio(EUIAudioType::CursorMove_Runes);
}

// --- activating

bool XueYinActivePage::CanActiveXueYin() {
  const XueYin* target = TargetOf(XueyinItem::RuneOf(Chosen()));
  // Nothing left to buy gives no tip; only a lack does.
  if (!target) return false;
  const char* lack = LackFor(*target);
  if (lack) Tell(lack);
  return !lack;
}

void XueYinActivePage::StartHoldAni() {
  // Set even if she can't pay: the tip comes at once, and the full hold still reaches
  // ActiveXueYin, which gives the answer. Only the animation depends on her means.
  m_Holding = true;
  if (CanActiveXueYin() && ActivePanel().Active()) m_AdjustOperateActiveMgr->ShowHoldAni(Action::Search, HoldTime);
}

void XueYinActivePage::EndHold() {
  // May be called at any time, because only the first call after a press has something to stop.
  if (std::exchange(m_Holding, false)) m_AdjustOperateActiveMgr->StopHoldAni(Action::Search);
}

void XueYinActivePage::HeldLongEnough() {
  // The key can still be down after EndHold, for example after a move to another rune. Then
  // nothing is bought.
  if (m_Holding) ActiveXueYin();
}

// Runs on a click of the activate button, which needs no hold.
void XueYinActivePage::onOKPressedEvent() {
  TakeKeys();
  ActiveXueYin();
}

void XueYinActivePage::ActiveXueYin() {
  EndHold();
  auto& runes = XueYinMgr::Instance();
  XueYin* rune = XueyinItem::RuneOf(Chosen());
  XueYin* target = TargetOf(rune);
  // The purchase stands last, so it is tried only for a target that exists and isn't activated
  // yet. Past this line rune isn't null either, since no rune has no target.
  if (!target || IsActivated(*target) || !runes.ActiveXueYin(target)) return Tell(Refusal);

  // An upgrade takes the place of the rune that it grew from.
  if (rune == runes.BodyEquipXueyin())
    runes.EquipBaseXueYin(target);
  else if (rune->CurState() == XueYin::State::Equiped)
    runes.EquipXueYinByPos(rune->EquipPos(), target, rune->WT());

  PlayUIAudio(EUIAudioType::CursorSelect_Runes);
  m_XueYinListPanel.RefreshXueYin(true);
  // Looked up by ID in the refreshed list, because the upgrade need not be in the item that was
  // chosen before.
  m_CurSelect->SetActiveBySC(GetSCByID(target->ID()));
  ShowXueYinInfo();
  if (m_InGuide) CheckInputListener(false);
  GameGuideMgr::Instance().SendMessage(EGuideMsg::xueYinActiveEnd);
}

// --- leaving

void XueYinActivePage::equipBtnOnClicked() {
  PlayUIAudio(EUIAudioType::MenuSelect);
  Tab().Enter(UIPage::XueYinEquipPage);
  GameGuideMgr::Instance().SendMessage(EGuideMsg::enterXueYinEquip);
}

bool XueYinActivePage::CanWear() const {
  const XueYin* rune = XueyinItem::RuneOf(Chosen());
  return rune && IsActivated(*rune) && !m_InGuide;
}

void XueYinActivePage::TakeToWear() {
  if (!CanWear()) return void(PlayUIAudio(EUIAudioType::CursorError));
  const XueYin& rune = *XueyinItem::RuneOf(Chosen());
  equipBtnOnClicked();
  // Offered after the page was entered, since that page's ViewPanel chooses a slot and a rune of
  // its own.
  if (auto* page = UIManager::Instance().GetUIPage<XueYinEquipPage>(UIPage::XueYinEquipPage)) page->Offer(rune);
}

void XueYinActivePage::onCancelPressedEvent() {
  if (!m_InGuide) BackToTitles();
}

void XueYinActivePage::EnterGuide(EGuideType type) {
  if (type != EGuideType::XueYin) return;
  // Set before the page is entered, so that prompts drawn from then on no longer offer to wear the
  // rune.
  m_InGuide = true;
  Tab().Enter(ThisPage);
  BringGuideToFront();
  CheckInputListener(false);
}

void XueYinActivePage::EndGuide() {
  m_InGuide = false;
  BackToTitles();
}
