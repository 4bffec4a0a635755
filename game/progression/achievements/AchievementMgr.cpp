/*
 * Builds the achievements from the table, passes reports to those that wait for them, and keeps
 * their progress, page order and points. A report arrives in checkStatisticsFinish, which counts
 * it, closes what is finished and opens what follows. Changes only mark the file as unsaved;
 * OnLate or CleanUp writes it. Load builds everything afresh and then lays the file's progress
 * over it. The points in the package are derived from the finished achievements and from what the
 * current slot has spent.
 */
#include "game/progression/achievements/AchievementMgr.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchieveSaveStr.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(AchievementMgr);

namespace {

using State = Achievement::EAchievementState;

constexpr size_t FewestInAFile = 31;  // one with fewer is of a game with other achievements
constexpr int ListedFirstWhenOpened[] = {460018, 460019, 460020, 460022, 460023, 460024, 460027, 460028};

// It has to be 0, 1 or 2: the callers index m_UseIntergral with at(), which throws for anything
// else, a negative position included.
size_t CurrentSlot() { return size_t(SystermMgr::Instance().m_CurLoadPos); }

}

bool AchievementMgr::Init() {
  // Load leaves these sums alone when it finds no usable file, so they are zeroed here.
  m_UseIntergral = {};
  Load();
  return true;
}

void AchievementMgr::InitConfig() {
  for (const AchievementInfo& info : BaseDataMananger::Instance().GetAchieveData()) {
    if (m_AchievementMap.Contains(info.ID)) {
      Log::Error("there are two rows of the achievement {}", info.ID);
      // The first row of an id wins.
      continue;
    }
    // Each achievement has its own allocation, so its address holds while the map grows. The
    // waiting lists and Require refer to it by that address.
    m_AchievementMap[info.ID] = std::make_unique<Achievement>(info);
    m_UIShowList.push_back(info.ID);
  }
  // This is a second pass because opening one looks up its prerequisite, which may stand further
  // down in the table.
  for (const auto& [id, achievement] : m_AchievementMap) {
    const int before = achievement->Info().RequireProID;
    if (before == 0)
      achievement->OpenAchievement();
    else if (before == id || !m_AchievementMap.Contains(before))
      Log::Error("the achievement {} can't follow {}: only a script can open it", id, before);
  }
}

// --- for the pages

Achievement* AchievementMgr::getAchievementByID(int id) const {
  // The pointer is good until the next Load, which destroys all achievements and builds new ones.
  const auto* achievement = m_AchievementMap.Find(id);
  return achievement ? achievement->get() : nullptr;
}

std::vector<Achievement*> AchievementMgr::getAllAchievement() const {
  std::vector<Achievement*> all;
  for (const auto& [id, achievement] : m_AchievementMap) all.push_back(achievement.get());
  return all;
}

std::vector<Achievement*> AchievementMgr::getFinishedAchievement() const {
  auto finished = getAllAchievement();
  std::erase_if(finished, [](const Achievement* achievement) { return achievement->State() != State::done; });
  return finished;
}

std::vector<Achievement*> AchievementMgr::getAllShowAchievement() const {
  std::vector<Achievement*> shown;
  for (const int id : m_UIShowList) {
    Achievement* achievement = getAchievementByID(id);
    // There is no check for null: m_UIShowList may hold only ids that are in the map. Types other
    // than normal stay hidden until they are done.
    if (achievement->State() == State::done ||
        (achievement->IsOpen() && achievement->Type() == EAchievementType::normal))
      shown.push_back(achievement);
  }
  return shown;
}

int AchievementMgr::GetAllFinishIntegral() const {
  int64_t points = 0;
  for (const Achievement* achievement : getFinishedAchievement()) points += AsCount(achievement->Info().Integral);
  return AsCount(points);
}

// --- counting

void AchievementMgr::checkStatisticsFinish(EStatisticsType type, int n, int achieveID) {
  // A copy: who finishes leaves the list, and those that it opens wait for the next report.
  const auto waiting = m_CurNotify[type];
  for (Achievement* achievement : waiting) {
    // A report at a difficulty that doesn't count is lost for this achievement, not kept for
    // later.
    if (!achievement->CountsAt(MyPlayer::Instance()->getGameLevel())) continue;
    const int id = achievement->ID();
    // An id other than 0 picks that one achievement and skips the question whether n counts for
    // it. With 0, a kind of monster that it doesn't need, or has already, moves nothing on the
    // page and marks nothing unsaved.
    if (achieveID != 0 ? achieveID != id : !achievement->Requires().Counts(n)) continue;
    // This only sets a flag, so it can come before the counting; Write reads the counts later.
    Save();
    CheckSort(id);
    achievement->Requires().AddStatisticNum(n);
    if (!achievement->CheckFinish()) continue;
    // The sorting comes before the followers are opened, or it would undo the places that they are
    // given at the front or the end.
    CheckFinishSort();
    CheckConditionByFinishId(id);
    NoteFinished(id);
  }
}

void AchievementMgr::addNotify(EStatisticsType st, Achievement* a) {
  auto& waiting = m_CurNotify[st];
  if (std::ranges::count(waiting, a) == 0) waiting.push_back(a);
  auto& statistics = StatisticMgr::Instance();
  statistics.OpenStatistic(st);
  if (st != EStatisticsType::killMonsterType) return;
  // Opening the statistic has just emptied this list, so the kinds of all who wait are filled in
  // again, not only those of the new one. Repeated kinds do no harm, since the list is only asked
  // whether it holds a kind.
  auto& needed = statistics.getMonsterTypeStatistic().m_NeedCountType;
  for (Achievement* each : waiting) std::ranges::copy(each->Requires().m_NeedCountType, std::back_inserter(needed));
}

void AchievementMgr::removeNotify(EStatisticsType st, Achievement* a) {
  auto& waiting = m_CurNotify[st];
  std::erase(waiting, a);
  // The statistic stays open while others wait. Kinds that only the leaver needed may still be
  // passed on until it is opened again; Require::Counts turns them away.
  if (waiting.empty()) StatisticMgr::Instance().CloseStatistic(st);
}

/// Opens those that follow this one.
void AchievementMgr::CheckConditionByFinishId(int id) {
  for (const auto& [nextId, next] : m_AchievementMap) {
    // Only those never opened are taken, so a follower that is open already keeps its count.
    if (next->State() != State::original || next->Info().RequireProID != id) continue;
    next->OpenAchievement();
    if (std::ranges::count(ListedFirstWhenOpened, nextId) > 0)
      CheckSort(nextId);
    else
      CheckSortEnd(nextId);
  }
}

void AchievementMgr::NoteFinished(int id) {
  if (std::ranges::count(m_FinishedAchievementList, id) == 0) m_FinishedAchievementList.push_back(id);
}

// --- the order on the page

void AchievementMgr::CheckSort(int id) {
  // Taking the id out first keeps it in the list once. Restore calls this from the back of the
  // file's list to its front: for 3, 7, 5 it moves 5, then 7, then 3, and the order is 3, 7, 5
  // again.
  std::erase(m_UIShowList, id);
  m_UIShowList.insert(m_UIShowList.begin(), id);
}

void AchievementMgr::CheckSortEnd(int id) {
  std::erase(m_UIShowList, id);
  m_UIShowList.push_back(id);
}

/// Those on their way keep their order at the front; the others follow by their state.
void AchievementMgr::CheckFinishSort() {
  // With 5 going, 7 on its way, 3 done and 9 not open, the list 5, 7, 3, 9 becomes 7, 3, 5, 9.
  // Within one state the order is that of the map.
  for (const State state : {State::done, State::going, State::original})
    for (const auto& [id, achievement] : m_AchievementMap)
      if (achievement->State() == state) CheckSortEnd(id);
}

// --- points

void AchievementMgr::LoadIntergral() {
  const int spent = m_UseIntergral.at(CurrentSlot());
  AchieveShopMgr::Instance().UseIntergral = spent;
  auto& package = PackageMgr::Instance();
  // The number is set to zero and worked out anew, so calling this repeatedly adds nothing. With
  // 30 and 20 points from finished ones and 15 spent, she has 35.
  if (BaseItem* points = package.GetItem(ItemID::Points)) points->SetNumber(0);
  package.AddItem(ItemID::Points, GetAllFinishIntegral(), false);
  package.ReduceAmount(ItemID::Points, spent);
}

void AchievementMgr::SaveIntergral(int spent) {
  // The new sum is stored in any case; the file is marked only when the sum differs from the old
  // one.
  if (std::exchange(m_UseIntergral.at(CurrentSlot()), spent) != spent) Save();
}

// --- the file

/// While the disk is busy with the last one, what is counted gathers for the next.
void AchievementMgr::OnLate() {
  if (!GameSaveMgr::Instance().IsWritingAchievements() && m_Unsaved) Write();
}

void AchievementMgr::CleanUp() {
  if (m_Unsaved) Write();
}

void AchievementMgr::Write() {
  // The flag falls before the data is gathered, so a later change asks for another writing.
  m_Unsaved = false;
  AchieveSaveStr save;
  save.m_FinishAchieveList = m_FinishedAchievementList;
  save.m_UIShowList = m_UIShowList;
  for (const auto& [id, achievement] : m_AchievementMap) {
    const auto& progress = achievement->Requires();
    save.m_AchieveCountList.push_back({id, progress.m_count, int(achievement->State())});
    // Kinds are written only for open ones; for a finished one its state says enough.
    if (progress.Type() != EStatisticsType::killMonsterType || !achievement->IsOpen()) continue;
    std::string kinds;
    // Each name ends in a semicolon, as in "A;B;". Restore passes over a piece that is no name of
    // a kind.
    for (const EMonsterType kind : progress.m_CountType) kinds += ToText(kind) + ";";
    save.m_MonterTypeAchieveCountList.push_back({id, kinds});
  }
  save.Integral_0 = m_UseIntergral[0];
  save.Integral_1 = m_UseIntergral[1];
  save.Integral_2 = m_UseIntergral[2];
  save.keepSaveFileTag = GameSaveMgr::Instance().KeepSaveFileTag;
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Achieve);
}

void AchievementMgr::Load() {
  // The waiting lists hold plain pointers into the map, so they are emptied before the
  // achievements are destroyed.
  m_CurNotify.clear();
  m_FinishedAchievementList.clear();
  m_UIShowList.clear();
  m_AchievementMap.Clear();
  InitConfig();

  auto& saves = GameSaveMgr::Instance();
  const auto save = saves.LoadModule<AchieveSaveStr>(GameSaveMgr::EModule::Achieve);
  // Without a file, the state that InitConfig has made from the table stands.
  if (!save) return;
  if (save->m_AchieveCountList.size() < FewestInAFile)
    return Log::Warning("the achievements' file has too few of them");
  // One file of another form makes all count as outdated; a good one doesn't vouch for the others.
  if (save->keepSaveFileTag != 1) {
    saves.KeepSaveFileTag = save->keepSaveFileTag;
    return;
  }
  const auto watch = GameSaveMgr::WatchOver(GameSaveMgr::EModule::Achieve);
  Restore(*save);
  // This needs the restored states and the spent sums, so it comes after Restore.
  LoadIntergral();
}

void AchievementMgr::Restore(const AchieveSaveStr& save) {
  for (const auto& [id, count, state] : save.m_AchieveCountList) {
    Achievement* achievement = getAchievementByID(id);
    const bool isState = state >= int(State::original) && state <= int(State::done);
    if (!achievement || !isState || count != AsCount(count))
      Log::Error("the achievement {} can't have the count {} and the state {}", id, count, state);
    // Only an unknown id is dropped. A known one with a bad state keeps the state from InitConfig
    // and still takes its count, passed through AsCount.
    if (!achievement) continue;
    // One that waited for another in this file may be open from the beginning now.
    const bool mayWait = achievement->Info().RequireProID != 0;
    if (isState && (mayWait || state != int(State::original))) achievement->SetState(State(state));
    achievement->Requires().m_count = AsCount(count);
  }
  for (const int id : save.m_FinishAchieveList)
    if (Achievement* achievement = getAchievementByID(id)) {
      NoteFinished(id);
      // A script may have opened it again since.
      if (!achievement->IsOpen() || achievement->Requires().m_count >= achievement->Requires().GetMaxStatisticNum())
        achievement->SetState(State::done);
    }
  // The waiting lists are matched to the restored states: InitConfig has registered those without
  // a prerequisite, and some may be done by now, while open followers are still missing. SetActive
  // is used and not CloseAchievement, so that nothing is paid again.
  for (const auto& [id, achievement] : m_AchievementMap)
    if (achievement->State() != State::original) achievement->Requires().SetActive(achievement->IsOpen());

  for (const auto& [id, kinds] : save.m_MonterTypeAchieveCountList) {
    Achievement* achievement = getAchievementByID(id);
    if (!achievement || achievement->Requires().Type() != EStatisticsType::killMonsterType) continue;
    // Going through AddStatisticNum drops repeated kinds and those no longer asked for, and each
    // accepted kind sets the count to the number held so far.
    for (const auto name : Split(kinds, ';'))
      if (EMonsterType kind{}; FromText(name, kind)) achievement->Requires().AddStatisticNum(int(kind));
  }

  // Those that the file doesn't list stay behind the others.
  for (auto id = save.m_UIShowList.rbegin(); id != save.m_UIShowList.rend(); ++id)
    if (m_AchievementMap.Contains(*id)) CheckSort(*id);
  m_UseIntergral = {AsCount(save.Integral_0), AsCount(save.Integral_1), AsCount(save.Integral_2)};
}
