#pragma once
#include "engine/ui/Text.h"
#include "game/tables/SpeaksLanguage.h"

/// A text of the language tables, by its key. It keeps what was written in it while there is no such text.
class LocalizeText : public Text, public SpeaksLanguage {
 public:
  const std::string& LocalizeKey() const { return m_LocalizeKey; }
  void SetLocalizeKey(const std::string& key);
  void RefreshLanguage() override;

  void OnEnable() override;

  void Fields(auto& f) {
    Text::Fields(f);
    f("m_LocalizeKey", m_LocalizeKey);
    f("IsLocalize", IsLocalize);
  }

  bool IsLocalize = true;

 private:
  std::string m_LocalizeKey;
};
