#pragma once
#include <array>
#include <string>
#include <unordered_map>

#include "engine/base/Enum.h"
#include "game/core/BaseData.h"

/// Every text that the player reads, by key and language.
class LocalSymbolData : public BaseData {
 public:
  enum class Language { English, Chinese, TW, Japanese, BR, RU, Max };

  /// Adds a table of lines "key,text". A comma is written [/] in it, a new line [br/].
  void SetLanuageData(const std::string& text, Language lang);

  /// The text in the player's language; the key itself when there is none.
  std::string GetText(const std::string& key) const;
  /// The same for texts that name a button of the device in use.
  std::string GetTextByDeviesType(const std::string& key) const;
  /// The next language that has texts, or the one before.
  Language ChangeLanguage(Language cur, bool forward) const;

  static std::string ChangeToTrueString(std::string str);

 private:
  std::array<std::unordered_map<std::string, std::string>, size_t(Language::Max)> m_LanguageData;
};
ENUM_NAMES(LocalSymbolData::Language, English, Chinese, TW, Japanese, BR, RU, Max)
