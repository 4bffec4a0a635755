#pragma once
#include <optional>
#include <string_view>

#include "game/core/Singleton.h"
#include "game/tables/LocalSymbolData.h"

/// What the command line asks of the game, for those who work on it.
class LaunchOptions : public Singleton<LaunchOptions> {
 public:
  /// Takes one argument; false when it is none of these:
  ///   --log          writes the log also where the game is played
  ///   --dev          switches the log, the test keys and figures on
  ///   --outlines     begins with the outlines shown
  ///   --level=2,3    begins in level 2, part 3, and writes the log too
  ///   --english      the language, whatever the settings say; --chinese is the other
  bool Take(std::string_view argument);

#ifdef NDEBUG
  bool m_Log = false;
#else
  bool m_Log = true;
#endif
  bool m_Outlines = false;
  int m_Level = 0;
  int m_Part = 1;
  std::optional<LocalSymbolData::Language> m_Language;
  bool m_KeepsWindow = false;  // it is as large as the command line says, not the settings
};
