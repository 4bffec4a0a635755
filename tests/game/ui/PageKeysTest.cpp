/*
 * Sends key presses into the running game and checks which pages they leave open and whether the
 * heroine can be steered afterwards. Tests start from BeginInPlay, press keys for set times, let
 * frames pass, then look at the shown pages, her position or her lock. Many close with PlayGoesOn,
 * so a menu that shut but kept the controls is caught too. Because the same game runs on from
 * round to round in a loop, each round has to close what it opened.
 */
#include "engine/base/Random.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/Victory.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/MenuPage.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"

// The ways out of the play and back into it: settings, menu, death.

namespace {

/// A tab's page with a level of its own, which Cancel leaves.
class DeepPage : public UIPageBase {
 public:
  void RegisterControl() override { AddInputListener(); }
  void RegisterEvents() override { AddKey(Action::Cancel, Trigger::Down, &DeepPage::GoUp); }
  // Cancel only gives up listening here and leaves the page open, so the next Cancel falls to the
  // menu beneath.
  void GoUp() { CheckInputListener(false); }
};
COMPONENT(DeepPage);

class PageKeys : public PlayerTest {
 protected:
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  // Two booleans added up: 1 is one menu open, 2 is settings and menu stacked on each other.
  static int Menus() { return Shown(UIPage::MenuPage) + Shown(UIPage::SettingPage); }
};
// Adds nothing to the fixture; the separate name lets the deaths be run as a suite of their own.
class HerDeath : public PageKeys {};

}

TEST_F(PageKeys, AnyTwoInOneFrameOrAMomentApartOpenOneMenu) {
  BeginInPlay();
  constexpr Key keys[] = {Key::Escape, Key::C, Key::N};
  for (const Key first : keys)
    for (const Key second : keys)
      for (const int apart : {0, 2}) {
        // Six ordered pairs remain, which with the two gaps makes twelve rounds.
        if (first == second) continue;
        SCOPED_TRACE(fmt::format("{} and {}, {} frames apart", ToText(first), ToText(second), apart));
        // Both keys go down before the same frame. The gap only parts their releases, so actions
        // that answer to letting go are covered as well.
        for (const Key key : {first, second}) Input::Press(key);
        game.Frames(1);
        Input::Release(first);
        game.Frames(apart);
        Input::Release(second);
        game.Run(0.4f);
        // Zero would mean that the second key shut what the first had opened.
        EXPECT_EQ(Menus(), 1);
        Press({Key::K});
        ASSERT_EQ(Menus(), 0);
        ASSERT_FALSE(She().IsLock());
      }
  EXPECT_TRUE(PlayGoesOn());
}

/// It would begin over them.
TEST_F(PageKeys, HerThoughtsStayShutBetweenAMastersFallAndTheSceneAfterIt) {
  BeginInPlay();
  Monster& heron = *Ref(
      Monster::CreateMonsterTemp(71, BaseDataMananger::Instance().GetCharacterData("JianLi"), {4, 0.1f, 0}, false));
  game.Frames(2);
  heron.AI()->destoryBT();
  EnemyMgr& fight = EnemyMgr::Instance();
  fight.appendObj(heron);
  fight.SetInFight(true);
  game.Run(0.5f);
  heron.Property()->setCurHP(0);
  for (int frame = 0; frame < 600 && SheHasToFight(); ++frame) game.Frames(1);
  // This is the state under test: nobody is left to fight, yet the manager still counts the fight
  // as going on. Without the check, the first answer below could come from another state.
  ASSERT_TRUE(!SheHasToFight() && fight.isInFight());
  const auto answer = [this] {
    Press({Key::N}, 0.1f);
    game.Run(0.3f);
    return Says("ShowTipsPage/words");
  };
  const auto& texts = BaseDataMananger::Instance().LSData();
  EXPECT_EQ(answer(), texts.GetText("SeeThisThrough"));
  // Only this flag changes between the two answers, so the change of words must come from it.
  fight.SetInFight(false);
  EXPECT_EQ(answer(), texts.GetText("NoIdeas"));
  Press({Key::C}, 0.1f);
  EXPECT_TRUE(Shown(UIPage::MenuPage) && !Shown(UIPage::ShowTipsPage));
}

// Random presses, releases and level loads, with the rules on pages checked after every single
// frame.
TEST_F(PageKeys, WildPressesThroughChangesOfPlaceNeverLeaveTwoMenusOrNoHud) {
  constexpr Key keys[] = {Key::Escape, Key::C, Key::N, Key::K, Key::E, Key::Q, Key::D};
  BeginInPlay();
  for (int seed = 0; seed < Seeds(4); ++seed) {
    // Seeding with the round's number makes a failure repeatable from the seed that the assertion
    // prints.
    Random::Seed(uint64_t(seed));
    for (int frame = 0; frame < 500; ++frame) {
      // The upper bound has to be exclusive, as the size itself would index past the last key.
      const Key key = keys[Random::Int(0, int(std::size(keys)))];
      // One draw in three presses and two release, so keys are held for short, overlapping times.
      Random::Int(0, 3) == 0 ? Input::Press(key) : Input::Release(key);
      // Comes about three times in the 500 frames of a seed, at whatever moment the menus are in.
      if (Random::Int(0, 150) == 0) LevelMgr::Instance().Load(90, 1, 0, UIPage::MainPage);
      game.Frames(1);
      ASSERT_LE(Menus(), 1) << seed;
      // Exactly one of the two may be shown. With the settings open the menu page is not, so the
      // HUD must still be there beneath them.
      ASSERT_NE(Shown(UIPage::MenuPage), Shown(UIPage::MainPage)) << seed << ", frame " << frame;
    }
    // A key left down would carry over into the next seed and spoil its repeatability.
    for (const Key key : keys) Input::Release(key);
    game.Run(2);
    // Stops as soon as nothing is open and she is free, since one more Escape in play would open
    // the settings again.
    for (int tries = 0; tries < 3 && (Menus() > 0 || She().IsLock()); ++tries) Press({Key::Escape});
    ASSERT_TRUE(PlayGoesOn()) << seed;
  }
}

TEST_F(PageKeys, AKeyThatIsLetGoBehindAMenuDoesNotStayHeld) {
  BeginInPlay();
  for (const Key held : {Key::D, Key::S, Key::K})
    for (const Key menu : {Key::Escape, Key::C}) {
      Input::Press(held);
      game.Run(0.5f);
      Press({menu});
      ASSERT_EQ(Menus(), 1);
      // Taken once the menu is open, so the distance walked before it doesn't count.
      const float x = She().Postion().x;
      Input::Release(held);
      game.Run(0.5f);
      EXPECT_NEAR(She().Postion().x, x, 0.01) << "the world stands still";
      // Asked first, because with no menu left the Escape would open one.
      if (Menus() > 0) Press({Key::Escape});
      // Time enough for a key that is still believed held to move her or act.
      game.Run(1);
      EXPECT_TRUE(PlayGoesOn()) << ToText(held) << " behind " << ToText(menu);
    }
}

/// One goes on in talks, the other skips scenes.
TEST_F(PageKeys, UnderWordsThatGoByThemselvesAnyKeySteersHer) {
  BeginInPlay();
  ScriptMgr::Instance().ListenForSkip();
  ScriptMgr::Instance().RunScript("showCaptions(Story_Hall_1,6)");
  game.Run(1);
  for (const Key key : {Key::J, Key::K}) {
    // Walking right is put on the key under test, and in the second round it moves on from J to K.
    // Captions that swallowed the key would leave her standing.
    BaseDataMananger::Instance().InputMapData().SwapControlKey(Action::Right, key);
    const float x = She().Postion().x;
    Press({key}, 0.5f);
    EXPECT_GT(She().Postion().x, x + 1) << ToText(key);
  }
}

TEST_F(PageKeys, TheMenuLeavesCancelToAPageThatWantsIt) {
  BeginInPlay();
  game.Write("UI/Page/MapPage.xml", "<object name='Map' rect='fill'/>");
  Press({Key::C});
  // Opened over the menu, so two pages now have a use for Cancel.
  UIManager::Instance().Open<DeepPage>(UIPage::MapPage, true);
  Press({Key::K});
  EXPECT_TRUE(Shown(UIPage::MenuPage));
  // DeepPage no longer listens, so this one reaches the menu, which takes the page on its tab
  // along.
  Press({Key::K});
  EXPECT_FALSE(Shown(UIPage::MenuPage) || Shown(UIPage::MapPage));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(PageKeys, TheMenuIsLeftByTheKeyThatOpenedIt) {
  BeginInPlay();
  for (const Key key : {Key::C, Key::K}) {  // the second is the one for Cancel, too
    BaseDataMananger::Instance().InputMapData().ChangeControlKey(Action::Property, key);
    // Each press must do one thing only. With K, which stands for both opening and Cancel, a press
    // handled twice would open and shut the menu at once.
    for (const bool open : {true, false}) {
      Press({key});
      EXPECT_EQ(Shown(UIPage::MenuPage), open);
    }
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(PageKeys, AGuideLeavesOnlyTheWayToItsTab) {
  BeginInPlay();
  for (const int tab : {int(MenuFunction::Blood), int(MenuFunction::Skill)}) She().SetMenuFuntion(tab, true);
  auto& hud = Page<MainPage>(UIPage::MainPage);
  hud.EnterGuide(EGuideType::SkillUI);
  // The guide on the HUD bars the settings, while C below still gets through to the menu.
  Press({Key::Escape});
  EXPECT_EQ(Menus(), 0);
  Press({Key::C});
  auto& menu = Page<MenuPage>(UIPage::MenuPage);
  // The menu is given its own guide before the HUD's ends, so that one is in force throughout.
  menu.EnterGuide(EGuideType::SkillUI);
  hud.EndGuide();
  // Escape must not close the menu, and the second E must not go past the tab that the first one
  // reached.
  Press({Key::Escape, Key::E, Key::E});
  EXPECT_EQ(menu.CurTab(), "Skill");
  menu.EndGuide();
  Press({Key::Q});
  EXPECT_EQ(menu.CurTab(), "Blood");
  Press({Key::Escape, Key::Escape});  // by way of the titles of its two pages
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(PageKeys, AMenuWhoseTemplateLacksSomethingSaysWhatAndThePlayGoesOn) {
  // Written before play begins, so that both pages are built from templates with nothing inside.
  game.Write("UI/Page/MenuPage.xml", "<object name='MenuPage' rect='fill'/>");
  game.Write("UI/Page/SettingPage.xml", "<object name='SettingPage' rect='fill'/>");
  BeginInPlay();
  Press({Key::C, Key::Escape});
  // Takes the errors out and leaves the list empty. The matcher fixes number and order: one for C,
  // then one for Escape.
  EXPECT_THAT(std::exchange(game.m_Errors, {}),
              testing::ElementsAre(testing::HasSubstr("menuButton"), testing::HasSubstr("table")));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(HerDeath, SheWakesAtHerLastLanternWithWhatSheHadSaved) {
  BeginInPlay(R"(<object name="TriggerRoot"><TriggerRoot/>
    <object name="Lantern" template="Things/Lantern" position="5,0"><SceneTrigger ID="300"/></object>
  </object>)");
  auto& package = PackageMgr::Instance();
  package.AddItem(ItemID::Coins, 7, false);
  Press({Key::D}, 2);
  // She is at least 3 beyond the lantern at 5, so the later check of 5 within 1.5 can't pass
  // unless she was brought back.
  ASSERT_GT(She().Postion().x, 8);

  // With nothing going on, with a key held, and behind each of the menus.
  for (const Key key : {Key::None, Key::D, Key::Escape, Key::C}) {
    SCOPED_TRACE(ToText(key));
    package.AddItem(ItemID::Coins, 100, false);
    // D stays down through her death, while the others are tapped and let go.
    key == Key::D ? Input::Press(key) : Press({key});
    She().Property()->setCurHP(0);
    game.Run(1.2f);
    // The keys of both menus have to do nothing while the death page is up.
    Press({Key::Escape, Key::C});
    ASSERT_TRUE(Shown(UIPage::DeadPage));
    EXPECT_EQ(Menus(), 0);
    EXPECT_EQ(Widget("DeadPage/infos/Time").Get<Image>().GetPicture()->name, "red_3");
    EXPECT_THAT(BadTexts(), testing::IsEmpty());
    Shot("Death");
    game.Run(1.5f);
    // Let go while the count still shows 1, so that a held D doesn't walk her away from the
    // lantern once she wakes.
    Input::Release(key);
    EXPECT_EQ(Widget("DeadPage/infos/Time").Get<Image>().GetPicture()->name, "red_1");
    game.Run(3);
    EXPECT_NEAR(She().Postion().x, 5, 1.5);
    // The 7 were there before she passed the lantern. The 100 of each round came after it and are
    // lost with the death.
    EXPECT_EQ(package.Count(ItemID::Coins), 7);
    EXPECT_EQ(She().Property()->getCurHPPercent(), 1);
    EXPECT_FALSE(Widget("MainPage/Dying").Active());
    ASSERT_TRUE(PlayGoesOn());
  }
}

TEST_F(HerDeath, WhicheverPageLacksItsChildrenSheArrivesDiesAndRunsAgain) {
  for (const char* page : {"MainPage", "MobileInputView", "LoadingPage", "DeadPage"}) {
    SCOPED_TRACE(page);
    const std::string file = fmt::format("UI/Page/{}.xml", page);
    game.Write(file, "<object name='Bare' rect='fill'/>");
    BeginInPlay();
    // Gives her something to come back to, as this run passes no lantern.
    ScriptMgr::Instance().RunScript("autoSave()");
    She().Property()->setCurHP(0);
    game.Run(7);
    Press({Key::D}, 0.5f);
    EXPECT_GT(She().Postion().x, 1);
    // At least one error is required, and each has to name the page that was emptied.
    EXPECT_THAT(std::exchange(game.m_Errors, {}),
                testing::AllOf(testing::Not(testing::IsEmpty()), testing::Each(testing::HasSubstr(page))));
    // Taken away again, so that the next round has only its own page bare.
    std::filesystem::remove(game.Folder() / "content" / file);
  }
}

TEST_F(HerDeath, BeforeAnySaveSheBeginsAnew) {
  BeginInPlay();
  She().Property()->setCurHP(0);
  game.Run(5);
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  game.Run(3);
  EXPECT_EQ(LevelMgr::Instance().m_Level, 1);
  EXPECT_GT(PackageMgr::Instance().Count(ItemID::Potion), 0);
  EXPECT_NEAR(She().Postion().x, LevelMgr::Instance().CurPartObj()->Child("BornPoint").Position().x, 0.1);
  // The opening story holds her at a new beginning, so it is skipped before her lock is looked at.
  game.LeaveOutTheStory();
  EXPECT_FALSE(She().IsLock() || Shown(UIPage::DeadPage));
}
