#include <random>

#include "engine/ui/Canvas.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/GameTimeMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/story/missions/MissionMgr.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Bot.h"

// The quests and ideas of our own story, in their places.

namespace {

using enum EMissionState;

bool Script(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }
bool IsIn(int quest, EMissionState state) { return MissionMgr::Instance().IsInState(quest, state); }

class Errands : public PlayerTest {
 protected:
  void Begin(int level, int part) {
    game.Restart(EGameState_CG, {fmt::format("--level={},{}", level, part)});
    Arrive();
  }
  void Enter(int level, int part) {
    LevelMgr::Instance().Load(level, part, 0, UIPage::MainPage);
    Arrive();
  }
  void Arrive() {
    game.Frames(2);
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    bot.Arrive();
    game.Run(0.5f);
  }
  void Put(Vector2 place) {
    MyPlayer::Instance()->SetPostion({place.x, place.y + 0.1f, 0});
    game.Run(0.3f);
  }
  void Die() {
    Script("killCharacter(MC)");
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
  EXPECT_TRUE(IsIn(11, nowDoing) && Script("isSmallTalkActive(11)"));
  Enter(1, 2);
  Die();
  Put({50, 2.5f});
  EXPECT_TRUE(IsIn(12, nowDoing));
  bot.GoTo(55);
  bot.FightItOut();
  EXPECT_TRUE(IsIn(12, finished) && IsIn(13, nowDoing));
}

TEST_F(Errands, TheThirdLanternPaysOnceAndForGood) {
  Begin(1, 1);
  Script("acceptQuest(24)");
  const Vector2 footholds[] = {{27.6f, 9.4f}, {28, 2.5f}, {56.4f, 8.6f}};
  for (const int part : {2, 1, 3}) {
    EXPECT_TRUE(IsIn(24, nowDoing));
    Enter(1, part);
    Put(footholds[part - 1]);
    Shot(fmt::format("Stranded{}", part));
    bot.Take(250);
  }
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Souls), 30);
  Script("autoSave()");
  Die();
  Script("acceptQuest(24)");
  EXPECT_TRUE(IsIn(24, finished));
}

TEST_F(Errands, TheBetIsLostByDawdlingAndWonAtTheSecondTry) {
  Begin(2, 1);
  for (const bool dawdles : {true, false}) {
    Put({13.2f, 2.5f});
    Shot("Bet");
    Press({Key::H});
    bot.Listen();
    ASSERT_TRUE(IsIn(31, nowDoing));
    Enter(2, 2);
    if (dawdles) {
      bot.GoTo(6.6f);
      bot.Wait(5);
      Shot("BetClock");
      bot.Wait(16);
      EXPECT_TRUE(IsIn(31, failed));
      Enter(2, 1);
    } else {
      bot.PlayPlace();
      EXPECT_TRUE(IsIn(31, finished));
    }
    EXPECT_TRUE(GameTimeMgr::Instance().IsTimeCountEnd(2));
    EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins) >= 88, !dawdles);
  }
}

// --- however an idea ends, she gets control back

namespace {

struct Talk {
  std::string name;
  int level, part;
  std::vector<std::string> choices;
};
void PrintTo(const Talk& talk, std::ostream* out) { *out << talk.name; }

class OurIdeas : public Errands, public testing::WithParamInterface<Talk> {
 protected:
  static bool Waits() { return NewIdeaPage::Shown() && NewIdeaPage::Shown()->Hears(Action::OK); }

  void Open() {
    const std::string& who = GetParam().name;
    Begin(GetParam().level, GetParam().part);
    if (who == "Ferryman") {
      bot.GoTo(10.5f);
      bot.GoTo(9.2f);
      Shot("Marked");
      Do(Action::Idea);
    }
    if (who == "Boy") Put({10.9f, 2.5f});
    if (who == "Maker") Script("openIdea(3)");
    ReadOn();
    ASSERT_TRUE(Waits());
  }
  void ReadOn(Action action = Action::OK) {
    for (int press = 0; press < 40 && !Waits(); ++press) Do(Shown(UIPage::Dialog) ? action : Action::Enter);
  }
  void Choose(const std::string& option) { Tap(fmt::format("NewIdeaPage/FollowMC/center/Idea_{}/Button", option)); }

  void PlayThrough(Action reading) {
    ASSERT_NO_FATAL_FAILURE(Open());
    for (const std::string& option : GetParam().choices) {
      Shot(GetParam().name + option);
      Choose(option);
      ReadOn(reading);
    }
    if (Waits()) Do(Action::Idea);
    ExpectControlBack();
    EXPECT_EQ(IsIn(24, nowDoing), GetParam().name == "Ferryman");
    EXPECT_EQ(IsIn(19, finished), GetParam().name == "Maker");
    const auto helper = AchievementMgr::Instance().getAchievementByID(460015)->State();
    EXPECT_EQ(helper == Achievement::EAchievementState::done, GetParam().name == "Boy");
  }

  /// With the page waiting, or somewhere in the first choice.
  void CutShort(const std::function<void()>& cut) {
    static std::mt19937 dice;  // --gtest_repeat tries other moments
    for (const bool chooses : {false, true}) {
      ASSERT_NO_FATAL_FAILURE(Open());
      if (chooses) Choose(GetParam().choices.front());
      const float seconds = std::uniform_real_distribution(0.0f, 3.0f)(dice);
      SCOPED_TRACE(fmt::format("chosen: {}, after {} s", chooses, seconds));
      game.Run(seconds);
      cut();
      ExpectControlBack();
    }
  }

  void ExpectControlBack() {
    EXPECT_TRUE(PlayGoesOn());
    EXPECT_FALSE(Shown(UIPage::NewIdeaPage) || Shown(UIPage::Dialog) || MyPlayer::Instance()->IdeaOpen);
    EXPECT_EQ(Widget("MainPage/Container/PlayerInfo").Get<CanvasGroup>().Alpha(), 1);
    EXPECT_TRUE(Page<UIPageBase>(UIPage::MainPage).Hears(Action::Idea));
  }
};

std::string NameOf(const testing::TestParamInfo<Talk>& talk) { return talk.param.name; }

}

TEST_P(OurIdeas, ArePlayedThrough) { PlayThrough(Action::OK); }
TEST_P(OurIdeas, LoseNothingWhenTheirWordsAreSkipped) { PlayThrough(Action::Cancel); }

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

INSTANTIATE_TEST_SUITE_P(Ford, OurIdeas,
                         testing::Values(Talk{"Ferryman", 1, 1, {"WhyMe", "Maker", "WhatToSay", "Errand"}}), NameOf);
INSTANTIATE_TEST_SUITE_P(Mill, OurIdeas, testing::Values(Talk{"Boy", 1, 3, {"Share"}}), NameOf);
INSTANTIATE_TEST_SUITE_P(Beacon, OurIdeas, testing::Values(Talk{"Maker", 3, 4, {"Scold", "Listen", "River"}}), NameOf);
