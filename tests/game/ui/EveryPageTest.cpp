#include "tests/support/EveryPage.h"

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/SystermMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/MenuPage.h"
#include "tests/support/MenuTabs.h"

using Action = PlayerTest::Action;
using Hand = PlayerTest::Hand;
using InLanguage = LocalSymbolData::Language;

TEST_P(EveryPage, IsOpenedUsedAndLeft) {
  const auto& [walk, hand] = GetParam();
  BeginInPlay();
  TakeUp(hand);
  UIManager::Instance().SetLanguage(hand == Hand::Pad ? InLanguage::Chinese : InLanguage::English);

  walk.open(*this);
  ASSERT_TRUE(Shown(walk.page));
  EXPECT_THAT(BadTexts(), testing::IsEmpty());
  walk.use(*this);
  LookAt(*this, walk.name);
  walk.leave(*this);
  game.Run(0.5f);
  EXPECT_FALSE(Shown(walk.page));
  EXPECT_TRUE(PlayGoesOn());
}

namespace {

void OpenSettings(PlayerTest& player) { player.Do(Action::ESC, "MobileInputView/ShowPanel/Btn_ESC"); }

/// The group that stands this far down the list.
PageWalk::Steps OpenGroup(std::string group, int down) {
  return [=](PlayerTest& player) {
    OpenSettings(player);
    for (int i = 0; i < down; ++i) player.Do(Action::Down2);
    player.Do(Action::OK, "SettingPage/table/" + group + "/Button");
  };
}

void LeaveGroup(PlayerTest& player) {
  player.Do(Action::Cancel);
  player.Do(Action::Cancel, "SettingPage/backBtn");
}

void LeaveMenu(PlayerTest& player) {
  for (int i = 0; i < 4 && player.Shown(UIPage::MenuPage); ++i)
    player.Do(Action::Cancel, "MenuPage/topPanel/backButton");
}

const PageWalk Board{"Board", UIPage::SettingPage, OpenSettings,
                     [](PlayerTest& player) { EXPECT_TRUE(player.Widget("SettingPage/BulletinBoard").Active()); },
                     [](PlayerTest& player) { player.Do(Action::ESC, "SettingPage/table/Back/Button"); }};

const PageWalk Sound{"Sound", UIPage::SettingPage, OpenGroup("Voice", 1),
                     [](PlayerTest& player) {
                       player.Do(Action::Left2, "SettingPage/Voice/BGM/Slider");
                       EXPECT_LT(AudioMananger::Instance().MusicValue(), 0.96);
                     },
                     LeaveGroup};

const PageWalk Languages{"Language", UIPage::SettingPage, OpenGroup("Language", 2),
                         [](PlayerTest& player) {
                           const std::string before = player.Says("SettingPage/table/TitleName");
                           player.Do(Action::Right2, "SettingPage/Language/lang/rightChoosebtn");
                           EXPECT_NE(player.Says("SettingPage/table/TitleName"), before);
                         },
                         LeaveGroup};

const PageWalk KeyReset{
    "KeyReset", UIPage::SettingPage, OpenGroup("Operation", 3),
    [](PlayerTest& player) {
      auto& keys = BaseDataMananger::Instance().InputMapData();
      keys.ChangeControlKey(Action::Roll, Key::P);
      for (const bool yes : {false, true}) {
        player.Do(Action::OK, "SettingPage/Operation/Conterainer/viewport/gird/reset/Button");
        if (yes) player.Do(Action::Right2);
        player.Do(Action::OK, yes ? "PromptUI/TitlePanel/Confirm/Button" : "PromptUI/TitlePanel/Cancel/Button");
        EXPECT_FALSE(player.Shown(UIPage::PromptUI));
        EXPECT_EQ(keys.GetKeyByFunType(Action::Roll, false), InputMapData::KeyValue(yes ? Key::I : Key::P));
      }
    },
    LeaveGroup};

const PageWalk Menu{
    "Menu", UIPage::MenuPage,
    [](PlayerTest& player) {
      for (int tab = 0; tab < int(MenuFunction::Max); ++tab) MyPlayer::Instance()->SetMenuFuntion(tab, true);
      player.Do(Action::Property, "MainPage/Container/PlayerInfo/propertyButton");
    },
    [](PlayerTest& player) {
      const auto& menu = player.Page<MenuPage>(UIPage::MenuPage);
      for (const std::string tab : {"Blood", "Skill", "Map", "Achieve", "Monster", "Literature", "Property"}) {
        if (tab == "Skill") player.Do(Action::Tab);  // that of runes has two pages
        player.Do(Action::Tab, "MenuPage/menuButton/" + tab);
        EXPECT_EQ(menu.CurTab(), tab);
      }
    },
    LeaveMenu};

const PageWalk Gear{"Gear", UIPage::PropertyPage, [](PlayerTest& player) { OpenTab(player, "Property"); },
                    [](PlayerTest& player) {
                      player.Do(Action::Down2, "PropertyPage/propPanel/weaponSelect/GreatSword/Button");
                      EXPECT_TRUE(player.Widget("PropertyPage/bg1/waikuang2/Infos/GSInfo").ActiveInTree());
                    },
                    LeaveMenu};

const PageWalk Runes{"Runes", UIPage::XueYinActivePage,
                     [](PlayerTest& player) {
                       for (const int rune : {50001, 50005, 50013}) PackageMgr::Instance().AddItem(rune, 1, false);
                       OpenTab(player, "Blood");
                     },
                     [](PlayerTest& player) {
                       LookAt(player, "RunesToWake");
                       player.Do(Action::Cancel);
                       player.Do(Action::Right2);
                       player.Do(Action::OK, "XueYinActivePage/bg1/Select/equip/Button");
                       EXPECT_TRUE(player.Shown(UIPage::XueYinEquipPage));
                     },
                     LeaveMenu};

void Save(PlayerTest& player) {
  ScriptMgr::Instance().RunScript("autoSave()");
  player.game.Run(0.5f);
}

const PageWalk Death{"Death", UIPage::DeadPage,
                     [](PlayerTest& player) {
                       Save(player);
                       MyPlayer::Instance()->Property()->setCurHP(0);
                       player.game.Run(1.2f);
                     },
                     [](PlayerTest& player) {
                       OpenSettings(player);
                       EXPECT_FALSE(player.Shown(UIPage::SettingPage));
                     },
                     [](PlayerTest& player) { player.game.Run(5); }};

/// Past the slots, a question and a difficulty that is locked, and back into the saved game.
const PageWalk Title{"Title", UIPage::BeginPage,
                     [](PlayerTest& player) {
                       Save(player);
                       OpenGroup("Quit", 7)(player);
                       player.Do(Action::Right2);
                       player.Do(Action::OK, "PromptUI/TitlePanel/Confirm/Button");
                       ASSERT_TRUE(player.game.RunTo(EGameState_LogIn));
                       player.game.Run(0.3f);
                     },
                     [](PlayerTest& player) {
                       for (int i = 0; i < 2; ++i) player.Do(Action::Down2);
                       player.Do(Action::OK, "BeginPage/Container/part2/StartNewGame/Button");
                       LookAt(player, "Slots");
                       player.Do(Action::OK, "BeginPage/LoadGame/Grid/save1/JoinButton");
                       LookAt(player, "Question");
                       player.Do(Action::Right2);
                       player.Do(Action::OK, "PromptUI/TitlePanel/Confirm/Button");
                       player.Do(Action::Right2);
                       player.Do(Action::Right2, "BeginPage/ChooseLevel/Grid/Hard/Button");
                       player.Do(Action::OK, "BeginPage/ChooseLevel/joinGameButton");
                       EXPECT_EQ(player.Says("ShowTipsPage/words"), Words("gameLevelLock"));
                       LookAt(player, "Difficulty");
                       player.Do(Action::Left2, "BeginPage/ChooseLevel/Grid/Normal/Button");
                       player.game.Run(0.5f);
                       EXPECT_FALSE(player.Shown(UIPage::ShowTipsPage)) << "this one can be chosen";
                       player.Do(Action::Cancel, "BeginPage/ChooseLevel/back/backBtn");
                       player.Do(Action::Cancel, "BeginPage/LoadGame/backBtn");
                       player.game.Run(1);
                     },
                     [](PlayerTest& player) {
                       for (int i = 0; i < 2; ++i) player.Do(Action::Up2);
                       player.Do(Action::OK, "BeginPage/Container/part2/ContinueGame/Button");
                       EXPECT_TRUE(player.Shown(UIPage::LoadingPage));
                       LookAt(player, "Loading");
                       ASSERT_TRUE(player.game.RunTo(EGameState_Run));
                       player.game.Run(2);
                     }};

}

INSTANTIATE_TEST_SUITE_P(Settings, EveryPage, ByEveryHand({Board, Sound, Languages, KeyReset}), WalkName);
INSTANTIATE_TEST_SUITE_P(Menu, EveryPage, ByEveryHand({Menu, Gear, Runes}), WalkName);
INSTANTIATE_TEST_SUITE_P(Frame, EveryPage, ByEveryHand({Death, Title}), WalkName);
