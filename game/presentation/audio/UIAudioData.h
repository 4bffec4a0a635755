#pragma once
#include <map>

#include "engine/base/Enum.h"
#include "game/core/BaseData.h"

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
  /// The table "UIAudioForm".
  void ReadCSV(const std::string& detial);
  /// The name of a sound effect; empty, with a line in the log, for a kind that has no row.
  std::string getInfo(EUIAudioType type) const;

 private:
  std::map<EUIAudioType, std::string> m_UIAudioData;
};
