/*
 * Turns keys into ways out of the play, and tells the player why when a way is shut. The page's
 * own listener, which DecideKeys switches on and off, opens pages on the release of a key;
 * m_Refusals stays on and answers the press with a tip. BindKeys exchanges the handlers of the
 * first, so whoever unbinds a key must know who binds it again. A wish for ideas runs from
 * OnIdeaEvent, at times by way of AskWhenSheStands, through a short delay to OpenIdea, which
 * judges the situation once more.
 */
#include "engine/input/Input.h"
#include "engine/scene/Time.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/BehindMenu.h"
#include "game/combat/Victory.h"
#include "game/flow/GameStateMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/ShowTipsPage.h"

// The ways from the play to the settings, the menu and her ideas, and what guides make of them.

namespace {

using Action = InputMapData::EEventFunctionType;

constexpr std::initializer_list<Action> SettingKeys = {Action::ESC, Action::Systerm2, Action::Systerm3};
constexpr std::initializer_list<Action> MenuKeys = {Action::Property, Action::Property2, Action::Property3};
constexpr std::initializer_list<Action> IdeaKeys = {Action::Idea, Action::Idea2};
constexpr float ReasonTime = 2;
constexpr float IdeaDelay = 0.1f;  // between the key and the page
constexpr float IdeaPatience = 1;

UIManager& Pages() { return UIManager::Instance(); }

bool StandsOrRuns() {
  const MyPlayer* heroine = MyPlayer::Instance();
  return heroine &&
         (heroine->CurActionState() == EActionState::stand || heroine->CurActionState() == EActionState::playerMove);
}

/// The reason is gone, or another page has opened.
bool IsPeace() { return !SheHasToFight() || !Pages().IsShown(UIPage::MainPage); }

}

void MainPage::RegisterEvents() {
  for (const Action key : SettingKeys)
    m_Refusals->AddDelegate(key, Trigger::Down, -1, Handler<>(this, &MainPage::SayWhyNoPause));
  for (const Action key : MenuKeys)
    m_Refusals->AddDelegate(key, Trigger::Down, -1, Handler<>(this, &MainPage::SayWhyNoMenu));
  for (const Action key : IdeaKeys)
    m_Refusals->AddDelegate(key, Trigger::Down, -1, Handler<>(this, &MainPage::SayWhyNoIdeas));
  BindKeys(SettingKeys, &MainPage::onEscEvent, true);
  BindKeys(IdeaKeys, &MainPage::OnIdeaEvent, true);
  BindKeys(MenuKeys, &MainPage::onPropertyEvent, true);
  // A guide that was cut short may have left its handler here; beside the usual one, a single
  // release would run both.
  BindKeys(MenuKeys, &MainPage::onPropertyGuideEvent, false);
  // Reset comes through here again and again; without clearing, each time would add one more call
  // to a click.
  for (const char* path : {"Skip/Button", "Container/PlayerInfo/propertyButton"}) Child<Button>(path).m_Clicked.Clear();
  AddEvent(Child<Button>("Skip/Button").m_Clicked, &MainPage::buttonDownAndUp, Action::Cancel);
  AddEvent(Child<Button>("Container/PlayerInfo/propertyButton").m_Clicked, &MainPage::buttonDownAndUp,
           Action::Property);
}

void MainPage::BindKeys(std::initializer_list<Action> actions, void (MainPage::*handler)(), bool bound) {
  for (const Action action : actions) {
    // One description serves for adding and removing, so that the trigger and the handler agree
    // and the right entry is found.
    const InputListener::DelegeteEvent call{action, Trigger::Up, -1, Handler<>(this, handler)};
    bound ? m_InputListener->AddDelegate(call) : m_InputListener->RemoveDelegate(call);
  }
}

void MainPage::buttonDownAndUp(Action action) {
  // Both halves are needed: the press reaches m_Refusals, the release the handlers that open
  // pages.
  CheckKeyboardInput::Instance().MobileKeyDownTrigger(action);
  CheckKeyboardInput::Instance().MobileKeyUpTrigger(action);
}

void MainPage::DecideKeys() {
  const MyPlayer* heroine = MyPlayer::Instance();
  // Normally her lock silences the keys. A guide that holds her and waits for the menu key is the
  // exception, which m_AwaitsMenuKey lets through.
  const bool steers = heroine && !heroine->IsLock();
  const bool isGuided = m_AwaitsMenuKey && !Pages().IsShown(UIPage::NewIdeaPage);  // which would wait behind the menu
  UIPageBase::CheckInputListener(Active() && !m_IsShowDialog && m_KeyHolds.Free() && (steers || isGuided));
}

// --- settings and menu

bool MainPage::CanOpenCorESC() const {
  // Dialogues and holds aren't asked about here, because DecideKeys silences the listener for
  // them. That is why IsDeafTo needs Listens() as well.
  MyPlayer* heroine = MyPlayer::Instance();
  if (!Active() || !heroine || heroine->IsLock() || heroine->ActionStateSystem().IsDying()) return false;
  return !m_IsQuestSceneShow && !ScriptMgr::Instance().LockUI && !Pages().IsShown(UIPage::NewIdeaPage) &&
         !Pages().IsShown(UIPage::ReadLiterature);
}

void MainPage::onEscEvent() {
  if (!CanOpenCorESC()) return void(PlayUIAudio(EUIAudioType::CursorError));
  PlayUIAudio(EUIAudioType::UIPageSwitch);
  SaveAnimationEnd();
  ShowTipsPage::EndAnswer();
  Pages().Open(UIPage::SettingPage, true);
}

void MainPage::onPropertyEvent() {
  // A fight shuts the menu but not the settings, whose handler doesn't ask for it.
  if (SheHasToFight() || !CanOpenCorESC()) return void(PlayUIAudio(EUIAudioType::CursorError));
  OpenMenu(true);
}

/// She is played, but the key leads nowhere, and no page takes it for itself.
bool MainPage::IsDeafTo(Action key) const {
  if (!Active() || !GameStateMgr::Instance().IsIn(EGameState_Run) || !MyPlayer::Instance()) return false;
  if (MyPlayer::Instance()->ActionStateSystem().IsDying() || (Listens() && CanOpenCorESC())) return false;
  // m_Refusals hears keys that are meant for other pages too. If one of those listens for this
  // key, the press isn't in vain and needs no explanation.
  return std::ranges::none_of(NamesOf(UIPage()), [&](const auto& each) {
    const auto* page = Pages().GetUIPage<UIPageBase>(each.value);
    return page && page != this && page->Hears(key);
  });
}

void MainPage::SayWhyNoPause() {
  // The condition may be asked long after this call. It holds this, and so relies on the page
  // living for the whole run.
  if (IsDeafTo(Action::ESC))
    ShowTipsPage::Tell("SeeThisThrough", ReasonTime, [this] { return !IsDeafTo(Action::ESC); });
}

void MainPage::SayWhyNoMenu() {
  if (Active() && SheHasToFight())
    ShowTipsPage::Tell("NoMenuInFights", ReasonTime, IsPeace);
  else if (!Listens())  // or a guide may be asking for it
    SayWhyNoPause();
}

void MainPage::SayWhyNoIdeas() {
  if (Pages().IsShown(UIPage::NewIdeaPage)) return;
  // The first reason that fits is told, together with the condition that ends it: a fight, then
  // what follows a fight, then a key that is deaf for some other cause.
  if (Active() && SheHasToFight())
    ShowTipsPage::Tell("NoMenuInFights", ReasonTime, IsPeace);
  else if (Active() && !TheFightIsOver())
    ShowTipsPage::Tell("SeeThisThrough", ReasonTime, TheFightIsOver);
  else if (IsDeafTo(Action::Idea))
    ShowTipsPage::Tell("SeeThisThrough", ReasonTime, [this] { return !IsDeafTo(Action::Idea); });
}

void MainPage::onPropertyGuideEvent() {
  // Serves once: the handler removes itself, so a second release doesn't open the menu again.
  // Nothing asks CanOpenCorESC on this way, since the guide itself may be what locks her.
  BindKeys(MenuKeys, &MainPage::onPropertyGuideEvent, false);
  OpenMenu(false);
}

void MainPage::OpenMenu(bool withKeys) {
  PlayUIAudio(EUIAudioType::UIPageSwitch);
  SaveAnimationEnd();
  ShowTipsPage::EndAnswer();
  // If the menu doesn't open, the display stays and no guide hears of it.
  if (!Pages().Open(UIPage::MenuPage, withKeys)) return;
  HidePage();
  // In a guide the menu comes without keys, and so does the page laid into it. The message goes
  // out last, when both have been opened.
  if (!withKeys) Pages().Open(UIPage::PropertyPage, false);
  GameGuideMgr::Instance().SendMessage(EGuideMsg::openProperty);
}

// --- ideas

/// After a master's fall a scene is on its way, which would begin over her thoughts.
void MainPage::OnIdeaEvent() {
  if (!GameStateMgr::Instance().IsIn(EGameState_Run)) return;
  if (!m_IsQuestSceneShow && Pages().IsShown(UIPage::NewIdeaPage)) return;
  if (m_IsQuestSceneShow || !TheFightIsOver() || Pages().IsShown(UIPage::ReadLiterature))
    return void(PlayUIAudio(EUIAudioType::CursorError));
  if (!StandsOrRuns()) {
    // A second press replaces the first wait, so two of them can't both open the page.
    m_Asked.Stop();
    m_Asked = AskWhenSheStands(this);
    return;
  }
  if (CurIdeaID == 0 && ScriptMgr::Instance().CheckLockMC()) return;
  // Unbound for the 0.1 seconds until OpenIdea, or a second release would ask for the page twice.
  CloseIdeaEvent(true);
  Delay(IdeaDelay, &MainPage::OpenIdea);
}

/// After a blow or a jump. Who does something longer is told why it isn't now.
Task MainPage::AskWhenSheStands(Ref<MainPage> page) {
  for (float waited = 0; waited < IdeaPatience; waited += Time::Delta()) {
    co_await NextFrame();
    const MyPlayer* she = MyPlayer::Instance();
    // Gives up when the page no longer hears the key, for instance because a dialogue has opened
    // meanwhile.
    if (!she || she->ActionStateSystem().IsDying() || !page->Hears(Action::Idea)) co_return;
    // OnIdeaEvent goes through its checks again. As she stands by now, it passes by
    // m_Asked.Stop(), which would hit the very task that is calling.
    if (StandsOrRuns()) co_return page->OnIdeaEvent();
  }
  ShowTipsPage::Tell("StandFirst", ReasonTime, StandsOrRuns);
}

void MainPage::OpenIdea() {
  SaveAnimationEnd();
  // The delay leaves time for a menu, a script, the bars or her death to come first. Then no page
  // opens, and the key is given back.
  const bool overtaken = BehindMenu() || (CurIdeaID == 0 && ScriptMgr::Instance().CheckLockMC()) ||
                         m_IsQuestSceneShow || MyPlayer::Instance()->ActionStateSystem().IsDying();
  auto* page = overtaken ? nullptr : Pages().Open<NewIdeaPage>(UIPage::NewIdeaPage, false);
  if (!page) return BindKeys(IdeaKeys, &MainPage::OnIdeaEvent, true);
  GameGuideMgr::Instance().Finish(EGuideType::Idea);  // who finds the key by himself needs no lesson
  page->IsCanCloseByInput = true;
  // 0 stands for her quests. If the page has none to show, a tip says so.
  if (CurIdeaID <= 0) {
    if (!page->OpenMissonIdea()) ShowTipsPage::Tell("NoIdeas", ReasonTime);
    return;
  }
  PlayUIAudio(EUIAudioType::UIPageSwitch);
  page->OpenIdea(CurIdeaID);
}

void MainPage::CloseIdeaEvent(bool val) { BindKeys(IdeaKeys, &MainPage::OnIdeaEvent, !val); }

// --- guides

void MainPage::EnterGuide(EGuideType type) {
  switch (type) {
    case EGuideType::SkillUI:
    case EGuideType::XueYin:
      // These lessons lead into the menu, so its keys are the only ones left, and they go to the
      // handler that opens it for a guide.
      BindKeys(SettingKeys, &MainPage::onEscEvent, false);
      BindKeys(IdeaKeys, &MainPage::OnIdeaEvent, false);
      CancelDelay(&MainPage::OpenIdea);  // she was about to think
      BindKeys(MenuKeys, &MainPage::onPropertyEvent, false);
      return BindKeys(MenuKeys, &MainPage::onPropertyGuideEvent, true);
    case EGuideType::Idea:
      return BindKeys(IdeaKeys, &MainPage::OnIdeaEvent, false);
    default:
      // Other lessons shut only the menu; settings and ideas keep their handlers.
      return BindKeys(MenuKeys, &MainPage::onPropertyEvent, false);
  }
}

void MainPage::EndGuide() {
  // From here on DecideKeys goes by her lock alone again.
  m_AwaitsMenuKey = false;
  UIPageBase::EndGuide();
}

// --- the developers' console

void MainPage::CheckConsoleKeys() {
  if (Input::Held(Key::LeftControl) && Input::Held(Key::LeftShift) && Input::Held(Key::BackQuote))
    Pages().Open(UIPage::TestPage, true);
}
