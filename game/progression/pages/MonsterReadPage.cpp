/*
 * Leads from the choice of a tab through a list of monsters to the skills of one. ShowPanel
 * switches between the three views, and InitMonsterPanel rebuilds the list each time it is
 * entered, starting at m_CurIndex. An entry carries its monster's id as its name, from which
 * ChosenID reads it back for the texts, figures and previews. The two previews live from ViewPanel
 * until the input is closed or the page destroyed, and ShowPanel must not run outside that time.
 */
#include "game/progression/pages/MonsterReadPage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Text.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/selection/HandleSelect.h"
#include "game/ui/widgets/selection/ScrollHandle.h"

COMPONENT(MonsterReadPage);

namespace {

constexpr float SkillScrollStep = 0.4f;  // of the whole way

BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }

void SoundOpening() {
  UIPageBase::PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  UIPageBase::PlayUIAudio(EUIAudioType::ShowDrawer);
}

}

void MonsterReadPage::RegisterControl() {
  AddInputListener();
  m_TableSelect = &Child<HandleSelect>("Select");
  m_MonsterSelect = &Child<HandleSelect>("infoPanel/monsterList/ScrollTest/Grid");
  m_ScrollHandle = &Child<ScrollHandle>("infoPanel/monsterList/ScrollTest");
  BindItems(*m_TableSelect, "Button", &MonsterReadPage::OnClickTab);
  AddEvent(Child<Button>("infoPanel/skillButton").m_Clicked, &MonsterReadPage::onEnterSkillInfoEvent);
  AddEvent(Child<Button>("backButton").m_Clicked, &MonsterReadPage::onCancelPressedEvent);
}

void MonsterReadPage::RegisterEvents() {
  AddHeldKeys(&MonsterReadPage::onUpPressedEvent, &MonsterReadPage::onDownPressedEvent);
  AddKeys(Action::Left, Trigger::Down, &MonsterReadPage::onLeftPressedEvent);
  AddKeys(Action::Right, Trigger::Down, &MonsterReadPage::onRightPressedEvent);
  AddKeys(Action::OK, Trigger::Up, &MonsterReadPage::OnConfirmEvent);
  AddKeys(Action::Cancel, Trigger::Up, &MonsterReadPage::onCancelPressedEvent);
  AddKey(Action::Search, Trigger::Down, &MonsterReadPage::onEnterSkillInfoEvent);
}

void MonsterReadPage::ViewPanel() {
  // Both previews must exist before ShowPanel, which calls HideShow on them without asking.
  m_PlayAniBySpine_M.emplace(*this, true);
  m_PlayAniBySpine_S.emplace(*this, false);
  ShowPanel(EPanelType::Title);
  RefreshLanguage();
}

void MonsterReadPage::Refresh() {
  m_TableSelect->SetFirstActive();
  ChangeSort();
}

void MonsterReadPage::RefreshLanguage() {
  const auto& texts = Tables().LSData();
  Child<Text>("infoPanel/introduce_Str").SetText(texts.GetTextByDeviesType("monsterRead_I_info"));
  OfferKeys("InfoTable/operateBack", {{"J", Action::OK, "check"}, {"K", Action::Cancel, "back"}});
  OfferKeys("infoPanel/operateBack",
            {{"I", Action::Search, texts.GetTextByDeviesType("monsterRead_I")}, {"K", Action::Cancel, "back"}});
  OfferKeys("skillPanel/operateBack", {{"K", Action::Cancel, "back"}});
}

void MonsterReadPage::ShowPanel(EPanelType panel) {
  m_PanelType = panel;
  Child("InfoTable").SetActive(panel == EPanelType::Title);
  Child("infoPanel").SetActive(panel == EPanelType::monster);
  Child("skillPanel").SetActive(panel == EPanelType::skill);
  // Outside the Title view, the head of the tab that isn't chosen is greyed: with the bosses
  // listed, that is Monster.
  Child("Select/Monster/grey").SetActive(panel != EPanelType::Title && IsBossTab());
  Child("Select/Boss/grey").SetActive(panel != EPanelType::Title && !IsBossTab());
  // Each change of view hides both previews. Whoever shows a monster therefore has to call Play
  // after ShowPanel, as InitMonsterPanel and onEnterSkillInfoEvent do.
  m_PlayAniBySpine_M->HideShow();
  m_PlayAniBySpine_S->HideShow();
}

void MonsterReadPage::DoUpdate() {
  // Updates may come while the page is closed and has no previews.
  if (m_PlayAniBySpine_M) m_PlayAniBySpine_M->Update();
  if (m_PlayAniBySpine_S) m_PlayAniBySpine_S->Update();
}

void MonsterReadPage::CloseInput() {
  TabPage::CloseInput();
  EndPreviews();
}

void MonsterReadPage::DoDestroy() {
  TabPage::DoDestroy();
  // CloseInput may have ended them already. Resetting an empty optional does nothing, so the order
  // of the two doesn't matter.
  EndPreviews();
}

void MonsterReadPage::EndPreviews() {
  m_PlayAniBySpine_M.reset();
  m_PlayAniBySpine_S.reset();
}

// --- keys and fingers

void MonsterReadPage::Step(bool isUp) {
  if (!CanKeepInput()) return;
  if (m_PanelType == EPanelType::skill) {
    PlayUIAudio(EUIAudioType::CursorMove_Normal);
    auto& bar = Child<Scrollbar>("skillPanel/skillList/ScrollBar");
    // Up raises the value and Down lowers it: from 1, two steps down lead to 0.6 and 0.2.
    bar.SetValue(bar.Value() + (isUp ? SkillScrollStep : -SkillScrollStep));
  } else if (m_PanelType == EPanelType::monster) {
    if (!SoundStep(isUp ? m_MonsterSelect->ChangeUp() : m_MonsterSelect->ChangeDown())) return;
    InitMonster(ChosenID());
    m_ScrollHandle->ChenckPosition(m_MonsterSelect->GetIndex());
  }
}

void MonsterReadPage::onLeftPressedEvent() {
  if (m_PanelType == EPanelType::Title && SoundStep(m_TableSelect->ChangeLeft())) ChangeSort();
}

void MonsterReadPage::onRightPressedEvent() {
  if (m_PanelType == EPanelType::Title && SoundStep(m_TableSelect->ChangeRight())) ChangeSort();
}

void MonsterReadPage::OnConfirmEvent() {
  if (m_PanelType != EPanelType::Title) return;
  // A freshly opened tab begins at its first entry. InitMonsterPanel reads the index, so it has to
  // be reset before.
  m_CurIndex = 0;
  InitMonsterPanel();
  m_ScrollHandle->Reresh();
  SoundOpening();
}

void MonsterReadPage::onEnterSkillInfoEvent() {
  const int id = ChosenID();
  // An id of 0 means that no monster is chosen, as in an empty list, and there are no skills to
  // show.
  if (m_PanelType != EPanelType::monster || id == 0) return;
  SoundOpening();
  // Kept for the way back: onCancelPressedEvent rebuilds the list, which then begins at this
  // monster again.
  m_CurIndex = m_MonsterSelect->GetIndex();
  ShowPanel(EPanelType::skill);
  InitSkillList(id);
  InitData(false, id);
  m_PlayAniBySpine_S->Play(id);
}

void MonsterReadPage::onCancelPressedEvent() {
  PlayUIAudio(m_PanelType == EPanelType::Title ? EUIAudioType::CursorSelect_Normal : EUIAudioType::HideDrawer);
  if (m_PanelType == EPanelType::Title) return LeaveMenu();
  // The list is built anew here and not just shown, which also starts the preview that ShowPanel
  // has hidden.
  if (m_PanelType == EPanelType::skill) return InitMonsterPanel();
  ShowPanel(EPanelType::Title);
}

/// The heads of the tabs can be touched in every view.
void MonsterReadPage::OnClickTab() {
  ChangeSort();
  // Set directly, since OnConfirmEvent returns in any other view. There is no need to show the
  // Title view, for the list replaces it at once.
  m_PanelType = EPanelType::Title;
  OnConfirmEvent();
}

void MonsterReadPage::OnClickEntry(Ref<SelectControl> entry) {
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  m_MonsterSelect->SetActiveBySC(entry.Get());
  InitMonster(ChosenID());
}

// --- tabs

bool MonsterReadPage::IsBossTab() const { return m_TableSelect->CurObject().Name() != "Monster"; }

// The highest index there is makes the chosen tab the last among its siblings, however many there
// are.
void MonsterReadPage::ChangeSort() const { m_TableSelect->CurObject().SetIndex(std::numeric_limits<int>::max()); }

// --- the list

void MonsterReadPage::InitMonsterPanel() {
  ShowPanel(EPanelType::monster);
  InitAllMonster(IsBossTab());
  m_MonsterSelect->Reresh();
  // The entries must be filled in and taken up by Reresh before one can be chosen by index, and
  // ChosenID below needs that choice.
  m_MonsterSelect->SetControl(true, m_CurIndex);
  InitMonster(ChosenID());
}

void MonsterReadPage::InitAllMonster(bool isBoss) {
  DestroyAllChild(m_MonsterSelect->Self());
  for (const MonsterReadInfo& row : EnemyMgr::Instance().getEnemyUIData(isBoss)) {
    // A row without a name can't be shown, so it is reported and left out, and the rest of the
    // list is still built.
    if (row.name.empty()) {
      Log::Warning("a monster that she knows has no row in the bestiary");
    } else if (Object* entry = AddItem("SkillBaseItem", &m_MonsterSelect->Self())) {
      entry->SetName(ToText(row.id));
      entry->Child("name").Get<Text>().SetText(GetText(row.name));
      AddEvent(entry->Get<Button>().m_Clicked, &MonsterReadPage::OnClickEntry,
               Ref<SelectControl>(&entry->Get<SelectControl>()));
    }
  }
}

int MonsterReadPage::ChosenID() const {
  const SelectControl* chosen = m_MonsterSelect->CurSelect();
  int id = 0;
  // The id is used only if the whole conversion succeeds. Without a choice, or with a name that is
  // no number, the answer is 0.
  return chosen && FromText(chosen->Self().Name(), id) ? id : 0;
}

void MonsterReadPage::InitMonster(int id) {
  Say("infoPanel/introduce_Info", Tables().GetMonsterReadInfo(id).detial);
  InitData(true, id);
  m_PlayAniBySpine_M->Play(id);
}

void MonsterReadPage::InitData(bool isMonster, int id) const {
  // The name is written in both views, while the figures below go only to the one that isMonster
  // selects.
  for (const char* name : {"infoPanel/proData/name", "skillPanel/proData/name"})
    Say(name, Tables().GetMonsterReadInfo(id).name);
  const MonsterInfo& info = Tables().GetMonsterInfo(id);
  const std::pair<const char*, std::string> figures[] = {
      {"HP_Info", ToText(info.hp)},
      {"Damage_Info", ToText(info.damage)},
      {"CritRate_Info", RuneLook::Number(info.critRate * 100) + "%"},  // like her own
      {"CritDamage_Info", RuneLook::Number(info.critDamage * 100) + "%"},
      {"Toughness_Info", ToText(info.toughness)}};
  for (const auto& [name, value] : figures)
    Child<Text>(fmt::format("{}/proData/{}", isMonster ? "infoPanel" : "skillPanel", name)).SetText(value);
}

void MonsterReadPage::InitSkillList(int id) const {
  auto& view = Child<ScrollView>("skillPanel/skillList/ScrollTest");
  DestroyAllChild(view.Self());
  Object* list = AddItem("SkillInfoBaseItem", &view.Self());
  if (!list) return;
  // The former content was destroyed above, so the view has to be given the new item to scroll.
  view.SetContent(list);
  std::string words;
  for (const MonsterSkillInfo& skill : Tables().GetMonsterReadInfo(id).skill) {
    // The first skill without a name ends the list, so any that follow it aren't shown.
    if (skill.name.empty()) break;
    // All skills go into one text, with the name and type coloured by markup and a blank line
    // after each skill.
    words += fmt::format("<color=#F2A65AFF>{}</color>\n<color=#8F8FC0FF>{}</color>\n{}\n\n", GetText(skill.name),
                         GetText(skill.type), GetText(skill.detial));
  }
  list->Get<Text>().SetText(words);
}
