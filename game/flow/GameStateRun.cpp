/*
 * Enters a level in two steps: Begin has the level's part judged, and EnterLevel, its callback,
 * then readies the sound, the heroine and the level's data.
 */
#include "game/flow/GameStateRun.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2D.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/ui/UIManager.h"

void GameStateRun::Begin() {
  GameStateBase::Begin();
  LevelMgr::Instance().JudgeLevelPart({this, &GameStateRun::EnterLevel});
}

void GameStateRun::EnterLevel() {
  AudioMananger::Instance().ChangeVolumeByLevel(3, true);
  // Without this flag the settings are saved with slot 0 as the current one, and the save's
  // creation time becomes now.
  if (!UIManager::Instance().IsBeginInGame) {
    SystermMgr::Instance().m_CurLoadPos = 0;
    SystermMgr::Instance().Save();
    GameSaveMgr::Instance().CreateTime = TrueTimeData::Now();
  }
  if (MyPlayer* player = MyPlayer::Instance()) {
    if (auto* physics = player->Self().TryGet<ActionPhysics2D>()) physics->EnableGravity(true);
    player->Show(true);
  }
  LevelMgr::Instance().InitLevelData();
}
