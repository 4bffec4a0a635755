/*
 * Takes the place of the log's listener and either hands a line on to the former one or queues it
 * until SetEnable lets the queue out.
 */
#include "game/core/kit/LogManager.h"

#include "game/core/SingletonMaking.h"

SINGLETON(LogManager);

LogManager::~LogManager() {
  if (_defaultLogHandler) Log::Listen(_defaultLogHandler);
}

bool LogManager::Init() {
  // A second Listen would return LogFormat itself as the default handler, which would then call
  // itself without end.
  if (!_defaultLogHandler) _defaultLogHandler = Log::Listen(std::bind_front(&LogManager::LogFormat, this));
  return true;
}

void LogManager::LogFormat(Log::Level level, const std::string& line) {
  if (m_Enable || level == Log::Level::Error)
    _defaultLogHandler(level, line);
  else
    m_CashList.emplace_back(level, line);
}

void LogManager::SetEnable(bool enable) {
  m_Enable = enable;
  // A pass that is stopped here leaves its remaining lines queued for the next time.
  m_Passing.Stop();
  if (enable) m_Passing = PassOn();
}

Task LogManager::PassOn() {
  while (!m_CashList.empty()) {
    std::apply(_defaultLogHandler, m_CashList.front());
    m_CashList.pop_front();
    co_await NextFrame();
  }
}
