/*
 * Looks its key up in the language tables whenever the key is set, the component is enabled or the
 * language changes.
 */
#include "game/tables/LocalizeText.h"

#include "engine/scene/Classes.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"

COMPONENT(LocalizeText);

void LocalizeText::SetLocalizeKey(const std::string& key) {
  m_LocalizeKey = key;
  RefreshLanguage();
}

void LocalizeText::OnEnable() {
  RefreshLanguage();
  Text::OnEnable();
}

void LocalizeText::RefreshLanguage() {
  if (!IsLocalize || m_LocalizeKey.empty()) return;
  const auto text = BaseDataMananger::Instance().LSData().GetText(m_LocalizeKey);
  // An empty entry leaves the old text standing.
  if (!text.empty()) SetText(text);
}
