#pragma once
#include "engine/base/Enum.h"
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

enum class EUIAudioType {
  TabScroll_SE,
  CursorMove_Normal,
  CursorSelect_Normal,
  CursorError,
  MenuSelect,
  ShowDrawer,
  HideDrawer,
  CursorMove_Runes,
  CursorSelect_Runes,
  UI_AmbushFight,
  UIPageSwitch,
  UIConfig_switch,
  UI_MC_Dying
};
ENUM_NAMES(EUIAudioType, TabScroll_SE, CursorMove_Normal, CursorSelect_Normal, CursorError, MenuSelect, ShowDrawer,
           HideDrawer, CursorMove_Runes, CursorSelect_Runes, UI_AmbushFight, UIPageSwitch, UIConfig_switch, UI_MC_Dying)

/// The sounds of the interface.
class UIAudioData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  std::string getInfo(EUIAudioType) const { return {}; }
};
