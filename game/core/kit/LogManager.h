#pragma once
#include <deque>
#include <string>

#include "engine/scene/Task.h"
#include "game/core/Manager.h"

/// From its Init on, it holds back every line of the log but errors, until somebody wants to see them.
class LogManager : public BaseManager<LogManager> {
 public:
  ~LogManager() override;
  bool Init() override;

  bool Enable() const { return m_Enable; }
  /// On, new lines pass, and those that were held back follow, one a frame.
  void SetEnable(bool enable);

 private:
  void LogFormat(Log::Level level, const std::string& line);
  Task PassOn();

  bool m_Enable = false;
  Log::Listener _defaultLogHandler;
  std::deque<std::pair<Log::Level, std::string>> m_CashList;
  Task m_Passing;
};
