#pragma once
#include <vector>

#include "game/monsters/EMonsterType.h"
#include "game/progression/achievements/EStatisticsType.h"

/// Passes the reports of one type on to the achievements. It is open while one of them waits for such reports.
class Statistic {
 public:
  explicit Statistic(EStatisticsType type) : m_Type(type) {}
  virtual ~Statistic() = default;

  EStatisticsType Type() const { return m_Type; }
  bool IsOpen() const { return m_IsOpen; }
  /// What it has received in this run; the achievements keep counts of their own.
  int Count() const { return m_Count; }

  virtual void OpenStatistic() { m_IsOpen = true; }
  virtual void CloseStatistic() { m_IsOpen = false; }
  /// A closed one forgets it.
  void ReceiveMsg(int data);
  void clear();

 protected:
  virtual void CallNotify(int n);

  int m_Count = 0;

 private:
  bool m_IsOpen = false;
  EStatisticsType m_Type;
};

/// Counts kinds of monsters, not kills: the number of a report is a kind.
class KillAllMonsterTypeStatistic : public Statistic {
 public:
  KillAllMonsterTypeStatistic() : Statistic(EStatisticsType::killMonsterType) {}

  void OpenStatistic() override;
  void CloseStatistic() override;

  std::vector<EMonsterType> m_NeedCountType;  // by any achievement that waits

 private:
  /// A kind that it has met is passed on again: the first kill may have been at a difficulty that didn't count.
  void CallNotify(int n) override;

  std::vector<EMonsterType> m_CountType;
};
