/*
 * Lists the moves of a weapon and shows the chosen one by film, keys and texts. RegisterControl
 * builds the rows and key strips of the three weapons from SkillsOf; afterwards they are just
 * switched on and off. A choice goes through the Toggle of a row: its change event reaches
 * OnSkillToggled, and ShowSkill then updates m_Skill, film, keys and texts. A change of tab goes
 * through ShowWeapon, which sets m_Weapon and picks the first row. RegisterControl must come
 * before ViewPanel, since m_TableSelect and m_PlayAformByVideo are empty until then.
 */
#include "game/progression/pages/SkillPage.h"

#include <array>

#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Toggle.h"
#include "game/core/ResourceMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/SkillList.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalizeText.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(SkillPage);

namespace {

/// In the order of their tabs and of their items.
constexpr std::array Weapons = {WeaponType::DualBlade, WeaponType::GreatSword, WeaponType::LongBow};

std::string TabOf(WeaponType weapon) { return "mainTable/" + ToText(weapon); }
std::string ListOf(WeaponType weapon) { return "infoPanel/SkillList/" + ToText(weapon); }
std::string KeysOf(WeaponType weapon) { return "infoPanel/Bottom/SkillIconList/" + ToText(weapon); }
// Ends in the number counted from 1 that AddSkill gives the row as its name; the two have to
// agree.
std::string RowOf(WeaponType weapon, int index) { return fmt::format("{}/{}", ListOf(weapon), index); }
int CountOf(WeaponType weapon) { return int(SkillsOf(weapon).size()); }

}

void SkillPage::RegisterControl() {
  AddInputListener();
  m_TableSelect = &Child<HandleSelect>("mainTable");
  m_PlayAformByVideo.emplace(Child<RawImage>("infoPanel/animationVedio"));
  BindItems(*m_TableSelect, "Button", &SkillPage::OnClick_TitleBtn);
  for (const WeaponType weapon : Weapons) {
    for (int index = 1; index <= CountOf(weapon); ++index) AddSkill(weapon, index);
    auto& list = Child<Grid>(ListOf(weapon));  // has room for seven; more are lower
    // Solves n cells + (n - 1) gaps = height for the cell. With a height of 340, a gap of 10 and 7
    // moves: 350 / 7 - 10 = 40, and 7 * 40 + 6 * 10 is 340 again.
    const float gap = list.Spacing().y, room = (list.Self().Size().y + gap) / float(CountOf(weapon)) - gap;
    // The smaller value wins, so a short list keeps the cell height of the template and a long one
    // is squeezed to fit.
    list.SetCellSize({list.CellSize().x, std::min(list.CellSize().y, room)});
  }
}

void SkillPage::RegisterEvents() {
  AddHeldKeys(&SkillPage::onUpPressedEvent, &SkillPage::onDownPressedEvent);
  AddKeys(Action::OK, Trigger::Down, &SkillPage::onOkPressedEvent);
  AddKeys(Action::Cancel, Trigger::Up, &SkillPage::onCancelPressedEvent);
  AddKeys(Action::Left, Trigger::Down, &SkillPage::onTitleLeft);
  AddKeys(Action::Right, Trigger::Down, &SkillPage::onTitleRight);
}

void SkillPage::ViewPanel() {
  Child("weaponPanel").SetActive(true);
  Child("infoPanel").SetActive(true);
  m_TableSelect->Reresh();
  // Has to precede ShowWeapon, which reads from the tab's Button whether the weapon is owned.
  for (const WeaponType weapon : Weapons) RefreshTab(weapon);
  ShowWeapon(WeaponType::DualBlade);
  RefreshLanguage();
}

void SkillPage::CloseInput() {
  TabPage::CloseInput();
  // The reference is still empty if input is closed before RegisterControl has run.
  if (m_TableSelect) m_TableSelect->SetControl(false);
}

void SkillPage::RefreshLanguage() {
  OfferKeys("weaponPanel/operateBack", {{"J", Action::UIMove, "wasdKEY_skill"}, {"K", Action::Cancel, "back"}});
  Say("infoPanel/operateBack/K/RStr", "back");
  // Names and key prompts aside, the texts of the current move were written in the former language
  // and have to be written again.
  Describe();
}

// --- weapons

void SkillPage::RefreshTab(WeaponType weapon) const {
  // Relies on the item ids of the weapons following one another in the order of WeaponType,
  // beginning with DualBlade.
  const BaseItem* item = PackageMgr::Instance().GetItem(ItemID::DualBlade + int(weapon));
  // Without the item the tab keeps the look it had.
  if (!item) return Log::Error("gsData is null");
  const bool owned = item->Number() > 0;
  const Object& tab = Child(TabOf(weapon));
  tab.Child("grey").SetActive(!owned);
  tab.Child("lock").SetActive(!owned);
  tab.Child("Button").SetActive(owned);
}

void SkillPage::onTitleLeft() {
  // A step that isn't possible gives the error sound and leaves the list alone.
  if (SoundStep(m_TableSelect->ChangeLeft())) ShowHighlightedWeapon();
}

void SkillPage::onTitleRight() {
  if (SoundStep(m_TableSelect->ChangeRight())) ShowHighlightedWeapon();
}

void SkillPage::OnClick_TitleBtn() {
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  ShowHighlightedWeapon();
}

/// The highlight passes over a weapon that she lacks, and the list stays.
void SkillPage::ShowHighlightedWeapon() {
  const WeaponType weapon = Weapons.at(size_t(m_TableSelect->GetIndex()));  // the template may have more tabs
  // The tab's Button is active just for an owned weapon, as RefreshTab has set it, and so serves
  // here as the record of ownership.
  if (Child(TabOf(weapon) + "/Button").Active()) ShowWeapon(weapon);
}

void SkillPage::ShowWeapon(WeaponType weapon) {
  // Set before any toggle is touched, because OnSkillToggled drops events of a weapon other than
  // this one.
  m_Weapon = weapon;
  for (const WeaponType each : Weapons) {
    Child(ListOf(each)).SetActive(each == weapon);
    Child(KeysOf(each)).SetActive(each == weapon);
    // The dual blades are listed at each showing even if she lacks them; their tab is then not
    // marked as chosen.
    Child(TabOf(each) + "/choose").SetActive(each == weapon && Child(TabOf(each) + "/Button").Active());
  }
  auto& first = Child<Toggle>(RowOf(weapon, 1));
  // A toggle that is already on has no change to report, so ShowSkill is called directly.
  // Otherwise switching it on leads there through OnSkillToggled.
  first.On() ? ShowSkill(1) : first.SetOn(true);
}

// --- moves

void SkillPage::AddSkill(WeaponType weapon, int index) {
  // Moves count from 1, the span from 0: index 3 of the dual blades is entry 2, Double_SDJ_1,
  // which gets three key widgets.
  const SkillInfo& skill = SkillsOf(weapon)[size_t(index - 1)];
  const Ref row = AddItem("Skill", &Child(ListOf(weapon)));
  row->SetName(ToText(index));
  row->Child("name").Get<LocalizeText>().SetLocalizeKey(skill.name);
  AddEvent(row->Get<Toggle>().m_Changed, &SkillPage::OnSkillToggled, weapon, index);
  const Ref keys = AddItem("SkillKeys", &Child(KeysOf(weapon)));
  // ShowSkill finds the strip of a move by this name.
  keys->SetName(ToText(index));
  for (const Action action : skill.keys) {
    const Ref key = AddItem("SkillKey", keys.Get());
    key->Get<KeyPrompt>().SetAction(action);
  }
}

void SkillPage::StepSkill(int step) {
  const int next = m_Skill + step;
  // CanKeepInput comes first, so a held key that isn't due yet makes no sound. At move 7 of the
  // dual blades a step down gives 8, which is more than 7: the error sound plays and move 7 stays.
  if (CanKeepInput() && SoundStep(next >= 1 && next <= CountOf(m_Weapon)))
    Child<Toggle>(RowOf(m_Weapon, next)).SetOn(true);
}

void SkillPage::OnSkillToggled(bool isOn, WeaponType weapon, int index) {
  // The toggle that goes off reports too, and is ignored; the one that goes on does the work.
  if (isOn && weapon == m_Weapon) ShowSkill(index);
}

void SkillPage::ShowSkill(int index) {
  m_Skill = index;
  m_PlayAformByVideo->Play(fmt::format("SkillAni/{}", SkillsOf(m_Weapon)[size_t(index - 1)].clip));
  // Shows the strip whose name is the index and hides its siblings, whichever was shown before.
  for (Object* keys : Child(KeysOf(m_Weapon)).Children()) keys->SetActive(keys->Name() == ToText(index));
  Describe();
}

void SkillPage::Describe() const {
  const SkillInfo& skill = SkillsOf(m_Weapon)[size_t(m_Skill - 1)];
  Say("infoPanel/detial", skill.Detial());
  Say("infoPanel/Mid/stateInfo", skill.condition);
}

Object* SkillPage::InitSkillScrollIcon(int id) {
  const auto* move = BaseDataMananger::Instance().PlayerAFD().GetAttackUIData(id);
  // An unknown id and a missing template both end in null. The entry is made without a list, so
  // placing it is up to the caller.
  Object* entry = move ? AddItem("SkillBaseItem", nullptr) : nullptr;
  if (!entry) return nullptr;
  entry->SetName(ToText(id));
  entry->Child("name").Get<Text>().SetText(GetText(move->Name));
  return entry;
}

void SkillPage::CreateIcon(const std::string& path, Vector3 scale) const {
  if (const auto icon = ResourceMgr::Instance().Load<Template>(path))
    icon->Instantiate(&Child("infoPanel/skillIconList"))->SetScale(scale);
}

// --- the guide, and leaving

void SkillPage::onOkPressedEvent() {
  // OK chooses nothing on this page, as a move is shown as soon as it is highlighted; the press is
  // passed on to the guide.
  GameGuideMgr::Instance().SendMessage(EGuideMsg::SkillPageCheckIn);
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  PlayUIAudio(EUIAudioType::ShowDrawer);
}

void SkillPage::onCancelPressedEvent() {
  LeaveMenu();
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
}

void SkillPage::EnterGuide(EGuideType type) {
  if (type != EGuideType::SkillUI) return;
  const auto unbind = [this](Action action, Trigger trigger, void (SkillPage::*method)()) {
    // Key, trigger and method name the binding to remove, so they have to match what
    // RegisterEvents has bound.
    for (const Action key : {action, TwinOf(action)})
      m_InputListener->RemoveDelegate({key, trigger, -1, Handler<>(this, method)});
  };
  unbind(Action::Up, Trigger::Keeping, &SkillPage::onUpPressedEvent);
  unbind(Action::Down, Trigger::Keeping, &SkillPage::onDownPressedEvent);
  unbind(Action::Left, Trigger::Down, &SkillPage::onTitleLeft);
  unbind(Action::Right, Trigger::Down, &SkillPage::onTitleRight);
  // TwinOf gives ESC back for ESC, so the Cancel action itself stays bound, as does OK, which
  // reports to the guide.
  unbind(Action::ESC, Trigger::Up, &SkillPage::onCancelPressedEvent);
  CheckInputListener(true);
}

/// During a guide the menu opens its pages deaf.
void SkillPage::EndGuide() {
  TabPage::EndGuide();
  // A page that has been closed in the meantime stays deaf.
  CheckInputListener(!IsClose);
}
