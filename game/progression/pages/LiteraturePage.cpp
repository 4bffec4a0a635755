/*
 * Lets the player choose a type of writing, open one of its series and read the texts in it.
 * m_PanelType says which of the three views is shown, and the key handlers branch on it. Series
 * and texts are entries of one grid, where ToggleSeries puts the open series' texts right below
 * it. Whenever the choice changes, InitChooseInfo must run, because it sets m_LiteratureId, on
 * which ToggleSeries, ShowKeys and the reading marks depend. A text is marked as read by
 * CheckReadIcon, either when it fits its box or when it is opened in full.
 */
#include "game/progression/pages/LiteraturePage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Text.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/SpriteArrayCash.h"
#include "game/ui/widgets/selection/HandleSelect.h"
#include "game/ui/widgets/selection/ScrollHandle.h"

COMPONENT(LiteraturePage);

namespace {

constexpr float GlanceTime = 0.1f;  // a text that is only passed on the way isn't read
constexpr char BoxPath[] = "infoPanel/ONE/detialMask", BoxTextPath[] = "infoPanel/ONE/detialMask/detial";

LiteratureMgr& Collection() { return LiteratureMgr::Instance(); }
bool HasFound(LiteratureData::ELiteratureType type) { return !Collection().GetLiteratureByType(type).empty(); }

}

void LiteraturePage::RegisterControl() {
  AddInputListener();
  m_TableSelect = &Child<HandleSelect>("mainTable");
  m_LiteratureSelect = &Child<HandleSelect>("infoPanel/ONE/ScrollTest/Grid");
  m_ScrollHandle = &Child<ScrollHandle>("infoPanel/ONE/ScrollTest");
  m_DetialScrollHandle = &Child<TextScrollHandle>("infoPanel/detial/ScrollTest");
  BindItems(*m_TableSelect, "Button", &LiteraturePage::EnterType);
  AddEvent(Child<Button>("infoPanel/ONE/more").m_Clicked, &LiteraturePage::onInteractionPressedEvent);
  AddEvent(Child<Button>("backButton").m_Clicked, &LiteraturePage::onCancelPressedEvent);
}

void LiteraturePage::RegisterEvents() {
  AddKeys(Action::Up, Trigger::Down, &LiteraturePage::onUpPressedEvent);
  AddKeys(Action::Down, Trigger::Down, &LiteraturePage::onDownPressedEvent);
  AddKeys(Action::OK, Trigger::Down, &LiteraturePage::onOkPressedEvent);
  AddKeys(Action::Cancel, Trigger::Up, &LiteraturePage::onCancelPressedEvent);
  AddKeys(Action::Left, Trigger::Down, &LiteraturePage::onTitleLeft);
  AddKeys(Action::Right, Trigger::Down, &LiteraturePage::onTitleRight);
  AddKey(Action::Search, Trigger::Down, &LiteraturePage::onInteractionPressedEvent);
}

void LiteraturePage::ViewPanel() {
  // EnterAt has to come last, since it switches from this view to the list. If nothing has been
  // found yet, the page stays at the types.
  ShowPanel(EPanelType::Title);
  m_TableSelect->Reresh();
  CheckLiteratureTypeShow();
  RefreshLanguage();
  if (const Literature* last = Collection().LastFound()) EnterAt(*last);
}

void LiteraturePage::CloseInput() {
  TabPage::CloseInput();
  // A check still waiting would otherwise mark a text as read after the page has lost the input.
  CancelDelay(&LiteraturePage::CheckDetialPage);
  if (m_TableSelect) m_TableSelect->SetControl(false);
}

void LiteraturePage::RefreshLanguage() {
  Say("infoPanel/ONE/operateBack/H/LStr", "literature_H");
  // The enumerators' names are also the names of the tabs under mainTable, the keys of their
  // titles and the names of their icons, so renaming one breaks all these lookups.
  for (const auto& type : NamesOf(Type()))
    Say(fmt::format("mainTable/{}/name", ToText(type.value)), ToText(type.value));
  ShowKeys();
  Prompts("infoPanel/ONE/operateBack").AdjustOperateImage({{Action::Search}});
}

void LiteraturePage::ShowPanel(EPanelType panel) {
  // Set before ShowKeys runs at the end, which picks its prompts by it.
  m_PanelType = panel;
  Child("mainTable").SetActive(panel == EPanelType::Title);
  Child("infoPanel").SetActive(panel != EPanelType::Title);
  // ONE and detial both lie in infoPanel, so it doesn't matter that ONE is switched on in the
  // Title view too: its parent is hidden then.
  Child("infoPanel/ONE").SetActive(panel != EPanelType::Detial);
  Child("infoPanel/detial").SetActive(panel == EPanelType::Detial);
  ShowKeys();
}

/// A type that she has texts of can be opened, and a series, which can be closed again.
void LiteraturePage::ShowKeys() const {
  const SelectControl* entry = m_LiteratureSelect->CurSelect();
  // The prompt follows what onOkPressedEvent would do. In the list, OK closes the chosen series if
  // it is the open one and opens it otherwise. On a text it does nothing, so nothing is offered
  // there.
  const char* choice = "";
  if (m_PanelType == EPanelType::Title)
    choice = HasFound(CurType()) ? "check" : "";
  else if (m_PanelType == EPanelType::List && entry && m_LiteratureId == 0)
    choice = m_OpenItem == &entry->Self() ? "literature_J" : "check";
  OfferKeys("operateBack", {{"J", Action::OK, choice}, {"K", Action::Cancel, "back"}});
}

// --- keys

void LiteraturePage::Step(bool isUp) {
  if (m_PanelType == EPanelType::Detial) {
    m_DetialScrollHandle->ChenckPosition(isUp);
    PlayUIAudio(EUIAudioType::CursorMove_Normal);
  } else if (m_PanelType == EPanelType::List) {
    // At an end of the list the choice may not move. The text is then left alone, so that its
    // waiting check isn't started anew.
    if (!SoundStep(isUp ? m_LiteratureSelect->ChangeUp() : m_LiteratureSelect->ChangeDown())) return;
    InitChooseInfo();
    ScrollToChosen();
  }
}

void LiteraturePage::onTitleLeft() {
  if (m_PanelType == EPanelType::Title && SoundStep(m_TableSelect->ChangeLeft())) ShowKeys();
}

void LiteraturePage::onTitleRight() {
  if (m_PanelType == EPanelType::Title && SoundStep(m_TableSelect->ChangeRight())) ShowKeys();
}

void LiteraturePage::onOkPressedEvent() {
  if (m_PanelType == EPanelType::Title)
    EnterType();
  else if (m_PanelType == EPanelType::List)
    ToggleSeries();
}

void LiteraturePage::onInteractionPressedEvent() {
  // Whether operateBack is active is the record of what OfferDetial last said. So a text opens in
  // full only after CheckDetialPage has found it too long for its box.
  if (m_PanelType != EPanelType::List || !Child("infoPanel/ONE/operateBack").Active()) return;
  const Literature* text = Collection().GetLiteratureInfo(m_LiteratureId);
  if (!text) return;
  ShowPanel(EPanelType::Detial);
  Say("infoPanel/detial/title", text->m_name);
  Say("infoPanel/detial/ScrollTest/Text", text->m_info);
  m_DetialScrollHandle->Reresh();
  // The whole text can be scrolled through now, so it counts as read from here on.
  CheckReadIcon();
}

void LiteraturePage::onCancelPressedEvent() {
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  if (m_PanelType == EPanelType::Title) return LeaveMenu();
  // Going back from the full text merely switches the views. The list hasn't been rebuilt, so the
  // same entry is still chosen.
  ShowPanel(m_PanelType == EPanelType::Detial ? EPanelType::List : EPanelType::Title);
}

// --- types

auto LiteraturePage::CurType() const -> Type { return Type(m_TableSelect->GetIndex()); }

void LiteraturePage::CheckLiteratureTypeShow() const {
  for (const auto& type : NamesOf(Type())) {
    const auto series = Collection().GetLiteratureByType(type.value);
    const Object& tab = Child("mainTable/" + ToText(type.value));
    tab.Child("close").SetActive(series.empty());
    // all_of is true for an empty range, so a type without any finds shows the closed mark but not
    // the unread one.
    tab.Child("noRead").SetActive(!std::ranges::all_of(series, &LiteratureData::LSInfo::isRead));
  }
}

void LiteraturePage::EnterType() {
  const bool found = HasFound(CurType());
  PlayUIAudio(found ? EUIAudioType::CursorSelect_Normal : EUIAudioType::CursorError);
  // The view stays at the types, and the prompt is renewed because a click may have changed the
  // chosen tab.
  if (!found) return ShowKeys();
  ShowPanel(EPanelType::List);
  InitListeratureByType(CurType());
}

void LiteraturePage::EnterAt(const Literature& text) {
  // The tab must be set first: InitChooseInfo and InitItemList take the type from CurType, which
  // reads the tab's index. This relies on the tabs standing in the order of the enumerators.
  m_TableSelect->SetActiveByIndex(int(text.m_type));
  ShowPanel(EPanelType::List);
  InitListeratureByType(text.m_type);
  m_LiteratureSelect->SetActiveByName(text.m_parent);
  // This sets m_LiteratureId to 0 for the series, without which ToggleSeries would return at once.
  // The text's own entry exists only after that call, so it can't be chosen any earlier.
  InitChooseInfo();
  ToggleSeries();
  m_LiteratureSelect->SetActiveByName(ToText(text.m_id));
  InitChooseInfo();
  Delay(LayoutTime, &LiteraturePage::BringIntoView);
}

/// Before its first layout the list doesn't know how long it is.
void LiteraturePage::BringIntoView() {
  m_ScrollHandle->Reresh();
  ScrollToChosen();
}

// --- the list

void LiteraturePage::InitListeratureByType(Type type) {
  DestroyAllChild(m_LiteratureSelect->Self());
  // The texts' entries were children of the same grid and have just been destroyed with it, so
  // their references are dropped too.
  m_OpenList.clear();
  Say("infoPanel/name", ToText(type));
  Child<Image>("infoPanel/typeIcon").SetPicture(Child<SpriteArrayCash>("infoPanel/typeIcon").GetByName(ToText(type)));
  for (const auto* series : Collection().GetLiteratureByType(type))
    AddEntry("literatureItem", series->name, series->name, series->isRead);
  m_LiteratureSelect->Reresh();
  m_ScrollHandle->Reresh();
  InitChooseInfo();
}

Object* LiteraturePage::AddEntry(const std::string& kind, const std::string& name, const std::string& titleKey,
                                 bool isRead) {
  // Used for both kinds of entry. The name is what InitChooseInfo later looks the entry up by, and
  // the click carries a reference to the entry's own SelectControl. Null comes back if the item
  // couldn't be made.
  Object* entry = AddItem(kind, &m_LiteratureSelect->Self());
  if (!entry) return nullptr;
  entry->SetName(name);
  entry->Child("name").Get<Text>().SetText(GetText(titleKey));
  entry->Child("noRead").SetActive(!isRead);
  AddEvent(entry->Get<Button>().m_Clicked, &LiteraturePage::OnClickEntry,
           Ref<SelectControl>(&entry->Get<SelectControl>()));
  return entry;
}

void LiteraturePage::OnClickEntry(Ref<SelectControl> entry) {
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  m_LiteratureSelect->SetActiveBySC(entry.Get());
  // It must run before ToggleSeries. With a text clicked, it makes m_LiteratureId nonzero and the
  // toggle does nothing; with a series, one click both chooses and opens it.
  InitChooseInfo();
  ToggleSeries();
}

/// One series is open at the most.
void LiteraturePage::ToggleSeries() {
  const SelectControl* chosen = m_LiteratureSelect->CurSelect();
  if (!chosen || m_LiteratureId != 0) return;
  // Asked before CloseItemList, which clears m_OpenItem. Otherwise a second press on the open
  // series would open it again instead of closing it.
  const bool wasOpen = m_OpenItem == &chosen->Self();
  CloseItemList();
  if (!wasOpen) InitItemList(chosen->Self().Name());
  // Entries have come and gone, so the selection and the scroll range are brought up to date
  // before ScrollToChosen asks for the chosen index.
  m_LiteratureSelect->RefreshNotChangeCurSelect();
  m_ScrollHandle->Reresh();
  m_ScrollHandle->Self().Get<ScrollView>().Arrange();  // at its top now, so that it notices the way back
  ScrollToChosen();
  ShowKeys();
}

void LiteraturePage::InitItemList(const std::string& name) {
  m_OpenItem = &m_LiteratureSelect->CurObject();
  for (const Literature* text : Collection().GetCurLiteratureList(CurType(), name))
    if (Object* entry = AddEntry("LSecondItem", ToText(text->m_id), text->m_name, text->m_isRead)) {
      m_OpenList.push_back(entry);
      // AddItem doesn't know the place, so each text is moved below its series. The list already
      // holds the new entry, so the offset starts at 1: for a series at index 2, the texts go to
      // 3, 4 and 5.
      entry->SetIndex(m_OpenItem->Index() + int(m_OpenList.size()));
    }
}

void LiteraturePage::CloseItemList() {
  m_OpenItem = nullptr;
  // The list is emptied before the entries are destroyed, so no reference to them stays in it.
  for (const auto& entry : std::exchange(m_OpenList, {})) entry->Destroy();
}

void LiteraturePage::ScrollToChosen() const {
  // The check is repeated as many times as the list has pages, for a choice that may be several
  // pages away, as after EnterAt.
  for (int turns = 0; turns < m_ScrollHandle->Pages(); ++turns)
    m_ScrollHandle->ChenckPosition(m_LiteratureSelect->GetIndex());
}

// --- the chosen entry

void LiteraturePage::InitChooseInfo() {
  // Everything about the former entry is withdrawn first. Passing a text faster than GlanceTime
  // thus cancels its check and leaves it unread.
  CancelDelay(&LiteraturePage::CheckDetialPage);
  OfferDetial(false);
  m_LiteratureId = 0;
  if (!m_LiteratureSelect->CurSelect()) return;
  const std::string& name = m_LiteratureSelect->CurObject().Name();
  // The entry's name tells the two kinds apart. It is tried as a series' key first and then as a
  // number: an entry named "12" that is no series sets m_LiteratureId to 12.
  if (const auto* series = Collection().GetSeriesInfo(CurType(), name)) {
    Say("infoPanel/ONE/title", series->name);
    Say(BoxTextPath, series->info);
  } else if (FromText(name, m_LiteratureId)) {
    const Literature* text = Collection().GetLiteratureInfo(m_LiteratureId);
    Say("infoPanel/ONE/title", text->m_name);
    Say(BoxTextPath, text->m_info);
    Delay(GlanceTime, &LiteraturePage::CheckDetialPage);
  }
  ShowKeys();
}

void LiteraturePage::CheckDetialPage() {
  // A text 300 high in a box of 200 overflows, so it is offered in full and stays unread. One of
  // exactly 200 fits and is read at once.
  const bool overflows = Child<Text>(BoxTextPath).PreferredSize().y > Child(BoxPath).Size().y;
  OfferDetial(overflows);
  if (!overflows) CheckReadIcon();
}

void LiteraturePage::OfferDetial(bool offered) const {
  Child("infoPanel/ONE/operateBack").SetActive(offered);
  Child("infoPanel/ONE/more").SetActive(offered);
}

void LiteraturePage::CheckReadIcon() const {
  const Literature* text = Collection().GetLiteratureInfo(m_LiteratureId);
  if (!text || text->m_isRead) return;
  // The collection is told first, because the marks of the series and of its type are worked out
  // anew from it below. They go out only when their last unread text has been read.
  Collection().ReadLiterature(m_LiteratureId);
  m_LiteratureSelect->CurObject().Child("noRead").SetActive(false);
  // A text can be chosen only while its series is open, so m_OpenItem is the entry that this text
  // belongs to.
  m_OpenItem->Child("noRead").SetActive(!Collection().GetSeriesInfo(text->m_type, text->m_parent)->isRead);
  CheckLiteratureTypeShow();
}
