/*
 * Turns command line arguments into fields that the rest of the game reads. Take handles one
 * argument at a time and returns false for one that is unknown or malformed.
 */
#include "game/flow/LaunchOptions.h"

#include "engine/base/Text.h"
#include "game/core/MacroDetermine.h"
#include "game/core/SingletonMaking.h"

SINGLETON(LaunchOptions);

bool LaunchOptions::Take(std::string_view argument) {
  if (argument == "--log") return m_Log = true;
  if (argument == "--dev") return m_Log = MacroDetermine::OpenTest = true;
  if (argument == "--outlines") return m_Outlines = true;
  if (argument == "--english" || argument == "--chinese") {
    m_Language = argument == "--english" ? LocalSymbolData::Language::English : LocalSymbolData::Language::Chinese;
    return true;
  }
  if (!argument.starts_with("--level=")) return false;
  m_Log = true;
  // The prefix has 8 characters. "2,3" gives level 2, part 3; "2" keeps part 1; "2,3,4" is
  // refused.
  const auto numbers = Split(argument.substr(8), ',');
  return numbers.size() <= 2 && FromText(numbers[0], m_Level) && (numbers.size() < 2 || FromText(numbers[1], m_Part));
}
