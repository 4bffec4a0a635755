/*
 * Shows an idea's options as items around the heroine's head and turns a key, a click or a run-out
 * time into a choice. ViewPanel prepares a page with hidden lists that hears no key, OpenIdea
 * fills it, and ShowList fades the items in and turns input on. OnChoose starts Choose, a task
 * that plays the option's script and then adds what follows, quits or finishes the idea.
 * m_selectList records which item holds which point; IsActive says whether an item is lit and may
 * be chosen.
 */
#include "game/story/ideas/NewIdeaPage.h"

#include "engine/render/Camera.h"
#include "engine/scene/files/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/script/ScriptList.h"
#include "game/story/ideas/IdeaMgr.h"
#include "game/story/talk/TextTimeShow.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(NewIdeaPage);

namespace {

using Dirction = HandleSelect::Dirction;

constexpr float Margin = 25;  // of an item, on either side of its words
constexpr Vector3 StruckRise{0, 35, 0};
constexpr float QuitDelay = 0.1f;
constexpr float SlowFadeTime = 1;  // the keys that read a talk to its end aren't the answer to what it asks
constexpr std::pair<const char*, const char*> Prompts[] = {{"J", "Idea_Move"}, {"I", "Idea_Choose"}, {"K", "back"}};

UIManager& Pages() { return UIManager::Instance(); }
MainPage* HUD() { return Pages().GetUIPage<MainPage>(UIPage::MainPage); }

/// The plate, and all that is as wide as it, takes the words and the ring behind them.
void FitItem(const Object& item) {
  // Words 100 wide with a ring of 40: the width is 125, the ring's centre goes to 145, the width
  // grows to 165 and the parts get 190. Without a ring they get 150.
  float width = Margin + item.Child("words").Get<Text>().PreferredSize().x;
  if (Object& ring = item.Child("time"); ring.Active()) {
    ring.SetAnchoredPosition({width + ring.Size().x / 2, ring.AnchoredPosition().y});
    width += ring.Size().x;
  }
  for (const char* part : {"buttomIcon", "answered", "remove", "Button"})
    item.Child(part).SetSize({width + Margin, item.Child(part).Size().y});
}

}

NewIdeaPage* NewIdeaPage::Shown() {
  auto* page = Pages().GetUIPage<NewIdeaPage>(UIPage::NewIdeaPage);
  return page && !page->IsClose ? page : nullptr;
}

NewIdeaPage* NewIdeaPage::Showing(const Idea& idea) {
  NewIdeaPage* page = Shown();
  return page && page->m_Idea == &idea ? page : nullptr;
}

// --- coming

void NewIdeaPage::RegisterControl() {
  AddInputListener();
  m_HandleSelect = &Child<HandleSelect>("FollowMC/center");
  m_MissionHandleSelect = &Child<HandleSelect>("FollowMC/centerMission");
}

void NewIdeaPage::RegisterEvents() {
  const auto bind = [this](std::initializer_list<Action> actions, Trigger trigger, void (NewIdeaPage::*method)()) {
    for (const Action action : actions) AddKey(action, trigger, method);
  };
  bind({Action::Left, Action::Left2}, Trigger::Down, &NewIdeaPage::OnDirection<Dirction::Left>);
  bind({Action::Right, Action::Right2}, Trigger::Down, &NewIdeaPage::OnDirection<Dirction::Right>);
  bind({Action::Up, Action::Up2}, Trigger::Down, &NewIdeaPage::OnDirection<Dirction::Up>);
  bind({Action::Down, Action::Down2}, Trigger::Down, &NewIdeaPage::OnDirection<Dirction::Down>);
  bind({Action::OK, Action::Enter}, Trigger::Down, &NewIdeaPage::OnChoose);
  bind({Action::Idea, Action::Idea2, Action::Cancel, Action::ESC}, Trigger::Up, &NewIdeaPage::OnQuitEvent);
  AddEvent(Child<Button>("operateBack/Button").m_Clicked, &NewIdeaPage::OnQuitEvent);
}

/// Pointers and prompts go with the keys: what has faded out takes none.
void NewIdeaPage::CheckInputListener(bool isActive) {
  UIPageBase::CheckInputListener(isActive);
  m_InputListener->m_CoversOthers = isActive;
  PFIOO->canvasGroup().SetCatchesPointer(isActive);
  Child("Keys").SetActive(isActive);
}

void NewIdeaPage::ViewPanel() {
  StopAll();  // a choice's script may open the next idea
  CheckInputListener(false);
  for (const auto& list : {m_HandleSelect, m_MissionHandleSelect}) list->Self().Get<CanvasGroup>().SetAlpha(0);
  FadeEvent(*this, true, &Child("FollowMC/back"), fadeInTime, {});
  IsActive = false;
  MyPlayer& she = *Ref(MyPlayer::Instance());
  she.ShowIdea(false);
  she.HandleControler(false, this);
  if (AutoCam* rig = CameraMgr::Instance().AutoCamera()) rig->Follow(false, this);
  PlaceFrame(she.Self());
}

/// At her head, but never so near an edge of the screen that items would be cut off.
void NewIdeaPage::PlaceFrame(const Object& heroine) {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  Object& frame = Child("FollowMC");
  // The frame shrinks as the camera's scale grows: 1 gives 1, 1.25 gives 0.75.
  const float scale = 2 - CameraMgr::Instance().CurScale();
  frame.SetScale(Self().Scale() * scale);
  const Vector2 head = camera->WorldToView(Vector3(Vector2(heroine.Child("Head").Position()), 0)) * Self().Size();
  // Half the frame is the least distance from an edge: 800 wide at scale 1 on a page of 1920, a
  // head at x 100 puts the frame at 400. The cap at the page's size keeps the clamp's lower bound
  // from passing its upper one; too big a frame ends up in the middle.
  const Vector2 reach = glm::min(frame.Size() * std::abs(scale), Self().Size()) / 2.0f;
  frame.SetAnchoredPosition(glm::clamp(head, reach, Self().Size() - reach));
}

void NewIdeaPage::BeginPanel(EPanelType type) {
  m_PanelType = type;
  // IsCanCloseByInput has to be set before the panel is begun, since it decides here about the
  // back button and its prompt.
  Child("operateBack").SetActive(IsCanCloseByInput);
  Child("Keys/K").SetActive(IsCanCloseByInput);
  for (const auto& [prompt, words] : Prompts) Child<Text>(fmt::format("Keys/{}/str", prompt)).SetText(GetText(words));
  std::vector<SUIKeyShow> keys{{Action::UIMove}, {Action::OK}};
  if (IsCanCloseByInput) keys.push_back({Action::Cancel});
  Child("Keys").GetOrAdd<AdjustOperateMgr>()->AdjustOperatePos(keys);
  for (const auto& list : {m_HandleSelect, m_MissionHandleSelect}) {
    DestroyAllChild(list->Self());
    list->Reresh();
  }
  // The entries point at the items just destroyed.
  m_selectList.clear();
}

bool NewIdeaPage::OpenIdea(int id) {
  if (m_Idea && m_Idea->ID == id) return false;
  BeginPanel(EPanelType::IdeaSelect);
  m_Idea = IdeaMgr::Instance().GetIdea(id);
  if (m_Idea) {
    // Clears what an earlier opening left, so IsShow must be asked after it; it then lets through
    // only options without conditions.
    IdeaMgr::Instance().OpenIdea(id);
    for (const Idea::Option& option : m_Idea->SelectList)
      if (m_Idea->IsShow(option)) InitIdeaSelectItem(option, FreePoint());
  }
  List().Reresh();
  // An unknown id leaves the list empty too. OnQuitEvent closes only a page that may be left,
  // hence the flag before it.
  if (List().Items().empty()) {
    IsCanCloseByInput = true;  // nobody could go on
    OnQuitEvent();
    return false;
  }
  // When all items were answered in an earlier opening, the current one is lit instead, so that
  // the idea can be answered again.
  if (!LightNextNew()) ActiveChoose();
  m_Coming = ShowList(fadeInTime, this);
  return true;
}

Task NewIdeaPage::ShowList(float delay, Ref<NewIdeaPage> page) {
  MyPlayer::Instance()->IdeaOpen = true;
  if (delay > 0) co_await Seconds(delay);
  // An option can be chosen during the fade, by an early key or by its time; input that Choose has
  // turned off must then stay off.
  const auto hear = [page] {
    if (!page->IsChoosing()) page->CheckInputListener(true);
  };
  const bool isForced = !page->IsCanCloseByInput;
  if (!isForced) hear();  // who has asked for it can answer as soon as it can be read
  co_await FadeEvent(*page, true, &page->List().Self(), isForced ? SlowFadeTime : fadeInTime, {});
  page->List().Self().Get<CanvasGroup>().SetAlpha(1);
  if (isForced) hear();
}

// --- going

void NewIdeaPage::OnQuitEvent() {
  PlayUIAudio(EUIAudioType::HideDrawer);
  if (AutoCam* rig = CameraMgr::Instance().AutoCamera()) rig->Follow(true, this);
  if (IsCanCloseByInput) Pages().Close(UIPage::NewIdeaPage);
}

void NewIdeaPage::FinishIdea() {
  // The state comes first because CloseInput reads it and doesn't renew the offer after a finished
  // idea. One with Reset is back at original by then, so the offer is renewed.
  m_Idea->SetState(Idea::EState::finished);
  Pages().Close(UIPage::NewIdeaPage);
}

void NewIdeaPage::StopAll() {
  StopTasks();
  m_Coming.Stop();
  m_Choice.Stop();
}

void NewIdeaPage::DoDestroy() {
  StopAll();
  UIPageBase::DoDestroy();
}

void NewIdeaPage::CloseInput() {
  StopAll();
  UIPageBase::CloseInput();
  const bool finished = m_Idea && m_Idea->State == Idea::EState::finished;
  if (m_Idea && !finished) m_Idea->Clear();
  if (const MainPage* hud = HUD(); hud && !finished) IdeaMgr::Offer(hud->CurIdeaID);
  if (MyPlayer* heroine = MyPlayer::Instance()) {
    heroine->IdeaOpen = false;
    heroine->SetPlayerListenerActive(false, this);  // or the key that chose would make her jump
  }
  // OnQuit gives her listener back under the same owner; without it she would go on hearing no
  // key.
  Delay(QuitDelay, &NewIdeaPage::OnQuit);
}

void NewIdeaPage::OnQuit() {
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->SetPlayerListenerActive(true, this);
  if (MainPage* hud = HUD()) hud->CloseIdeaEvent(false);
}

// --- items

int NewIdeaPage::FreePoint() const {
  // The lowest free number: with 0 and 2 taken it is 1. With none free the result is past the last
  // point, and BuildItem refuses it.
  int point = 0;
  while (m_selectList.contains(point)) ++point;
  return point;
}

int NewIdeaPage::getCurPosIndex(const SelectControl* item) const {
  for (const auto& [point, there] : m_selectList)
    if (item && there == &item->Self()) return point;
  return FreePoint();
}

Object* NewIdeaPage::BuildItem(const std::string& name, const std::string& label, int point, EAniamtion animation,
                               float time) {
  const char* path = point % 2 == 0 ? "UI/Page/Item/NewIdeaItemR" : "UI/Page/Item/NewIdeaItemL";
  const auto form = ResourceMgr::Instance().Load<Template>(path);
  // Too many options aren't fatal: this one is logged and left out, and callers have to expect
  // null.
  if (!form || point >= Points) {
    Log::Error("{} can't be shown: {}", label, form ? "all points are taken" : "there is no template for it");
    return nullptr;
  }
  Object* item = form->Instantiate(&List().Self());
  item->SetName(name);
  item->SetLocalPosition(Child(fmt::format("FollowMC/centerPos/{}", point)).LocalPosition());
  m_selectList[point] = item;
  item->Child("words").Get<Text>().SetText(GetText(label));
  item->Child("time/progress").Get<TextTimeShow>().AllTime = time;
  item->Child("time").SetActive(time > 0);
  FitItem(*item);
  AddEvent(item->Child("Button").Get<Button>().m_Clicked, &NewIdeaPage::OnClickItem, Ref(&item->Get<SelectControl>()));

  if (animation == EAniamtion::shake) {
    TweenAnimation& tween = item->Get<TweenAnimation>();
    tween.ResetBornPos(Child<TweenAnimation>("FollowMC/NormalAction").AniPos);
    tween.AniCurve = Child<TweenAnimation>("FollowMC/ShakeAction").AniCurve;
    tween.UseSelfCurve = tween.Loop = true;
    tween.Play(true);
  }
  return item;
}

Object* NewIdeaPage::InitIdeaSelectItem(const Idea::Option& option, int point) {
  Object* item = BuildItem(option.name, option.name, point, option.aniType, option.time);
  // Answered outlasts an opening, so an option from last time is marked from the start.
  if (item && m_Idea->Answered.contains(option.name)) item->Child("answered").SetActive(true);
  return item;
}

void NewIdeaPage::AddIdeaItemByCondition(const Idea::Option& option) {
  InitIdeaSelectItem(option, FreePoint());
  m_HandleSelect->CheckChild();
}

// Strikes an item out: it rises, takes no pointer and leaves the list. With isReplace its point
// becomes free for another item; AddFollowUps passes false, as what follows takes over the same
// point.
void NewIdeaPage::RemoveChildByName(const std::string& name, bool isReplace) {
  SelectControl* item = m_HandleSelect->GetSelectByName(name);
  for (const auto& other : m_HandleSelect->Items())
    if (!item && other->Self().Name().find(name) != name.npos) item = other.Get();
  if (!item) return;
  if (isReplace) m_selectList.erase(getCurPosIndex(item));
  item->Self().Child("remove").SetActive(true);
  item->Self().Get<CanvasGroup>().SetCatchesPointer(false);
  TweenAnimation& tween = item->Self().Get<TweenAnimation>();
  tween.Stop();
  // BuildItem sets these for a shaking item; left on, the rise would loop along the shake's curve.
  tween.UseSelfCurve = tween.Loop = false;
  tween.ResetBornPos(StruckRise);
  tween.Play(true);
  m_HandleSelect->RemoveIndex(m_HandleSelect->GetIndexByName(item->Self().Name()), true);
  if (!IsActive) m_HandleSelect->SetControl(false);
  // During a choice the end is left to Choose, which looks for an empty list itself once it has
  // added what follows.
  if (m_HandleSelect->Items().empty() && !IsChoosing()) FinishIdea();
}

// --- choosing

template <Dirction To>
void NewIdeaPage::OnDirection() {
  List().Change(To, IsActive);
  ActiveChoose();
}

// GoOnAfter may have put the light out, and OnChoose then ignores its key; a direction key lights
// the current item again here.
void NewIdeaPage::ActiveChoose() {
  IsActive = true;
  List().SetActiveBySC(List().CurSelect());
}

bool NewIdeaPage::LightNextNew() {
  for (const auto& item : List().Items()) {
    if (item->Self().Child("answered").Active()) continue;
    List().SetActiveBySC(item.Get());
    IsActive = true;
    return true;
  }
  return false;
}

/// Once all are answered nothing is lit, so that a key which was meant for the talk asks for none of it again.
bool NewIdeaPage::GoOnAfter(SelectControl* answered) {
  if (answered) answered->Self().Child("answered").SetActive(true);
  if (LightNextNew()) return true;
  IsActive = false;
  List().SetControl(false);
  return false;
}

// OnChoose reads the current item and needs IsActive, so both are set first, as if keys had moved
// there.
void NewIdeaPage::OnClickItem(Ref<SelectControl> item) {
  List().SetActiveBySC(item.Get());
  IsActive = true;
  OnChoose();
}

void NewIdeaPage::onAutoSelcetEvent(const std::string& name) { OnClickItem(m_HandleSelect->GetSelectByName(name)); }

// A choice under way blocks the next. In the other panel an item must carry an int as its
// CustomValue, or any_cast throws.
void NewIdeaPage::OnChoose() {
  const SelectControl* item = List().CurSelect();
  if (!IsActive || !item || item->Hide || IsChoosing()) return;
  if (m_PanelType == EPanelType::IdeaSelect)
    m_Choice = Choose(item->Self().Name(), this);
  else if (!Pages().IsShown(UIPage::CaptionPage))
    m_Choice = RunQuestAction(std::any_cast<int>(item->CustomValue), this);
}

// The name is a copy because the item it comes from can go while the task waits.
Task NewIdeaPage::Choose(std::string name, Ref<NewIdeaPage> page) {
  page->CheckInputListener(false);
  Idea& idea = *page->m_Idea;
  // The Ref doesn't own the script list; it turns empty when the list is gone, and the wait below
  // relies on that.
  const Ref<ScriptList> script = idea.RunCheckScript(name).get();
  if (!page || Showing(idea) != page.Get()) co_return;  // the script has seen to that

  const IdeaData::Options* next = idea.FollowUps(name);
  if (!next && !idea.BeHold) co_return page->FinishIdea();
  std::vector<const Idea::Option*> followUps;
  for (size_t i = 0; next && i < next->size(); ++i)
    if (idea.IsShow((*next)[i])) followUps.push_back(&(*next)[i]);

  co_await FadeEvent(*page, false, &page->Self(), fadeInTime, {});
  while (script) co_await NextFrame();  // however it ends
  // A follow-up whose condition is this very choice failed IsShow above. It can be unlocked now,
  // which adds it through AddIdeaItemByCondition; RunCheckScript may have made the same call, but
  // before FollowUps had put it on offer.
  idea.CheckScriptListEnd(name);
  idea.Answered.insert(name);
  // GoOnAfter has to stand first: as the second operand it would be skipped whenever there are
  // follow-ups, and the item not marked.
  const bool anyNew = page->GoOnAfter(page->m_HandleSelect->GetSelectByName(name)) || !followUps.empty();
  if (!anyNew && idea.BeHold && page->IsCanCloseByInput) co_return page->OnQuitEvent();
  // With beHold and nothing to follow, the chosen item stays and can be chosen again; otherwise it
  // goes.
  if (!followUps.empty() || !idea.BeHold) page->AddFollowUps(name, followUps);
  co_await FadeEvent(*page, true, &page->Self(), page->IsCanCloseByInput ? fadeInTime : SlowFadeTime, {});
  page->SetAlpha(1);
  if (page->m_HandleSelect->Items().empty()) co_return page->FinishIdea();
  page->CheckInputListener(true);
}

void NewIdeaPage::AddFollowUps(const std::string& chosen, const std::vector<const Idea::Option*>& followUps) {
  // Read before the removal, after which the item could no longer be looked up and a free point
  // would come back.
  const int point = getCurPosIndex(m_HandleSelect->GetSelectByName(chosen));
  if (HasItem(chosen)) RemoveChildByName(chosen, false);
  const Object* first = nullptr;
  for (const Idea::Option* option : followUps)
    if (const Object* item = InitIdeaSelectItem(*option, point); !first) first = item;
  if (!first) return;
  m_HandleSelect->CheckChild();
  m_HandleSelect->SetActiveByName(first->Name());
  IsActive = true;
}
