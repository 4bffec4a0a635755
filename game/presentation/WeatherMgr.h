#pragma once
#include "game/core/Manager.h"

/// A place has one child of its "Weather" for each weather that it knows, and shows one of them.
class WeatherMgr : public GameMgrBase<WeatherMgr> {
 public:
  enum class EWeatherType { Sunny, Snow, Rain };

  /// For the place that stands. A name that is no weather is logged and changes nothing.
  void SetCurWeather(const std::string& weather);

  EWeatherType m_Weather = EWeatherType::Sunny;  // the last one asked for
};
ENUM_NAMES(WeatherMgr::EWeatherType, Sunny, Snow, Rain)
