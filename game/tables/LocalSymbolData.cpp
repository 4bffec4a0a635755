/*
 * Keeps one map of texts by key for each language, fills it from comma-separated tables and
 * answers lookups in the language that the settings hold. A lookup that finds nothing falls back
 * to the key, so an unknown key appears as itself.
 */
#include "game/tables/LocalSymbolData.h"

#include "game/flow/save/SystermMgr.h"
#include "game/input/CheckKeyboardInput.h"

std::string LocalSymbolData::ChangeToTrueString(std::string str) {
  return Replaced(Replaced(std::move(str), "[br/]", "\n"), "[/]", ",");
}

void LocalSymbolData::SetLanuageData(const std::string& text, Language lang) {
  auto& texts = m_LanguageData.at(size_t(lang));
  for (const auto line : Split(text, '\n')) {
    const auto cells = Split(line, ',');
    if (cells.size() < 2 || cells[0].empty() || cells[0] == "Explain") continue;
    // The cells are unescaped only after the split, or a [/] would cut a text in two. Of two lines
    // with the same key the first one holds.
    texts.try_emplace(Replaced(std::string(cells[0]), "[/]", ","), ChangeToTrueString(std::string(cells[1])));
  }
}

std::string LocalSymbolData::GetText(const std::string& key) const {
  // The player can write anything into the settings file.
  const size_t language = size_t(SystermMgr::Instance().Language);
  if (language < m_LanguageData.size())
    if (const auto found = m_LanguageData[language].find(key); found != m_LanguageData[language].end())
      return found->second;
  return Replaced(key, "[br/]", "\n");
}

std::string LocalSymbolData::GetTextByDeviesType(const std::string& key) const {
  using Device = CheckKeyboardInput::DeviesType;
  switch (CheckKeyboardInput::Instance().DeviesInHand()) {
    case Device::XBOX:
    case Device::XBOXONE:
    case Device::BeTop:
      return GetText(key + "_Xbox");
    case Device::PS:
      return GetText(key + "_PS4");
    case Device::PC:
    case Device::Other:
      break;
  }
  return GetText(key);
}

auto LocalSymbolData::ChangeLanguage(Language cur, bool forward) const -> Language {
  const int count = int(m_LanguageData.size());
  for (int i = 1; i <= count; ++i) {
    // With six languages, going back from 1 tries (1 + 5) % 6 = 0 and then (1 + 4) % 6 = 5. The
    // last step comes round to cur itself.
    const int next = (int(cur) + (forward ? i : count - i)) % count;
    if (next >= 0 && !m_LanguageData[size_t(next)].empty()) return Language(next);
  }
  return cur;
}
