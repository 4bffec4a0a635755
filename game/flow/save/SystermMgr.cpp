/*
 * Moves the player's settings between this manager's fields and one record that GameSaveMgr keeps;
 * the key bindings in it come from InputMapData and go back there. Init loads at once. Load leaves
 * the settings untouched when there is no record or its form number isn't 1.
 */
#include "game/flow/save/SystermMgr.h"

#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(SystermMgr);

namespace {

constexpr int MaxVolume = 100;

/// Takes a number from the file, unless it is none of the 0 to last that there are.
template <class T>
void Take(int number, int last, T& setting) {
  if (number >= 0 && number <= last) setting = T(number);
}
// Max stands behind the last real value: with ESceneSize::Max at 3, the numbers 0 to 2 are taken
// and 3 leaves the setting as it was.
template <class E>
requires std::is_enum_v<E>
void Take(int number, E& setting) { Take(number, int(E::Max) - 1, setting); }

}

bool SystermMgr::Init() {
  Load();
  return true;
}

void SystermMgr::Save() {
  const auto& keys = BaseDataMananger::Instance().InputMapData();
  SystermSaveStr save;
  save.m_Language = int(Language);
  save.m_SceneType = int(m_SceneType);
  save.m_SceneSize = int(m_SceneSize);
  save.m_BGMVoice = m_CurBGMVoice;
  save.m_BSEVoice = m_CurBSEVoice;
  save.m_MUTE = MUTE;
  save.m_CurLoadPos = m_CurLoadPos;
  save.keepSaveFileTag = 1;
  save.m_MapKeyWindows = keys.GetPCKeyList();
  save.m_MapKeyGamePad = keys.GetGamePadList();
  save.m_IsFinishGame = m_IsFinishGame;
  save.m_KeysByPlace = true;
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::SystermSet);
}

void SystermMgr::Load() {
  auto& saves = GameSaveMgr::Instance();
  const auto save = saves.LoadModule<SystermSaveStr>(GameSaveMgr::EModule::SystermSet);
  if (!save) return;
  // GameSaveMgr learns the form even when it is another one and nothing more is taken in.
  saves.KeepSaveFileTag = save->keepSaveFileTag;
  if (saves.KeepSaveFileTag != 1) return;
  Take(save->m_Language, Language);
  Take(save->m_SceneType, m_SceneType);
  Take(save->m_SceneSize, m_SceneSize);
  Take(save->m_BGMVoice, MaxVolume, m_CurBGMVoice);
  Take(save->m_BSEVoice, MaxVolume, m_CurBSEVoice);
  MUTE = save->m_MUTE;
  Take(save->m_CurLoadPos, GameSaveMgr::Slots - 1, m_CurLoadPos);
  m_IsFinishGame = save->m_IsFinishGame;
  // Has to live until the last key is loaded, to name the settings' file if an error is logged on
  // the way.
  const auto watch = GameSaveMgr::WatchOver(GameSaveMgr::EModule::SystermSet);
  auto& keys = BaseDataMananger::Instance().InputMapData();
  save->m_KeysByPlace ? keys.LoadPCKey(save->m_MapKeyWindows) : keys.LoadPCSigns(save->m_MapKeyWindows);
  keys.LoadGamepadKey(save->m_MapKeyGamePad);
}

void SystermMgr::Reset() {
  // Load sets only the volumes in effect, so those being edited follow it with a Reset.
  m_BGMVoice = m_CurBGMVoice;
  m_BSEVoice = m_CurBSEVoice;
}

void SystermMgr::StoreLanguage(std::string_view language) {
  using enum LocalSymbolData::Language;
  Language = language == "schinese" ? Chinese : language == "tchinese" ? TW : English;
}
