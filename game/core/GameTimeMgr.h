#pragma once
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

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

/// The story's calendar, countdowns and slow motion.
class GameTimeMgr : public GameMgrBase<GameTimeMgr> {
 public:
  bool TimePause = false;  // countdowns stand still

  void BeginGame() { NotBuilt(); }
  void setTime(int /*year*/, int /*month*/, int /*hour*/) { NotBuilt(); }
  void AddTimeCount(int) { NotBuilt(); }
  void EndTimeCount(int) { NotBuilt(); }
  bool IsTimeCountEnd(int) const { return true; }
  void PoseGame(float) {}
  /// Slows the game down for this many real seconds, after a delay.
  void SlowMotion(float, float, float) { NotBuilt(); }
  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
