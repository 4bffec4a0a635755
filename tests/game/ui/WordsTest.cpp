/*
 * Raises notices, captions, speech bubbles, lessons and item gains through script lines, then
 * checks where they stand, in what order they come and for how long. Run hands a line to the
 * script manager, game time is let pass, and the tests read boxes, texts and alpha values from the
 * live canvas. Timing carries most of the meaning here: the seconds given in a script line and
 * those the game then runs belong together and have to be changed together. Tests that go through
 * several cases begin the game afresh for each where leftover notices would spoil the count.
 */
#include "engine/base/Text.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/items/GetThings.h"
#include "game/progression/items/ItemData.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/screen/GivesWay.h"
#include "tests/support/PlayerTest.h"

// Notices, cards and titles keep out of each other's way, and of all that stays where it is.

namespace {

class Words : public PlayerTest {
 protected:
  static void Run(std::string_view line) { ScriptMgr::Instance().RunScript(line); }
  // Within this class the name hides the text component, which therefore has to be written with
  // leading colons further down.
  static std::string Text(const char* key) { return BaseDataMananger::Instance().LSData().GetText(key); }
  static Bounds BoxOf(std::string_view widget) { return BoxOf(Widget(widget)); }
  // Turns two opposite corners into canvas coordinates. That gives the true box for moved and
  // scaled widgets, but not for rotated ones.
  static Bounds BoxOf(const Object& object) {
    const Bounds own = object.LocalBounds();
    return {Vector2(object.ToWorld(Vector3(own.min, 0))), Vector2(object.ToWorld(Vector3(own.max, 0)))};
  }
  // Strict comparisons, so boxes that merely share an edge don't count as overlapping.
  static bool Overlap(const Bounds& a, const Bounds& b) {
    return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
  }
  static bool IsOnScreen(const Bounds& box) {
    const Bounds screen{{0, 0}, Canvas::Reference * Canvas::Scale()};
    return Overlap(box, screen) && box.min.x >= 0 && box.min.y >= 0;
  }
  /// What can be read on the canvas with any Chinese character in it.
  static std::vector<std::string> ChineseBelow(const Object& widget) {
    std::vector<std::string> found;
    const auto* group = widget.TryGet<CanvasGroup>();
    // A widget that is inactive or fully faded hides all that is below it, so the search doesn't
    // go down there.
    if (!widget.Active() || (group && group->Alpha() == 0)) return found;
    if (const auto* text = widget.TryGet<::Text>())
      for (std::string_view left = text->GetText(); !left.empty();)
        if (NextCharacter(left) >= U'一') found = {widget.Path() + ": " + text->GetText()}, left = {};
    for (const Object* child : widget.Children()) std::ranges::copy(ChineseBelow(*child), std::back_inserter(found));
    return found;
  }
  static bool TitleShows() { return Widget("MainPage/LevelTitle").Get<CanvasGroup>().Alpha() > 0.9f; }
};

}

TEST_F(Words, StandApartWhateverComesAtOnce) {
  for (const Hand hand : {Hand::Keys, Hand::Touch}) {
    BeginInPlay();
    TakeUp(hand);
    Run("startGuide(Quell,6)");
    Run("showSceneTips(SceneTips,Tip_Ring,4)");
    Run("showCaptions(Tip_Guarding,4)");
    Run("dialogPaoNew(Story_Ford_7,4,MC)");
    // Long enough for all four to have come and shorter than the 4 s that the briefest of them
    // last, so they are measured while they stand together.
    game.Run(1.5f);
    const Bounds boxes[] = {BoxOf("NewGuidePage/Quell"), BoxOf("ShowTipsPage/buttomIcon"),
                            BoxOf("CaptionPage/buttom/buttomIcon"),
                            BoxOf(ScriptMgr::Instance().m_DialogPaoList.at(0)->Self().Child("buttomIcon"))};
    Shot("words" + std::to_string(int(hand)));
    for (const Bounds& box : boxes) {
      EXPECT_TRUE(IsOnScreen(box)) << box.min.x << "," << box.min.y;
      // A box is told from the others by its address, since comparing it with itself would find an
      // overlap.
      for (const Bounds& other : boxes) EXPECT_TRUE(&box == &other || !Overlap(box, other));
    }
  }
}

/// The settings can be opened over all of them. A kind that is new belongs here.
TEST_F(Words, ThatShowAreWrittenAnewInAnotherLanguage) {
  for (const char* lesson : {"Quell,6", "Attack", "Move", "UsePotion", "Idea"}) {
    BeginInPlay();
    // Set anew for each lesson, because the round before ended in English.
    UIManager::Instance().SetLanguage(LocalSymbolData::Language::Chinese);
    Run("timeCount(1)");
    Run("showSceneTips(SceneTips,Tip_Ring,4)");
    Run("showCaptions(Tip_Guarding,4)");
    Run("dialogPaoNew(Story_Ford_7,4,MC)");
    Run("showNameCard(JianLi,0,4)");
    Run("showSceneTitle(in,Chapter_3)");
    Run(fmt::format("getItem({},1)", ItemID::Coins));
    Run(fmt::format("startGuide({})", lesson));
    game.Run(1);
    // Without this the final check would also pass if nothing had been showing at all.
    EXPECT_GT(ChineseBelow(*UIManager::Instance().AttachPoint()).size(), 3u);
    // Changed while everything is still on the canvas, so the texts must be replaced in place.
    // Notices that come later would prove nothing.
    UIManager::Instance().SetLanguage(LocalSymbolData::Language::English);
    game.Run(0.3f);
    Shot("english" + std::string(lesson));
    EXPECT_THAT(ChineseBelow(*UIManager::Instance().AttachPoint()), testing::IsEmpty()) << lesson;
  }
}

TEST_F(Words, InABubbleWaitBehindALessonAndHaveTheirFullTimeAfterIt) {
  BeginInPlay();
  game.Run(2);  // what comes with the place is over
  const auto alpha = [] { return ScriptMgr::Instance().m_DialogPaoList.at(0)->Self().Get<CanvasGroup>().Alpha(); };
  for (const char* lesson : {"startGuide(Attack)", "startGuide(SkillUI)"}) {
    SCOPED_TRACE(lesson);
    Run("dialogPaoNew(Story_Ford_7,2,MC)");
    Run(lesson);
    // Twice the bubble's 2 s. If its time ran on behind the lesson, it would be used up by now and
    // the bubble could not come back below.
    game.Run(4);
    EXPECT_EQ(alpha(), 0);
    GameGuideMgr::Instance().CutShort();
    // Still showing 1.6 s after the lesson and gone at 3.1 s, which fits a bubble whose 2 s start
    // again and not one that gets a mere remainder.
    game.Run(1.6f);
    EXPECT_EQ(alpha(), 1);
    game.Run(1.5f);
    EXPECT_EQ(alpha(), 0);
  }
}

TEST_F(Words, OfTheStoryAreReadInTurnAndComeAgainAfterAnAnswer) {
  BeginInPlay();
  // Gives an empty text while the page is closed, so the checks can also tell that nothing is
  // being said.
  const auto says = [] { return Shown(UIPage::ShowTipsPage) ? Says("ShowTipsPage/words") : ""; };
  Run("showSceneTips(SceneTips,Tip_Ring,2)");
  Run("showSceneTips(SceneTips,Tip_NoLeaving,2)");
  game.Run(1);
  EXPECT_EQ(says(), Text("Tip_Ring"));
  // This one pushes in front of the tip being read instead of queuing. Its condition comes true
  // half a second after the call, as the start time is captured at that moment.
  ShowTipsPage::Tell("StandFirst", 2, [from = Time::Now()] { return Time::Now() > from + 0.5; });
  game.Frames(1);
  EXPECT_EQ(says(), Text("StandFirst"));
  // A story tip that arrives meanwhile must wait at the end of the queue and not replace the
  // answer.
  Run("showSceneTips(SceneTips,Tip_Guarding,2)");
  game.Frames(1);
  EXPECT_EQ(says(), Text("StandFirst"));
  // The condition has been met by now. The tip that was interrupted comes again, ahead of those
  // that were waiting.
  game.Run(1);
  EXPECT_EQ(says(), Text("Tip_Ring"));
  for (const char* next : {"Tip_NoLeaving", "Tip_Guarding"}) {
    game.Run(2);
    EXPECT_EQ(says(), Text(next));
  }
  // The settings cover the last tip for a moment. It must still be there on return, and then end
  // as usual.
  Press({Key::Escape});
  game.Run(0.2f);
  EXPECT_TRUE(Shown(UIPage::SettingPage));
  Press({Key::Escape});
  EXPECT_EQ(says(), Text("Tip_Guarding"));
  game.Run(2);
  EXPECT_EQ(says(), "");
}

/// Also when somebody, or a thing, is behind them.
TEST_F(Words, OfAllThatAChestHoldsComeAtOnce) {
  for (const char* behind :
       {"", "<object name='Thing' layer='InteractiveEvent'><BoxCollider size='90,90' trigger='true'/></object>"}) {
    BeginInPlay(behind);
    // Five different amounts within one frame. Each has to become a notice of its own and not be
    // merged or queued.
    for (int gain = 1; gain <= 5; ++gain) Run(fmt::format("getItem({},{})", ItemID::Coins, gain));
    game.Run(0.5f);
    // Other kinds of notice also give way to each other, so only those that carry a GetThings are
    // counted.
    const auto isRead = [](const GivesWay* words) { return words->Stands() && words->Self().TryGet<GetThings>(); };
    EXPECT_EQ(std::ranges::count_if(GivesWay::All(), isRead), 5) << behind;
    Shot(*behind ? "gainsOverAThing" : "gains");
  }
}

/// There is room for one of them.
TEST_F(Words, OfGainsInTheMenuAreToldInTurn) {
  BeginInPlay();
  Do(Action::Property);
  for (const int gain : {1, 2}) Run(fmt::format("getItem({},{})", ItemID::Coins, gain));
  // The looks come at 0.5, 5.5 and 10.5 s. At the first, two notices exist but one stands, at the
  // second the other has its turn, and at the third both are gone.
  for (const int left : {2, 1, 0}) {
    game.Run(0.5f);
    const auto isRead = [](const GivesWay* words) { return words->Stands() && words->Self().TryGet<GetThings>(); };
    EXPECT_EQ(UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>().size(), size_t(left));
    EXPECT_EQ(std::ranges::count_if(GivesWay::All(), isRead), std::min(left, 1));
    Shot(fmt::format("gainsInMenu{}", left));
    game.Run(4.5f);
  }
}

TEST_F(Words, OfGainsAreToldAfterWhatHidesThem) {
  const auto isRead = [] {
    return std::ranges::any_of(
        GivesWay::All(), [](const GivesWay* words) { return words->Stands() && words->Self().TryGet<GetThings>(); });
  };
  // Each pair holds what covers the notice and the action that leaves it again.
  const std::pair<std::function<void()>, Action> covers[] = {
      {[] { GameGuideMgr::Instance().StartGuide(EGuideType::GetGS, 2); }, Action::OK},
      {[this] { Do(Action::Property); }, Action::Cancel},
      {[this] { Run("showReadText(Lit_1,Lit_1_Text)"); }, Action::Cancel}};
  for (const auto& [cover, leave] : covers) {
    BeginInPlay();
    Run(fmt::format("getItem({},3)", ItemID::Coins));
    game.Run(0.5f);
    EXPECT_TRUE(isRead());
    cover();
    // Longer than a notice lasts when nothing hides it, so being read afterwards shows that its
    // time stood still or began again.
    game.Run(6);
    EXPECT_FALSE(isRead());
    Do(leave);
    game.Run(1);
    EXPECT_TRUE(isRead());
  }
}

TEST_F(Words, OfGainsDoNotLieOverWhatSheReadsWhenTheyCome) {
  BeginInPlay();
  Run("showReadText(Lit_1,Lit_1_Text)");
  game.Run(0.5f);
  Run(fmt::format("getItem({},3)", ItemID::Coins));
  const auto shows = [] {
    const auto notices = UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>();
    return std::ranges::any_of(notices, [](const GetThings* one) {
      return one->Self().Child("neirong").ActiveInTree() && one->Self().Get<CanvasGroup>().Alpha() > 0;
    });
  };
  // Looks at every single frame, since a notice that flashes up for one of them would slip past a
  // check at the end.
  for (int frame = 0; frame < 360; ++frame) {
    game.Frames(1);
    ASSERT_FALSE(shows()) << frame;
  }
  Do(Action::Cancel);
  game.Run(1);
  EXPECT_TRUE(shows());
}

/// More than have a place at once.
TEST_F(Words, OfGainsThatSheLosesWithHerLifeAreNotToldInTheNext) {
  BeginInPlay();
  // The save is made before the gains, so her death takes her back to a time when she had none of
  // them.
  Run("autoSave()");
  for (int gain = 1; gain <= 8; ++gain) Run(fmt::format("getItem({},{})", ItemID::Coins, gain));
  const auto notices = [] { return UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>().size(); };
  game.Run(0.5f);
  // Counts the notices that exist, whether they have a place yet or not. Death must remove the
  // waiting ones too.
  EXPECT_EQ(notices(), 8u);
  Run("killCharacter(MC)");
  game.Frames(2);
  EXPECT_EQ(notices(), 0u);
}

TEST_F(Words, OfAGainAreReadOnceAlsoByWhoLeavesForANewChapter) {
  for (const bool isRead : {true, false}) {
    BeginInPlay();
    game.Run(1);
    Run(fmt::format("getItem({},5)", ItemID::Coins));
    // After 3 s the notice counts as read, after 0.2 s it doesn't, and then it has to be told
    // again in the new chapter.
    game.Run(isRead ? 3 : 0.2f);
    LevelMgr::Instance().Load(1, 2, 0, UIPage::LoadingPage);
    // The state is still Run right after Load, so waiting for Run at once could end before the
    // loading has begun.
    ASSERT_TRUE(game.RunTo(EGameState_Loading));
    ASSERT_TRUE(game.RunTo(EGameState_Run, 60));
    game.Run(1);
    EXPECT_EQ(UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>().empty(), isRead);
  }
}

/// She walks on at once, or when it has just begun, and her uncle speaks to her.
TEST_F(Words, ATitleIsSeenAtItsFullLengthAfterTheTalkThatCutItShort) {
  for (const bool hasBegun : {false, true}) {
    game.Restart(EGameState_CG, {"--level=1"});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    const auto isTalking = [] { return Shown(UIPage::Dialog); };
    // Stops after 3600 frames at the latest, so a condition that never comes true fails a later
    // check instead of hanging the test.
    const auto runUntil = [&](const auto& done) {
      for (int frame = 0; frame < 3600 && !done(); ++frame) game.Frames(1);
    };
    // In the second case the title has just begun to fade in when she sets off. In the first she
    // walks before that.
    if (hasBegun) runUntil([] { return Widget("MainPage/LevelTitle").Get<CanvasGroup>().Alpha() > 0; });
    Input::Press(Key::D);
    runUntil(isTalking);
    Input::Release(Key::D);
    ASSERT_TRUE(isTalking());
    game.Run(1);
    EXPECT_FALSE(TitleShows());
    // One press per piece of talk, with a limit so that a talk without an end can't hold the test
    // up.
    for (int words = 0; words < 30 && isTalking(); ++words) Press({Key::Return}, 0.2f);
    runUntil(TitleShows);
    int frames = 0;
    while (TitleShows()) game.Frames(1), ++frames;
    // Counts the frames with the title almost fully visible. A title that merely used up what was
    // left of its time would fall short, and one that never came gives 0.
    EXPECT_GT(frames, 80);
  }
}
