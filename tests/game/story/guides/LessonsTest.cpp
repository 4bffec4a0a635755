/*
 * Plays the guides of the game from start to end and checks that play goes on once they are over.
 * A Lesson row names a guide and the place where it begins; Begin turns the row into a running
 * level with the guide on screen, Follow answers whatever page is showing one step at a time, and
 * ExpectPeace looks at what is left behind. The parameterised tests go through with keys, pad and
 * touch, or break off halfway by a death or by the title. The tests after them use a TestGame and
 * a Bot without the fixture, and look at when lessons come, how hard the first fights are, and
 * where the game saves by the water.
 */
#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/XueYinGuidePage.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/Bot.h"

// The guides of our own places, each where it stands.

namespace {

using Kind = EGuideType;
using Hand = PlayerTest::Hand;
using Language = LocalSymbolData::Language;

// One test parameter. Level and part go to the game on its command line, and the spot is where she
// is put once the level runs, with z as 0.
struct Lesson {
  EGuideType kind;
  int level, part;
  Vector2 spot;
  const char* setUp = "";  // a script for what would have happened on her way
  // The guide comes from opening what stands at the spot, so Begin interacts there before it waits
  // for a page.
  bool inChest = false;
  // Guides that follow from this one. Begin leaves them unfinished and IsThrough waits for them
  // too, so a follower missing here would be finished beforehand and not be played.
  std::vector<EGuideType> leadsTo{};
};

const Lesson OfTheFord[] = {{Kind::Move, 1, 1, {19, 3.6f}},
                            {Kind::Idea, 1, 1, {11.5f, 2.5f}},
                            {Kind::Attack,
                             1,
                             1,
                             {31, 6.9f},
                             "removeSceneObject(374)->createMonster(1,QJSwordman,361,false,W1_idle_1,W1_idle_1)->"
                             "wait(0.05)->changeAI(1,DSGuide,true)"},
                            {Kind::SkillCombo, 1, 2, {31, 2.6f}, "", false, {Kind::SkillUI}},
                            {Kind::UsePotion, 1, 2, {48.5f, 2.6f}},
                            {Kind::GetGS, 1, 3, {8.5f, 2.6f}, "", true},
                            {Kind::Roll, 1, 3, {65.5f, 2.6f}, "removeSceneObject(313)->mcFightState(true)"},
                            {Kind::Quell, 1, 4, {8, 3.1f}, "startGuide(Quell,8)"}};
const Lesson Drills[] = {{Kind::DBSkill, 1, 2, {9, 2.6f}},
                         {Kind::GSSkill, 1, 3, {17, 2.6f}, "", false, {Kind::ChangeWeapon}}};
// A set-up may be a bare number as well as a chain of commands, since both go through
// RunScriptByJudgeString.
const Lesson OfTheMountain[] = {{Kind::GetLB, 2, 1, {16, 2.6f}, "", true},
                                {Kind::XueYin, 2, 1, {32.6f, 6.1f}, "", true},
                                {Kind::SSD, 2, 4, {10.5f, 2.6f}},
                                {Kind::Rotate, 3, 1, {21, 11.7f}},
                                {Kind::RotateDir, 3, 2, {43, 2.6f}, "3261"},
                                {Kind::RotateDir_2, 3, 2, {43, 2.6f}, "3262"}};

// GoogleTest finds this by the type of its argument, so it has to stay in the namespace of Lesson.
// The text becomes the end of the test's name, which must be unique within a suite and hold only
// letters, digits and underscores.
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << ToText(lesson.kind); }

class Lessons : public PlayerTest, public testing::WithParamInterface<Lesson> {
 protected:
  // Needs a living player, as the pointer is not tested here. Arrives tests it first while a level
  // is still loading.
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static GameGuideMgr& Guides() { return GameGuideMgr::Instance(); }
  static bool AGuideShows() {
    return std::ranges::any_of(std::array{UIPage::NewGuidePage, UIPage::SkillUIGuidePage, UIPage::XueYinGuidePage,
                                          UIPage::DualBladeGuidePage, UIPage::GreatSwordGuidePage},
                               Shown);
  }
  // With an empty leadsTo the second half is true, and the guide's own end decides alone.
  static bool IsThrough() {
    return Guides().IsGuideEnd(GetParam().kind) &&
           std::ranges::all_of(GetParam().leadsTo, [](EGuideType kind) { return Guides().IsGuideEnd(kind); });
  }

  // Counts game frames at 60 to the second, so 4 seconds are at most 240 frames. The condition is
  // asked before each frame and once more at the end, so one that comes true in the last frame
  // still counts. It is called again after it held, and should therefore change nothing.
  bool Until(float seconds, const std::function<bool()>& holds) {
    for (int frame = 0; frame < int(seconds * 60) && !holds(); ++frame) game.Frames(1);
    return holds();
  }
  bool Arrives() {
    return Until(20, [] { return MyPlayer::Instance() && She().Postion().x > -900 && Shown(UIPage::MainPage); });
  }

  // Starts the level afresh, clears other guides out of the way, prepares the scene and puts her
  // on the spot, in that order. A failed ASSERT leaves only this function, which is why callers
  // wrap it in ASSERT_NO_FATAL_FAILURE.
  void Begin(Hand hand, Language language = Language::English) {
    const Lesson& lesson = GetParam();
    game.Restart(EGameState_CG, {fmt::format("--level={},{}", lesson.level, lesson.part)});
    UIManager::Instance().SetLanguage(language);
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20) && Arrives());
    // Other guides are ended first, or one of them could show up in place of the one to be tested.
    // The loop relies on None standing behind the real kinds. For GSSkill, both it and
    // ChangeWeapon stay open.
    for (int kind = 0; kind < int(Kind::None); ++kind)
      if (EGuideType(kind) != lesson.kind && !std::ranges::count(lesson.leadsTo, EGuideType(kind)))
        Guides().Finish(EGuideType(kind));
    TakeUp(hand);
    // One fixture object serves all three hands in EveryHandGetsThrough, so without this the tides
    // of one hand would count against the next.
    m_Tides = 0;
    game.Run(0.6f);
    ScriptMgr::Instance().RunScriptByJudgeString(lesson.setUp);
    game.Frames(2);
    She().SetPostion({lesson.spot, 0});
    game.Run(0.3f);
    if (lesson.inChest) Do(Action::Interaction, "MobileInputView/ShowPanel/Function/Btn_H");
    ASSERT_TRUE(Until(4, AGuideShows));
  }

  /// The next thing that the guide asks for, or a moment of waiting.
  void Follow() {
    // This is the moment of waiting: it passes on each call, even if no page asks for anything. If
    // several pages show, the order of the tests below decides which is answered.
    game.Run(0.3f);
    if (Shown(UIPage::SkillUIGuidePage)) return GoToTab("Skill");
    if (Shown(UIPage::XueYinGuidePage)) return WearARune();
    // A card that does not hold her gets no press; the step then falls through to the other pages.
    if (Shown(UIPage::NewGuidePage) && She().IsLock()) return Do(Action::OK, "NewGuidePage/nextButton");
    // While she is locked the page is being read; once she is free it wants the move itself.
    if (Shown(UIPage::DualBladeGuidePage))
      return She().IsLock() ? Do(Action::OK, "DualBladeGuidePage/nextButton") : SoulTide();
    if (!Shown(UIPage::GreatSwordGuidePage)) return;
    if (She().IsLock()) return Do(Action::OK, "GreatSwordGuidePage/Center/J");
    if (StepUpToPartner()) Do(Action::SpeacilAttack, "MobileInputView/ShowPanel/Function/Btn_K");
  }

  // Takes two steps of Follow: the first opens the menu from the main page, and the next finds
  // MenuPage showing and goes to the tab.
  void GoToTab(const std::string& tab) {
    if (Shown(UIPage::MenuPage)) return Do(Action::Tab, "MenuPage/menuButton/" + tab);
    Do(Action::Property, "MainPage/Container/PlayerInfo/propertyButton");
  }

  // Does one step for the state the page is in and returns, so the caller has to come back until
  // the guide ends. The first comparison relies on the order of ESubState: everything up to
  // ChangeToXueYin still needs the menu tab.
  void WearARune() {
    using enum XueYinGuidePage::ESubState;
    const auto state = Page<XueYinGuidePage>(UIPage::XueYinGuidePage).State();
    if (state <= ChangeToXueYin) return GoToTab("Blood");
    if (state == Active_end) return Do(Action::Cancel, "XueYinGuidePage");
    // Here the hands part: the key and the trigger are pressed with a length of 1.2, while a
    // finger taps the button once.
    if (state == Active_infoEnd && m_Hand == Hand::Keys) return Press({Key::H}, 1.2f);
    if (state == Active_infoEnd && m_Hand == Hand::Pad) return Press({PadControl::LeftTrigger}, 1.2f);
    if (state == Active_infoEnd) return Tap("XueYinActivePage/bg1/waikuang/neikuang2/xueYin/ActivePanel/ActiveButton");
    if (state == Equip_enter) return Do(Action::OK, "XueYinActivePage/bg1/Select/equip");
    // Only touch in the state Equip_infoEnd is checked; for other hands and states the condition
    // is true at once.
    EXPECT_TRUE(state != Equip_infoEnd || m_Hand != Hand::Touch || Widget("XueYinGuidePage/Equip_Mask").Active())
        << "the first tap is to count";
    // Without the mask the page still waits for an OK. With it, a rune has to be chosen from the
    // list.
    if (!Widget("XueYinGuidePage/Equip_Mask").Active()) return Do(Action::OK, "XueYinGuidePage");
    const std::string runes = "XueYinEquipPage/SelectXueyinPanel/xueYinList/Container/GridBase";
    // The path needs the name of the first entry, which is looked up as the test runs. The list
    // must not be empty, as front() has no answer then.
    Do(Action::OK, runes + "/" + Widget(runes).Children().front()->Name());
  }

  // Puts her 2.2 to the left of the partner, so one at x 17 has her at 14.8. Monster 900 goes
  // before 901; with neither there she stays where she is and the answer is false.
  bool StepUpToPartner() {
    game.Run(0.6f);
    const Character* partner = Monster::Find(900) ? Monster::Find(900) : Monster::Find(901);
    if (partner) She().SetPostion(partner->Postion() - Vector3(2.2f, 0, 0));
    return partner;
  }

  // Enters down, right and attack by whichever hand is in use. She stands to the left of the
  // partner, so right is towards him. Without a partner nothing is entered and no try is counted.
  void SoulTide() {
    using Finger = PointerEvent::Kind;
    if (!StepUpToPartner()) return;
    ++m_Tides;
    // Holds for 4 frames and lets go for 4, so the two directions take 16 frames on keys or pad.
    const auto tap = [this](auto set) {
      for (const bool down : {true, false}) set(down), game.Frames(4);
    };
    if (m_Hand == Hand::Keys)
      for (const Key key : {Key::S, Key::D}) tap([=](bool down) { down ? Input::Press(key) : Input::Release(key); });
    if (m_Hand == Hand::Pad)
      for (const auto axis : {PadControl::LeftStickY, PadControl::LeftStickX})
        tap([=](bool down) { Pads::Set(axis, !down ? 0 : axis == PadControl::LeftStickY ? -1 : 1); });
    if (m_Hand == Hand::Touch) {
      const Vector2 stick = PlaceOf("MobileInputView/JoystickCanvas/StaticJoystick");
      Point(Finger::Down, stick);
      // The finger stays down between the two ways, as on a real stick: 6 frames straight down,
      // then 6 to the right, both measured from the middle.
      for (const Vector2 way : {Vector2(0, -100), {100, 0}}) Point(Finger::Move, stick + way), game.Frames(6);
      Point(Finger::Up, stick);
    }
    Do(Action::Attack, "MobileInputView/ShowPanel/Function/Btn_J");
    // Time for the move to play out, so that the next Follow sees its result before it begins
    // another try.
    game.Run(2);
  }

  /// When she is given back, a partner who is still there is in front of her.
  void ExpectToFaceHerPartner() {
    EXPECT_TRUE(Until(6, [] { return !She().IsLock(); }));
    for (const int id : {900, 901})
      if (const Monster* partner = Monster::Find(id)) {
        EXPECT_EQ(She().FaceRight(), partner->Postion().x > She().Postion().x);
      }
  }

  // Waits first, so that a page or a lock that comes late is caught as well. Partners still
  // standing are then removed, or they could disturb her while PlayGoesOn tries her out.
  void ExpectPeace() {
    game.Run(3);
    for (const int partner : {1, 900, 901})
      if (Monster::Find(partner)) ScriptMgr::Instance().RunScript(fmt::format("removeMonster({})", partner));
    EXPECT_FALSE(AGuideShows() || She().isTest || EnemyMgr::Instance().IsPause());
    EXPECT_TRUE(Guides().GuideEvent.Empty());
    EXPECT_TRUE(PlayGoesOn());
    EXPECT_TRUE(Page<UIPageBase>(UIPage::MainPage).Hears(Action::Idea));
  }

  void CutShortBy(const char* line) {
    ASSERT_NO_FATAL_FAILURE(Begin(Hand::Keys));
    // Random::Int leaves out its upper end, so guides from XueYin on are cut after 0 to 15 steps
    // and earlier ones after 0 to 3. At 0 the blow falls as soon as the guide shows.
    const int steps = GetParam().kind >= Kind::XueYin ? 16 : 4;
    for (int step = Random::Int(0, steps); step > 0 && !IsThrough(); --step) Follow();
    ScriptMgr::Instance().RunScript(line);
    game.Run(1);
    EXPECT_FALSE(AGuideShows());
  }

  /// He has given some actions keys that do other things on pages, or that others had.
  static void MoveKeys() {
    using enum PadControl;
    // A reference, as the swaps have to reach the game's own map and not a copy.
    auto& map = BaseDataMananger::Instance().InputMapData();
    map.SwapControlKey(Action::Jump, RightTrigger);
    map.SwapControlKey(Action::BowAttack, LeftTrigger);
    map.SwapControlKey(Action::Roll, RightStickButton);
    map.SwapControlKey(Action::Attack, Action2);
    map.SwapControlKey(Action::Property, Key::J);
    map.SwapControlKey(Action::Right, Key::Q);
    map.SwapControlKey(Action::Down, Key::K);
    map.SwapControlKey(Action::Interaction, Key::M);
    // Comes after the last swap, so that prompts are told of the finished map.
    CheckKeyboardInput::Instance().PromptsChanged();
  }

  // How often SoulTide was entered since Begin, with a partner there to take it.
  int m_Tides = 0;
};

}

TEST_P(Lessons, EveryHandGetsThrough) {
  for (const auto& [hand, language] :
       {std::pair(Hand::Keys, Language::English), {Hand::Pad, Language::Chinese}, {Hand::Touch, Language::English}}) {
    SCOPED_TRACE(ToText(hand));
    ASSERT_NO_FATAL_FAILURE(Begin(hand, language));
    if (GetParam().inChest) {
      // The game must have saved at the chest while its guide is still showing, so that leaving
      // now would not lose what was in it.
      EXPECT_NEAR(GameSaveMgr::Instance().getCurSave()->Pos.x, GetParam().spot.x, 0.1f) << "it is hers already";
    }
    if (hand != Hand::Keys) MoveKeys();
    // Kinds before DBSkill have no partner to face, so they count as drilled from the start and
    // skip the check below.
    bool isDrilled = GetParam().kind < Kind::DBSkill;
    for (int step = 0; step < 100 && !IsThrough(); ++step) {
      Follow();
      // Asked once, in the step in which the guide itself ends. Waiting for IsThrough would be too
      // late for GSSkill, which goes on to ChangeWeapon.
      if (!isDrilled && Guides().IsGuideEnd(GetParam().kind)) ExpectToFaceHerPartner(), isDrilled = true;
      EXPECT_THAT(BadTexts(), testing::IsEmpty());
      Shot(fmt::format("{}-{}-{:02}", ToText(GetParam().kind), ToText(hand), step), {960, 540});
    }
    ASSERT_TRUE(IsThrough());
    EXPECT_LE(m_Tides, 1) << "the move was to pass the drill at its first try";
    if (GetParam().kind == Kind::XueYin) {
      EXPECT_TRUE(XueYinMgr::Instance().BodyEquipXueyin());
    }
    // A guide may end inside the menu, and ExpectPeace needs the main page to listen again.
    for (int presses = 0; presses < 4 && Shown(UIPage::MenuPage); ++presses)
      Do(Action::Cancel, "MenuPage/topPanel/backButton");
    ExpectPeace();
  }
}

TEST_P(Lessons, ADeathEndsIt) {
  ASSERT_NO_FATAL_FAILURE(CutShortBy("setHPPercent(MC,0)"));
  ASSERT_TRUE(Until(10, [] { return !Shown(UIPage::DeadPage); }));
  // After her return a guide could begin anew and be taken for a leftover of the one cut short.
  for (int kind = 0; kind < int(Kind::None); ++kind) Guides().Finish(EGuideType(kind));
  ASSERT_TRUE(Arrives());
  ExpectPeace();
}

TEST_P(Lessons, TheTitleEndsIt) {
  ASSERT_NO_FATAL_FAILURE(CutShortBy("backToTitle()"));
  ASSERT_TRUE(game.RunTo(EGameState_LogIn));
  // A key pressed at the title must open no page of the level she has left.
  Press({Key::C});
  EXPECT_FALSE(Shown(UIPage::MenuPage) || Shown(UIPage::MainPage));
  GameSaveMgr::Instance().StartNewSave(0);
  LevelMgr::Instance().Load(GetParam().level, GetParam().part, 0, UIPage::MainPage);
  // Done after the new save and before the level runs on, so that no guide begins in it.
  for (int kind = 0; kind < int(Kind::None); ++kind) Guides().Finish(EGuideType(kind));
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20) && Arrives());
  ExpectPeace();
}

/// The keys to run by are in the picture as she stands there, and no card holds her before her uncle has spoken. Blows
/// are explained when there is somebody to be seen, and before he strikes.
TEST(Newcomer, IsTaughtEachThingWhenItIsNeeded) {
  TestGame game;
  game.Restart(EGameState_CG, {"--level=1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  const double start = Time::Now();
  Bot bot(game);
  bot.Arrive();
  EXPECT_TRUE(ActorObjectMgr::Instance().Get<Actor>(345)->Self().TryGetBelow<KeyPrompt>());
  bot.Wait(0.1f, {Key::J, Key::Space});  // one too many, as players do who have just read
  EXPECT_FALSE(GameGuideMgr::Instance().IsGuideEnd(Kind::Move));
  bool isShownToStrike = false;
  const auto cards = [] { return UIManager::Instance().IsShown(UIPage::NewGuidePage); };
  EXPECT_FALSE(cards());
  // Judges the scene while the bot walks. It throws on a fault, and EXPECT_NO_THROW around GoTo
  // turns that into a failure.
  bot.m_Watch = [&] {
    const bool taught = GameGuideMgr::Instance().IsGuideEnd(Kind::Attack);
    const Monster* watchman = Monster::Find(1);
    // With no watchman the distance is 100, which is beyond 8, so a card shown before he exists
    // fails as well. The card has to come between 8 and 3.5 away.
    const float way = watchman ? glm::distance(Vector2(watchman->Postion()), Bot::She()) : 100;
    if (!taught && way < 3.5f) throw Bot::Stuck("she fights untaught");
    const bool shows = !taught && cards() && PlayerTest::Widget("NewGuidePage/Attack").Active();
    if (shows && way > 8) throw Bot::Stuck("nobody is there yet");
    isShownToStrike |= shows;
  };
  EXPECT_NO_THROW(bot.GoTo(48));
  EXPECT_TRUE(GameGuideMgr::Instance().IsGuideEnd(Kind::Move));
  EXPECT_TRUE(GameGuideMgr::Instance().IsGuideEnd(Kind::Attack));
  EXPECT_TRUE(isShownToStrike);
  EXPECT_LT(Time::Now() - start, 120);
}

/// He runs at whoever is there and presses one key, quickly or slowly.
TEST(Newcomer, KeepsHalfOfHisHealthInTheFirstFights) {
  TestGame game;
  for (const int everyFrames : {20, 30, 40}) {
    SCOPED_TRACE(everyFrames);
    game.Restart(EGameState_CG, {"--level=1"});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    // Seeded again for each pace and after the restart, so the three runs start from the same
    // random numbers.
    Random::Seed(uint64_t(Seeds(1)));
    MyPlayer::Instance()->setGameLevel(GameLevel::Normal);
    Bot bot(game);
    bot.Arrive();
    bot.GoTo(37);
    int frame = 0;
    for (const int watchman : {1, 2})
      bot.Until("fight him", 60, [&] {
        const Monster* he = Monster::Find(watchman);
        if (!he) return true;
        const float way = he->Postion().x - Bot::She().x;
        std::set<Key> keys;
        if (std::abs(way) > 1.6f && std::abs(way) < 10) keys.insert(Bot::Toward(he->Postion().x));
        // With 20 the key is down for 4 frames of 20, three blows a second; with 40 it is one and
        // a half. The count only moves on within a reach of 3, as && skips the increment
        // otherwise. Between 1.6 and 3 he runs and strikes at once.
        if (std::abs(way) < 3 && ++frame % everyFrames < 4) keys.insert(Key::J);
        bot.Frame(keys);
        return false;
      });
    EXPECT_GE(MyPlayer::Instance()->Property()->getCurHPPercent(), 0.5f);
  }
}

TEST(LessonsInTheReeds, AreSavedOnTheBankAndNeverOverTheWater) {
  TestGame game;
  for (const auto& [script, x, onTheBank] :
       {std::tuple(1260, 12.0f, true), {1260, 19.5f, false}, {1261, 30.0f, true}, {1261, 37.5f, false}}) {
    SCOPED_TRACE(x);
    game.Restart(EGameState_CG, {"--level=1,2"});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    Bot(game).Arrive();
    ScriptMgr::Instance().RunScriptByJudgeString(ToText(script));
    // For two seconds the lesson is ended again and again while she is held to one place, so where
    // she stands decides whether the game may save there.
    for (int frame = 0; frame < 120; ++frame) {
      for (int kind = 0; kind < int(Kind::None); ++kind) GameGuideMgr::Instance().Finish(EGuideType(kind));
      GameGuideMgr::Instance().CutShort();
      ScriptMgr::Instance().RunScript("removeMonster(900)");
      MyPlayer::Instance()->SetPostion({x, 2.6f, 0});
      game.Frames(1);
    }
    // An exact comparison is meant: on the bank the save holds the very x she was put at, and over
    // the water it must hold another.
    EXPECT_EQ(GameSaveMgr::Instance().getCurSave()->Pos.x == x, onTheBank);
  }
}

TEST(LessonsInTheReeds, LetHerStrikeAtTheEdgeOfTheBankAndNotRunAway) {
  // The most she may move in one frame. A greater step would mean that she was thrown back and did
  // not run.
  constexpr float Edge = 17, FastestFrame = 0.3f;
  TestGame game;
  game.Restart(EGameState_CG, {"--level=1,2"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  Bot(game).Arrive();
  game.LeaveOutTheStory();
  ScriptMgr::Instance().RunScriptByJudgeString("createSceneObjList(361,206)->createMonsterList(900)");
  game.Run(2);
  ScriptMgr::Instance().RunScript("changeAI(900,DSGuide,true)");
  // The partner is behind her and D is held to the right, so she runs away from him towards the
  // water.
  Monster::Find(900)->SetPostion({10, 2.6f, 0});
  MyPlayer::Instance()->SetPostion({13, 2.6f, 0});
  Input::Press(Key::D);
  bool isTold = false;
  for (int frame = 0; frame < 180; ++frame) {
    if (frame % 20 == 0) Input::Press(frame % 60 == 0 ? Key::I : Key::Space);
    if (frame % 20 == 10) Input::Release(frame % 60 == 10 ? Key::I : Key::Space);
    const float x = Bot::She().x;
    game.Frames(1);
    ASSERT_NEAR(Bot::She().x, x, FastestFrame);
    // The tip may be gone again by the last frame, so having seen it once is enough.
    isTold |= UIManager::Instance().IsShown(UIPage::ShowTipsPage);
  }
  Input::Release(Key::D);
  EXPECT_NEAR(Bot::She().x, Edge, 0.6);
  EXPECT_TRUE(isTold);
}

INSTANTIATE_TEST_SUITE_P(Ford, Lessons, testing::ValuesIn(OfTheFord), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Drills, Lessons, testing::ValuesIn(Drills), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Mountain, Lessons, testing::ValuesIn(OfTheMountain), testing::PrintToStringParamName());
