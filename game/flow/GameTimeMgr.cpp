/*
 * Keeps the story's date, runs the countdowns, counts the time played and slows the game down.
 * Update advances each countdown, and one that runs out goes through EndTimeCount, the same way as
 * one that is ended early. The scripts called there may add or end countdowns, so the code
 * compares the objects themselves and not just their ids. Save and Load carry the date and the
 * time that each countdown has passed.
 */
#include "game/flow/GameTimeMgr.h"

#include <ctime>

#include "engine/scene/Time.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/GameStateMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

SINGLETON(GameTimeMgr);

struct GameTimeMgr::TimeCount {
  TimeCountData::STimeCountInfo m_Data;
  float m_curTime = 0;
  bool m_Ending = false;  // its script runs, and still sees it
};

namespace {

MainPage* CountPage() { return UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage); }

std::string Localised(const char* key, int number) {
  return Fill(BaseDataMananger::Instance().LSData().GetText(key), {ToText(number)});
}

}

bool GameTimeMgr::Init() {
  setTime(210, 7, 0);
  BeginGame();
  return true;
}

// --- the calendar

void GameTimeMgr::setTime(int year, int month, int hour) {
  m_Year = year;
  m_Month = month;
  m_Hour = hour;
}

std::string GameTimeMgr::getGameTime() const {
  return Localised("{0}Year", m_Year) + " " + Localised("{0}Month", m_Month);
}

std::string GameTimeMgr::getGameTimeOnDay() const { return Localised("{0}Hour", m_Hour); }

// --- countdowns

void GameTimeMgr::AddTimeCount(int id) {
  // A new object takes the place of one that runs under this id, so the count starts from 0 and
  // holders of the old one can tell the difference. An id that the table lacks changes nothing.
  if (const auto* info = BaseDataMananger::Instance().GetTimeCountData(id))
    m_curTimeCount[id] = std::make_shared<TimeCount>(TimeCount{*info});
}

void GameTimeMgr::Update() {
  // Real time, so slow motion doesn't shorten the time played. It also counts while the countdowns
  // are paused.
  if (GameStateMgr::Instance().IsIn(EGameState_Run)) m_Played += Time::RealDelta();
  if (TimePause || m_curTimeCount.empty()) return;
  // The script of one that ends may start and end others.
  const auto counts = m_curTimeCount;
  for (const auto& [id, count] : counts) {
    const auto found = m_curTimeCount.find(id);
    // The copied map keeps the objects alive, but one may have been ended or started again by a
    // script since. Such a one is skipped, and its successor first advances in the next frame.
    if (found != m_curTimeCount.end() && found->second == count) Advance(*count);
  }
}

void GameTimeMgr::Advance(TimeCount& count) {
  const auto& data = count.m_Data;
  if (data.showUI) {
    // What can't be seen doesn't run out.
    MainPage* page = CountPage();
    if (!page) return;
    const float left = data.time - count.m_curTime;
    // With countType set the page shows the time that has passed, otherwise the time left.
    if (data.countType) {
      page->TimeCountShow(count.m_curTime, data.type, left);
    } else {
      page->TimeCountShow(left, data.type);
      page->SmokeCountDown(left, data.time);
    }
  }
  count.m_curTime += Time::Delta();
  if (count.m_curTime > data.time) EndTimeCount(data.id);
}

void GameTimeMgr::EndTimeCount(int id) {
  const auto found = m_curTimeCount.find(id);
  // The entry stays in the map while its script runs, so a script that ends its own countdown must
  // be stopped here or it would run again.
  if (found == m_curTimeCount.end() || found->second->m_Ending) return;
  const auto count = found->second;
  const auto& data = count->m_Data;
  count->m_Ending = true;
  if (MainPage* page = data.showUI ? CountPage() : nullptr) {
    page->TimeCountShow(0, "");
    page->SmokeCountDown(0, 1);
  }
  // The time passed tells the two ends apart. With a time of 30, ending at 12 runs script, while
  // running out at 30.02 runs endScript.
  ScriptMgr::Instance().RunScriptByJudgeString(count->m_curTime < data.time ? data.script : data.endScript);
  // The script may have started it again.
  const auto now = m_curTimeCount.find(id);
  // Only the same object is removed; one that the script started under this id goes on.
  if (now != m_curTimeCount.end() && now->second == count) m_curTimeCount.erase(now);
}

// --- the player's time

TrueTimeData TrueTimeData::Now() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  // The C library counts years from 1900 and months from 0: 121 and 2 mean March 2021.
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min};
}

std::string GameTimeMgr::getTrueGameTimeString(const TrueTimeData& time, std::string_view form) {
  const auto two = [](int number) { return fmt::format("{:02}", number); };
  return Fill(form, {ToText(time.Year), two(time.Month), two(time.Day), two(time.Hour), two(time.Minute)});
}

Task GameTimeMgr::SlowMotion(float timeScale, float time, float delayTime) {
  co_await Seconds(delayTime);
  // The place in the list stays valid while others come and go. If 0.5 begins and then 0.2, the
  // end of 0.2 brings back 0.5; if 0.5 ends first, 0.2 stays in force.
  const auto own = m_SlowMotions.insert(m_SlowMotions.end(), timeScale);
  Time::SetScale(timeScale);
  // Measured in real time, as the slowed clock would stretch the effect.
  const double begin = Time::RealNow();
  while (Time::RealNow() - begin <= time) co_await NextFrame();
  m_SlowMotions.erase(own);
  Time::SetScale(m_SlowMotions.empty() ? 1 : m_SlowMotions.back());
}

// --- her progress

void GameTimeMgr::Save() {
  TimeSaveStr save{m_Year, m_Month, m_Hour, {}};
  for (const auto& [id, count] : m_curTimeCount)
    if (!count->m_Ending) save.m_timeCount.push_back({id, count->m_curTime});
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Time);
}

void GameTimeMgr::Load() {
  Clear();
  if (MainPage* page = CountPage()) page->EndTimeCountShow();
  const auto save = GameSaveMgr::Instance().LoadModule<TimeSaveStr>(GameSaveMgr::EModule::Time);
  // Without a save the hour is 3, not the 0 that Init sets.
  if (!save) return setTime(210, 7, 3);
  setTime(save->m_Year, save->m_Month, save->m_Hour);
  for (const auto& [id, time] : save->m_timeCount) {
    AddTimeCount(id);
    // AddTimeCount adds nothing for an id that the table no longer has, and the brackets would
    // then insert an empty pointer. Hence the question first.
    if (!IsTimeCountEnd(id)) m_curTimeCount[id]->m_curTime = time;
  }
}
