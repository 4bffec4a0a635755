/*
 * Remembers, for each place and id, how often a thing was used, where it was and its state. Record
 * fills a map of places that each hold a map of things, CheckByInitLevel hands the records back to
 * the things that exist, and Save and Load flatten the map into a list and rebuild it.
 * CheckByInitLevel also sets the current place, by which GetDataPos and the default arguments of
 * Record go.
 */
#include "game/levels/InteractMgr.h"

#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"

SINGLETON(InteractMgr);

namespace {

/// A thing reports all of its uses each time, so that the sum doubles with every visit. No limit is anywhere near this.
constexpr int MostUses = 1'000'000;

}

std::string InteractMgr::KeyOf(int level, int part) const {
  // Only 0 and 0 together mean the current place; level 3 with part 0 is looked up as 3-0.
  return level == 0 && part == 0 ? LevelMgr::PartKey(m_Level, m_Part) : LevelMgr::PartKey(level, part);
}

void InteractMgr::Record(int64_t id, int showTimes, Vector3 pos, EState state, int level, int part) {
  const std::string key = KeyOf(level, part);
  InteractActiveData& record = m_AllInteractDic[key][id];
  // Three uses reported on top of three recorded make 6, and a report of 6 then makes 12.
  record = {key, id, std::min(record.ShowTimes + showTimes, MostUses), pos, int(state)};
}

void InteractMgr::Record(int64_t id, EState state, int level, int part) {
  // Find, unlike the square brackets, leaves no empty place or record behind.
  auto* place = m_AllInteractDic.Find(KeyOf(level, part));
  if (auto* record = place ? place->Find(id) : nullptr) record->State = int(state);
}

auto InteractMgr::GetData(int level, int part, int64_t id) const -> const InteractActiveData* {
  // Here 0 and 0 isn't turned into the current place. The pointer leads into the map, so it must
  // not be kept past Clear or Load.
  const auto* place = m_AllInteractDic.Find(LevelMgr::PartKey(level, part));
  return place ? place->Find(id) : nullptr;
}

Vector3 InteractMgr::GetDataPos(int64_t id) const {
  const InteractActiveData* record = GetData(m_Level, m_Part, id);
  return record ? record->Pos : Vector3(0);
}

void InteractMgr::CheckByInitLevel(int level, int part) {
  m_Level = level;
  m_Part = part;
  const auto* place = m_AllInteractDic.Find(LevelMgr::PartKey(level, part));
  if (!place) return;
  for (const auto records = *place; const auto& [id, record] : records) {  // a thing may record as it is restored
    auto* item = ActorObjectMgr::Instance().Get<InteractiveItem>(id);
    if (!item) continue;
    item->CurShowTimes = record.ShowTimes;
    item->SetState(EState(record.State));
  }
}

void InteractMgr::Save() {
  InteractSaveStr save;
  for (const auto& [key, place] : m_AllInteractDic)
    for (const auto& [id, record] : place) save.m_Data.push_back(record);
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Interact);
}

void InteractMgr::Load() {
  // Cleared first, so that a slot without this module keeps nothing of the game before it.
  Clear();
  auto save = GameSaveMgr::Instance().LoadModule<InteractSaveStr>(GameSaveMgr::EModule::Interact);
  if (!save) return;
  for (InteractActiveData& record : save->m_Data) {
    // Checked here because CheckByInitLevel casts the number to an EState as it is.
    if (record.State < int(EState::Orignal) || record.State > int(EState::Die)) {
      Log::Error("place {}: {}: the slot gives it the state {}, which there isn't", record.Tag, record.ID,
                 record.State);
      continue;
    }
    record.ShowTimes = std::clamp(record.ShowTimes, 0, MostUses);
    m_AllInteractDic[record.Tag][record.ID] = record;
  }
}
