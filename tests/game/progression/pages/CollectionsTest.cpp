/*
 * Plays through the menu tabs for writings, bestiary, map and achievements, and checks what their
 * widgets show. A test puts its own config files in place before BeginInPlay, sets up progress
 * through the managers rather than by playing, then opens a tab and steers it with keys or taps.
 * The expectations compare widget paths, texts and positions with the state of those managers. The
 * fixtures are aliases of PlayerTest and so differ in name alone. Key presses build on each other
 * within a test: a step starts from the panel and the entry where the previous one ended.
 */
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "game/actors/CharacterProperty.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/MenuTabs.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Language = LocalSymbolData::Language;

const std::string WritingsList = "LiteraturePage/infoPanel/ONE/ScrollTest/Grid";
const std::string Beasts = "MonsterReadPage/infoPanel/monsterList/ScrollTest/Grid";

using WritingsPage = PlayerTest;
using BestiaryPage = PlayerTest;
using MapAndDeeds = PlayerTest;

// The info is dereferenced unchecked, so the id has to be in the literature table that was loaded.
bool IsRead(int id) { return LiteratureMgr::Instance().GetLiteratureInfo(id)->m_isRead; }
bool IsMarked(const std::string& entry) { return PlayerTest::Widget(WritingsList + "/" + entry + "/noRead").Active(); }

// Puts a monster of this kind into the scene and takes its last health, which is how a kind gets
// into the bestiary. The counter is static, so ids go on from 9001 across calls and no two
// monsters made here share one.
void Defeat(TestGame& game, const std::string& kind) {
  static int id = 9000;
  const Ref<Monster> monster =
      Monster::CreateMonsterTemp(++id, BaseDataMananger::Instance().GetCharacterData(kind), {25, 0.1f, 0}, false);
  game.Frames(2);
  // The monster has had two frames to come to life before its health is set to 0, and then gets
  // half a second to die.
  monster->Property()->setCurHP(0);
  game.Run(0.5f);
  EnemyMgr::Instance().SetInFight(false);
}

// Forty lines, far more than a panel shows at once. It contains no comma or bracket of the round
// kind, which matters where it is pasted into a script call as an argument.
std::string LongText() {
  std::string text;
  for (int line = 0; line < 40; ++line) text += fmt::format("line {}[br/]", line);
  return text;
}

}

// --- writings

TEST_F(WritingsPage, ATextIsReadWhenAllOfItCouldBeSeen) {
  game.Write("Config/Literature.xml", fmt::format(R"(<root><Literature type="Essay">
    <Series nameKey="one" info="i"><Item nameKey="short" ID="1" info="a line"/><Item nameKey="long" ID="2" info="{}"/></Series>
    <Series nameKey="two" info="i"><Item nameKey="third" ID="3" info="a line"/></Series>
  </Literature></root>)",
                                                  LongText()));
  BeginInPlay();
  OpenTab(*this, "Literature");
  Shot("NoWritings");
  const Object& opens = Widget("LiteraturePage/operateBack/J");
  EXPECT_FALSE(opens.Active());
  Do(Action::OK);
  EXPECT_FALSE(Widget("LiteraturePage/infoPanel").Active()) << "she has none";
  // Received out of order on purpose: the list below still reads 1, 2, so it follows the file and
  // not the order in which she got them.
  for (const int id : {2, 3, 1}) LiteratureMgr::Instance().GetLiterature(id);

  Press({Key::J});
  EXPECT_TRUE(opens.Active());
  Press({Key::J, Key::S});
  EXPECT_FALSE(opens.Active()) << "a text shows at once";
  // The series "one" is unfolded and shows its two texts, while "two" is folded and shows its
  // heading alone.
  EXPECT_THAT(Entries(WritingsList), ElementsAre("one", "1", "2", "two"));
  // The short text counts as read once chosen. Its series keeps the mark, because text 2 is still
  // unread.
  EXPECT_TRUE(IsRead(1) && !IsMarked("1") && IsMarked("one"));
  Press({Key::S});
  // Choosing the long text isn't enough, as its end lies outside the small panel.
  EXPECT_FALSE(IsRead(2));
  Shot("LongWriting");
  Tap("LiteraturePage/infoPanel/ONE/more");
  // Opening it in full makes it read. That was the last unread text of "one", so the mark goes
  // from the series too; "two" keeps its mark for text 3.
  EXPECT_TRUE(IsRead(2) && !IsMarked("2") && !IsMarked("one") && IsMarked("two"));
  const float top = PlaceOf("LiteraturePage/infoPanel/detial/ScrollTest/Text").y;
  Press({Key::S});
  Shot("LongWritingInFull");
  // The y axis points up, so scrolling down moves the text to a greater y.
  EXPECT_GT(PlaceOf("LiteraturePage/infoPanel/detial/ScrollTest/Text").y, top + 300);

  // K closes the full text, S goes on to "two" and J unfolds it. Unfolding one series folds the
  // other, so 1 and 2 are gone from the list.
  Press({Key::K, Key::S, Key::J});
  EXPECT_THAT(Entries(WritingsList), ElementsAre("one", "two", "3"));
  Press({Key::J});
  EXPECT_THAT(Entries(WritingsList), ElementsAre("one", "two"));
}

TEST_F(WritingsPage, TheMenusTabsTurnHoweverDeepHeIs) {
  BeginInPlay();
  // With no writing at all the info panel would stay closed, as the first test shows.
  LiteratureMgr::Instance().GetLiterature(7);
  for (const auto& [tab, inside] :
       {std::pair("Monster", "MonsterReadPage/skillPanel"), {"Literature", "LiteraturePage/infoPanel"}}) {
    OpenTab(*this, tab);
    // Goes as deep as the page allows; for the monsters this ends in the panel of skills.
    Press({Key::J, Key::H});
    EXPECT_TRUE(Widget(inside).Active());
    Press({Key::E});
    EXPECT_NE(Page<MenuPage>(UIPage::MenuPage).CurTab(), tab);
    Press({Key::C});
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(WritingsPage, TheChosenEntryIsAlwaysInView) {
  std::string series;
  for (int id = 1; id <= 16; ++id)
    series += fmt::format(R"(<Series nameKey="s{0}" info="i"><Item nameKey="t" ID="{0}" info="b"/></Series>)", id);
  game.Write("Config/Literature.xml", R"(<root><Literature type="Essay">)" + series + "</Literature></root>");
  BeginInPlay();
  for (int id = 1; id <= 16; ++id) LiteratureMgr::Instance().GetLiterature(id);
  OpenTab(*this, "Literature");
  // Converts the place of the entry into the coordinates of the scrolling view and compares its
  // height with half the size of the view, measured from the middle. What counts is the origin of
  // the entry, not its edges.
  const auto inView = [](const std::string& entry) {
    const Object& view = Widget("LiteraturePage/infoPanel/ONE/ScrollTest");
    return std::abs(view.ToLocal(Vector3(PlaceOf(WritingsList + "/" + entry), 0)).y) < view.Size().y / 2;
  };
  EXPECT_TRUE(inView("s16") && inView("16"));
  // Leaving and entering again puts the choice at the top, so the first Down reaches s2 and the
  // fifteenth s16.
  Do(Action::Cancel);
  Do(Action::OK);
  for (int id = 2; id <= 16; ++id) {
    Do(Action::Down);
    EXPECT_TRUE(inView(fmt::format("s{}", id))) << id;
  }
  // Unfolding the last series adds a line beneath the lowest one, so the list has to scroll once
  // more.
  Do(Action::OK);
  EXPECT_TRUE(inView("s16") && inView("16"));
}

TEST_F(WritingsPage, ANoteScrollsAndEndsWithHerDeath) {
  BeginInPlay();
  ScriptMgr::Instance().RunScript("showReadText(title," + LongText() + ")");
  game.Run(0.3f);
  const float top = PlaceOf("ReadLiterature/detial/ScrollTest/Text").y;
  Do(Action::Down);
  EXPECT_GT(PlaceOf("ReadLiterature/detial/ScrollTest/Text").y, top + 300);
  MyPlayer::Instance()->Property()->setCurHP(0);
  game.Run(1);
  EXPECT_FALSE(Shown(UIPage::ReadLiterature));
}

TEST_F(WritingsPage, ANoteIsPutDownByTheKeyThatOpenedItToo) {
  BeginInPlay();
  for (const Key key : {Key::K, Key::J, Key::H, Key::Return, Key::Escape}) {
    ScriptMgr::Instance().RunScript("showReadText(a,b)");
    game.Run(0.3f);
    ASSERT_TRUE(Shown(UIPage::ReadLiterature));
    Press({key});
    game.Run(0.5f);
    EXPECT_FALSE(Shown(UIPage::ReadLiterature)) << ToText(key);
    // A key that closed the note and also reached the play would have started some action, and she
    // would no longer just stand.
    EXPECT_EQ(MyPlayer::Instance()->CurActionState(), EActionState::stand) << ToText(key);
  }
}

// --- the bestiary

TEST_F(BestiaryPage, EveryKindStandsIdleBesideItsNumbers) {
  BeginInPlay();
  // The first list holds the ordinary monsters and the second the bosses, so a bool can serve as
  // index. The ids stand in the order of the list on the page, because S walks from one to the
  // next below.
  const std::vector<int> kinds[] = {{100101, 100102, 100103, 100104, 100115, 100116},
                                    {100501, 100502, 100503, 100504, 100505}};
  for (const auto& list : kinds)
    for (const int id : list) Defeat(game, BaseDataMananger::Instance().GetMonsterReadInfo(id).name);
  OpenTab(*this, "Monster");
  for (const auto language : {Language::English, Language::Chinese})
    for (const bool bosses : {false, true}) {
      UIManager::Instance().SetLanguage(language);
      Tap(bosses ? "MonsterReadPage/Select/Boss" : "MonsterReadPage/Select/Monster");
      EXPECT_EQ(Entries(Beasts).size(), kinds[bosses].size());
      for (const int id : kinds[bosses]) {
        SCOPED_TRACE(id);
        const auto figures = Object::Find("MonsterShow(Clone)")->GetAllBelow<Skeleton>();
        // Exactly one figure: that of the previous entry has to be gone. It is an ASSERT because
        // the next lines read element 0.
        ASSERT_EQ(figures.size(), 1);
        EXPECT_EQ(figures[0]->Self().Name(), BaseDataMananger::Instance().GetMonsterReadInfo(id).name);
        EXPECT_EQ(figures[0]->Clip()->name, "W1_idle_1");
        EXPECT_EQ(Says("MonsterReadPage/infoPanel/proData/HP_Info"),
                  ToText(BaseDataMananger::Instance().GetMonsterInfo(id).hp));
        EXPECT_EQ(Says("MonsterReadPage/infoPanel/proData/CritDamage_Info"), "150%");
        EXPECT_THAT(BadTexts(), IsEmpty());
        // The name of the shot holds the id but no language, so a second language would use the
        // same name again.
        if (language == Language::English) Shot(fmt::format("Beast{}", id));
        // Back from its skills, the list is where it was.
        Press({Key::H, Key::K, Key::S});
      }
    }
}

TEST_F(BestiaryPage, AMonsterWithoutARowIsLeftOut) {
  // The file has its title line and its column names but no row, so the monsters of the game find
  // nothing here.
  game.Write("Config/Monster/MonsterReadForm.csv", "nobody\nID,Type,Name,Detial,Scale,skill1\n");
  BeginInPlay();
  OpenTab(*this, "Monster");
  // Choosing, moving and opening skills must do no harm in an empty list.
  Press({Key::J, Key::S, Key::H});
  EXPECT_THAT(Entries(Beasts), IsEmpty());
  EXPECT_TRUE(game.Logged("no row in the bestiary"));
  Press({Key::K, Key::K});
  EXPECT_TRUE(PlayGoesOn());
}

// --- the map and the achievements

TEST_F(MapAndDeeds, TheMapOpensOnHerLevelAndAlwaysCoversItsView) {
  BeginInPlay();
  LevelMgr::Instance().m_Level = 2;
  OpenTab(*this, "Map");
  Shot("MapOfLevel2");
  EXPECT_EQ(PlaceOf("MapPage/ScrollTest/map/position"), PlaceOf("MapPage/ScrollTest/map/2"));
  // The place of the level lies in the middle of the view, to within one unit.
  EXPECT_LT(glm::distance(PlaceOf("MapPage/ScrollTest/map/2"), PlaceOf("MapPage/ScrollTest")), 1);
  const Object& map = Widget("MapPage/ScrollTest/map");
  Press({Key::D, Key::W}, 2);
  Shot("MapCorner");
  // At the upper right corner the map is shifted by view minus map, which is negative for the
  // larger map: a view 800 wide on a map 2000 wide would give -1200. At the lower left corner the
  // shift is 0, so no edge comes inside the view.
  EXPECT_EQ(Vector2(map.LocalPosition()), Widget("MapPage/ScrollTest").Size() - map.Size());
  Press({Key::LeftArrow, Key::DownArrow}, 2.1f);
  EXPECT_EQ(Vector2(map.LocalPosition()), Vector2(0, 0));
}

TEST_F(MapAndDeeds, AnAchievementShowsHowFarItHasCome) {
  BeginInPlay();
  const auto all = AchievementMgr::Instance().getAllShowAchievement();
  // The first star reads the iterator and the second the pointer it refers to. The table must have
  // an achievement that counts tiao_yue, since the result isn't compared with the end.
  Achievement& jumps =
      **std::ranges::find(all, EStatisticsType::tiao_yue, [](Achievement* each) { return each->Requires().Type(); });
  const int target = jumps.Requires().GetMaxStatisticNum();
  const std::string entry =
      fmt::format("MenuAchievePage/achievePanel/achieveList/Scroll/Viewport/Content/{}/", jumps.ID());
  // The counts add up over the rounds: the second sends three messages, the third the target less
  // three.
  for (const int count : {0, 3, target}) {
    while (jumps.Requires().GetCurStatisticNum() < count) StatisticMgr::Instance().SendMsg(EStatisticsType::tiao_yue);
    OpenTab(*this, "Achieve");
    EXPECT_EQ(Says(entry + "curInfo"), count ? fmt::format("{}/{}", count, target) : "");
    EXPECT_EQ(Widget(entry + "icon").Get<Image>().GetPicture()->name.ends_with("_Gray"), count == 0);
    EXPECT_FLOAT_EQ(Widget(entry + "Slider/Fill").Get<Image>().FillAmount(), float(count) / float(target));
    EXPECT_EQ(Widget(entry + "finishpanel/finish").Active(), count == target);
    // The number after the slash is left open, so achievements can be added to the table without
    // touching this.
    EXPECT_THAT(Says("MenuAchievePage/title/finish"), testing::StartsWith(count == target ? "1/" : "0/"));
    EXPECT_EQ(Says("MenuAchievePage/title/points"), count == target ? ToText(jumps.Info().Integral) : "0");
    Do(Action::Cancel);
  }
}
