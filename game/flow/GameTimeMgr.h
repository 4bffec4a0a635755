#pragma once
#include <list>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Task.h"
#include "game/core/Manager.h"

/// A moment of the real clock, to the minute.
struct TrueTimeData {
  int Year = 0;
  int Month = 0;
  int Day = 0;
  int Hour = 0;
  int Minute = 0;
  void Fields(auto& f) {
    f("Year", Year);
    f("Month", Month);
    f("Day", Day);
    f("Hour", Hour);
    f("Minute", Minute);
  }
  static TrueTimeData Now();
};

/// The story's calendar, countdowns, the time played, and slow motion.
class GameTimeMgr : public GameMgrBase<GameTimeMgr> {
 public:
  struct STimeCountSaveData {
    int id = 0;
    float time = 0;  // that has passed
    void Fields(auto& f) {
      f("id", id);
      f("time", time);
    }
  };
  struct TimeSaveStr {
    int m_Year = 0;
    int m_Month = 0;
    int m_Hour = 0;
    std::vector<STimeCountSaveData> m_timeCount;
    void Fields(auto& f) {
      f("m_Year", m_Year);
      f("m_Month", m_Month);
      f("m_Hour", m_Hour);
      f("m_timeCount", m_timeCount);
    }
  };

  bool Init() override;
  void Update() override;

  // --- the calendar of the story, which only scripts move on
  void setTime(int year, int month, int hour);
  std::string getGameTime() const;       // "210年 7月"
  std::string getGameTimeOnDay() const;  // "3时"

  // --- countdowns of the table TimeCountForm
  /// Starts it, or starts it again.
  void AddTimeCount(int id);
  /// Ends it before its time.
  void EndTimeCount(int id);
  bool IsTimeCountEnd(int id) const { return !m_curTimeCount.contains(id); }
  /// Drops them all; none of their scripts runs.
  void Clear() { m_curTimeCount.clear(); }
  bool TimePause = false;  // they stand still

  // --- the player's time
  void BeginGame() { m_Played = 0; }
  /// The hours that she was played since the last question, or since the game was begun. The title doesn't count, and
  /// behind another window the game stands still.
  float GetRunTimeHour() { return float(std::exchange(m_Played, 0.0) / 3600); }
  /// "03-07-2021 09:05", or in the order of a language: {0} to {4} are year, month, day, hour and minute.
  static std::string getTrueGameTimeString(const TrueTimeData& time, std::string_view form = "{1}-{2}-{0} {3}:{4}");

  /// Slows the game down for this many real seconds, after a delay.
  Task SlowMotion(float timeScale, float time, float delayTime);
  /// A hit holds the fighters, not the time.
  void PoseGame(float) {}

  void Save();
  void Load();

 private:
  struct TimeCount;
  void Advance(TimeCount& count);

  int m_Year = 0;
  int m_Month = 0;
  int m_Hour = 0;
  double m_Played = 0;  // seconds
  std::map<int, std::shared_ptr<TimeCount>> m_curTimeCount;
  std::list<float> m_SlowMotions;  // those that last; the one that began last counts
};
