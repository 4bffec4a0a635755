/*
 * Plays lines of talk through scripts and checks when their letters appear, what a press does to
 * them and what is left on the screen afterwards. A test starts a script list, steps the game with
 * Until or Confirm, and reads the list's position to see whether a line has let its script go on.
 * The box, the captions and the bubbles over the speakers each have their group, followed by
 * skipping, a change of level, pages that can't be built and a pass over the lines found in the
 * scripts. At the end the box and the waiting caption are walked through once for each kind of
 * input device.
 */
#include <map>
#include <regex>

#include "ContentFolders.h"
#include "engine/render/Camera.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/CaptionPage.h"
#include "game/story/talk/Dialog.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/story/talk/TextTimeShow.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/EveryPage.h"

// Words that are in no language table show as they are written.

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

constexpr char Twenty[] = "twenty letters here!";

// Returns the list so that a test can follow Pos(), the index of the step at which the script
// stands, counted from 0. IsCutScene has to be set before Start.
std::shared_ptr<ScriptList> Start(std::string_view text, bool isCutScene = false) {
  auto list = ScriptMgr::Instance().CreateScriptList(nullptr);
  list->AddText(text);
  list->IsCutScene = isCutScene;
  list->Start();
  return list;
}

// Files other than .xml count as empty text and so give no matches. A match points into the text
// of its file, which is gone after the loop's pass, so visit must copy whatever it wants to keep.
void InAllScripts(const std::regex& pattern, const std::function<void(const std::smatch&)>& visit) {
  namespace fs = std::filesystem;
  for (const char* folder : {"Config", "ScenePart"})
    for (const auto& file : AssetFiles(fs::path(ContentSources) / folder)) {
      const std::string text = file.extension() == ".xml" ? AssetFile{"", file}.Text() : "";
      std::for_each(std::sregex_iterator(text.begin(), text.end(), pattern), {}, visit);
    }
}

// One fixture for the whole file. The names below are aliases of it and not subclasses, so their
// tests are reported under separate suite names but share the same helpers.
class Talk : public PlayerTest {
 protected:
  void SetUp() override { BeginInPlay(); }

  /// Seconds until it holds; 99 when it doesn't come to that.
  float Until(const std::function<bool()>& condition) {
    // The condition is tried before a frame passes, so what holds already gives 0. The game is
    // left at the frame where it came true, and a following Until counts on from there. After 600
    // frames, ten seconds, it gives up, and 99 then fails the comparisons with the expected time.
    for (int frame = 0; frame < 600; ++frame, game.Frames(1))
      if (condition()) return float(frame) / 60;
    return 99;
  }
  void UntilItShows(UIPage id) {
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_LT(Until([&] { return Shown(id) && Page<TalkPage>(id).State() == TalkPage::EDialogState::Displaying; }), 1);
  }
  void Confirm() {
    // Press and release get a frame each, so that two calls in a row are heard as two presses and
    // not as one long one.
    Input::Press(Key::Return);
    game.Frames(1);
    Input::Release(Key::Return);
    game.Frames(1);
  }
  static int Characters(const Object& words) { return words.Get<Text>().ShownCount(); }
  // The list is keyed by the speaker's number, and at() throws when that speaker has no entry.
  static Object& Bubble(int speaker = 0) { return ScriptMgr::Instance().m_DialogPaoList.at(speaker)->Self(); }
  static float Alpha(const Object& widget) { return widget.Get<CanvasGroup>().Alpha(); }

  // The end state shared by most tests: the player can act, neither page is up and the panel with
  // her state is fully visible again.
  void ExpectNothingLeft() {
    EXPECT_TRUE(PlayGoesOn());
    EXPECT_FALSE(Shown(UIPage::Dialog) || Shown(UIPage::CaptionPage));
    EXPECT_EQ(Alpha(Widget("MainPage/Container/PlayerInfo")), 1);
  }
};

using DialogueBox = Talk;
using Captions = Talk;
using Bubbles = Talk;

}

TEST(Tags, SayHowATextLooksAndHowLongEachCharacterTakes) {
  // A unit's time is its speed times the base of 1, and a closing tag returns to the speed around
  // it: a, b, c and d take 2, 0.5, 2 and 1. A pause is added to what follows it, so wait=3 gives 3
  // + 1 = 4. Style tags stay in the text but take no time. Stray or unfinished tags lose their
  // brackets and at most their name. Units can outnumber characters: "ab\nc" has five.
  struct Case {
    std::string text, shown;
    std::vector<float> times;
  };
  const std::string styled = "a<color=#ff0000ff><size=40>bc</size></color>d";
  for (const auto& [text, shown, times] :
       std::vector<Case>{{"", "", {}},
                         {"a#c", "a#c", {1, 1, 1}},
                         {"灯<speed=2>笼</speed>。", "灯笼。", {1, 2, 1}},
                         {styled, styled, {1, 1, 1, 1}},
                         {"<speed=2>a<speed=0.5>b</speed>c</speed>d", "abcd", {2, 0.5, 2, 1}},
                         {"a<wait=3>b\nc", "ab\nc", {1, 4, 1, 0, 1}},
                         {"a<wait=so>b", "asob", {1, 1, 1}},
                         {"a<bcdefgh", "abcdefgh", std::vector<float>(8, 1)},
                         {"a<<wait=1>b<", "ab", {1, 2, 1}},
                         {"</speed><speed>a<size=", "asize=", std::vector<float>(6, 1)}}) {
    SCOPED_TRACE(text);
    const TaggedText tagged(text, 1);
    std::vector<float> taken;
    for (const auto& unit : tagged.Units) taken.push_back(unit.Time);
    EXPECT_EQ(tagged.TrueStr, shown);
    EXPECT_EQ(taken, times);
  }
}

TEST(Tags, APauseShowsNothingAndNoWordMovesWhileOthersAppear) {
  TestEngine engine;
  Text& words = *Object::Create("Words")->Add<Text>();
  words.Self().SetRect({});
  words.Self().SetSize({200, 200});
  TextReveal reveal;
  reveal.Begin(words, "灯<wait=1>笼 drifting downriver");
  // Place 14 lies beyond the twelve characters that are shown at the end. It has to be settled
  // from the start, or a word could jump to the next line while it is appearing.
  const Vector2 place = words.PlaceOf(14);
  std::vector<int> shown;
  // The clock stands at 0, 1.09, 1.11 and 1.61 s. The second character comes only after its pause
  // of one second, between 1.09 and 1.11, and ten more follow in the next half second, about 0.05
  // s each.
  for (const float seconds : {0.0f, 1.09f, 0.02f, 0.5f}) {
    reveal.Pass(seconds);
    shown.push_back(words.ShownCount());
    EXPECT_EQ(words.PlaceOf(14), place);
  }
  EXPECT_THAT(shown, ElementsAre(1, 1, 2, 12));
}

// --- the box

TEST_F(DialogueBox, ALineEndsFiveSecondsAfterItsLastCharacterAndTheNextOneComesAtOnce) {
  const auto list = Start(fmt::format("playDialog(Uncle,{})->playDialog(,b)->closeDialog()", Twenty));
  UntilItShows(UIPage::Dialog);
  EXPECT_EQ(Says("Dialog/buttom/name"), "Uncle");
  // The two ornaments stand around the name, so their distance grows with its width: the width of
  // the text plus 130.
  EXPECT_NEAR(Widget("Dialog/buttom/rightFlag").LocalPosition().x - Widget("Dialog/buttom/leftFlag").LocalPosition().x,
              Widget("Dialog/buttom/name").Get<Text>().PreferredSize().x + 130, 0.1);
  EXPECT_NEAR(Until([] { return Characters(Widget("Dialog/buttom/words")) == 20; }), 0.95, 0.04);
  // Counted from the twentieth letter, where the Until above stopped, and not from the start of
  // the line.
  EXPECT_NEAR(Until([&] { return list->Pos() == 1; }), 5.05, 0.04);
  EXPECT_LT(Until([] { return Characters(Widget("Dialog/buttom/words")) == 1; }), 0.05);
  // The second line names no speaker, so there is nothing for the ornaments to enclose.
  EXPECT_FALSE(Widget("Dialog/buttom/leftFlag").Active() || Widget("Dialog/buttom/rightFlag").Active());
  EXPECT_FALSE(Page<UIPageBase>(UIPage::MainPage).Hears(Action::ESC));
  // The second line is a single letter, so its five seconds are over within these six.
  game.Run(6);
  ExpectNothingLeft();
}

TEST_F(DialogueBox, OnePressShowsTheRestAndAnotherEndsTheLine) {
  const auto list = Start(fmt::format("playDialog(,{0})->playDialog(,{0})->playDialog(,)->closeDialog()", Twenty));
  UntilItShows(UIPage::Dialog);
  // After 0.1 s only a few of the twenty letters can be there, so the press that follows has
  // something to hurry.
  game.Run(0.1f);
  Confirm();
  EXPECT_EQ(Characters(Widget("Dialog/buttom/words")), 20);
  // Hurrying a line doesn't shorten its stay: the five seconds run from the moment at which all of
  // it is shown.
  EXPECT_NEAR(Until([&] { return list->Pos() == 1; }), 5, 0.06);
  game.Run(0.1f);
  Confirm();
  EXPECT_EQ(list->Pos(), 1);
  Confirm();
  EXPECT_EQ(list->Pos(), 2);
  Confirm();  // an empty line is all there from the start
  EXPECT_TRUE(list->isEnd());
}

TEST_F(DialogueBox, APressRightAfterTheLastCharacterWasMeantToHurryIt) {
  const auto list = Start(fmt::format("playDialog(,{})->playDialog(,b)->closeDialog()", Twenty));
  UntilItShows(UIPage::Dialog);
  Until([] { return Characters(Widget("Dialog/buttom/words")) == 20; });
  // The widget called state tells the player that a press would now end the line. It is still
  // hidden at the very frame of the last letter, so the first press below is swallowed and the
  // second one counts.
  EXPECT_FALSE(Widget("Dialog/buttom/state").Active()) << "a press wouldn't go on yet";
  Confirm();
  EXPECT_EQ(list->Pos(), 0);
  Confirm();
  EXPECT_EQ(list->Pos(), 1);
}

// closeDialog and the next line come without a pause between them, so a box that is already on its
// way out has to stay, with the new words in it.
TEST_F(DialogueBox, ALineRightAfterClosingKeepsItOpen) {
  for (const char* line : {"playDialog(,b)", "playDialogMove(,b,MC)"}) {
    Start(fmt::format("playDialog(,a)->closeDialog()->{}->wait(3)->cameraFollowMC()->closeDialog()", line));
    UntilItShows(UIPage::Dialog);
    game.Run(0.2f);
    Confirm();
    game.Run(2.5f);
    ASSERT_TRUE(Shown(UIPage::Dialog)) << line;
    EXPECT_EQ(Says("Dialog/buttom/words"), "b");
    EXPECT_EQ(Characters(Widget("Dialog/buttom/words")), 1);
    // Even if b stays its full five seconds, wait(3) brings the last closeDialog after about 8 s,
    // and 2.5 s and 7 s together go beyond that.
    game.Run(7);
    ExpectNothingLeft();
  }
}

TEST_F(DialogueBox, ClosingTakesBackALineThatWaitsForTheCamera) {
  Start("playDialogMove(,a,999)->wait(0.5)->closeDialog()");
  // Long after closeDialog has run at half a second, the line must not turn up late.
  game.Run(2);
  ExpectNothingLeft();
}

// --- captions

TEST_F(Captions, ATimedOneEndsOnlyByItsTime) {
  Start("showCaptions(one[br/]two,3)");
  UntilItShows(UIPage::CaptionPage);
  EXPECT_FALSE(Widget("CaptionPage/Button").Active());
  // Six frames, a tenth of a second, are too few for seven letters to appear by themselves. The
  // presses do bring out the rest, but they don't end the caption.
  for (int press = 0; press < 3; ++press) Confirm();
  // The break counts as one character: 3 + 1 + 3 = 7.
  EXPECT_EQ(Characters(Widget("CaptionPage/buttom/Lines")), 7);
  EXPECT_FALSE(Widget("CaptionPage/buttom/state").Active());
  EXPECT_NEAR(Until([] { return !Shown(UIPage::CaptionPage); }), 3.35, 0.1);
  ExpectNothingLeft();
}

TEST_F(Captions, ATimedOneInAFightIsThereAtOnceAndLooksLikeNoScene) {
  // The fight either goes on already when the caption starts or breaks out while its letters are
  // appearing. In both cases all twenty have to be there a frame later.
  for (const bool fightsFirst : {true, false}) {
    EnemyMgr::Instance().SetInFight(fightsFirst);
    Start(fmt::format("showCaptions({},3)", Twenty));
    UntilItShows(UIPage::CaptionPage);
    EnemyMgr::Instance().SetInFight(true);
    game.Frames(1);
    EXPECT_EQ(Characters(Widget("CaptionPage/buttom/Lines")), 20);
    EXPECT_FALSE(Widget("CaptionPage/top").Get<Image>().Enabled());
    // In a fight the band behind the words is narrow, less than half of the panel, and the upper
    // bar is switched off.
    EXPECT_LT(Widget("CaptionPage/buttom/buttomIcon").Size().x, Widget("CaptionPage/buttom").Size().x / 2);
    Shot("hint");
    game.Run(4);
    ExpectNothingLeft();
  }
}

TEST_F(Captions, ATimedOneStandsBetweenTheThumbs) {
  TakeUp(Hand::Touch);
  Start("showCaptions(Tip_Guarding,9)");
  UntilItShows(UIPage::CaptionPage);
  game.Run(0.5f);
  // Corners of a widget's own bounds, turned into world coordinates, so that widgets of different
  // pages can be compared: left gives the lower left corner and right the upper right one.
  const auto left = [](const std::string& widget) {
    const Object& shown = Widget(widget);
    return shown.ToWorld({shown.LocalBounds().min, 0});
  };
  const auto right = [](const std::string& widget) {
    const Object& shown = Widget(widget);
    return shown.ToWorld({shown.LocalBounds().max, 0});
  };
  const std::string band = "CaptionPage/buttom/buttomIcon", lines = "CaptionPage/buttom/Lines";
  EXPECT_GT(left(band).x, right("MobileInputView/JoystickCanvas/StaticJoystick/Background").x);
  EXPECT_LT(right(band).x, left("MobileInputView/ShowPanel/Function/Btn_U").x);
  // The words keep inside their band at both sides and below its upper edge.
  EXPECT_TRUE(left(lines).x > left(band).x && right(lines).x < right(band).x && right(lines).y < right(band).y);
  EXPECT_THAT(BadTexts(), testing::IsEmpty());
}

TEST_F(Captions, AWaitingOneLetsItsScriptGoOnOnce) {
  const auto list = Start(fmt::format("showCaptionsDialog(Maker,{})->wait(9)->closeCaptions()", Twenty));
  UntilItShows(UIPage::CaptionPage);
  EXPECT_EQ(Says("CaptionPage/buttom/Words"), Twenty);
  std::vector<int> steps;
  for (int press = 0; press < 3; ++press) {
    Confirm();
    steps.push_back(list->Pos());
  }
  // The first press shows the rest, the second lets the script go on to wait(9), and the third
  // must not push it any further. The caption stays, because closeCaptions hasn't been reached.
  EXPECT_THAT(steps, ElementsAre(0, 1, 1));
  EXPECT_TRUE(Shown(UIPage::CaptionPage));
}

TEST_F(Captions, OneThatFollowsTheBoxOrAnotherOneShowsAndTheHUDMakesWayForThoseThatWait) {
  // panel is the expected visibility of her state panel: 1 beside a timed caption, 0 while a
  // caption waits for a press.
  for (const auto& [last, panel] : {std::pair("showCaptions(b,9)", 1), {"showCaptionsDialog(,b)", 0}}) {
    Start(fmt::format("playDialogMove(,a,0)->closeDialog()->showCaptions(a,0)->wait(0.7)->{}", last));
    game.Run(3);
    ASSERT_TRUE(Shown(UIPage::CaptionPage));
    EXPECT_EQ(Alpha(Widget("CaptionPage")), 1);
    EXPECT_EQ(Alpha(Widget("MainPage/Container/PlayerInfo")), panel) << last;
  }
}

// --- bubbles

TEST_F(Bubbles, ATimedOneIsReplacedAtOnceAndGoesWithHer) {
  Start("dialogPaoNew(a,3,MC)->wait(1)->dialogPaoNew(b,3,MC)");
  game.Run(1.1f);
  EXPECT_EQ(Alpha(Bubble()), 1);
  EXPECT_EQ(Bubble().Child("buttomIcon/words").Get<Text>().GetText(), "b");
  Press({Key::D}, 0.75f);
  // Her head in view coordinates, scaled by the canvas's reference size, can be compared with the
  // bubble's anchored position.
  const Vector2 head = Camera::Main()->WorldToView(MyPlayer::Instance()->Head()->Position()) * Canvas::Reference;
  EXPECT_LT(glm::distance(Bubble().AnchoredPosition(), head), 3);
  // The second bubble began after about 1 s and lasts 3 s. 1.85 s have passed, so some 2.15 s are
  // left, and the time in which it vanishes comes on top, since alpha has to reach 0.
  EXPECT_NEAR(Until([] { return Alpha(Bubble()) == 0; }), 2.45, 0.1);
}

TEST_F(Bubbles, InAFightTheyHangOverTheHeadsBeneathThem) {
  constexpr int Speaker = 9001;
  Monster& foe = *Ref(Monster::CreateMonsterTemp(Speaker, BaseDataMananger::Instance().GetCharacterData("QJSwordman"),
                                                 {1.5f, 0.1f, 0}, false));
  game.Frames(2);
  // Without its behaviour tree the foe decides nothing for itself during the frames that are
  // measured.
  foe.AI()->destoryBT();
  EnemyMgr::Instance().appendObj(foe);
  EnemyMgr::Instance().SetInFight(true);
  game.Run(1);
  ScriptMgr::Instance().RunScript(fmt::format("dialogPaoNew({},9,{})", Twenty, Speaker));
  const Object& back = Bubble(Speaker).Child("buttomIcon");
  const auto onScreen = [](const Character& who, float height) {
    return Camera::Main()->WorldToPixels(who.Postion() + Vector3(0, height, 0));
  };
  // She jumps at frame 10, so the bubble is watched at rest and while it makes room. In each frame
  // its lower edge must be above a point two units over both fighters' positions, its middle
  // within a pixel of the speaker and its upper edge inside the window.
  for (int frame = 0; frame < 90; ++frame) {
    if (frame == 10) Input::Press(Key::Space);
    game.Frames(1);
    const float low = back.ToWorld(Vector3(back.LocalBounds().min, 0)).y;
    for (const Character* who : std::initializer_list<Character*>{MyPlayer::Instance(), &foe})
      ASSERT_GT(low, onScreen(*who, 2).y) << frame;
    ASSERT_NEAR(Bubble(Speaker).ToWorld({0, 0, 0}).x, onScreen(foe, 0).x, 1) << frame;
    ASSERT_LT(back.ToWorld(Vector3(back.LocalBounds().max, 0)).y, Window::Size().y) << frame;
  }
  Input::Release(Key::Space);

  // Who leaps higher than that is seen through them.
  EXPECT_EQ(Alpha(back), 1);
  // Puts her right into the middle of the bubble, higher than her jump took her. It turns
  // translucent while she is there and solid again once she has dropped out of it.
  const Vector2 middle(back.ToWorld(Vector3(back.LocalBounds().Center(), 0)));
  MyPlayer::Instance()->SetPostion(Vector3(Camera::Main()->PixelsToWorld(middle), 0));
  game.Frames(6);
  EXPECT_LT(Alpha(back), 0.5f);
  game.Run(1.5f);
  EXPECT_EQ(Alpha(back), 1);
}

TEST_F(Bubbles, ATimedOneWithoutATimeStaysUntilItIsClosed) {
  // A time of 0 means no end of its own. Neither five seconds nor a press takes the bubble away,
  // only closeDialogPao.
  ScriptMgr::Instance().RunScript("dialogPaoNew(a,0,MC)");
  game.Run(5);
  Do(Action::OK);
  EXPECT_EQ(Alpha(Bubble()), 1);
  ScriptMgr::Instance().RunScript("closeDialogPao()");
  game.Run(1);
  EXPECT_EQ(Alpha(Bubble()), 0);
}

TEST_F(Bubbles, EnglishComesFourTimesAsFast) {
  std::vector<float> times;
  for (const auto language : {LocalSymbolData::Language::Chinese, LocalSymbolData::Language::English}) {
    UIManager::Instance().SetLanguage(language);
    ScriptMgr::Instance().RunScript(fmt::format("dialogPaoNew({},2,MC)", Twenty));
    Until([] { return Alpha(Bubble()) == 1; });
    times.push_back(Until([] { return Characters(Bubble().Child("buttomIcon/words")) == 20; }));
  }
  // The twenty letters are in no table and so are the same in both languages; only the pace
  // differs, and 0.95 s divided by four is 0.24 s.
  EXPECT_THAT(times, Pointwise(FloatNear(0.03f), {0.95f, 0.24f}));
}

TEST_F(Bubbles, AWaitingOneIsDeafAtFirstAndIsReadByAnyHand) {
  for (const Hand hand : {Hand::Keys, Hand::Pad, Hand::Touch}) {
    TakeUp(hand);
    // Forty letters take about two seconds, so after 0.7 s the line is unfinished unless the first
    // press hurried it.
    const auto list = Start(fmt::format("dialogPaoWait({0}{0},MC)->wait(0)->wait(0)", Twenty), true);
    const auto read = [&] {
      if (hand != Hand::Touch) return Do(Action::OK);
      // A finger may come down anywhere on the screen, not only on the bubble.
      for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Point(kind, {100, 100});
    };
    // Comes at the very start and must do nothing, as the count of letters shows 0.7 s later. Of
    // the two further presses one shows the rest and the other lets the script go on.
    read();
    game.Run(0.7f);
    EXPECT_LT(Characters(Bubble().Child("buttomIcon/words")), 40);
    read();
    EXPECT_EQ(list->Pos(), 0);
    read();
    EXPECT_GT(list->Pos(), 0);
    ExpectNothingLeft();
    EXPECT_EQ(Alpha(Bubble()), 0);
  }
}

TEST_F(Bubbles, WordsThatMustBeReadStayOnTheScreen) {
  const std::string speech = fmt::format("{0} {0} {0} {0} {0}", Twenty);
  ScriptMgr::Instance().RunScript("setRestrictRect(0,0,2,2)");
  Start(fmt::format("dialogPaoWaitAndMove({},MC,,0,1)", speech));
  game.Run(1.2f);
  const Object& back = Bubble(int(MyPlayer::Instance()->ActorParm().ID)).Child("buttomIcon");
  EXPECT_GT(back.Size().y, 120) << "it is set in several lines";
  // Far to the left and to the right of the view, the bubble can't follow her and stops at the
  // edge: at 0 on one side, and on the other so that its own width and 30 units fit before 1920.
  for (const auto& [x, left] : {std::pair(-9.0f, 0.0f), {9.0f, 1920 - 30 - back.Size().x}}) {
    MyPlayer::Instance()->SetPostion({x, 0, 0});
    game.Run(1);
    EXPECT_NEAR(back.Parent()->AnchoredPosition().x + back.AnchoredPosition().x, left, 0.1);
  }
}

// --- whatever happens meanwhile

TEST_F(Talk, ASkippedLineTakesNoLaterStepAway) {
  for (const char* line : {"playDialog(,a)", "showCaptionsDialog(,a)", "dialogPaoWait(a,MC)"}) {
    const auto list = Start(fmt::format("skip(true)->{}->skip(false)->wait(99)->wait(0)", line), true);
    game.Run(1);
    Do(Action::Cancel);
    Confirm();
    // Six seconds are longer than the five after which a line of the box ends. If the skipped line
    // were still counting, it would now push the script past wait(99), which is step 3.
    game.Run(6);
    EXPECT_EQ(list->Pos(), 3) << line;
    // The script still sits in wait(99) and would otherwise run on beside that of the next pass.
    ScriptMgr::Instance().RemoveAll();
  }
}

TEST_F(Talk, AChangeOfPlaceEndsAllThatNoCutSceneWaitsFor) {
  // Not a cut scene, so the caption, the bubble and the box all have to go with the level,
  // although two of them have 99 seconds.
  Start("showCaptions(a,99)->dialogPaoNew(a,99,MC)->playDialog(,a)->closeDialog()");
  game.Run(1);
  LevelMgr::Instance().Load(90, 1, 0, UIPage::MainPage);
  EXPECT_TRUE(UIManager::Instance().AttachPoint()->GetAllBelow<DialogPaoNew>().empty());
  game.Run(2);
  ExpectNothingLeft();

  // These two are cut scenes and outlast the load. The caption is still there three seconds later,
  // and its one letter has long appeared, so a single press ends it.
  Start("dialogPaoWait(a,MC)->wait(0)", true);
  Start("showCaptionsDialog(,a)->closeCaptions()", true);
  game.Run(1);
  LevelMgr::Instance().Load(90, 1, 0, UIPage::MainPage);
  game.Run(3);
  ASSERT_TRUE(Shown(UIPage::CaptionPage));
  Confirm();
  ExpectNothingLeft();
}

TEST_F(Talk, NoScriptWaitsForWordsThatCantBeShown) {
  // One page is left without any of its children and the other isn't even well-formed. Both are
  // replaced before this test first asks for them.
  game.Write("UI/Page/Dialog.xml", R"(<object name="Dialog" rect="fill"/>)");
  game.Write("UI/Page/CaptionPage.xml", "<broken");
  // Each of the first four steps fails for a reason of its own: no actor 77, no speaker given, and
  // the two spoilt pages. None of them may hold the script back.
  Start("dialogPaoWait(a,77)->dialogPaoWait(a)->playDialog(a,b)->showCaptionsDialog(a,b)->wait(0)", true);
  game.Frames(8);
  ExpectNothingLeft();
  EXPECT_THAT(std::exchange(game.m_Errors, {}), testing::Contains(testing::HasSubstr("DiaogPao no find 90-1:77")));
}

TEST_F(Talk, EveryLineOfTheStoryFitsItsPlaceInBothLanguages) {
  static const std::regex line(R"((playDialog|showCaptionsDialog)\((\w*),(\w+)|(showCaptions|dialogPao\w+)\((\w+))");
  std::map<std::string, std::string> lines;  // by their words
  // Groups 3 and 5 belong to different branches of the pattern, so one of them is empty and their
  // sum is the key. The match stops before the closing bracket, which is added here. Bubbles are
  // all given to the heroine, since their own speakers needn't be in this level. Words used more
  // than once are shown once.
  InAllScripts(line, [&](const std::smatch& at) {
    lines[at.str(3) + at.str(5)] = at[1].matched             ? at.str() + ")"
                                   : at[4] == "showCaptions" ? at.str() + ",9)"
                                                             : "dialogPaoWait(" + at.str(5) + ",MC)";
  });
  // Guards against a pattern or a folder that finds nothing, which would let the loops below pass
  // without a check.
  ASSERT_TRUE(lines.contains("Story_Ford_1"));
  for (const auto language : {LocalSymbolData::Language::Chinese, LocalSymbolData::Language::English}) {
    UIManager::Instance().SetLanguage(language);
    for (const auto& [words, say] : lines) {
      ScriptMgr::Instance().RemoveAll();
      ScriptMgr::Instance().RunScript(say);
      // 0.6 s in six long frames bring the line up, and the press then shows all of it, so that
      // its full length is measured.
      game.Frames(6, 0.1f);
      Confirm();
      EXPECT_THAT(BadTexts(), testing::IsEmpty());
      Shot(ToText(language) + "_" + words);
    }
  }
}

TEST_F(Talk, ATimedCaptionIsAllThereForHalfOfItsTime) {
  std::map<std::string, float> times;
  InAllScripts(std::regex(R"(showCaptions\((\w+),([\d.]+))"), [&](const auto& at) { times[at[1]] = std::stof(at[2]); });
  ASSERT_TRUE(times.contains("Story_Hall_1"));
  for (const auto language : {LocalSymbolData::Language::Chinese, LocalSymbolData::Language::English}) {
    UIManager::Instance().SetLanguage(language);
    for (const auto& [words, time] : times) {
      const TaggedText text(BaseDataMananger::Instance().LSData().GetText(words), TextReveal::UNIT_TIME);
      // The sum of the units' times is how long the caption takes to appear. One that is given 4 s
      // must be complete after 2, which leaves as long again to read it.
      float appears = 0;
      for (const auto& unit : text.Units) appears += unit.Time;
      EXPECT_LE(appears, time / 2) << words << " in " << ToText(language);
    }
  }
}

TEST(CountdownRing, DrainsWhileItIsNotPausedAndHidesWithoutATime) {
  TestEngine engine;
  Object& object = *Object::Create("progress");
  const Image& image = *object.Add<Image>();
  TextTimeShow& ring = *object.Add<TextTimeShow>();
  ring.AllTime = 4;
  std::vector<float> fills;
  // A quarter of the ring goes with each second of four. The paused second takes nothing, and the
  // last step asks for three seconds when two are left and has to stop at 0.
  for (const auto& [pause, seconds] : {std::pair(false, 1.0f), {true, 1.0f}, {false, 1.0f}, {false, 3.0f}}) {
    ring.Pause(pause);
    engine.Run(seconds);
    fills.push_back(image.FillAmount());
  }
  EXPECT_THAT(fills, Pointwise(FloatNear(0.01f), {0.75f, 0.75f, 0.5f, 0.0f}));
  ring.AllTime = 0;
  engine.Frames(1);
  EXPECT_FALSE(object.Active());
}

// --- by every hand: the first line is read, the rest of the scene is skipped

static PageWalk WalkThrough(const std::string& name, UIPage page, const std::string& say, const std::string& words) {
  using Action = PlayerTest::Action;
  // The steps are kept and run after this function has returned, so they capture their strings by
  // value.
  return {name, page,
          [=](PlayerTest& player) {
            // Ends with both closing commands, so that the same script serves the box and the
            // caption.
            Start(fmt::format("skip(true)->{0}(Story_Ferryman,Story_Ford_1)->{0}(Story_Her,Story_Ford_2)->skip(false)->"
                              "closeDialog()->closeCaptions()",
                              say),
                  true);
            player.game.Run(1.1f);
          },
          [=](PlayerTest& player) {
            const std::string first = player.Says(words);
            // The first press may only bring out the rest of the line, so a second is allowed, but
            // no more once the words have changed.
            for (int press = 0; press < 2 && player.Says(words) == first; ++press)
              player.Do(Action::OK, ToText(page) + "/buttom");
            EXPECT_NE(player.Says(words), first);
          },
          [](PlayerTest& player) {
            player.Do(Action::Cancel, "MainPage/Skip");
            player.game.Run(1);
          }};
}

INSTANTIATE_TEST_SUITE_P(Talk, EveryPage,
                         ByEveryHand({WalkThrough("Box", UIPage::Dialog, "playDialog", "Dialog/buttom/words"),
                                      WalkThrough("Caption", UIPage::CaptionPage, "showCaptionsDialog",
                                                  "CaptionPage/buttom/Words")}),
                         WalkName);
