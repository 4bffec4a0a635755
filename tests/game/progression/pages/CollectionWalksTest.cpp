/*
 * Goes through the pages of what she has collected by keys, pad and touch, and checks that opening
 * and closing them leaves nothing behind. A walk joins a page with the steps that open it, those
 * done on it and those that leave it, and the suite runs the walks by every hand. The functions at
 * the top only build such steps, which run later on the player handed to them. The tests at the
 * end count components, watch listeners and a texture, and come back to the title.
 */
#include "engine/render/pictures/Texture.h"
#include "engine/ui/Image.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/AnyPage.h"
#include "tests/support/EveryPage.h"
#include "tests/support/MenuTabs.h"

// The pages of moves, map, achievements, bestiary and writings by each hand, and what they leave behind.

namespace {

using Action = PlayerTest::Action;
using Hand = PlayerTest::Hand;

// The name is captured by copy, since the steps run after this function has returned; a reference
// would dangle.
PageWalk::Steps Opens(std::string tab) {
  return [=](PlayerTest& player) { OpenTab(player, tab); };
}

// The number of steps is how many levels have to be left, the page itself included.
PageWalk::Steps GoesBack(std::string button, int steps = 1) {
  return [=](PlayerTest& player) {
    for (int i = 0; i < steps; ++i) player.Do(Action::Cancel, button);
  };
}

/// Holds a direction, or drags the picture the other way.
void Push(PlayerTest& player, Action direction, Vector2 way) {
  // Keys and pad take the direction as it is; only touch needs the drag below.
  if (player.m_Hand != Hand::Touch) return player.Do(direction);
  const Vector2 middle(960, 540);
  player.Point(PointerEvent::Kind::Down, middle);
  // To look right, with way (1, 0), the finger goes left from x 960 by way of 930 and 900 to 860.
  // It is lifted where the last move ended, so the release adds no movement of its own.
  for (const float part : {0.3f, 0.6f, 1.0f}) player.Point(PointerEvent::Kind::Move, middle - way * 100.0f * part);
  player.Point(PointerEvent::Kind::Up, middle - way * 100.0f);
  player.game.Run(0.3f);
}

const PageWalk Moves{"Moves", UIPage::SkillPage, Opens("Skill"),
                     [](PlayerTest& player) {
                       // Two steps right end at the bow and two down at its entry 3, whose state
                       // text and icon are then checked.
                       player.Do(Action::Right);
                       player.Do(Action::Right2, "SkillPage/mainTable/LongBow");
                       player.Do(Action::Down);
                       player.Do(Action::Down2, "SkillPage/infoPanel/SkillList/LongBow/3");
                       EXPECT_EQ(player.Says("SkillPage/infoPanel/Mid/stateInfo"), Words("Skill_InAir"));
                       EXPECT_TRUE(player.Widget("SkillPage/infoPanel/Bottom/SkillIconList/LongBow/3").ActiveInTree());
                     },
                     GoesBack("MenuPage/topPanel/backButton")};

const PageWalk Map{"Map", UIPage::MapPage, Opens("Map"),
                   [](PlayerTest& player) {
                     Push(player, Action::Right, {1, 0});
                     Push(player, Action::Up2, {0, 1});
                     const Vector3 place = player.Widget("MapPage/ScrollTest/map").LocalPosition();
                     // The map moves against the view: after looking right and up, both its
                     // coordinates have gone down.
                     EXPECT_LE(place.x, -20);
                     EXPECT_LE(place.y, -20);
                   },
                   GoesBack("MapPage/backButton")};

const PageWalk Deeds{"Deeds", UIPage::MenuAchievePage,
                     [](PlayerTest& player) {
                       // The counts are raised before the tab opens, so the page has progress to
                       // show from the start.
                       StatisticMgr::Instance().SendMsg(EStatisticsType::kill_jianli);
                       for (int i = 0; i < 12; ++i) StatisticMgr::Instance().SendMsg(EStatisticsType::tiao_yue);
                       OpenTab(player, "Achieve");
                     },
                     [](PlayerTest& player) {
                       const char* list = "MenuAchievePage/achievePanel/achieveList/Scroll/Viewport/Content";
                       // Only the distance from this place is checked, so the list may begin
                       // anywhere. Going down in it moves it up.
                       const float top = player.PlaceOf(list).y;
                       player.Shot("DeedsAtTheTopBy" + ToText(player.m_Hand));
                       Push(player, Action::Down, {0, -1});
                       EXPECT_GT(player.PlaceOf(list).y, top + 50);
                     },
                     GoesBack("MenuPage/topPanel/backButton")};

const PageWalk Bestiary{"Bestiary", UIPage::MonsterReadPage, Opens("Monster"),
                        [](PlayerTest& player) {
                          player.Shot("BestiaryTabsBy" + ToText(player.m_Hand));
                          player.Do(Action::Right);
                          // The card opens one level and the skill button a second, which is why
                          // this walk needs three steps back.
                          player.Do(Action::OK, "MonsterReadPage/Select/Boss/Card");
                          EXPECT_EQ(player.Says("MonsterReadPage/infoPanel/proData/name"), Words("JianLi"));
                          player.Do(Action::Search, "MonsterReadPage/infoPanel/skillButton");
                          EXPECT_TRUE(player.Widget("MonsterReadPage/skillPanel").Active());
                        },
                        GoesBack("MonsterReadPage/backButton", 3)};

const PageWalk Writings{"Writings", UIPage::LiteraturePage,
                        [](PlayerTest& player) {
                          // Text 3 is found last, after 4, so the title checked below tells the
                          // latest text from the one with the highest number.
                          for (const int id : {1, 4, 3}) LiteratureMgr::Instance().GetLiterature(id);
                          OpenTab(player, "Literature");
                        },
                        [](PlayerTest& player) {
                          const std::string list = "LiteraturePage/infoPanel/ONE/ScrollTest/Grid/";
                          EXPECT_EQ(player.Says("LiteraturePage/infoPanel/ONE/title"), Words("Lit_3")) << "the last";
                          // Leaves the text for the list of types, from where the same text series
                          // is reached by hand: first the type, then the series, then one entry
                          // down to text 4.
                          player.Do(Action::Cancel, "LiteraturePage/backButton");
                          player.Do(Action::Left);
                          player.Do(Action::Left2);
                          player.Shot("TypesBy" + ToText(player.m_Hand));
                          player.Do(Action::OK, "LiteraturePage/mainTable/Essay");
                          player.Do(Action::OK, list + "Lit_River");
                          player.Do(Action::Down, list + "4");
                          EXPECT_EQ(player.Says("LiteraturePage/infoPanel/ONE/title"), Words("Lit_4"));
                        },
                        GoesBack("LiteraturePage/backButton", 2)};

const PageWalk Note{"Note", UIPage::ReadLiterature,
                    [](PlayerTest& player) {
                      ScriptMgr::Instance().RunScript("showReadText(Lit_7,Lit_7_Text)");
                      // Gives the page time to come up before the first check.
                      player.game.Run(0.3f);
                    },
                    [](PlayerTest& player) {
                      EXPECT_EQ(player.Says("ReadLiterature/title"), Words("Lit_7"));
                      // The press would walk her to the right if the open note let it through, so
                      // her place must still be 0.
                      player.Do(Action::Right);
                      EXPECT_EQ(MyPlayer::Instance()->Postion().x, 0);
                    },
                    [](PlayerTest& player) { player.Do(Action::ESC, "ReadLiterature/backButton"); }};

using CollectionPages = PlayerTest;

// Inactive objects are counted as well, so that something hidden but not destroyed is noticed.
size_t ComponentsInTheWorld() {
  size_t count = 0;
  for (const Object* root : Object::Roots()) count += root->GetAllBelow<Component>(Object::Inactive::Included).size();
  return count;
}

}

INSTANTIATE_TEST_SUITE_P(Collections, EveryPage, ByEveryHand({Moves, Map, Deeds, Bestiary, Writings, Note}), WalkName);

TEST_F(CollectionPages, AHundredOpeningsLeaveNothingBehind) {
  BeginInPlay();
  auto& pages = UIManager::Instance();
  OpenTab(*this, "Monster");
  Do(Action::OK);
  // A weak pointer watches the picture without keeping it alive. It must be valid before she
  // leaves the page, or finding it expired afterwards would prove nothing.
  const std::weak_ptr<Texture> picture =
      Widget("MonsterReadPage/infoPanel/animationVedio").Get<RawImage>().GetTexture();
  ASSERT_FALSE(picture.expired());
  Tap("MenuPage/menuButton/Property");
  game.Run(1);
  EXPECT_TRUE(picture.expired());

  // Counted with the menu already open and the bestiary left, so that what these keep isn't taken
  // for a leftover of the loop.
  const size_t components = ComponentsInTheWorld();
  for (const UIPage page : {UIPage::SkillPage, UIPage::MapPage, UIPage::MenuAchievePage, UIPage::MonsterReadPage,
                            UIPage::LiteraturePage, UIPage::ReadLiterature}) {
    std::vector<std::weak_ptr<InputListener>> listeners;
    for (int i = 0; i < 100; ++i) {
      // The listeners are held weakly for the same reason as the picture.
      listeners.push_back(AnyPage::ListenerOf(*Ref<UIPageBase>(pages.Open(page, true))));
      // Of the 100 openings 25 get a frame and 75 are closed before one has run, so a page must
      // clean up even if it was never updated.
      if (i % 4 == 0) game.Frames(1, 0.1f);  // the others end before their first frame
      pages.Close(page);
    }
    // Gives objects that are on their way out time to go before they are counted.
    game.Run(0.5f);
    EXPECT_EQ(ComponentsInTheWorld(), components) << ToText(page);
    EXPECT_TRUE(std::ranges::all_of(listeners, [](const auto& each) { return each.expired(); })) << ToText(page);
  }
}

TEST_F(CollectionPages, TheTitleShowsTheAchievementsAndIsComeBackTo) {
  BeginInPlay();
  // The save comes first, so the title is met with a game to go back to.
  ScriptMgr::Instance().RunScript("autoSave()");
  game.Run(1);
  for (const Hand hand : {Hand::Keys, Hand::Pad, Hand::Touch}) {
    BeginAtTitle();
    TakeUp(hand);
    // Two steps up lead to the entry for the achievements.
    for (int i = 0; i < 2; ++i) Do(Action::Up2);
    Shot("TitleBy" + ToText(hand));
    Do(Action::OK, "BeginPage/Container/part2/Achieve/Button");
    ASSERT_TRUE(Shown(UIPage::AchievePage));
    Shot("DeedsOverTheTitleBy" + ToText(hand));
    Do(Action::Cancel, "AchievePage/BackButton");
    EXPECT_FALSE(Shown(UIPage::AchievePage));
    // It isn't enough that the title can be seen again; it must also take input, or she would be
    // stuck there.
    EXPECT_TRUE(Widget("BeginPage/Container").Active() && Page<UIPageBase>(UIPage::BeginPage).Listens());
    // Closing the page must lead back to the title and not bring up the page of the running game.
    EXPECT_FALSE(Shown(UIPage::MainPage));
  }
}
