/*
 * Starts the guides that teach the controls and checks when they hold the heroine, which keys
 * dismiss them and whether they count as finished afterwards. A guide comes from a script line or
 * straight from the guide manager; the test then steps the game, presses keys and asks IsGuideEnd
 * and PlayGoesOn. Most guides are cards that lock her until they are read, some pass by
 * themselves, and the weapon drills pit her against partners set up in DrillGround. What is
 * finished is also followed through saving, loading and dying, and broken pages or tables must not
 * leave her waiting.
 */
#include <fstream>
#include <regex>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/NewGuidePage.h"
#include "game/story/guides/XueYinGuidePage.h"
#include "tests/support/PlayerTest.h"

namespace {

using GuideKind = EGuideType;
using testing::ElementsAre;
using testing::HasSubstr;

// Neither partner is there at the start; both are entries that a drill or createMonsterList brings
// in by number. The tests refer to 900 and 901 when they create, find or remove a partner.
constexpr char DrillGround[] = R"(
  <object name="MonsterFactory"><MonsterFactory/>
    <object name="A" position="4,0.1"><MonsterObject ID="900" Type="QJSwordman" Create="NoCreate"/></object>
    <object name="B" position="4,0.1"><MonsterObject ID="901" Type="QJShieldMan" Create="NoCreate"/></object>
  </object>
  <object name="TriggerRoot"><TriggerRoot/>
    <object name="A" position="0,0.1"><ScenePoint ID="3001"/></object>
    <object name="B" position="5,0.1"><ScenePoint ID="3002"/></object>
  </object>)";

class GuideRules : public PlayerTest {
 protected:
  static GameGuideMgr& Guides() { return GameGuideMgr::Instance(); }
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  // For a question such as isGuideEnd(...) the result is its answer, which is why some tests check
  // it and others ignore it.
  static bool Run(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }
  // True once either prompt to go on is fully visible. While it is still fading in, its alpha is
  // below 1 and this is false.
  static bool Offers() {
    return std::ranges::any_of(std::array{"J", "Idea_J"}, [](const std::string& prompt) {
      return Widget("NewGuidePage/" + prompt).Get<CanvasGroup>().Alpha() == 1;
    });
  }
  /// The errors so far were expected.
  std::string Errors() { return testing::PrintToString(std::exchange(game.m_Errors, {})); }
};

}

TEST_F(GuideRules, OnHardOnlyTheRiddleOfTheLampsIsExplained) {
  BeginInPlay();
  for (const GameLevel level : {GameLevel::Hard, GameLevel::Hell}) {
    She().setGameLevel(level);
    for (int number = 0; number < int(GuideKind::None); ++number) {
      const auto kind = EGuideType(number);
      // This kind has no card to show; starting it is an error, which the test of guides that
      // can't be shown covers.
      if (kind == GuideKind::MoveHold) continue;
      SCOPED_TRACE(ToText(kind));
      // Takes back what the round before has finished, so that the second difficulty doesn't find
      // its answers already there.
      Guides().Clear();
      Guides().StartGuide(kind, -1);
      const bool plays = kind == GuideKind::RotateDir || kind == GuideKind::RotateDir_2;
      // A guide that isn't played on these difficulties counts as finished at once, so a script
      // that asks for its end isn't held up.
      EXPECT_EQ(Guides().IsGuideEnd(kind), !plays);
      EXPECT_EQ(She().IsLock(), plays);
    }
  }
}

TEST_F(GuideRules, ASlotKeepsWhatIsFinishedAndPassesOverWhatItDoesntKnow) {
  BeginInPlay();
  auto& saves = GameSaveMgr::Instance();
  for (const EGuideType kind : {GuideKind::SkillUI, GuideKind::Quell, GuideKind::Idea}) Guides().Finish(kind);
  saves.SaveAll();
  // Finished after the save, so loading has to forget it again.
  Guides().Finish(GuideKind::Move);
  // Goes through another slot first, so that what is found afterwards was read from slot 0 and
  // isn't just left in memory.
  const auto loadAfterAnother = [&saves] {
    saves.LoadAll(2);
    saves.LoadAll(0);
  };
  loadAfterAnother();
  const auto kept = saves.LoadModule<GameGuideMgr::GuideSaveStr>(GameSaveMgr::EModule::Guide);
  // The numbers of SkillUI, Quell and Idea, in the order in which they were finished.
  EXPECT_THAT(kept.value().finishList, ElementsAre(12, 10, 5));
  EXPECT_TRUE(Run("isGuideEnd(Quell)"));
  EXPECT_FALSE(Run("isGuideEnd(Move)"));

  // Looks for the save by its contents and not by its name, then turns Quell's 10 into 77, which
  // no guide has.
  for (const auto& file : std::filesystem::recursive_directory_iterator(game.Folder())) {
    if (!file.is_regular_file()) continue;
    // The input stream lives only until the end of this statement, so the file is closed again
    // before it is written.
    const std::string text(std::istreambuf_iterator<char>(std::ifstream(file.path()).rdbuf()), {});
    if (text.find("finishList") != text.npos)
      std::ofstream(file.path()) << std::regex_replace(text, std::regex("<int>10</int>"), "<int>77</int>");
  }
  loadAfterAnother();
  EXPECT_THAT(Errors(), HasSubstr("there is no guide 77"));
  // The unknown number is reported and passed over. Quell is lost with it, but the entries around
  // it are still read.
  EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::Quell));
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::SkillUI));

  // A new game in another slot must not inherit what was finished in the old one.
  saves.StartNewSave(1);
  EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::SkillUI));
}

TEST_F(GuideRules, WhatSheHasReadStaysReadAfterADeathThatCutsOffAnother) {
  BeginInPlay();
  GameSaveMgr::Instance().SaveAll();
  // Finished after the save. Unlike a load from the menu of slots, a death keeps it, while the
  // guide that the death cut off stays unfinished.
  Guides().Finish(GuideKind::Move);
  Run("startGuide(Roll,60)");
  game.Run(1);
  ASSERT_TRUE(Shown(UIPage::NewGuidePage));
  Run("killCharacter(MC)");
  game.Run(8);
  ASSERT_FALSE(She().ActionStateSystem().IsDying());
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Move));
  EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::Roll));
}

TEST_F(GuideRules, ThePlayerMayGoOnAfterTheTimeThatTheScriptNames) {
  BeginInPlay();
  // The prompt comes about 0.3 s after the named time, and a missing or negative time counts as 2
  // s. Each row is checked 0.1 s before and 0.1 s after that moment: for startGuide(Attack,1) at
  // 1.2 s and at 1.4 s.
  for (const auto& [line, seconds] : {std::pair("startGuide(Attack,0)", 0.3f),
                                      {"startGuide(Attack)", 2.3f},
                                      {"startGuide(Attack,1)", 1.3f},
                                      {"startGuide(Attack,-1)", 2.3f}}) {
    SCOPED_TRACE(line);
    Run(line);
    // The same guide was finished in the pass before, so starting it again has to take that back.
    EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::Attack));
    game.Run(seconds - 0.1f);
    EXPECT_FALSE(Offers());
    game.Run(0.2f);
    EXPECT_TRUE(Offers());
    Press({Key::Return});
    game.Run(0.2f);
    EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Attack));
  }
}

TEST_F(GuideRules, WhoHammersAsACardComesAndThenReadsDoesntLoseIt) {
  BeginInPlay();
  for (const Hand hand : {Hand::Keys, Hand::Touch}) {
    SCOPED_TRACE(ToText(hand));
    TakeUp(hand);
    Run("startGuide(Attack)");
    // Presses from the moment at which the card appears are those of a player still busy fighting;
    // they must not dismiss it.
    for (int presses = 0; presses < 4; ++presses) Do(Action::OK, "NewGuidePage/soonButton");
    game.Run(0.5f);
    EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::Attack));
    // After half a second of quiet a single press is taken as an answer, although the prompt isn't
    // due for a while yet.
    Do(Action::OK, "NewGuidePage/soonButton");
    game.Run(0.2f);
    EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Attack)) << "this was meant for it";
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(GuideRules, HammeringDoesntLoseACardAndASecondTryIsHeard) {
  BeginInPlay();
  // first is the frame of the first press, counted from the start of the card, and every the
  // distance between presses. Presses at -30, 0, 30, 60 and 90 or each ninth frame from 18 on
  // leave the card standing. With 12, 48 and 84 the first is too early, but a later one comes
  // after a long enough pause and dismisses it.
  for (const auto& [first, every, isLost] : {std::tuple(-30, 30, false), {18, 9, false}, {12, 36, true}}) {
    SCOPED_TRACE(first);
    game.Run(1);
    for (int frame = -30; frame < 120; ++frame) {
      // The thirty frames before this let the first row hammer already before the card is there.
      if (frame == 0) Run("startGuide(Attack)");
      if (frame >= first && (frame - first) % every == 0) Input::Press(Key::J);
      game.Frames(1);
      Input::Release(Key::J);
    }
    EXPECT_EQ(Guides().IsGuideEnd(GuideKind::Attack), isLost);
    game.Run(1);
    // Closes the card where the presses left it standing, so that each row starts from free play.
    Press({Key::Return});
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(GuideRules, ATapIsHeardWhenTheCardComesToAskForIt) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  // The finger stays down for four frames. From 136 to 140 it spans the moment at which the card
  // begins to ask; the other two taps begin after it. None of them may be lost.
  for (const int frame : {136, 140, 146}) {  // from 138 on it asks
    SCOPED_TRACE(frame);
    Run("startGuide(Attack)");
    game.Frames(frame);
    const Vector2 right = Window::Size() * Vector2(0.75f, 0.5f);
    Point(PointerEvent::Kind::Down, right);
    game.Frames(4);
    Point(PointerEvent::Kind::Up, right);
    game.Run(1);
    EXPECT_TRUE(PlayGoesOn());
  }
}

/// Also before it asks for one.
TEST_F(GuideRules, TheKeyThatACardTeachesGoesOnFromItAndDoesWhatItSays) {
  BeginInPlay();
  // Drinking is expected to work below, so she needs health to regain.
  She().Property()->setCurHPPercent(0.5f);
  for (const Hand hand : {Hand::Keys, Hand::Pad})
    for (const auto& [kind, key, does] : {std::tuple(GuideKind::UsePotion, Action::PropUse, EActionState::healUp),
                                          {GuideKind::GetGS, Action::SpeacilAttack, EActionState::playerAttack},
                                          {GuideKind::GetLB, Action::BowAttack, EActionState::playerAttack},
                                          {GuideKind::Attack, Action::Roll, EActionState::PlayerRoll},
                                          {GuideKind::Idea, Action::Idea, EActionState::stand},
                                          {GuideKind::GetGS, Action::OK, EActionState::stand}}) {
      SCOPED_TRACE(ToText(hand) + ToText(kind) + ToText(key));
      TakeUp(hand);
      // The prompt isn't due for two seconds, yet after 0.8 s the key that the card teaches
      // already counts. Another key is passed over. The last row dismisses the card with the plain
      // confirm key, and then she does nothing more.
      Guides().StartGuide(kind, 2);
      game.Run(0.8f);
      Do(Action::Interaction);
      EXPECT_FALSE(Guides().IsGuideEnd(kind)) << "it tells of another";
      Do(key);
      EXPECT_EQ(She().CurActionState(), does);
      game.Run(2);
      EXPECT_TRUE(Guides().IsGuideEnd(kind));
      EXPECT_TRUE(PlayGoesOn());
    }
}

TEST_F(GuideRules, IdeasOpenFromTheirCardAsTheirKeyIsLetGo) {
  for (const bool holds : {false, true}) {
    BeginInPlay();
    Run("wakeUPIdea(true,1)");
    Run("startGuide(Idea)");
    game.Run(1.2f);
    Input::Press(Key::N);
    game.Run(0.1f);
    if (!holds) Input::Release(Key::N);
    // The card goes in both cases. If the key is still held, the page of ideas must not open yet,
    // as the press that opens it would still be down there.
    for (int frame = 0; frame < 240 && Shown(UIPage::NewGuidePage); ++frame) game.Frames(1);
    EXPECT_EQ(Shown(UIPage::NewIdeaPage), !holds);
    Input::Release(Key::N);
    game.Run(0.5f);
    EXPECT_TRUE(Shown(UIPage::NewIdeaPage));
  }
}

TEST_F(GuideRules, AJumpGoesOnFromTheStepsThatTellOfIt) {
  BeginInPlay();
  Guides().StartGuide(GuideKind::Move, 0.1f);
  // Two steps tell of the jump and a third of the attack, so each takes its own key. The guide
  // isn't finished before the last.
  for (const Action key : {Action::Jump, Action::Jump, Action::Interaction}) {
    game.Run(0.5f);
    EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::Move));
    Do(key);
  }
  game.Run(0.3f);
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Move));
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(GuideRules, SomeGoByThemselvesAndLeaveHerAsSheIs) {
  BeginInPlay();
  for (const EGuideType kind : {GuideKind::Roll, GuideKind::Quell, GuideKind::SSD, GuideKind::ChangeWeapon})
    for (const auto& [time, seconds] : {std::pair(-1.0f, 0.8f), {3, 3}}) {
      SCOPED_TRACE(ToText(kind));
      Guides().StartGuide(kind, time);
      game.Run(seconds);
      EXPECT_FALSE(She().IsLock() || Offers() || Guides().IsGuideEnd(kind));
      game.Run(0.5f);
      EXPECT_TRUE(Guides().IsGuideEnd(kind));
    }
  EXPECT_TRUE(PlayGoesOn());

  Run("startGuide(Roll)");
  // Something else takes the control from her while the guide runs. Since the guide didn't lock
  // her, its end mustn't unlock her either.
  She().HandleControler(false);
  game.Run(2);
  EXPECT_TRUE(She().IsLock());
}

TEST_F(GuideRules, WhatGoesByItselfLeavesThePauseKeyAloneAndWaitsBehindIt) {
  BeginInPlay();
  Run("startGuide(Quell,2)");
  game.Run(1);
  Do(Action::ESC);
  EXPECT_TRUE(Shown(UIPage::SettingPage));
  // Longer than the guide's whole time. Only the second before the pause and the half second after
  // it may count, 1.5 s of 2, so it isn't over until one more second has passed.
  game.Run(5);
  Do(Action::ESC);
  game.Run(0.5f);
  EXPECT_FALSE(Shown(UIPage::SettingPage) || Guides().IsGuideEnd(GuideKind::Quell));
  game.Run(1);
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Quell));
}

TEST_F(GuideRules, TheFirstGuideHasThreeSteps) {
  BeginInPlay();
  // A name that isn't known starts the first guide, the same one as Move, which the steps below
  // show.
  Run("startGuide(NoSuchKind,0)");
  for (const char* step : {"Space", "Space2", "J"}) {
    // Exactly one of the three entries is visible at each step.
    for (const std::string entry : {"Space", "Space2", "J"})
      EXPECT_EQ(Widget("NewGuidePage/Move/" + entry).ActiveInTree(), entry == step) << step;
    EXPECT_TRUE(She().IsLock());
    Do(Action::OK);  // too soon for its words
    EXPECT_TRUE(Widget(std::string("NewGuidePage/Move/") + step).ActiveInTree());
    game.Run(1);
    Do(Action::OK);
  }
  EXPECT_TRUE(PlayGoesOn());
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Move));
}

TEST_F(GuideRules, TheFirstGuideFollowsAChangeOfDevice) {
  BeginInPlay();
  Run("startGuide(Move,0)");
  for (const std::string step : {"Space", "Space2"}) {
    game.Run(1.3f);
    for (const auto& [hand, key] : {std::pair(Hand::Keys, "winSpace"), {Hand::Pad, "Action1_"}}) {
      TakeUp(hand);
      // The press makes the pad the device in use. It is a button that doesn't lead on, so the
      // step stays and only its picture changes.
      if (hand == Hand::Pad) Press({PadControl::Action4});
      EXPECT_THAT(Widget("NewGuidePage/Move/" + step + "/icon").Get<Image>().GetPicture()->name, HasSubstr(key));
    }
    Do(Action::OK);
  }
}

TEST_F(GuideRules, OneThatIsOvertakenIsFinishedAndDoesntCloseTheNext) {
  BeginInPlay();
  Run("startGuide(Roll,1)");
  Run("startGuide(Idea)");
  // Roll's one second runs out in this time. It had been overtaken and must not take the card of
  // Idea with it.
  game.Run(3);
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Roll));
  EXPECT_TRUE(Offers());
  Run("startGuide(Quell)");
  game.Run(1);
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::Idea));
  // The last guide doesn't hold her, so with the card gone she is free at once, and the key of
  // ideas works on the main page again.
  EXPECT_TRUE(PlayGoesOn());
  EXPECT_TRUE(Page<UIPageBase>(UIPage::MainPage).Hears(Action::Idea));
}

TEST_F(GuideRules, KeysInTextsAreThoseOfTheDeviceInHand) {
  BeginInPlay();
  const auto text = [](const char* words, size_t keys) {
    return NewGuidePage::GetImageTextString(words, std::vector(keys, SUIKeyShow{Action::Jump}), 2);
  };
  // The keys are put in from left to right, and a placeholder with no key left for it vanishes.
  // Other braces in the text stay as they are.
  EXPECT_EQ(text("a{<ICON>}b<ICON>", 1), "a{<quad name=winSpace size=168 width=1 />}b");
  EXPECT_EQ(text("plain", 8), "plain");
  // Both calls have to give an empty text: with no key at all or with nine, nothing is built,
  // while eight still work above.
  EXPECT_EQ(text("plain", 0) + text("plain", 9), "");
  EXPECT_EQ(NewGuidePage::GetStringFormat("按<ICON><ICON>。"), "按{0}{1}。");

  Run("startGuide(Attack)");
  for (const auto& [hand, keys] : {std::pair(Hand::Keys, "winJ.*winI"),
                                   {Hand::Pad, "Action3_.*Action2_"},
                                   {Hand::Touch, "Attack_Touch.*Roll_Touch"}}) {
    TakeUp(hand);
    EXPECT_THAT(Says("NewGuidePage/Attack/str"), testing::ContainsRegex(keys));
  }
}

TEST_F(GuideRules, TheFirstDrillShowsTheKeysThatPassIt) {
  BeginInPlay(DrillGround);
  Run("startGuide(DBSkill)");
  EXPECT_THAT(Says("DualBladeGuidePage/Center/step1/iconText"), testing::ContainsRegex("winS .*winD .*winJ "));
}

TEST_F(GuideRules, TheTideComesAsItsCardIsFollowed) {
  BeginInPlay(DrillGround);
  Run("startGuide(DBSkill)");
  // Gives the drill time to bring its partner and its card before the keys are entered.
  game.Run(6);
  // Each key is held for four frames and followed by three without one, so the whole sequence
  // takes 21 frames, about a third of a second.
  for (const Key key : {Key::S, Key::D, Key::J}) {
    EXPECT_FALSE(Guides().IsGuideEnd(GuideKind::DBSkill));
    Input::Press(key);
    game.Frames(4);
    Input::Release(key);
    game.Frames(3);
  }
  game.Run(8);
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::DBSkill));
}

TEST_F(GuideRules, NobodyWaitsForAGuideThatCantBeShown) {
  // Both pages exist but have no children, so the guides find nothing to show themselves with.
  // They are written before play begins.
  game.Write("UI/Page/NewGuidePage.xml", R"(<object name="NewGuidePage"/>)");
  game.Write("UI/Page/GreatSwordGuidePage.xml", R"(<object name="GreatSwordGuidePage"/>)");
  BeginInPlay();
  for (const EGuideType kind : {GuideKind::MoveHold, GuideKind::None, GuideKind::Attack, GuideKind::GSSkill}) {
    Guides().StartGuide(kind, -1);
    // Finished at once, or a script that waits for isGuideEnd would never go on. Errors() empties
    // the list each time, so each kind has to report for itself.
    EXPECT_TRUE(Guides().IsGuideEnd(kind));
    EXPECT_THAT(Errors(), testing::AnyOf(HasSubstr("no guide"), HasSubstr("GuidePage has no")));
  }
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(GuideRules, ABrokenTableOfDrillsKeepsTheLinesBeforeItsFault) {
  game.Write("Config/WeaponGuide.xml", R"x(<w><DualBlade><Detial info="lockUI(true)"/>
    <Detial/></DualBlade></w>)x");
  BeginInPlay(DrillGround);
  EXPECT_THAT(Errors(), testing::ContainsRegex("WeaponGuide.*:2"));
  Run("startGuide(DBSkill)");
  EXPECT_TRUE(ScriptMgr::Instance().LockUI);
}

TEST_F(GuideRules, ADrillThatWasCutShortHearsNothingMore) {
  BeginInPlay(DrillGround);
  for (const EGuideType drill : {GuideKind::DBSkill, GuideKind::GSSkill}) {
    // Started twice, so that a second start on top of a running drill is cut short just as well.
    for (int starts = 0; starts < 2; ++starts) Guides().StartGuide(drill, -1);
    EXPECT_EQ(She().isTest, drill == GuideKind::DBSkill);
    // Stops the drill. Its scripts are then dropped and her control is given back, so that only a
    // late message could still move the drill on.
    Guides().CutShort();
    ScriptMgr::Instance().RemoveAll();
    She().HandleControler(true);
    // These would end steps of a running drill; a drill that was cut short must stay unfinished.
    for (const auto message : {EGuideMsg::DBSkill_1_End, EGuideMsg::GSSkill_1_End, EGuideMsg::GSSkill_2_End})
      Guides().SendMessage(message);
    EXPECT_FALSE(She().isTest || Guides().IsGuideEnd(drill));
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(GuideRules, APartnerWhoFallsPassesHisStep) {
  BeginInPlay(DrillGround);
  for (const auto& [drill, partners] :
       {std::pair(GuideKind::DBSkill, std::vector{900}), {GuideKind::GSSkill, {900, 901}}}) {
    // The first drill has one partner and the second has two, one after the other. For each she is
    // held until the card is read, is then free to fight, and the partner is removed instead of
    // being beaten.
    Guides().StartGuide(drill, -1);
    for (const int partner : partners) {
      game.Run(12);
      EXPECT_TRUE(She().IsLock());
      Do(Action::OK);
      game.Run(1.5f);
      EXPECT_FALSE(She().IsLock() || Guides().IsGuideEnd(drill));
      Run(fmt::format("removeMonster({})", partner));
    }
    game.Run(6);
    EXPECT_TRUE(Guides().IsGuideEnd(drill));
    // A drill that halts the enemies for its cards has to let them go again at its end.
    EXPECT_FALSE(EnemyMgr::Instance().IsPause());
    EXPECT_TRUE(PlayGoesOn());
  }
}

/// The banner, the next partner or his card says why she can't move.
TEST_F(GuideRules, BetweenTheStepsOfADrillSomethingShowsThatSheIsHeld) {
  BeginInPlay(DrillGround);
  Run("startGuide(GSSkill)");
  game.Run(4);
  Do(Action::SpeacilAttack);
  EXPECT_EQ(She().CurActionState(), EActionState::playerAttack) << "the card tells of it";
  game.Run(1.5f);
  Run("removeMonster(900)");
  int framesForNothing = 0;
  // Watches the six seconds after the first partner is gone, until after the second has come.
  for (int frame = 0; frame < 360; ++frame) {
    game.Frames(1);
    const bool shows = std::ranges::any_of(std::array{"Center", "Down", "Finish"}, [](const std::string& part) {
      return Widget("GreatSwordGuidePage/" + part).Get<CanvasGroup>().Alpha() > 0;
    });
    // Adds 1 for a frame in which she is held although no part of the page is visible and the next
    // partner isn't there. Fewer than 30 of the 360 frames, half a second, are tolerated.
    framesForNothing += She().IsLock() && !shows && !Monster::Find(901);
  }
  EXPECT_TRUE(Monster::Find(901));
  EXPECT_LT(framesForNothing, 30);
}

TEST_F(GuideRules, WithoutARuneToActivateTheGuideLetsHerGo) {
  BeginInPlay();
  Run("startGuide(XueYin)");
  Press({Key::C});
  EXPECT_FALSE(Shown(UIPage::MenuPage)) << "the key works before it is asked for";
  game.Run(0.5f);
  // C opens the menu. Neither Escape nor K nor the back button may close it again while the guide
  // needs it.
  Press({Key::Escape, Key::C, Key::Escape, Key::K});
  Tap("MenuPage/topPanel/backButton");
  ASSERT_TRUE(Shown(UIPage::MenuPage));
  // With no rune in her bag there is nothing to activate, so these keys have to bring the guide to
  // its end instead of leaving her stuck in it.
  Press({Key::Q, Key::J, Key::J, Key::J, Key::J, Key::J});
  EXPECT_TRUE(Run("isGuideEnd(XueYin)"));
  Press({Key::K});
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(GuideRules, TheLessonOfRunesCanBeLeftAtAnyOfItsCards) {
  using enum XueYinGuidePage::ESubState;
  // Each pass starts the lesson anew, goes through that many cards and leaves at the next one. The
  // loop ends when the lesson is over before there is a card left to leave.
  for (int cards = 0;; ++cards) {
    SCOPED_TRACE(cards);
    BeginInPlay();
    for (const char* gift : {"getItem(50013,1)", "getItem(41002,1)", "getItem(10002,3)", "startGuide(XueYin)"})
      Run(gift);
    game.Run(0.6f);
    Press({Key::C, Key::E});
    for (int card = 0; card < cards; ++card) {
      const auto state = Page<XueYinGuidePage>(UIPage::XueYinGuidePage).State();
      // One card wants its key held for 1.2 s, one is passed with K, and the others go on with J.
      state == Active_infoEnd ? Press({Key::H}, 1.2f) : Press({state == Active_end ? Key::K : Key::J});
    }
    if (!Shown(UIPage::XueYinGuidePage)) break;
    const auto state = Page<XueYinGuidePage>(UIPage::XueYinGuidePage).State();
    // K isn't tried as a way out at these; at Active_end it is the very key that goes on.
    if (state == Active_end || state == Equip_enter || state == Equip_end) continue;
    Press({Key::K});
    EXPECT_TRUE(Run("isGuideEnd(XueYin)"));
    EXPECT_TRUE(Shown(UIPage::MenuPage));
    // The menu may need several presses to close, one for each page that is open in it, but not
    // more than five.
    for (int presses = 0; presses < 5 && Shown(UIPage::MenuPage); ++presses) Press({Key::K});
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(GuideRules, AGuideToTheMenuStopsHerRunAndLeavesItsPageTheKeys) {
  BeginInPlay();
  Input::Press(Key::D);
  game.Run(0.5f);
  Run("startGuide(SkillUI)");
  const float x = She().Postion().x;
  // The key was still held when the guide began. Her place was taken before the release, so a run
  // that went on would show in the check two seconds later.
  Input::Release(Key::D);
  game.Run(2);
  EXPECT_NEAR(She().Postion().x, x, 0.3);
  Press({Key::C, Key::E});
  EXPECT_TRUE(Guides().IsGuideEnd(GuideKind::SkillUI));
  EXPECT_TRUE(Page<UIPageBase>(UIPage::SkillPage).Hears(Action::Down));
}

/// A watchman stands before her, and she is poisoned.
TEST_F(GuideRules, NothingHurtsHerWhileACardHoldsHer) {
  BeginInPlay(DrillGround);
  Run("createMonsterList(900)");
  game.Run(1);
  // Health lost since the given amount; healing would make it negative.
  const auto lost = [](float before) { return before - She().Property()->getCurHP(); };
  // One unit from where the monster 900 stands, close enough for it to strike.
  She().SetPostion({3, 0.1f, 0});
  Run("startGuide(Attack,0)");
  const float whole = She().Property()->getCurHP();
  EXPECT_TRUE(Widget("NewGuidePage/Shade").Active());
  game.Run(6);
  EXPECT_EQ(lost(whole), 0);
  Do(Action::OK);
  game.Run(6);
  // The same six seconds without the card do cost her health, so the zero above is due to the card
  // and not to an idle foe.
  EXPECT_GT(lost(whole), 0) << "he would have struck";
  Run("startGuide(Roll,1)");
  // The shade belongs to cards that hold her; a guide that passes by itself shows none.
  EXPECT_FALSE(Widget("NewGuidePage/Shade").Active());
}
