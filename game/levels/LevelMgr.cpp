#include "game/levels/LevelMgr.h"

#include "engine/scene/Scenes.h"
#include "game/actors/ActorObjectMgr.h"
#include "game/core/flow/GameStateMgr.h"

void LevelMgr::Load(int level, int part, int, UIPage page) {
  m_LevelBeginToTarget = fmt::format("{}->{}", m_Level, level);
  m_Level = level;
  m_Part = part;
  m_LastPage = page;
  if (Scenes::Active() == std::to_string(m_Level)) return InitLevelData();
  ActorObjectMgr::Instance().ClearActorCache();
  GameStateMgr::Instance().ChangeState(EGameState_Loading);
}

void LevelMgr::JudgeLevelPart(const Callback<>& finishCallback) {
  if (m_Level >= 0) finishCallback();
}

void LevelMgr::Next() {
  if (m_Level > 0)
    Load(m_Level, m_Part + 1, 0, UIPage::MainPage);
  else
    Load(1, 1, 0, UIPage::MainPage);
}
