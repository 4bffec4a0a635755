#include "game/flow/GameMain.h"

#include "engine/render/shapes/Lines.h"
#include "engine/scene/Classes.h"
#include "game/core/MacroDetermine.h"
#include "game/devtools/DebugOutlines.h"
#include "game/devtools/SceneCameraCtrl.h"
#include "game/flow/GameMgrDriver.h"
#include "game/flow/LaunchOptions.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/items/PackageMgr.h"

COMPONENT(GameMain).Before(2);

void GameMain::OnWake() { Tasks::SetMain(this); }

void GameMain::OnStart() { Begin(); }

Task GameMain::Begin() {
  co_await NextFrame();
  Init();
}

void GameMain::Init() {
  // The first state begins in the next frame, when every manager is there.
  GameStateMgr::Instance().Init(this, InitState, true);
  GameMgrDriver::Instance().Init(*this);
  const Object* events = Object::Find("EventSystem");
  if (auto* system = events ? events->TryGet<EventSystem>() : nullptr) m_InputEvent.emplace(system);
  Self().KeepAcrossScenes();
  Self().Add<DebugOutlines>();
  if (MacroDetermine::OpenTest) Self().Add<FreeCameraKey>();
  const auto& launch = LaunchOptions::Instance();
  if (launch.m_Outlines) Lines::SetOn(true);
  if (launch.m_Language) SystermMgr::Instance().Language = *launch.m_Language;
  if (launch.m_Level <= 0) return;
  // Whoever goes straight to a level has the weapons that lie on the way.
  for (const int weapon : {ItemID::GreatSword, ItemID::LongBow}) PackageMgr::Instance().AddItem(weapon, 1, false);
  LevelMgr::Instance().Load(launch.m_Level, launch.m_Part, 0, UIPage::BeginPage);
}

void GameMain::OnFrame() {
  GameStateMgr::Instance().Update();
  GameMgrDriver::Instance().Update();
  if (m_InputEvent) m_InputEvent->Update();
}

void GameMain::OnLate() { GameMgrDriver::Instance().OnLate(); }
void GameMain::OnFixedStep() { GameMgrDriver::Instance().OnFixedStep(); }
void GameMain::OnKey(Key key) { GameMgrDriver::Instance().OnKey(key); }
void GameMain::OnFocus(bool focus) { GameMgrDriver::Instance().OnFocus(focus); }
void GameMain::OnQuit() { GameMgrDriver::Instance().CleanUp(); }
