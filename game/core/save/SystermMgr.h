/*
 * Holds the settings as public fields that start in Chinese, at full size, with the first scene
 * size and slot 0. In both enums Max comes last and so equals the number of real choices, three.
 */
#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/core/data/LocalSymbolData.h"

enum class ESceneSizeType { FullSize, AutoFullSize, ViewSize, Max };
enum class ESceneSize { SceneSize1, SceneSize2, SceneSize3, Max };

/// The player's settings.
class SystermMgr : public GameMgrBase<SystermMgr> {
 public:
  void Save() { NotBuilt(); }

  LocalSymbolData::Language Language = LocalSymbolData::Language::Chinese;
  LocalSymbolData::Language CurLanguage = LocalSymbolData::Language::Chinese;
  ESceneSizeType m_SceneType = ESceneSizeType::FullSize;
  ESceneSize m_SceneSize = ESceneSize::SceneSize1;
  int m_CurLoadPos = 0;  // the slot that was played last
  bool m_IsFinishGame = false;
};
