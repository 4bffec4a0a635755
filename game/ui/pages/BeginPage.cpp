/*
 * Runs the title page as a set of panels, of which m_PanelType names the current one. Keys and
 * button clicks meet in OKEvent, Cancel and the two list movers, and each of these decides by that
 * panel what to do. A new game goes through ChooseLevel and EnterLevelGame to OpenNewSave, with
 * the slot read from m_LoadSelect; a stored one goes straight to OpenSave. Questions and pages
 * opened on top close the input, and their callbacks must open it again.
 */
#include "game/ui/pages/BeginPage.h"

#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/motion/ActionPhysics2D.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/settings/SettingPanel.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

COMPONENT(BeginPage).Message("EnterSetting", &BeginPage::EnterSetting);

namespace {

constexpr double ReactionTime = 0.3;  // in seconds; what is pressed sooner was meant for the page before
constexpr float RingBegins = 0.2f;
constexpr float LockTipTime = 1.5f;
constexpr int SavedPlace = -1;  // as a born id

GameSaveMgr& Saves() { return GameSaveMgr::Instance(); }

}

void BeginPage::RegisterControl() {
  AddInputListener();
  m_TitleSelect1 = &Child<HandleSelect>("Container/part1");
  m_TitleSelect2 = &Child<HandleSelect>("Container/part2");
  m_LoadSelect = &Child<HandleSelect>("LoadGame/Grid");
  m_ChooseLevelSelect = &Child<HandleSelect>("ChooseLevel/Grid");
  m_AdjustOperateLoadMgr = Child("LoadGame/operate").Add<AdjustOperateMgr>();
  m_AdjustOperateChooseLevelMgr = Child("ChooseLevel/operate").Add<AdjustOperateMgr>();
  m_SettingPanel = Child("Setting").Add<SettingPanel>();
}

void BeginPage::RegisterEvents() {
  // Press and release are bound apart, because OKPressed decides whether the release that follows
  // counts.
  for (const Action key : {Action::OK, Action::Enter}) {
    AddKey(key, Trigger::Down, &BeginPage::OKPressed);
    AddKey(key, Trigger::Up, &BeginPage::OKReleased);
  }
  for (const Action key : {Action::Cancel, Action::ESC}) AddKey(key, Trigger::Up, &BeginPage::Cancel);
  for (const Action key : {Action::Up, Action::Up2}) AddKey(key, Trigger::Down, &BeginPage::ChangeUp);
  for (const Action key : {Action::Down, Action::Down2}) AddKey(key, Trigger::Down, &BeginPage::ChangeDown);
  for (const Action key : {Action::Left, Action::Left2}) AddKey(key, Trigger::Down, &BeginPage::ChangeLeft);
  for (const Action key : {Action::Right, Action::Right2}) AddKey(key, Trigger::Down, &BeginPage::ChangeRight);
  // Holding the key shows the ring after 0.2 seconds and brings up the question after 2; a release
  // before that stops the ring.
  AddKey(Action::Search, Trigger::DelayDown, &BeginPage::ShowHoldAni, RingBegins);
  AddKey(Action::Search, Trigger::Up, &BeginPage::StopHoldAni);
  AddKey(Action::Search, Trigger::Keeping, &BeginPage::onDeleteSave, HoldToDelete);

  // Clicks share the handlers of the keys, so the checks on the panel and the input belong in
  // those handlers and not in the bindings.
  AddEvent(Child<Button>("ChooseLevel/joinGameButton").m_Clicked, &BeginPage::OKEvent);
  AddEvent(Child<Button>("ChooseLevel/back/backBtn").m_Clicked, &BeginPage::Cancel);
  AddEvent(Child<Button>("LoadGame/backBtn").m_Clicked, &BeginPage::Cancel);
  BindItems(*m_TitleSelect1, "Button", &BeginPage::OKEvent);
  BindItems(*m_TitleSelect2, "Button", &BeginPage::OKEvent);
  BindItems(*m_ChooseLevelSelect, "Button", &BeginPage::OnClick_ChooseLevelBtn);
  BindItems(*m_LoadSelect, "JoinButton", &BeginPage::OKEvent);
  BindItems(*m_LoadSelect, "RemoveButton", &BeginPage::onDeleteSave);

  // Last, so that the page has heard a key before the settings leave by it.
  m_SettingPanel->Init(*this, *m_InputListener);
  // Leaving the settings is the moment at which they are written to disk through SystermMgr.
  m_SettingPanel->OverCallback = {this, [this] {
                                    ShowPanel(EPanelType::Title);
                                    SystermMgr::Instance().Save();
                                  }};
}

void BeginPage::ShowPage(bool openInput, Callback<> callback) {
  UIPageBase::ShowPage(openInput, std::move(callback));
  // Asked after the base call, so that nothing the base does with openInput can follow the closing
  // of the input in Ask.
  if (Saves().KeepSaveFileTag != 1) AskToResetSaves();
}

void BeginPage::ViewPanel() {
  if (const MyPlayer* heroine = MyPlayer::Instance())
    heroine->Self().Get<ActionPhysics2D>().EnableGravity(false);  // there is no ground where she waits
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->Reset();
  // The menu is chosen anew whenever the page is viewed, since saves may have come or gone in the
  // meantime.
  ChooseMenu();
  BackToBeginPage();
  RefreshLanguage();
}

void BeginPage::RefreshLanguage() {
  Child<Text>("Version").SetText(Trim(GetText("GameVersion") + BaseDataMananger::Instance().GameVersion()));
  Child<Text>("LoadGame/operate/K/str").SetText(GetText("back"));
  Child<Text>("ChooseLevel/Title").SetText(GetText("chooseLevelTitle"));
  Child<Text>("ChooseLevel/operate/J/str").SetText(GetText("ok"));
  Child<Text>("ChooseLevel/operate/K/str").SetText(GetText("back"));
  m_SettingPanel->RefreshLanuage();
  // The slots and the difficulty are rewritten just while they are shown; otherwise OpenSlots and
  // ChooseLevel write them on the way in.
  if (InSlots()) InitSaveData();
  if (m_PanelType == EPanelType::ChooseLevel) ShowGameLevel();
}

void BeginPage::ShowPanel(EPanelType panel) {
  // Must be set first, because InSlots below reads it. LoadGame and NewGame share one panel and
  // differ in what OK does there.
  m_PanelType = panel;
  Child("Container").SetActive(panel == EPanelType::Title);
  Child("Setting").SetActive(panel == EPanelType::Setting);
  Child("Version").SetActive(panel != EPanelType::Setting);  // which tell it themselves
  Child("LoadGame").SetActive(InSlots());
  Child("ChooseLevel").SetActive(panel == EPanelType::ChooseLevel);
}

void BeginPage::BackToBeginPage() {
  ShowPanel(EPanelType::Title);
  OpenInput();
}

/// The other page calls BackToBeginPage when it is left.
void BeginPage::OpenOver(UIPage id, EPanelType panel) {
  UIPageBase* page = UIManager::Instance().Open(id, true);
  if (!page) return;
  page->SetLastPage(UIPage::BeginPage);
  // Set without ShowPanel, which for Setting would show this page's own settings panel under the
  // page that was just opened.
  m_PanelType = panel;
  Child("Container").SetActive(false);
  CloseInput();
}

/// The page is deaf until the caller's callbacks say otherwise.
PromptUI* BeginPage::Ask() {
  auto* prompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true);
  // When the prompt can't be opened the input stays as it is, so a caller that gets null can
  // simply return and the page still works.
  if (prompt) CloseInput();
  // Forgets a press that is still held, so that its release can't act once the question has been
  // answered.
  m_OKIsDown = false;
  return prompt;
}

// --- keys

/// The game starts as the key goes down. All else waits for its release, and for one whose press was meant for this
/// page: a question is answered by the press, and its release would ask it again.
void BeginPage::OKPressed() {
  m_OKIsDown = m_PanelType != EPanelType::ChooseLevel;
  // With the panel opened at 10.0 seconds, a press at 10.2 is ignored and one at 10.4 starts the
  // game.
  if (!m_OKIsDown && Time::RealNow() > m_ChoosesSince + ReactionTime) OKEvent();
}

void BeginPage::OKReleased() {
  // The exchange makes one press count once. The panel is tested again because a click may have
  // led to the difficulties while the key was down.
  if (std::exchange(m_OKIsDown, false) && m_PanelType != EPanelType::ChooseLevel) OKEvent();
}

void BeginPage::OKEvent() {
  // Buttons come here without passing through the key listener, so a click under an open question
  // has to be turned away by hand.
  if (!m_InputListener->LActive()) return;
  if (m_PanelType == EPanelType::Title)
    EnterTitleFunction();
  else if (InSlots())
    CheckSaveOkEvent();
  else if (m_PanelType == EPanelType::ChooseLevel)
    EnterLevelGame();
}

void BeginPage::Cancel() {
  if (m_PanelType == EPanelType::Setting) return;  // the settings have their own keys
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  // From the difficulties it goes back to where they were reached from, the menu or the slots;
  // from the slots it goes to the menu.
  ShowPanel(m_PanelType == EPanelType::ChooseLevel ? m_LastType : EPanelType::Title);
}

void BeginPage::MoveInList(HandleSelect::Dirction dirction) {
  if (m_PanelType != EPanelType::Title && !InSlots()) return;
  const bool moved = (InSlots() ? m_LoadSelect : m_TitleSelect)->Change(dirction);
  PlayUIAudio(moved ? EUIAudioType::CursorMove_Normal : EUIAudioType::CursorError);
  // The key hints depend on whether the row is in use, so they are renewed with each move.
  if (InSlots()) CheckSaveChoose();
}

// --- the menu

void BeginPage::ChooseMenu() {
  // Everything else goes through m_TitleSelect, so this has to run before a key is handled, and
  // again when the last save is deleted.
  m_TitleSelect = Saves().isHaveSaveFile() ? m_TitleSelect2 : m_TitleSelect1;
  for (const auto& menu : {m_TitleSelect1, m_TitleSelect2}) menu->Self().SetActive(menu == m_TitleSelect);
  m_TitleSelect->Reresh();
}

void BeginPage::EnterTitleFunction() {
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  // The object names in the template select the action, so renaming an entry there disables it
  // here.
  const std::string& entry = m_TitleSelect->CurObject().Name();
  const int lastPlayed = SystermMgr::Instance().m_CurLoadPos;
  if (entry == "NewGame" && !Saves().GetSaveInfo(0)) {
    // The slots are skipped when the first is free, but GetSavePos will still ask this list where
    // to save; hence its first row is chosen.
    m_LoadSelect->SetFirstActive();
    ChooseLevel();
  } else if (entry == "NewGame" || entry == "StartNewGame") {
    OpenSlots(EPanelType::NewGame);
  } else if (entry == "ContinueGame" && Saves().GetSaveInfo(lastPlayed)) {
    OpenSave(lastPlayed);
  } else if (entry == "ContinueGame") {
    // The slot last played is empty, so a new game of normal difficulty begins in it without a
    // question.
    OpenNewSave(lastPlayed, GameLevel::Normal);
  } else if (entry == "LoadGame") {
    OpenSlots(EPanelType::LoadGame);
  } else if (entry == "Achieve") {
    OpenOver(UIPage::AchievePage, EPanelType::Achieve);
  } else if (entry == "Setting") {
    ShowPanel(EPanelType::Setting);
    m_SettingPanel->ViewPanel();
  } else if (entry == "Language") {
    UIManager::Instance().SetLanguage(
        BaseDataMananger::Instance().LSData().ChangeLanguage(SystermMgr::Instance().Language, true));
  } else if (entry == "ExitGame") {
    Engine::Quit();
  }
}

/// Files of another form can't be kept: the player deletes them or leaves.
void BeginPage::AskToResetSaves() {
  PromptUI* prompt = Ask();
  if (!prompt) return;
  prompt->ShowPageNoTitle("InitalizeNotice", "InitalizeNotice_Delete", "InitalizeNotice_Exit");
  // Declining and closing both quit, so until the files are deleted no way leads back to the menu.
  prompt->ConcelCallback = prompt->ClosedCallback = {this, Engine::Quit};
  prompt->ConfirmCallback = {this, [this, prompt] {
                               Saves().RemoveAll();
                               // Replaces the quitting callback, so that the closing of the prompt
                               // after a confirmation gives the page its keys back.
                               prompt->ClosedCallback = {this, &BeginPage::OpenInput};
                             }};
}

// --- the difficulty

/// The two hardest, until the game has been finished once.
bool BeginPage::IsLocked(GameLevel level) {
  return (level == GameLevel::Hard || level == GameLevel::Hell) && !SystermMgr::Instance().m_IsFinishGame;
}

void BeginPage::ChooseLevel() {
  // Taken before ShowPanel overwrites m_PanelType; Cancel returns to it.
  m_LastType = m_PanelType;
  m_ChoosesSince = Time::RealNow();
  ShowPanel(EPanelType::ChooseLevel);
  for (const GameLevel level : {GameLevel::Easy, GameLevel::Normal, GameLevel::Hard, GameLevel::Hell})
    Child(fmt::format("ChooseLevel/Grid/{}/Lock", ToText(level))).SetActive(IsLocked(level));
  m_ChooseLevelSelect->Reresh();
  ShowGameLevel();
  m_AdjustOperateChooseLevelMgr->AdjustOperatePos({{Action::OK}, {Action::Cancel}});
}

void BeginPage::MoveGameLevel(HandleSelect::Dirction dirction) {
  if (m_PanelType != EPanelType::ChooseLevel) return;
  PlayUIAudio(m_ChooseLevelSelect->Change(dirction) ? EUIAudioType::CursorMove_Normal : EUIAudioType::CursorError);
  ShowGameLevel();
}

void BeginPage::OnClick_ChooseLevelBtn() {
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  ShowGameLevel();
}

void BeginPage::ShowGameLevel() {
  const std::string& name = m_ChooseLevelSelect->CurObject().Name();
  // The row's name completes the key: Easy gives "chooseLevelEasy" and "chooseLevelDetial_Easy".
  Child<Text>("ChooseLevel/type").SetText(GetText("chooseLevel" + name));
  Child<Text>("ChooseLevel/detial").SetText(GetText("chooseLevelDetial_" + name));
}

GameLevel BeginPage::ChosenLevel() const {
  // Rows must be named exactly like the values of GameLevel.
  return ToolBox::GetEnumByValue<GameLevel>(m_ChooseLevelSelect->CurObject().Name());
}

void BeginPage::EnterLevelGame() {
  const GameLevel level = ChosenLevel();
  if (IsLocked(level)) {
    PlayUIAudio(EUIAudioType::CursorError);
    // Tells when the tip has lost its point: the page is gone, another panel is shown, or a
    // difficulty that isn't locked is chosen. The page is tested first, as the tip may outlast it.
    const auto isElsewhere = [page = Ref<BeginPage>(this)] {
      return !page || page->m_PanelType != EPanelType::ChooseLevel || !IsLocked(page->ChosenLevel());
    };
    ShowTipsPage::Tell("gameLevelLock", LockTipTime, isElsewhere);
    return;
  }
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  // The way here leads past a question whenever the slot is in use.
  if (Saves().GetSaveInfo(GetSavePos())) Saves().RemoveSave(GetSavePos());
  // The old save has been removed by now and not earlier, so backing out of the difficulties
  // leaves it untouched.
  OpenNewSave(GetSavePos(), level);
}

// --- into the game

void BeginPage::OpenNewSave(int pos, GameLevel level) {
  UIManager::Instance().IsBeginInGame = true;
  MyPlayer::Instance()->setGameLevel(level);  // which decides how much the package holds that is filled now
  Saves().StartNewSave(pos);
  UIManager::Instance().Close(UIPage::BeginPage);
  LevelMgr::Instance().Load(1, 1, 0, UIPage::BeginPage);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->EndTimeCountShow();
}

void BeginPage::OpenSave(int pos) {
  UIManager::Instance().IsBeginInGame = true;
  GameTimeMgr::Instance().BeginGame();
  Saves().LoadAll(pos);
  UIManager::Instance().Close(UIPage::BeginPage);
  auto& levels = LevelMgr::Instance();
  // Level and part are read after LoadAll, so that a place it sets is the one entered.
  levels.Load(levels.m_Level, levels.m_Part, SavedPlace, UIPage::BeginPage);
}
