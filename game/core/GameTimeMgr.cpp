/*
 * Reads the system clock as local time.
 */
#include "game/core/GameTimeMgr.h"

#include <ctime>

TrueTimeData TrueTimeData::Now() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  // tm counts years from 1900 and months from 0.
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min};
}
