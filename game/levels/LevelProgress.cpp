/*
 * Resets, writes and reads how far the heroine has come. Load goes through Clear first, so a game
 * without saved data starts in part 1 of level 1.
 */
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"

void LevelMgr::Clear() {
  m_LevelActive.Clear();
  m_PartActive.clear();
  m_Level = 1;
  m_Part = 1;
  m_MCSavePos = {0, 0, 0};
}

void LevelMgr::Save() {
  const auto* slot = GameSaveMgr::Instance().Saving();
  if (!slot) return;
  LevelSaveStr save;
  // The place comes from the slot being saved, not from m_Level and m_Part.
  save.m_Level = slot->Level;
  save.m_Part = slot->Part;
  save.MCPos = slot->Pos;
  for (const auto& [level, active] : m_LevelActive) save.m_LevelActive.push_back(active);
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Level);
}

/// No slot holds the first visits. They outlast a death, but not a change to another game.
void LevelMgr::Load() {
  // Set aside, because Clear empties it.
  auto visits = std::move(m_PartActive);
  Clear();
  if (m_VisitsOfSlot == GameSaveMgr::Instance().CurPos()) m_PartActive = std::move(visits);
  const auto save = GameSaveMgr::Instance().LoadModule<LevelSaveStr>(GameSaveMgr::EModule::Level);
  if (!save) return;
  // Saved without level numbers: index 0 is level 1.
  for (size_t i = 0; i < save->m_LevelActive.size(); ++i) m_LevelActive[int(i) + 1] = save->m_LevelActive[i];
  m_Level = save->m_Level;
  m_Part = save->m_Part;
  m_MCSavePos = save->MCPos;
}
