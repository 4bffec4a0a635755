#pragma once
#include <regex>

#include "game/actors/heroine/MyPlayer.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/ui/pages/MenuPage.h"
#include "tests/support/PlayerTest.h"

/// A player in front of the pages about runes.
class RuneMenu : public PlayerTest {
 protected:
  using State = XueYin::State;

  // Each is the first of four tiers.
  static constexpr int Edge = 50001, Eye = 50005, Thunder = 50009, Dew = 50013, Ember = 50017, Shears = 50021;
  static constexpr int Crystals = 41002, BlueCrystals = 41003;

  const std::string Runes = "XueYinActivePage/bg1/waikuang/neikuang1/xueYinList/Container/";
  const std::string Detail = "XueYinActivePage/bg1/waikuang/neikuang2/xueYin/";
  const std::string Slots = "XueYinEquipPage/bg1/waikuang/neikuang2/SelectWeaponPanel/";

  void Begin(std::string_view objects = "") {
    BeginInPlay(objects);
    UIManager::Instance().SetLanguage(LocalSymbolData::Language::English);
    MyPlayer::Instance()->SetMenuFuntion(int(MenuFunction::Blood), true);
  }
  void OpenMenu() { Do(Action::Property, "MainPage/Container/PlayerInfo/propertyButton"); }
  void OpenRunes() {
    OpenMenu();
    Do(Action::Tab, "MenuPage/menuButton/Blood");
  }
  /// From the page on which they are activated.
  void GoToEquip() {
    Do(Action::Cancel);
    Do(Action::Right2);
    Do(Action::OK, "XueYinActivePage/bg1/Select/equip/Button");
  }
  /// Step by step, for as long as there is a menu.
  void Leave() {
    for (int i = 0; i < 6 && Shown(UIPage::MenuPage); ++i) Do(Action::Cancel, "MenuPage/topPanel/backButton");
  }
  /// The key to use things; a finger stays on the widget instead.
  void Hold(float seconds, std::string_view widget = "") {
    if (m_Hand == Hand::Keys) return Press({Key::H}, seconds);
    if (m_Hand == Hand::Pad) return Press({PadControl::LeftTrigger}, seconds);
    Point(PointerEvent::Kind::Down, PlaceOf(widget));
    game.Run(seconds);
    Point(PointerEvent::Kind::Up, PlaceOf(widget));
    game.Run(0.25f);
  }

  static void Give(int id, int amount = 1) { PackageMgr::Instance().AddItem(id, amount, false); }
  static int Has(int id) { return PackageMgr::Instance().Count(id); }
  static XueYin& Rune(int id) { return *XueYinMgr::Instance().GetXueYin(id); }
  /// Found and activated, for nothing.
  static XueYin& Own(int id) {
    Give(id);
    Rune(id).SetEquip(false, XueYin::NoSlot, WeaponType::AW);
    return Rune(id);
  }
  static float Value(EActorProperty property) {
    return MyPlayer::Instance()->Property()->getProperty().getValue(property);
  }

  /// With green as [this] and red as (this), and without other colours.
  static std::string Reads(std::string_view widget) { return Plain(Says(widget)); }
  static std::string Plain(std::string text) {
    static const std::regex green("<color=#48F55EFF>([^<]*)</color>"), red("<color=#FF0000FF>([^<]*)</color>"),
        tags("<[^>]*>");
    return std::regex_replace(std::regex_replace(std::regex_replace(text, green, "[$1]"), red, "($1)"), tags, "");
  }
};
