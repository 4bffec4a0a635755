#pragma once
#include "game/core/Manager.h"
#include "game/input/InputMapData.h"
#include "game/tables/LocalSymbolData.h"

enum class ESceneSizeType { FullSize, AutoFullSize, ViewSize, Max };
enum class ESceneSize { SceneSize1, SceneSize2, SceneSize3, Max };
ENUM_NAMES(ESceneSizeType, FullSize, AutoFullSize, ViewSize, Max)
ENUM_NAMES(ESceneSize, SceneSize1, SceneSize2, SceneSize3, Max)

/// The player's settings. Whoever changes one says when they are to be saved.
class SystermMgr : public GameMgrBase<SystermMgr> {
 public:
  struct SystermSaveStr {
    int m_Language = 0;
    int m_SceneType = 0;
    int m_SceneSize = 0;
    int m_BGMVoice = 0;
    int m_BSEVoice = 0;
    bool m_MUTE = false;
    int m_CurLoadPos = 0;
    int keepSaveFileTag = 0;
    std::vector<InputMapData::SaveKeyData> m_MapKeyWindows;
    std::vector<InputMapData::SaveKeyData> m_MapKeyGamePad;
    bool m_IsFinishGame = false;
    bool m_KeysByPlace = false;  // a file that doesn't say so names keys by their signs
    void Fields(auto& f) {
      f("m_Language", m_Language);
      f("m_SceneType", m_SceneType);
      f("m_SceneSize", m_SceneSize);
      f("m_BGMVoice", m_BGMVoice);
      f("m_BSEVoice", m_BSEVoice);
      f("m_MUTE", m_MUTE);
      f("m_CurLoadPos", m_CurLoadPos);
      f("keepSaveFileTag", keepSaveFileTag);
      f("m_MapKeyWindows", m_MapKeyWindows);
      f("m_MapKeyGamePad", m_MapKeyGamePad);
      f("m_IsFinishGame", m_IsFinishGame);
      f("m_KeysByPlace", m_KeysByPlace);
    }
  };

  bool Init() override;
  void Save();
  /// Without a file of today's form, everything stays as it is.
  void Load();
  /// The volumes that are being edited become those in effect again.
  void Reset() override;
  /// Takes the language by the name that a shop gives it: "schinese", "tchinese"; all others mean English.
  void StoreLanguage(std::string_view language);

  LocalSymbolData::Language Language = LocalSymbolData::Language::Chinese;
  LocalSymbolData::Language CurLanguage = LocalSymbolData::Language::Chinese;  // chosen on the settings page
  ESceneSizeType m_SceneType = ESceneSizeType::FullSize;
  ESceneSize m_SceneSize = ESceneSize::SceneSize1;
  int m_BGMVoice = 100;     // being edited
  int m_CurBGMVoice = 100;  // in effect
  int m_BSEVoice = 100;
  int m_CurBSEVoice = 100;
  int m_CurLoadPos = 0;  // the slot that was played last
  bool m_IsFinishGame = false;
  bool MUTE = false;
};
