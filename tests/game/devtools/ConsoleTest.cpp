/*
 * Drives the in-game command console as a player would, by key chords, typed text and taps, and
 * checks what it suggests, runs, logs and leaves behind. The Console fixture begins in play, opens
 * the page and reads the suggestion rows back as strings. Typed lines and direct RunScript calls
 * both end in script commands, whose effects are then read from the package, the log or the pages
 * shown. Frames have to run after each input before its result can be checked.
 */
#include "engine/render/shapes/Lines.h"
#include "engine/ui/controls/InputField.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/LaunchOptions.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/widgets/selection/HandleSelect.h"
#include "tests/support/PlayerTest.h"

using testing::AllOf, testing::Each, testing::ElementsAre, testing::Gt, testing::HasSubstr, testing::IsEmpty,
    testing::Not, testing::SizeIs;

namespace {

class Console : public PlayerTest {
 protected:
  void SetUp() override { BeginInPlay(); }

  // The three keys are held together for 0.1 s before release, since the chord counts only while
  // all are down. The 0.3 s after that let the page appear.
  void Open() {
    constexpr Key Chord[] = {Key::LeftControl, Key::LeftShift, Key::BackQuote};
    for (const Key key : Chord) Input::Press(key);
    game.Run(0.1f);
    for (const Key key : Chord) Input::Release(key);
    game.Run(0.3f);
    ASSERT_TRUE(Shown(UIPage::TestPage));
  }
  void Type(std::string_view text) {
    Input::Type(text);
    game.Frames(2);
  }
  static InputField& Field() { return Widget("TestPage/scriptInput").Get<InputField>(); }
  // A hidden panel gives an empty list, so IsEmpty in the tests also stands for "not shown".
  static std::vector<std::string> Suggested() {
    std::vector<std::string> names;
    if (!Widget("TestPage/AssociatePanel").Active()) return names;
    for (const auto& row : Widget("TestPage/AssociatePanel/Container").Get<HandleSelect>().Items())
      names.push_back(row->Self().GetBelow<Text>().GetText());
    return names;
  }
};

TEST_F(Console, ACommandIsCompletedAndRunByKeysAlone) {
  Open();
  EXPECT_THAT(Suggested(), SizeIs(10));
  // Matching ignores case. Return then completes the name with its parentheses and leaves the
  // caret between them, so the arguments typed next land inside.
  Type("GETITE");
  EXPECT_THAT(Suggested(), ElementsAre("getItem"));
  Press({Key::Return});
  Type("10001,7");
  EXPECT_EQ(Field().GetText(), "getItem(10001,7)");
  EXPECT_THAT(Suggested(), IsEmpty());
  // End takes the caret past the closing parenthesis, so that a second command can be chained with
  // "->".
  Press({Key::Return, Key::End});
  Type("->getItem(10001,2)");

  Press({Key::Escape, Key::J});
  EXPECT_FALSE(Shown(UIPage::TestPage));
  // Both chained commands ran: 7 + 2 = 9 coins.
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins), 9);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Console, SuggestionsAreWalkedHiddenAndComeBack) {
  PackageMgr::Instance().AddItem(41002, 3, false);
  // With a count of 0 this item must not be listed in the package text.
  PackageMgr::Instance().AddItem(41004, 0, false);
  Open();
  EXPECT_THAT(Says("TestPage/package"), AllOf(HasSubstr("41002->3"), Not(HasSubstr("41004"))));
  Type("CAM");
  Press({Key::Escape});
  EXPECT_THAT(Suggested(), IsEmpty());
  // Escape hid the list for "CAM", and one more letter brings it back. The check below looks for
  // "amera" without its first letter, whose case may differ between commands.
  Type("e");
  const auto names = Suggested();
  ASSERT_THAT(names, AllOf(SizeIs(Gt(2)), Each(HasSubstr("amera"))));
  // The selection starts on row 0, so down, down, up goes 1, 2, 1 and Return takes names[1]. More
  // than two rows are required above so that row 2 exists.
  Press({Key::DownArrow, Key::DownArrow, Key::UpArrow});
  Shot("console");
  Press({Key::Return});
  EXPECT_EQ(Field().GetText(), names[1] + "()");
  UIManager::Instance().SetLanguage(LocalSymbolData::Language::English);
  EXPECT_THAT(BadTexts(), IsEmpty());
  Shot("console_en");
  Tap("TestPage/NO");
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Console, TypingNeitherSteersHerNorRunsTheLine) {
  Open();
  LaunchOptions::Instance().m_Outlines = true;  // which Home would switch
  const Vector3 before = MyPlayer::Instance()->Postion();
  Press({Key::D, Key::J, Key::Space, Key::C, Key::Home}, 0.2f);
  EXPECT_TRUE(Shown(UIPage::TestPage));
  EXPECT_LT(glm::distance(MyPlayer::Instance()->Postion(), before), 0.01f);
  EXPECT_FALSE(Lines::On());

  Press({Key::Escape, Key::Escape});
  // The same key now moves her more than 1 unit, which shows that it was the console that held it
  // back before.
  Press({Key::D}, 0.5f);
  EXPECT_GT(MyPlayer::Instance()->Postion().x, before.x + 1);
}

TEST_F(Console, NonsenseGetsALineInTheLog) {
  const std::pair<std::string, const char*> lines[] = {{"", "not of the form"},
                                                       {"nobody()", "Not Register"},
                                                       {"getItem(a,b)", "whole number"},
                                                       {"getItem(", "not of the form"},
                                                       {"你好（世界）", "not of the form"},
                                                       {std::string(10000, 'x') + "(|,|", "not of the form"}};
  for (const auto& [line, answer] : lines) {
    // Opened anew for each line, as every round ends with a tap on the page's button.
    Open();
    Type(line);
    Tap("TestPage/Button");
    // Only the first 20 bytes go into a failure message, because one of the lines is over 10,000
    // long.
    EXPECT_TRUE(game.Logged(answer)) << line.substr(0, 20);
  }
  EXPECT_TRUE(PlayGoesOn());
  game.m_Errors.clear();
}

/// Hardly any command was written with such a caller in mind.
TEST_F(Console, NoCommandEndsTheGameWhateverItIsGiven) {
  for (const char* arguments :
       {"", "乱,乱,乱,乱", "-1,-1,-1,-1,-1,-1,-1,-1,-1", "MC,0,0,0,0,0,0,0,0", "true,true,true"}) {
    // Each set of arguments needs a fresh start in play, as the round before ended at the title.
    BeginInPlay();
    for (const std::string& name : ScriptMgr::GetAllScriptName()) {
      // Run in the middle, this would take the remaining commands out of play, so it is kept for
      // the end of the round.
      if (name == "backToTitle") continue;
      ScriptMgr::Instance().RunScript(fmt::format("{}({})", name, arguments));
      game.Frames(1);
    }
    ScriptMgr::Instance().RunScript("backToTitle()");
    game.Run(1);
    EXPECT_FALSE(Engine::Quitting());
    // Some command has to have complained about such arguments; an empty list would suggest that
    // the loop tested nothing.
    EXPECT_THAT(game.m_Errors, Not(IsEmpty())) << arguments;
    game.m_Errors.clear();
  }
}

TEST_F(Console, TheWayToTheTitleClosesItForGood) {
  Open();
  ScriptMgr::Instance().RunScript("backToTitle()");
  game.Run(1);
  EXPECT_FALSE(Shown(UIPage::TestPage));
  EXPECT_FALSE(Shown(UIPage::MainPage));
  // If the field kept the typing focus after its page was gone, keys pressed at the title would
  // still count as text.
  EXPECT_FALSE(Input::Typing());
}

}
