/*
 * Starts the game and then passes the engine's events on to its managers. OnStart launches Begin,
 * which waits a frame, runs Init, waits another one and then looks whether what is needed to play
 * is there. If it isn't, the first error is logged and the engine quits; smaller errors don't stop
 * the game.
 */
#include "game/flow/GameMain.h"

#include "engine/base/ErrorWatch.h"
#include "engine/render/shapes/Lines.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/MacroDetermine.h"
#include "game/devtools/DebugOutlines.h"
#include "game/devtools/SceneCameraCtrl.h"
#include "game/flow/GameMgrDriver.h"
#include "game/flow/LaunchOptions.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/ui/UIManager.h"

COMPONENT(GameMain).Before(2);

namespace {

// Set just before the engine quits and cleared on waking; outside this file it is read through
// GaveUp.
bool s_GaveUp = false;

/// Without anything else there is still a game to play, or at least a way back to the title.
bool CanBePlayed() {
  const MyPlayer* heroine = MyPlayer::Instance();
  const auto loads = [](const char* path) { return Assets::Load<Template>(path) != nullptr; };
  return heroine && heroine->PlayerControler() && UIManager::Instance().AttachPoint() && loads("UI/Page/BeginPage") &&
         loads("UI/Page/MainPage");
}

}

bool GameMain::GaveUp() { return s_GaveUp; }

void GameMain::OnWake() {
  Tasks::SetMain(this);
  s_GaveUp = false;
}

void GameMain::OnStart() { Begin(); }

Task GameMain::Begin() {
  co_await NextFrame();
  // Has to be made before Init, as it is asked afterwards whether an error came up and which was
  // the first.
  const ErrorWatch watch;
  Guard("the start", [this] { Init(); });
  if (watch.SawError()) GameSaveMgr::KeepCopies();
  co_await NextFrame();  // in which the heroine has started
  if (CanBePlayed()) co_return;
  Log::SetOn(true);
  Log::Error("the game's files are damaged, and it cannot begin: {}", watch.FirstError());
  s_GaveUp = true;
  Engine::Quit();
}

void GameMain::Init() {
  // The first state begins in the next frame, when every manager is there.
  GameStateMgr::Instance().Init(this, InitState, true);
  GameMgrDriver::Instance().Init(*this);
  const Object* events = Object::Find("EventSystem");
  // Stays empty without an EventSystem, which is why OnFrame looks before it updates.
  if (auto* system = events ? events->TryGet<EventSystem>() : nullptr) m_InputEvent.emplace(system);
  Self().KeepAcrossScenes();
  Self().Add<DebugOutlines>();
  if (MacroDetermine::OpenTest) Self().Add<FreeCameraKey>();
  const auto& launch = LaunchOptions::Instance();
  if (launch.m_Outlines) Lines::SetOn(true);
  // Must come before RefreshLanguage, or the pages would be refreshed for the old language.
  if (launch.m_Language) SystermMgr::Instance().Language = *launch.m_Language;
  UIManager::Instance().RefreshLanguage();
  // Without a level in the launch options, the start ends here and leaves the rest to InitState.
  if (launch.m_Level <= 0) return;
  // Whoever goes straight to a level has the weapons that lie on the way.
  for (const int weapon : {ItemID::GreatSword, ItemID::LongBow}) PackageMgr::Instance().AddItem(weapon, 1, false);
  MyPlayer::Instance()->setGameLevel(GameLevel::Normal);
  LevelMgr::Instance().Load(launch.m_Level, launch.m_Part, 0, UIPage::BeginPage);
}

void GameMain::OnFrame() {
  // The state is updated before the managers, so they already see a change that it makes in this
  // frame.
  GameStateMgr::Instance().Update();
  GameMgrDriver::Instance().Update();
  if (m_InputEvent) m_InputEvent->Update();
}

void GameMain::OnLate() { GameMgrDriver::Instance().OnLate(); }
void GameMain::OnFixedStep() { GameMgrDriver::Instance().OnFixedStep(); }
void GameMain::OnKey(Key key) { GameMgrDriver::Instance().OnKey(key); }
void GameMain::OnFocus(bool focus) { GameMgrDriver::Instance().OnFocus(focus); }
void GameMain::OnQuit() { GameMgrDriver::Instance().CleanUp(); }
