/*
 * Checks the idea page against small option tables that the tests write themselves. Begin() puts
 * the table in place before the game starts, and each option made by Option() carries a script
 * that records its name in a shared list. The tests then open the page by command or by key,
 * choose by keys or taps, and compare the recorded names, the options still listed and the idea's
 * state. Waiting is part of it, since the page ignores input while it comes up or a script runs.
 * At the end two walks through the page are handed to the tests that try each hand.
 */
#include "engine/ui/Canvas.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/IdeaMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/story/missions/MissionMgr.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/EveryPage.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Action = PlayerTest::Action;

// The names in the order they were chosen; global because a command has no access to the fixture.
std::vector<std::string> s_Chosen;
void Chose(const ScriptParams& param) { s_Chosen.push_back(param.Text(0)); }
const bool ideaTestRegistered = ScriptMgr::Register({{"chose", Now<Chose>}});

bool RunLine(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }

// The name is used twice, as the option's key and as the argument of its script, so a choice shows
// up under its own name. What is inside can be follow-ups or a condition.
std::string Option(std::string_view name, std::string_view attributes = "", std::string_view inside = "") {
  return fmt::format(R"x(<ideaSYS ideaKEY="{0}" script="chose({0})" {1}>{2}</ideaSYS>)x", name, attributes, inside);
}
// Hides the option around it until the named one has been chosen.
std::string After(std::string_view name) { return fmt::format(R"(<condition name="{}"/>)", name); }

constexpr char Held[] = R"(beHold="true")";

class Ideas : public PlayerTest {
 protected:
  /// Idea 9 has these options; idea 8 has one.
  void Begin(const std::string& options, std::string_view attributes = "") {
    s_Chosen.clear();
    // Written before the game starts. The line break puts idea 9 on the second line of the file,
    // which the test of bad tables relies on.
    game.Write("Config/IdeaForm.xml",
               fmt::format("<ideas><Idea ID=\"8\">{}</Idea>\n<Idea ID=\"9\" {}>{}</Idea></ideas>", Option("Other"),
                           attributes, options));
    BeginInPlay();
  }
  void Open() {
    RunLine("openIdea(9)");
    // Until the page takes input; after 1.1 seconds it still refuses a key.
    game.Run(1.7f);
  }
  void Choose(const std::string& name) {
    Tap("NewIdeaPage/FollowMC/center/" + name + "/Button");
    // Time for the option's script to run and the page to come back.
    game.Run(2.5f);
  }
  static std::vector<std::string> Items(const std::string& list = "center") {
    std::vector<std::string> names;
    for (const auto& item : Widget("NewIdeaPage/FollowMC/" + list).Get<HandleSelect>().Items())
      names.push_back(item->Self().Name());
    return names;
  }
  static Idea::EState State() { return IdeaMgr::Instance().GetIdea(9)->State; }
  static bool Marked() { return MyPlayer::Instance()->Self().Child("Idea").Active(); }
  bool Complained(std::string_view text) {
    // The expected error is taken off the list of errors, then looked for in the log.
    game.m_Errors.clear();
    return game.Logged(text);
  }
};

using IdeaClocks = Ideas;

}

TEST_F(Ideas, AForcedOneCantBeLeftAndFollowsAChoiceDownThreeLevels) {
  // A1 is the beginning of A10, so the two must not be taken for each other. TooDeep lies on a
  // fourth level, and the idea ends before it is offered.
  Begin(Option("A10") + Option("A1", "", Option("B", "", Option("C", "", Option("TooDeep")))));
  Open();
  // Asked for a second time while it is open, it must not start anew.
  RunLine("openIdea(9)");
  for (const Action action : {Action::Idea, Action::Cancel, Action::ESC}) Do(action);
  EXPECT_THAT(s_Chosen, IsEmpty());
  Do(Action::Left);
  for (const char* next : {"B", "C"}) {
    Do(Action::OK);
    // One press too many, which must not choose again: A1, B and C are recorded once each.
    Do(Action::OK);
    game.Run(2.5f);
    // A follow-up takes the place of the option it belongs to.
    EXPECT_THAT(Items(), ElementsAre("A10", next));
  }
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, ElementsAre("A1", "B", "C"));
  EXPECT_EQ(State(), Idea::EState::finished);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Ideas, OptionsAreUnlockedInTheirOrderAndForOneOpening) {
  Begin(Option("P") + Option("Q") + Option("A", "", After("P")) + Option("B", "", After("Q")), Held);
  Open();
  Choose("Q");
  // Q has been chosen, which is B's condition, yet B isn't listed: it stands behind A in the table
  // and waits until A is unlocked too.
  EXPECT_THAT(Items(), ElementsAre("P", "Q"));
  Choose("P");
  Choose("B");
  EXPECT_THAT(Items(), ElementsAre("P", "Q", "A", "B"));
  EXPECT_THAT(s_Chosen, ElementsAre("Q", "P", "B"));
  RunLine("closeIdea()");
  Open();
  // Closing forgets what was unlocked.
  EXPECT_THAT(Items(), ElementsAre("P", "Q"));
  EXPECT_TRUE(MyPlayer::Instance()->IsLock()) << "the former page gives no control back";
}

TEST_F(Ideas, WhatSheHasAskedLooksAnsweredAndTheNextNewOneIsLit) {
  Begin(Option("A") + Option("B"), Held);
  const auto answered = [](const std::string& name) {
    return Widget("NewIdeaPage/FollowMC/center/" + name + "/answered").Active();
  };
  Open();
  // After A the light moves on to B; after B there is nothing new, so it stays.
  for (const auto& [asked, next] : {std::pair("A", "B"), {"B", "B"}}) {
    EXPECT_FALSE(answered(asked));
    Do(Action::OK);
    game.Run(2.5f);
    EXPECT_TRUE(answered(asked));
    EXPECT_EQ(Widget("NewIdeaPage/FollowMC/center").Get<HandleSelect>().CurObject().Name(), next);
  }
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, ElementsAre("A", "B")) << "a key too many asks nothing again";
  RunLine("closeIdea()");
  Open();
  EXPECT_TRUE(answered("A") && answered("B"));
  Do(Action::OK);
  // In a new opening an answered option still looks answered but can be asked again.
  EXPECT_THAT(s_Chosen, ElementsAre("A", "B", "A"));
  RunLine("closeIdea()");
  GameSaveMgr::Instance().LoadAll(0);
  Open();
  EXPECT_FALSE(answered("A") || answered("B")) << "in the life that was loaded nobody has asked";
}

TEST_F(Ideas, WhatSheOpenedHerselfGoesWithTheLastAnswer) {
  Begin(Option("A") + Option("B"), Held);
  RunLine("wakeUPIdea(true,9)");
  Do(Action::Idea);
  game.Run(1.2f);
  // The idea is held, yet as she opened it herself it stays after the first answer and goes after
  // the second, when nothing new is left.
  for (const bool stays : {true, false}) {
    Do(Action::OK);
    game.Run(2.5f);
    EXPECT_EQ(Shown(UIPage::NewIdeaPage), stays);
  }
  EXPECT_THAT(s_Chosen, ElementsAre("A", "B"));
  EXPECT_TRUE(Marked()) << "she may ask again";

  // With the offer withdrawn and a quest accepted, the same key leads to her quests, and that page
  // must let her go as well.
  RunLine("wakeUPIdea(false)");
  RunLine("acceptQuest(13)");
  Do(Action::Idea);
  game.Run(1.2f);
  Do(Action::OK);
  for (int reads = 0; reads < 20 && Shown(UIPage::NewIdeaPage); ++reads) Do(Action::OK);
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Ideas, HiddenFollowUpsAreNoDeadEnd) {
  // No option is called Never, so X and Y stay hidden for good.
  Begin(Option("A", "", Option("X", "", After("Never"))) + Option("B", "", Option("Y", "", After("Never"))),
        R"(reSet="false")");
  Open();
  Choose("A");
  // A has given way to its follow-up, which can't be shown, so B alone is left. After B the page
  // would be empty and has to close.
  EXPECT_THAT(Items(), ElementsAre("B"));
  Choose("B");
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
  EXPECT_EQ(State(), Idea::EState::original);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Ideas, ThePageComesBackHoweverAScriptEnds) {
  // Three ways for a script not to end by itself in time: one still waiting, one that doesn't
  // exist, and one that opens another idea.
  Begin(R"x(<ideaSYS ideaKEY="Slow" script="wait(60)->chose(Slow)"/><ideaSYS ideaKEY="Lost" scriptID="9999"/>
            <ideaSYS ideaKEY="On" script="openIdea(8)"/>)x",
        Held);
  Open();
  Choose("Lost");
  EXPECT_TRUE(Complained("no script 9999"));
  Choose("Slow");
  // Ends Slow within its minute, before chose() is reached; therefore Other is the one name
  // recorded below.
  RunLine("clearAllScript()");
  game.Run(2);
  Choose("On");
  Choose("Other");
  EXPECT_THAT(s_Chosen, ElementsAre("Other"));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Ideas, OneThatIsOfferedIsWithdrawnByALoadAndByANewGame) {
  Begin(Option("A"));
  RunLine("wakeUPIdea(true,9)");
  Do(Action::Idea);
  game.Run(1.2f);
  EXPECT_FALSE(Marked());
  // The same key leaves an idea that was offered, and the mark comes back.
  Do(Action::Idea);
  EXPECT_TRUE(Marked());
  auto& saves = GameSaveMgr::Instance();
  // Once by a load and once by a new game: neither may carry the offer over.
  for (const bool loads : {true, false}) {
    RunLine("wakeUPIdea(true,9)");
    loads ? saves.LoadAll(0) : saves.StartNewSave(0);
    EXPECT_FALSE(Marked() || Page<MainPage>(UIPage::MainPage).CurIdeaID != 0);
  }
  RunLine("setIdeaState(9,finished)");
  // A finished idea isn't offered again.
  RunLine("wakeUPIdea(true,9)");
  EXPECT_FALSE(Marked());
}

TEST_F(Ideas, BadTablesAndIdsHoldNobody) {
  Begin(R"(<ideaSYS ideaKEY="NoScript"/>)");
  // The complaint gives the line in the table. Idea 9 is left out, while idea 8 from the same file
  // is kept.
  EXPECT_TRUE(Complained("IdeaForm.xml:2"));
  EXPECT_TRUE(IdeaMgr::Instance().GetIdea(8));
  // True although there is no such idea, so a script waiting for it would go on.
  EXPECT_TRUE(RunLine("openIdea(9)"));
  EXPECT_TRUE(Complained("no idea 9"));
  EXPECT_TRUE(PlayGoesOn());

  std::string seven;
  // The page has room for six, so the seventh is reported and the keys below end on F.
  for (const char* name : {"A", "B", "C", "D", "E", "F", "G"}) seven += Option(name);
  Begin(seven);
  Open();
  EXPECT_TRUE(Complained("G can't be shown"));
  for (const Action action : {Action::Up, Action::Up, Action::Left, Action::OK}) Do(action);
  EXPECT_THAT(s_Chosen, ElementsAre("F"));
}

TEST_F(Ideas, AQuestThatEndsStrikesItsOptionOut) {
  Begin(Option("mission_110") + Option("mission_11") + Option("ask_mission_13_again"));
  Open();
  // The number counts as a whole and anywhere in the name: 11 strikes out mission_11 but not
  // mission_110, and 13 is found in the middle of ask_mission_13_again.
  for (const char* line : {"setQuestState(11,failed)", "setQuestState(13,passed)"}) RunLine(line);
  EXPECT_THAT(Items(), ElementsAre("mission_110"));
}

TEST_F(Ideas, WhatCanBeReadCanBeChosen) {
  Begin(Option("A") + Option("B"), Held);
  RunLine("wakeUPIdea(true,9)");
  Do(Action::Idea);
  game.Run(0.7f);
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, ElementsAre("A"));
  // Waits for the page to be fully visible, for 120 frames at most; from then on a key must count.
  for (int frame = 0; frame < 120 && Widget("NewIdeaPage").Get<CanvasGroup>().Alpha() < 1; ++frame) game.Frames(1);
  game.Frames(2);
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, ElementsAre("A", "B"));
}

TEST_F(Ideas, WhoStillTapsThroughATalkDoesntAnswerTheQuestionAtItsEnd) {
  Begin(Option("A") + Option("B"));
  RunLine("openIdea(9)");
  // Too early: a key pressed now still belongs to the talk. Half a second later the same key
  // chooses A.
  game.Run(1.1f);
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, IsEmpty());
  game.Run(0.5f);
  Do(Action::OK);
  EXPECT_THAT(s_Chosen, ElementsAre("A"));
}

TEST_F(Ideas, WhatIsLitAsThePageComesBackStaysSo) {
  Begin(Option("A", "", Option("More")) + Option("B"), Held);
  Open();
  Do(Action::OK);
  game.Run(0.6f);
  // Looked at in each frame, since a light that jumps away and back would escape a single check at
  // the end.
  for (int frame = 0; frame < 60; ++frame) {
    game.Frames(1);
    ASSERT_EQ(Widget("NewIdeaPage/FollowMC/center").Get<HandleSelect>().CurObject().Name(), "More") << frame;
  }
}

TEST_F(IdeaClocks, WithTheLastOptionTheIdeaRunsOut) {
  Begin(Option("A", R"(isTimeLimit="2")") + Option("B", R"(isTimeLimit="4" optionAnimeType="shake")"), Held);
  Open();
  // With the 1.7 seconds of Open() this is past A's limit of 2 but within B's 4. Two more seconds
  // end B, and with it the idea, without a choice.
  game.Run(1);
  EXPECT_THAT(Items(), ElementsAre("B"));
  game.Run(2);
  EXPECT_EQ(State(), Idea::EState::finished);
  EXPECT_THAT(s_Chosen, IsEmpty());
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(IdeaClocks, TheLastOptionMayRunOutBeforeThePageListensAgain) {
  Begin(Option("A", R"(isTimeLimit="5")") + Option("B", R"(isTimeLimit="5")"), Held);
  Open();
  // About 3.6 seconds of the 5 are gone when A is chosen, so B's time runs out while the page is
  // still busy with the answer.
  game.Run(1.9f);
  Do(Action::OK);
  game.Run(3);
  EXPECT_THAT(s_Chosen, ElementsAre("A"));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(IdeaClocks, TimeRunsOnlyForWhatIsOnThePageAndChoosesOnce) {
  Begin(Option("A", "", Option("Soon", R"(isTimeLimit="3" autoSelect="true")")) + Option("B", "", Option("C")), Held);
  // Twice, because the clock and the automatic choice must start afresh with a new opening.
  for (int opening = 0; opening < 2; ++opening) {
    s_Chosen.clear();
    Open();
    Choose("B");
    // Longer than Soon's 3 seconds, but Soon is still hidden behind A and its clock stands.
    game.Run(4);
    Choose("A");
    EXPECT_THAT(s_Chosen, ElementsAre("B", "A"));
    // Long enough for 3 seconds to pass twice, yet Soon is recorded once.
    game.Run(7);
    EXPECT_THAT(s_Chosen, ElementsAre("B", "A", "Soon"));
    EXPECT_THAT(Items(), UnorderedElementsAre("Soon", "C"));
    RunLine("closeIdea()");
  }
}

TEST_F(Ideas, HerQuestsAreListedWhileTheyLast) {
  Begin("");
  // Without a quest or an offered idea the key opens nothing and must not lock her.
  Do(Action::Idea);
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
  EXPECT_TRUE(PlayGoesOn());
  for (const char* line : {"acceptQuest(24)", "acceptQuest(31)", "acceptQuest(13)", "setQuestState(31,failed)"})
    RunLine(line);
  Do(Action::Idea);
  // The names begin with the quest's number. Quest 31 has failed and is missing.
  EXPECT_THAT(Items("centerMission"), UnorderedElementsAre("13_213", "24_102"));
  EXPECT_EQ(Widget("NewIdeaPage/FollowMC/centerMission").Get<HandleSelect>().CurSelect()->Self().Name(), "13_213");
}

// --- by every hand

namespace {

void PressIdeaKey(PlayerTest& player) {
  player.Do(Action::Idea, "MobileInputView/ShowPanel/Btn_Ctrl");
  player.game.Run(1.2f);
}

/// Reads on until the page has come back.
void ReadOn(PlayerTest& player) {
  // The page must be open, as Shown() is used without a check. After 30 taps the loop gives up and
  // the line below reports it.
  for (int taps = 0; taps < 30 && !NewIdeaPage::Shown()->Hears(Action::OK); ++taps)
    player.Do(Action::OK, "NewIdeaPage");
  EXPECT_TRUE(NewIdeaPage::Shown()->Hears(Action::OK));
}

void Leave(PlayerTest& player) { player.Do(Action::Idea, "NewIdeaPage/operateBack/Button"); }

// The three functions open the page, use it and leave it. Idea 1 is offered first, so that the key
// has something to open.
const PageWalk Questions{"Questions", UIPage::NewIdeaPage,
                         [](PlayerTest& player) {
                           RunLine("wakeUPIdea(true,1)");
                           PressIdeaKey(player);
                         },
                         [](PlayerTest& player) {
                           // Moves the light to the errand for keys and pad; the path on the next
                           // line gives touch its button.
                           player.Do(Action::Up);
                           player.Do(Action::OK, "NewIdeaPage/FollowMC/center/Idea_Errand/Button");
                           ReadOn(player);
                           // The answer has to do what it promises and start quest 24.
                           EXPECT_TRUE(MissionMgr::Instance().IsInState(24, EMissionState::nowDoing));
                         },
                         Leave};

const PageWalk QuestLog{"QuestLog", UIPage::NewIdeaPage,
                        [](PlayerTest& player) {
                          for (const char* line : {"acceptQuest(24)", "acceptQuest(31)", "acceptQuest(16)"})
                            RunLine(line);
                          PressIdeaKey(player);
                        },
                        [](PlayerTest& player) {
                          player.Do(Action::OK, "NewIdeaPage/FollowMC/centerMission/16_216/Button");
                          // Choosing a quest must start her thought about it before the talk is
                          // read to its end.
                          EXPECT_TRUE(ScriptMgr::Instance().IsAhead("Quest_Monkey_Log"));
                          ReadOn(player);
                        },
                        Leave};

}

// Runs both walks once for each hand and names the tests after them.
INSTANTIATE_TEST_SUITE_P(Ideas, EveryPage, ByEveryHand({Questions, QuestLog}), WalkName);
