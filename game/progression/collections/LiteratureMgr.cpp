/*
 * Tracks which texts the heroine has found and read, and keeps the flags of their series in step.
 * The texts are held here, by id, while the series with their flags lie in the shared table and
 * are looked up by type and name. Finding or reading a text updates both. InitAll resets both
 * sides, and Load replays the saved finds on top of that.
 */
#include "game/progression/collections/LiteratureMgr.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(LiteratureMgr);

namespace {

LiteratureData::Series& AllSeries() { return BaseDataMananger::Instance().GetLiteratureData(); }

/// The first of this name, or none.
LiteratureData::LSInfo* FindSeries(LiteratureData::ELiteratureType type, const std::string& name) {
  if (auto* list = AllSeries().Find(type))
    for (auto& series : *list)
      if (series.name == name) return &series;
  return nullptr;
}

}

bool LiteratureMgr::Init() {
  InitAll();
  return true;
}

Literature* LiteratureMgr::Known(int id) {
  Literature* text = m_AllLiterature.Find(id);
  if (!text) Log::Error("there is no literature {}", id);
  return text;
}

void LiteratureMgr::GetLiterature(int id) {
  Literature* text = Known(id);
  if (!text) return;
  // The names stand in the order in which the series were first found, and the page lists them so.
  if (std::ranges::count(m_LiteratureIndex, text->m_parent) == 0) m_LiteratureIndex.push_back(text->m_parent);
  text->m_isGet = true;
  m_LastFound = id;
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->SetMenuFuntion(int(MenuFunction::Literacture), true);
  if (LSInfo* series = FindSeries(text->m_type, text->m_parent)) {
    series->isGet = true;
    // A find makes the whole series unread until CheckSeriesRead finds every found text of it
    // read.
    series->isRead = false;
  }
}

void LiteratureMgr::ReadLiterature(int id) {
  Literature* text = Known(id);
  if (!text) return;
  text->m_isRead = true;
  CheckSeriesRead(text->m_type, text->m_parent);
}

void LiteratureMgr::HasRead(const std::string& name) {
  // Names needn't be unique, so each found text of this name is marked; those not found yet stay
  // unread.
  for (const auto& [id, text] : m_AllLiterature)
    if (text.m_isGet && text.m_name == name) ReadLiterature(id);
}

void LiteratureMgr::CheckSeriesRead(ELiteratureType type, const std::string& name) {
  if (LSInfo* series = FindSeries(type, name))
    series->isRead = std::ranges::all_of(GetCurLiteratureList(type, name), &Literature::m_isRead);
}

// --- for the page

auto LiteratureMgr::GetSeriesInfo(ELiteratureType type, const std::string& name) const -> const LSInfo* {
  return FindSeries(type, name);
}

auto LiteratureMgr::GetLiteratureByType(ELiteratureType type) const -> std::vector<const LSInfo*> {
  std::vector<const LSInfo*> found;
  // The index holds names without their types, so a name that this type lacks is passed over.
  for (const auto& name : m_LiteratureIndex)
    if (const LSInfo* series = FindSeries(type, name); series && series->isGet) found.push_back(series);
  return found;
}

std::vector<const Literature*> LiteratureMgr::GetCurLiteratureList(ELiteratureType type,
                                                                   const std::string& name) const {
  std::vector<const Literature*> found;
  if (const LSInfo* series = FindSeries(type, name))
    for (const auto& row : series->LItemList)
      if (const Literature* text = GetLiteratureInfo(row.id); text && text->m_isGet) found.push_back(text);
  return found;
}

// --- games

void LiteratureMgr::InitAll() {
  m_LiteratureIndex.clear();
  m_LastFound = 0;
  for (auto& [type, list] : AllSeries())
    for (LSInfo& series : list) {
      // These flags lie in the table's own data and would otherwise outlast the game that set
      // them.
      series.isGet = series.isRead = false;
      for (const auto& row : series.LItemList)
        m_AllLiterature[row.id] = {
            .m_name = row.name, .m_id = row.id, .m_info = row.info, .m_type = type, .m_parent = series.name};
    }
}

void LiteratureMgr::Save() {
  ItemSaveStr save;
  save.getTypeList = m_LiteratureIndex;
  save.lastFound = m_LastFound;
  for (const auto& [id, text] : m_AllLiterature) save.literatureList.push_back({id, text.m_isGet, text.m_isRead});
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Literature);
}

void LiteratureMgr::Load() {
  InitAll();
  if (const auto save = GameSaveMgr::Instance().LoadModule<ItemSaveStr>(GameSaveMgr::EModule::Literature)) {
    // The saved names go in first, so that the finds replayed below can't change their order.
    for (const auto& name : save->getTypeList)
      if (std::ranges::count(m_LiteratureIndex, name) == 0) m_LiteratureIndex.push_back(name);
    for (const auto& [id, isGet, isRead] : save->literatureList) {
      Literature* text = Known(id);
      if (!text) continue;
      if (isGet) GetLiterature(id);
      // The flag is set directly, without ReadLiterature, because the series are checked together
      // at the end.
      text->m_isRead = isRead;
    }
    // Each replayed find has set m_LastFound to itself, so the saved one is put back afterwards,
    // provided that it is known and found.
    if (const Literature* last = GetLiteratureInfo(save->lastFound); last && last->m_isGet) m_LastFound = last->m_id;
    // The replayed finds have marked their series as unread; only now, with every text's flag in
    // place, can that be worked out.
    for (const auto& [type, list] : AllSeries())
      for (const LSInfo& series : list) CheckSeriesRead(type, series.name);
  }
  // This runs without a saved module too. It sets the points anew and adds nothing to them, so it
  // may follow the same call in the shop's Load.
  AchievementMgr::Instance().LoadIntergral();
}
