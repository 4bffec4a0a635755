#pragma once
#include "engine/ui/Text.h"

/// A text of the language tables, by its key. It keeps what was written in it while there is no such text, and takes up
/// another language when it is switched on again.
class LocalizeText : public Text {
 public:
  const std::string& LocalizeKey() const { return m_LocalizeKey; }
  void SetLocalizeKey(const std::string& key);
  /// Takes up the language now.
  void Refresh();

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
