#include "tests/support/EveryPage.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/SystermMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/MenuPage.h"

using Action = PlayerTest::Action;
using Hand = PlayerTest::Hand;
using Language = LocalSymbolData::Language;

TEST_P(EveryPage, IsOpenedUsedAndLeft) {
  const auto& [walk, hand] = GetParam();
  BeginInPlay();
  TakeUp(hand);
  // Each hand reads another language, on a screen of another shape.
  UIManager::Instance().SetLanguage(hand == Hand::Pad ? Language::Chinese : Language::English);
  const Vector2 screen = hand == Hand::Keys  ? Vector2(1280, 720)
                         : hand == Hand::Pad ? Vector2(960, 720)
                                             : Vector2(1600, 720);

  walk.open(*this);
  ASSERT_TRUE(Shown(walk.page));
  EXPECT_THAT(BadTexts(), testing::IsEmpty());
  walk.use(*this);
  EXPECT_THAT(BadTexts(), testing::IsEmpty());
  Shot(walk.name + "By" + ToText(hand), screen);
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

const PageWalk KeyReset{"KeyReset", UIPage::SettingPage, OpenGroup("Operation", 3),
                        [](PlayerTest& player) {
                          auto& keys = BaseDataMananger::Instance().InputMapData();
                          keys.ChangeControlKey(Action::Roll, Key::P);
                          player.Do(Action::OK, "SettingPage/Operation/Conterainer/viewport/gird/reset/Button");
                          player.Do(Action::OK, "PromptUI/TitlePanel/Cancel/Button");
                          EXPECT_FALSE(player.Shown(UIPage::PromptUI));
                          EXPECT_EQ(keys.GetKeyByFunType(Action::Roll, false), InputMapData::KeyValue(Key::I));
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
        player.Do(Action::Tab, "MenuPage/menuButton/" + tab);
        EXPECT_EQ(menu.CurTab(), tab);
      }
    },
    [](PlayerTest& player) { player.Do(Action::Cancel, "MenuPage/topPanel/backButton"); }};

}

INSTANTIATE_TEST_SUITE_P(Settings, EveryPage, ByEveryHand({Board, Sound, Languages, KeyReset}), WalkName);
INSTANTIATE_TEST_SUITE_P(Menu, EveryPage, ByEveryHand({Menu}), WalkName);
