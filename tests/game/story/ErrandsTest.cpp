/*
 * Plays quests and ideas in the real levels and checks that they end as they should and that the
 * player can go on. The fixture starts the game at a level and part, moves her by bot or by
 * setting her place, and uses script commands both to act and to ask about quest states. The
 * second half takes one talk after another as a parameter, plays it by keys, pad and touch, or
 * cuts it short by a death or a return to the title. Both ways end in the same check that she has
 * control back.
 */
#include <random>

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/flow/GameTimeMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/looks/ThingPrompt.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/story/missions/MissionMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Bot.h"

// The quests and ideas of our own story, in their places.

namespace {

using enum EMissionState;

// Passes on the command's own result, so a line can be an order, as acceptQuest(24), or a
// question, as enemyRemain(0).
bool Script(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }
bool IsIn(int quest, EMissionState state) { return MissionMgr::Instance().IsInState(quest, state); }

class Errands : public PlayerTest {
 protected:
  void Begin(int level, int part) {
    // A fresh start at the given place; Enter() changes the place within the running game, so
    // accepted quests go along.
    game.Restart(EGameState_CG, {fmt::format("--level={},{}", level, part)});
    Arrive();
  }
  void Enter(int level, int part) {
    LevelMgr::Instance().Load(level, part, 0, UIPage::MainPage);
    Arrive();
  }
  void Arrive() {
    // The load gets two frames to begin, since the state asked for next may still be that of the
    // place she leaves.
    game.Frames(2);
    // A failure leaves just this function, not the test that called it.
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    bot.Arrive();
    game.Run(0.5f);
  }
  void Put(Vector2 place) {
    // A little above the ground, so that she drops onto it in the time that follows.
    MyPlayer::Instance()->SetPostion({place.x, place.y + 0.1f, 0});
    game.Run(0.3f);
  }
  void Die() {
    Script("killCharacter(MC)");
    // Long enough for her to die and for the load that follows to begin.
    game.Run(9);
    Arrive();
  }

  Bot bot{game};
};

}

TEST_F(Errands, TheMainQuestCountsTheWatchmenOfTheReedsAcrossALoad) {
  Begin(1, 1);
  EXPECT_TRUE(IsIn(11, nowDoing));
  Die();
  // Quest 11 must outlast her death, and its small talk with it.
  EXPECT_TRUE(IsIn(11, nowDoing) && Script("isSmallTalkActive(11)"));
  Enter(1, 2);
  Die();
  Put({50, 2.5f});
  EXPECT_TRUE(IsIn(12, nowDoing));
  bot.GoTo(55);
  bot.FightItOut();
  // Finishing quest 12 sets the next one going by itself.
  EXPECT_TRUE(IsIn(12, finished) && IsIn(13, nowDoing));
}

TEST_F(Errands, TheThirdLanternPaysOnceAndForGood) {
  Begin(1, 1);
  Script("acceptQuest(24)");
  // Looked up by part - 1, while the loop goes through the parts out of order: part 2 comes first
  // and uses the middle entry.
  const Vector2 footholds[] = {{27.6f, 9.4f}, {28, 2.5f}, {56.4f, 8.6f}};
  for (const int part : {2, 1, 3}) {
    // Asked before each lantern, so the quest may not end with the first or the second.
    EXPECT_TRUE(IsIn(24, nowDoing));
    Enter(1, part);
    Put(footholds[part - 1]);
    Shot(fmt::format("Stranded{}", part));
    bot.Take(250);
  }
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Souls), 30);
  // Saved before she dies, so the load has to bring back a finished quest, which acceptQuest()
  // then may not open again.
  Script("autoSave()");
  Die();
  Script("acceptQuest(24)");
  EXPECT_TRUE(IsIn(24, finished));
  Enter(1, 1);
  Put({10, 2});
  bot.Listen();
  EXPECT_EQ(Page<MainPage>(UIPage::MainPage).CurIdeaID, 0) << "her uncle doesn't ask for them again";
}

TEST_F(Errands, TheFerrymanHasThreeThingsToSayByTheWay) {
  Begin(1, 1);
  bot.GoTo(8.6f);
  // Four talks and a set: three different lines must come up, and the fourth talk repeats one of
  // them.
  std::set<std::string> said;
  for (int talk = 0; talk < 4; ++talk) {
    Do(Action::Interaction);
    game.Run(1);
    said.insert(ScriptMgr::Instance().m_DialogPaoList.at(110)->Self().GetBelow<Text>().GetText());
  }
  EXPECT_EQ(said.size(), 3u);
}

TEST_F(Errands, TheKeyOverTheTeaSellerShowsOnlyWhileSheIsNear) {
  Begin(2, 1);
  const auto prompts = [] {
    return ActorObjectMgr::Instance().Get<Actor>(370)->Self().GetAllBelow<ThingPrompt>().size();
  };
  for (const Hand hand : {Hand::Keys, Hand::Pad}) {
    TakeUp(hand);
    Put({13.4f, 2.5f});
    EXPECT_EQ(prompts(), 1u);
    Put({18, 2.5f});
    EXPECT_EQ(prompts(), 0u);
  }
}

TEST_F(Errands, AThoughtThatAnotherInterruptsLetsHerGo) {
  Begin(2, 1);
  Script("acceptQuest(31)");
  Do(Action::Idea);
  game.Run(0.7f);
  Tap("NewIdeaPage/FollowMC/centerMission/31_305/Button");
  // The thought must really be under way, or there would be nothing to interrupt.
  ASSERT_TRUE(ScriptMgr::Instance().IsAhead("Quest_Bet_Log"));
  Script("setQuestState(31,failed)");  // the clock runs out, and she says so
  game.Run(5);
  // The key that opened the page has to leave it too, in spite of the interruption.
  Do(Action::Idea);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Errands, ASceneThatBeginsAsSheThinksComesFirst) {
  Begin(2, 1);
  Script("acceptQuest(31)");
  // Goes straight to the page's handler, so just two frames lie between the key and the scene.
  Page<MainPage>(UIPage::MainPage).buttonDownAndUp(Action::Idea);
  game.Frames(2);
  ScriptMgr::Instance().RunScriptListById(301);
  game.Run(1);
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
  bot.Listen();
  game.Run(1);
  Do(Action::Idea);
  EXPECT_TRUE(Shown(UIPage::NewIdeaPage));
}

TEST_F(Errands, SheHasNoIdeaWhileAnEnemyIsAbout) {
  Begin(1, 1);
  Script("createMonsterList(1)");
  Put({41, 4.6f});
  game.Run(0.5f);
  ASSERT_FALSE(Script("enemyRemain(0)"));
  // openIdea(2) is asked again until it succeeds, which it doesn't while the enemy is near. The
  // closing wait(0) matters: a list ends as its last step begins, so a condition in last place
  // would never be asked.
  ScriptMgr::Instance().RunScriptByJudgeString("waitFor(openIdea(2))->wait(0)");
  game.Run(1);
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage) || Script("wakeUPIdea(true,1)"));
  Script("removeMonster(1)");
  // Nobody opens the page here; the waiting script does so once the monster is gone.
  game.Run(0.2f);
  EXPECT_TRUE(Shown(UIPage::NewIdeaPage));
}

/// She dawdles in the cellar, runs again from the lantern, wins, and falls to the Ox.
TEST_F(Errands, ALostBetCanBeRunAgainAndAWonOneStaysWon) {
  const auto tea = [] { return PackageMgr::Instance().Count(ItemID::Potion); };
  const auto clockRuns = [] { return !GameTimeMgr::Instance().IsTimeCountEnd(2); };
  Begin(2, 1);
  Put({13.2f, 2.5f});
  Shot("Bet");
  Press({Key::H});
  bot.Listen();
  ASSERT_TRUE(IsIn(31, nowDoing));
  Enter(2, 2);
  bot.GoTo(6.6f);
  EXPECT_TRUE(clockRuns());
  bot.Wait(5);
  Shot("BetClock");
  // Together with the five seconds before, more than the bet allows.
  bot.Wait(16);
  EXPECT_TRUE(IsIn(31, failed) && !clockRuns());

  // Back before the starting point and across it again, which takes up the failed bet anew.
  bot.GoTo(4);
  bot.GoTo(6.6f);
  ASSERT_TRUE(IsIn(31, nowDoing) && clockRuns());
  // Counted before the win, so the prize must be exactly three, and her death afterwards may
  // neither take it nor pay it twice.
  const int before = tea();
  // Kills her once she is past 75, beyond the lantern at about 71.4, so TryPlace() fails there.
  bot.m_Watch = [] {
    if (Bot::She().x > 75) Script("killCharacter(MC)");
  };
  EXPECT_FALSE(bot.TryPlace());
  EXPECT_NEAR(Bot::She().x, 71.4, 1.5) << "by the lantern before him";
  EXPECT_TRUE(IsIn(31, finished) && !clockRuns());
  EXPECT_EQ(tea(), before + 3);
}

// --- however an idea ends, she gets control back

namespace {

// The name also decides how the page is opened and which outcome is expected. The choices are
// option names without "Idea_", in the order they are picked.
struct TalkWith {
  std::string name;
  int level, part;
  std::vector<std::string> choices;
};
// Lets a failure show the name in place of the raw bytes of the struct.
void PrintTo(const TalkWith& talk, std::ostream* out) { *out << talk.name; }

class OurIdeas : public Errands, public testing::WithParamInterface<TalkWith> {
 protected:
  // The first half guards the second, as Shown() gives null without a page.
  static bool Waits() { return NewIdeaPage::Shown() && NewIdeaPage::Shown()->Hears(Action::OK); }

  // Each talk has its own way in: the Ferryman by walking up and pressing the key, the three Boys
  // by standing beside him, the Maker by a command. It ends with the page waiting for an answer.
  void Open() {
    const std::string& who = GetParam().name;
    Begin(GetParam().level, GetParam().part);
    if (who == "Ferryman") {
      bot.GoTo(10.5f);
      bot.GoTo(9.2f);
      Shot("Marked");
      Do(Action::Idea);
    }
    if (who.starts_with("Boy")) Put({10.9f, 2.5f});
    if (who == "Maker") Script("openIdea(3)");
    ReadOn();
    ASSERT_TRUE(Waits());
  }
  void ReadOn(Action action = Action::OK) {
    // Presses while a dialog is open and lets time pass otherwise. The limit of 40 turns a talk
    // that never ends into a failed test instead of a hang.
    for (int press = 0; press < 40 && !Waits(); ++press)
      Shown(UIPage::Dialog) ? Do(action, "Dialog/buttom") : game.Run(0.3f);
  }
  void Choose(const std::string& option) {
    const std::string path = "NewIdeaPage/FollowMC/center/Idea_" + option;
    if (m_Hand == Hand::Touch) return Tap(path + "/Button");
    const auto& list = Widget("NewIdeaPage/FollowMC/center").Get<HandleSelect>();
    const Vector3 goal = Widget(path).LocalPosition();
    for (int press = 0; press < 3; ++press) {
      // Height decides first: a goal above means Up, one below Down. At equal height the sign of
      // its x picks the side.
      const float rise = goal.y - list.CurSelect()->Self().LocalPosition().y;
      // Not checked in the first round, so at least one direction key is pressed even if the goal
      // is lit already, and three at most.
      if (press > 0 && list.CurSelect() == &Widget(path).Get<SelectControl>()) break;
      Do(rise > 0 ? Action::Up : rise < 0 ? Action::Down : goal.x > 0 ? Action::Right : Action::Left);
    }
    EXPECT_EQ(list.CurSelect()->Self().Name(), "Idea_" + option);
    Do(Action::OK);
  }

  void PlayThrough(Action reading, Hand hand) {
    m_Hand = Hand::Keys;
    // A failed assertion in Open() leaves just Open(); this passes the failure on and stops here.
    ASSERT_NO_FATAL_FAILURE(Open());
    TakeUp(hand);
    for (const std::string& option : GetParam().choices) {
      Shot(GetParam().name + option);
      Choose(option);
      ReadOn(reading);
    }
    // Some talks close the page with their last answer, others go on waiting and have to be left.
    if (Waits()) Do(Action::Idea, "NewIdeaPage/operateBack/Button");
    ExpectControlBack();
    // Written as equalities, these also check the other talks: the Ferryman's must not finish
    // quest 19, and a refused Boy earns no achievement.
    EXPECT_EQ(IsIn(24, nowDoing), GetParam().name == "Ferryman");
    EXPECT_EQ(IsIn(19, finished), GetParam().name == "Maker");
    const auto helper = AchievementMgr::Instance().getAchievementByID(460015)->State();
    EXPECT_EQ(helper == Achievement::EAchievementState::done, GetParam().name == "Boy");
    if (!GetParam().name.starts_with("Boy")) return;
    Enter(1, 3);
    Put({10.9f, 2.5f});
    EXPECT_EQ(MyPlayer::Instance()->IsLock(), GetParam().name != "Boy") << "he asks again until she has helped him";
  }

  /// With the page waiting, or somewhere in the first choice.
  void CutShort(const std::function<void()>& cut) {
    // Starts from the same seed in each run, and being static goes on to new moments when tests
    // repeat in one process.
    static std::mt19937 dice;  // --gtest_repeat tries other moments
    for (const bool chooses : {false, true}) {
      ASSERT_NO_FATAL_FAILURE(Open());
      if (chooses) Choose(GetParam().choices.front());
      const float seconds = std::uniform_real_distribution(0.0f, 3.0f)(dice);
      // Names the random moment in a failure, so it can be tried again.
      SCOPED_TRACE(fmt::format("chosen: {}, after {} s", chooses, seconds));
      game.Run(seconds);
      cut();
      ExpectControlBack();
    }
  }

  void ExpectControlBack() {
    EXPECT_TRUE(PlayGoesOn());
    // Neither page may be left behind, nor the flag that she has one open.
    EXPECT_FALSE(Shown(UIPage::NewIdeaPage) || Shown(UIPage::Dialog) || MyPlayer::Instance()->IdeaOpen);
    EXPECT_EQ(Widget("MainPage/Container/PlayerInfo").Get<CanvasGroup>().Alpha(), 1);
    EXPECT_TRUE(Page<UIPageBase>(UIPage::MainPage).Hears(Action::Idea));
  }
};

// Becomes part of the test's name, where googletest takes letters, digits and underscores but no
// spaces.
std::string NameOfTalk(const testing::TestParamInfo<TalkWith>& talk) { return talk.param.name; }

}

TEST_P(OurIdeas, ArePlayedThroughByKeys) { PlayThrough(Action::OK, Hand::Keys); }
TEST_P(OurIdeas, ArePlayedThroughByPad) { PlayThrough(Action::OK, Hand::Pad); }
TEST_P(OurIdeas, ArePlayedThroughByTouch) { PlayThrough(Action::OK, Hand::Touch); }
// Skipping the words must lead to the same quests and achievements as reading them.
TEST_P(OurIdeas, LoseNothingWhenTheirWordsAreSkipped) { PlayThrough(Action::Cancel, Hand::Keys); }

TEST_P(OurIdeas, AreCutShortByADeath) {
  CutShort([this] { Die(); });
}

TEST_P(OurIdeas, AreCutShortByTheTitle) {
  CutShort([this] {
    Script("backToTitle()");
    ASSERT_TRUE(game.RunTo(EGameState_LogIn));
    game.Run(0.5f);
    EXPECT_TRUE(MyPlayer::Instance()->IsLock()) << "nobody steers her behind the title";
    Press({Key::Return, Key::Return});
    Arrive();
  });
}

// Maker is an option here, not the talk of that name further down.
INSTANTIATE_TEST_SUITE_P(Ford, OurIdeas,
                         testing::Values(TalkWith{"Ferryman", 1, 1, {"WhyMe", "Maker", "WhatToSay", "Errand"}}),
                         NameOfTalk);
// Same place, three answers: just Share helps him.
INSTANTIATE_TEST_SUITE_P(Mill, OurIdeas,
                         testing::Values(TalkWith{"Boy", 1, 3, {"Share"}}, TalkWith{"BoyRefused", 1, 3, {"Keep"}},
                                         TalkWith{"BoyIgnored", 1, 3, {"Silent"}}),
                         NameOfTalk);
INSTANTIATE_TEST_SUITE_P(Beacon, OurIdeas, testing::Values(TalkWith{"Maker", 3, 4, {"Scold", "Listen", "River"}}),
                         NameOfTalk);
