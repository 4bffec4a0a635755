#pragma once
#include "game/actors/heroine/MyPlayer.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/MenuPage.h"
#include "tests/support/PlayerTest.h"

/// Opens the menu with all its tabs, and goes to this one.
inline void OpenTab(PlayerTest& player, const std::string& tab) {
  for (int function = 0; function < int(MenuFunction::Max); ++function)
    MyPlayer::Instance()->SetMenuFuntion(function, true);
  player.Do(PlayerTest::Action::Property, "MainPage/Container/PlayerInfo/propertyButton");
  for (int i = 0; i < 7 && player.Page<MenuPage>(UIPage::MenuPage).CurTab() != tab; ++i)
    player.Do(PlayerTest::Action::Tab, "MenuPage/menuButton/" + tab);
}

inline std::string Words(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

/// The names of the objects directly below a widget.
inline std::vector<std::string> Entries(std::string_view widget) {
  std::vector<std::string> names;
  for (const Object* entry : PlayerTest::Widget(widget).Children()) names.push_back(entry->Name());
  return names;
}
