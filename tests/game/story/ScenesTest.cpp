/*
 * Begins cut scenes in a running game, ends them by reading, skipping, death or a return to the
 * title, and checks what is left behind. A Scene parameter says where it plays and whether a
 * trigger or a script begins it. SetUp loads that place, Begin starts the scene, and
 * ExpectControlBack looks for leftovers. A failed ASSERT in a helper leaves just that helper,
 * which is why calls to them are wrapped in ASSERT_NO_FATAL_FAILURE.
 */
#include <random>

#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/Monster.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Bot.h"

// The cut scenes of our own story. However one of them ends, she gets control back.

namespace {

struct Scene {
  std::string name;
  int level, part;
  float seconds;    // that it lasts at least, for who presses a key every second
  int trigger = 0;  // which she crosses
  int script = 0;   // or what a fight begins at its end
  float deaf = 0;   // for so many seconds it can't be skipped yet
};

// GoogleTest finds this by its name and prints it for a parameter; without it the bytes of the
// struct would be shown.
void PrintTo(const Scene& scene, std::ostream* out) { *out << scene.name; }

class Scenes : public PlayerTest, public testing::WithParamInterface<Scene> {
 protected:
  void SetUp() override {
    game.Restart(EGameState_CG, {fmt::format("--level={},{}", GetParam().level, GetParam().part)});
    Arrive();
  }

  // Needed after each loading, not just in SetUp, as the tests go on only once she can be moved.
  void Arrive() {
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    Bot(game).Arrive();
    game.Run(0.5f);
  }

  static Actor* Trigger() { return ActorObjectMgr::Instance().Get<Actor>(GetParam().trigger); }
  // Tells whether the scene can still happen. It is also false for scenes without a trigger, so
  // callers allow for those.
  static bool IsToCome() { return Trigger() && Trigger()->Active(); }

  void Begin() {
    // A script takes precedence over a trigger, and here nothing waits for the lock.
    if (GetParam().script) return void(ScriptMgr::Instance().RunScriptListById(GetParam().script));
    ASSERT_TRUE(IsToCome());
    // She is put one unit to the left and walks right, so that she really crosses the trigger. The
    // lock shows that the scene has taken over; it gets 120 frames for that.
    MyPlayer::Instance()->SetPostion(Trigger()->Postion() + Vector3(-1, 0.1f, 0));
    Input::Press(Key::D);
    for (int frame = 0; frame < 120 && !ScriptMgr::Instance().CheckLockMC(); ++frame) game.Frames(1);
    // The key is let go before the check, as a failure there would leave the function with it
    // still pressed.
    Input::Release(Key::D);
    ASSERT_TRUE(ScriptMgr::Instance().CheckLockMC());
  }

  void BeginAndWatchAWhile(float from = 0) {
    ASSERT_NO_FATAL_FAILURE(Begin());
    static std::mt19937 dice;  // --gtest_repeat tries other moments
    // For Lights, which is deaf for 1.8 seconds, a skip is thus tried between 2 and 10 seconds.
    const float seconds = std::uniform_real_distribution(from + 0.2f, GetParam().seconds)(dice);
    m_Moment = fmt::format("after {} s", seconds);
    // With 2.5 seconds, Return is pressed in each of the first two and the remaining half just
    // passes.
    for (float left = seconds; left > 0; left -= 1) left > 1 ? Press({Key::Return}, 0.75f) : game.Run(left);
    // If the scene were already over, ending it early would prove nothing.
    ASSERT_TRUE(ScriptMgr::Instance().CheckLockMC()) << m_Moment;
  }

  /// From the slot, like after any death.
  void Die() {
    ScriptMgr::Instance().RunScript("killCharacter(MC)");
    ASSERT_TRUE(game.RunTo(EGameState_Loading, 15) || Shown(UIPage::MainPage));
    Arrive();
  }

  void ContinueFromTheTitle() {
    ScriptMgr::Instance().RunScript("backToTitle()");
    ASSERT_TRUE(game.RunTo(EGameState_LogIn));
    game.Run(0.5f);
    Press({Key::Return, Key::Return});
    Arrive();
  }

  // Goes through what a scene can take over: input, menu, player panel, dialog, captions, bubbles,
  // comics and camera. These are EXPECTs, so one run reports all that was left behind.
  void ExpectControlBack() {
    SCOPED_TRACE(m_Moment);
    game.Run(0.6f);
    EXPECT_TRUE(PlayGoesOn());
    EXPECT_TRUE(Page<MainPage>(UIPage::MainPage).CanOpenCorESC());
    const Object& panel = Widget("MainPage/Container/PlayerInfo");
    EXPECT_TRUE(panel.ActiveInTree() && panel.Get<CanvasGroup>().Alpha() == 1);
    EXPECT_FALSE(Shown(UIPage::Dialog) || Shown(UIPage::CaptionPage) || Widget("MainPage/Skip").Active());
    for (const auto* bubble : UIManager::Instance().AttachPoint()->GetAllBelow<DialogPaoNew>())
      EXPECT_FALSE(bubble->IsOnScreen());
    EXPECT_THAT(ScriptMgr::Instance().m_SpineList, testing::IsEmpty());
    EXPECT_THAT(ScriptMgr::Instance().m_SpineOnceList, testing::IsEmpty());
    EXPECT_TRUE(CameraMgr::Instance().AutoCamera()->IsFollowing());
  }

  std::string m_Moment;
};

class ScenesAfterAFight : public Scenes {};

// Shared by two suites, so that both use the same times.
const Scene Lights{"Lights", 1, 4, 10, 0, 1441, 1.8f};

/// From the maker on she gets control back only for a walk, so these begin at the beacon and end on the title.
class LastScenes : public Scenes {
 protected:
  static constexpr int Landing = 311;     // the trigger of the ending
  static constexpr int TheBoat = 460032;  // its achievement

  /// As the bot does, up to some frame within so many seconds.
  void ReadOnAWhile(int seconds) {
    static std::mt19937 dice;
    // For 14 seconds this draws from 1 to 840 frames.
    int frames = std::uniform_int_distribution(1, seconds * 60)(dice);
    m_Moment += fmt::format(", after {} frames", frames);
    Bot bot(game);
    bot.m_Watch = [&] {
      // Throwing is the way out of Listen in the middle of a talk. If the talk ends first, nothing
      // is thrown and the expectation below fails.
      if (--frames == 0) throw Bot::Stuck("enough");
    };
    EXPECT_THROW(bot.Listen(), Bot::Stuck) << m_Moment;
  }

  static bool IsAtTitle() {
    const auto& states = GameStateMgr::Instance();
    return states.IsIn(EGameState_CG) || states.IsIn(EGameState_LogIn);
  }

  /// Closes the game, if it isn't over, and plays on; whatever awaits her has begun.
  void GoOn() {
    // At the title already, the script line would be out of place, so it is run only from within a
    // game.
    if (GameStateMgr::Instance().IsIn(EGameState_Run)) ScriptMgr::Instance().RunScript("backToTitle()");
    ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));
    game.Run(0.5f);
    Press({Key::Return, Key::Return});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(4);
  }

  /// Skips whatever can be skipped, and answers the maker.
  void HurryTo(const std::function<bool()>& there) {
    Bot bot(game);
    bot.m_Watch = [&] {
      if (Shown(UIPage::MainPage) && Widget("MainPage/Skip").Active()) ScriptMgr::Instance().Skip();
    };
    // The skipping happens in the bot's watch, while the condition itself moves the game on and
    // presses A before it looks whether the goal is reached.
    bot.Until("hurry on", 60, [&] {
      bot.Frame();
      bot.Wait(0.5f, {Key::A});
      return there();
    });
  }
};

}

TEST_P(Scenes, AreReadAndNeverComeAgainAfterASave) {
  ASSERT_NO_FATAL_FAILURE(Begin());
  Bot bot(game);
  bot.m_Watch = [this, frame = 0]() mutable {
    // Takes a picture at frames 58, 118, 178 and so on, once in sixty.
    if (++frame % 60 == 58) Shot(fmt::format("{}_{:04}", GetParam().name, frame));
  };
  bot.Listen();
  ExpectControlBack();
  // A scene begun by a script has no trigger that could stay behind.
  if (!GetParam().trigger) return;
  // Saved after the scene, the game comes back from the death without the trigger.
  ScriptMgr::Instance().RunScript("autoSave()");
  ASSERT_NO_FATAL_FAILURE(Die());
  EXPECT_FALSE(IsToCome());
}

TEST_P(Scenes, AreSkippedAtAnyMoment) {
  ASSERT_NO_FATAL_FAILURE(BeginAndWatchAWhile(GetParam().deaf));
  if (Page<MainPage>(UIPage::MainPage).IsSkipNew()) game.Run(1);
  Do(Action::Cancel);
  ExpectControlBack();
}

TEST_P(ScenesAfterAFight, AreNotSkippedByTheLastSwingsButThenSayHow) {
  ASSERT_NO_FATAL_FAILURE(Begin());
  // Five blows fall while the scene is still deaf. The comic must survive them, and the hint on
  // how to skip must show afterwards.
  Press({Key::K, Key::K, Key::K, Key::K, Key::K});
  game.Run(1.5f);
  EXPECT_THAT(ScriptMgr::Instance().m_SpineList, testing::SizeIs(1)) << "the comic";
  EXPECT_TRUE(Object::Find("ComicSkip(Clone)"));
}

TEST_P(Scenes, AreCutShortByADeath) {
  ASSERT_NO_FATAL_FAILURE(BeginAndWatchAWhile());
  ASSERT_NO_FATAL_FAILURE(Die());
  ExpectControlBack();
  // Nothing was saved since the scene began, so its trigger has to be there again.
  EXPECT_TRUE(IsToCome() || !GetParam().trigger);
}

TEST_P(Scenes, AreCutShortByTheTitle) {
  ASSERT_NO_FATAL_FAILURE(BeginAndWatchAWhile());
  ASSERT_NO_FATAL_FAILURE(ContinueFromTheTitle());
  ASSERT_EQ(LevelMgr::Instance().m_Part, GetParam().part);
  ExpectControlBack();
  EXPECT_TRUE(IsToCome() || !GetParam().trigger);
}

TEST_P(LastScenes, WhoSkipsThemAllHasSeenTheBoatLand) {
  const double start = Time::Now();
  ASSERT_NO_FATAL_FAILURE(Begin());
  HurryTo(IsAtTitle);
  // Stricter than the limit of 60 within HurryTo, and it includes the beginning of the scene.
  EXPECT_LT(Time::Now() - start, 50);
  EXPECT_TRUE(game.RunTo(EGameState_LogIn));
  EXPECT_EQ(AchievementMgr::Instance().getAchievementByID(TheBoat)->State(), Achievement::EAchievementState::done);
}

/// With the fall of the last master the game is finished. Until "The End" the rest of the story awaits her.
TEST_P(LastScenes, WhoQuitsAfterTheLastFightGoesOnWhereTheStoryIs) {
  constexpr int GreatLantern = 72, Maker = 110;
  const LevelMgr& levels = LevelMgr::Instance();
  // This test doesn't use Begin: it sets up the last fight itself, with the quest and two
  // positions that take her forward.
  ScriptMgr::Instance().RunScript("setQuestState(18,nowDoing)");
  for (const float x : {492.0f, 494.0f}) {
    MyPlayer::Instance()->SetPostion({x, -0.7f, 0});
    game.Run(0.2f);
  }
  game.Run(6);
  ASSERT_TRUE(Monster::Find(GreatLantern));
  // 72 is GreatLantern, written out because the script line is plain text.
  ScriptMgr::Instance().RunScript("setHPPercent(72,0)");
  game.Run(5);
  EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);

  ASSERT_NO_FATAL_FAILURE(GoOn());
  ASSERT_TRUE(levels.IsCurrent(3, 4));
  EXPECT_TRUE(Monster::Find(Maker) && ScriptMgr::Instance().CheckLockMC()) << "he speaks to her";
  // Skips on until the story has moved to the next place and she has arrived there, so that the
  // coming return to the title falls in the middle of it.
  HurryTo([&] { return levels.IsCurrent(1, 5) && levels.HasArrived(); });
  game.Run(1);

  ASSERT_NO_FATAL_FAILURE(GoOn());
  ASSERT_TRUE(levels.IsCurrent(1, 5));
  HurryTo(IsAtTitle);

  ASSERT_NO_FATAL_FAILURE(GoOn());
  ASSERT_TRUE(levels.IsCurrent(3, 4));
  // Once the story has been seen to its end, neither of the two is there again.
  EXPECT_FALSE(Monster::Find(GreatLantern) || Monster::Find(Maker));
  ExpectControlBack();
  Bot(game).Leave(false);
  EXPECT_TRUE(levels.IsCurrent(3, 3)) << "the way back is open";
}

TEST_P(LastScenes, CutShortTheyLeaveHerAtTheFootOfTheBeaconOrAtDawn) {
  // Four runs in one game: a death and a return to the title, first at the beacon and then at
  // dawn.
  for (const bool atDawn : {false, true})
    for (const bool dies : {true, false}) {
      m_Moment = fmt::format("at dawn: {}, by death: {}", atDawn, dies);
      if (atDawn) {
        // Dawn is loaded directly, and she is set upon the trigger of the ending instead of
        // walking there.
        LevelMgr::Instance().Load(1, 5, 0, UIPage::MainPage);
        game.Frames(2);
        ASSERT_NO_FATAL_FAILURE(Arrive());
        MyPlayer::Instance()->SetPostion(ActorObjectMgr::Instance().Get<Actor>(Landing)->Postion());
      } else {
        ASSERT_NO_FATAL_FAILURE(Begin());
      }
      // Waits up to 900 frames for the first dialog, so that the random moment is counted from the
      // talk and not from the way to it.
      for (int frame = 0; frame < 900 && !Shown(UIPage::Dialog); ++frame) game.Frames(1);
      ASSERT_TRUE(Shown(UIPage::Dialog)) << m_Moment;
      ReadOnAWhile(atDawn ? 40 : 14);
      ASSERT_NO_FATAL_FAILURE(dies ? Die() : ContinueFromTheTitle());
      EXPECT_TRUE(atDawn ? LevelMgr::Instance().IsCurrent(1, 5) : LevelMgr::Instance().IsCurrent(3, 4)) << m_Moment;
      // At dawn she comes back with her movement still limited, at the beacon with full control.
      EXPECT_EQ(MyPlayer::Instance()->CurPlayerState, atDawn ? PlayerState::Limit : PlayerState::Normal) << m_Moment;
      if (atDawn) game.Run(5);  // she wonders aloud
      ExpectControlBack();
    }
}

// Uses the scene's name instead of an index in the test name, so names must be unique within a
// suite.
static std::string NameOf(const testing::TestParamInfo<Scene>& scene) { return scene.param.name; }

INSTANTIATE_TEST_SUITE_P(Ford, Scenes, testing::Values(Scene{"Errand", 1, 1, 7, 341}, Lights), NameOf);
INSTANTIATE_TEST_SUITE_P(Ford, ScenesAfterAFight, testing::Values(Lights), NameOf);
INSTANTIATE_TEST_SUITE_P(Mountain, Scenes,
                         testing::Values(Scene{"Tea", 2, 1, 7, 341}, Scene{"Bet", 2, 1, 3, 0, 301},
                                         Scene{"ShadowPlay", 3, 2, 12, 340}),
                         NameOf);
// The 0 seconds are never drawn from, as these tests choose their moments with ReadOnAWhile.
INSTANTIATE_TEST_SUITE_P(Beacon, LastScenes, testing::Values(Scene{"Maker", 3, 4, 0, 0, 3441}), NameOf);
