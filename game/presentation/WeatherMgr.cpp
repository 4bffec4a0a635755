/*
 * Lets a script choose the weather of the current place. The command passes its first text to
 * SetCurWeather, which notes the weather and then switches the children of the place's "Weather"
 * object by comparing their names with it.
 */
#include "game/presentation/WeatherMgr.h"

#include "game/core/SingletonMaking.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"

SINGLETON(WeatherMgr);

namespace {

bool SetWeather(const ScriptCaller&, const ScriptParams& param) {
  WeatherMgr::Instance().SetCurWeather(param.Text(0));
  return false;
}

const bool weatherMgrRegistered = ScriptMgr::Register({{"setWeather", SetWeather}});

}

void WeatherMgr::SetCurWeather(const std::string& weather) {
  if (weather.empty()) return;
  // This comes before the place is looked up, so the choice is noted even where no place stands.
  if (!FromText(weather, m_Weather)) return Log::Error("there is no weather {}", weather);
  const Object* place = LevelMgr::Instance().CurPartObj();
  const Object* all = place ? place->TryChild("Weather") : nullptr;
  if (!all) return;
  for (Object* one : all->Children()) one->SetActive(one->Name() == weather);
}
