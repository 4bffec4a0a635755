/*
 * Starts script lines that hold the player, move the view or open pages, ends them in several ways
 * and checks that play is as it was before. A round begins lines, may cut them short, then lets a
 * make-believe player press on until she answers him, and only then looks at the monsters, the HUD
 * and the camera. One test tries each taker alone, one tries chosen meetings of several, and one
 * mixes them at random from a seed. The rounds of a test share one running game and its
 * singletons, so a test stops at its first failure: what is left over would spoil the next round.
 */
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/Bot.h"
#include "tests/support/wear/Chance.h"
#include "tests/support/wear/Watchdog.h"

// Whoever takes her, the keys or the view away from the player gives them back, however that ends.

namespace {

// The lines further down use these numbers: monster 1 and the boss 2 come only when
// createMonsterList asks for them, and points 400 to the left and 401 to the right are where she,
// a monster or the camera is sent.
constexpr char Objects[] = R"(
  <object name="MonsterFactory"><MonsterFactory/>
    <object name="A" position="6,0.1"><MonsterObject ID="1" Type="QJSwordman" Create="NoCreate"/></object>
    <object name="Boss" position="20,0.1"><MonsterObject ID="2" Type="JianLi" Create="NoCreate"/></object>
  </object>
  <object name="TriggerRoot"><TriggerRoot/>
    <object name="A" position="-8,0.1"><ScenePoint ID="400"/></object>
    <object name="B" position="8,0.1"><ScenePoint ID="401"/></object>
  </object>)";

// Idea 7 has no beHold, and its lines never close it; 8 and 9 have it, and their lines end with
// closeIdea. The raw string needs the x in its delimiter because the scripts contain a bracket
// followed by a quote, which would end a plain one.
constexpr char Ideas[] = R"x(<ideas>
  <Idea ID="7"><ideaSYS ideaKEY="A" script="showReadText(a,b)"/><ideaSYS ideaKEY="B" script="startGuide(Attack,0)"/></Idea>
  <Idea ID="8" beHold="true"><ideaSYS ideaKEY="A" script="startGuide(Attack,0)"/></Idea>
  <Idea ID="9" beHold="true"><ideaSYS ideaKEY="A" script="startGuide(Attack,0)"/><ideaSYS ideaKEY="B" script="showReadText(a,b)"/></Idea>
</ideas>)x";

/// What takes something, and gives it back after {0} seconds.
constexpr const char* Takers[] = {"lockMC(true)->wait({0})->lockMC(false)",
                                  "lockMC(true)->lockUI(true)->wait({0})->lockUI(false)->lockMC(false)",
                                  "questScene(true)->wait({0})->questScene(false)",
                                  "skip(true)->wait({0})->skip(false)",
                                  "fadeMCUI(true)->wait({0})->fadeMCUI(false)",
                                  "playDialog(a,b)->wait({0})->closeDialog()",
                                  "playDialogMove(a,b,401)->wait({0})->closeDialog()->cameraFollowMC()",
                                  "showCaptions(a,{0})",
                                  "showCaptionsDialog(a,b)->closeCaptions()",
                                  "dialogPaoWait(a,MC)->closeDialogPao()",
                                  "dialogPaoNew(a,{0},MC)",
                                  "showReadText(a,b)",
                                  "openIdea(7)",
                                  "openIdea(8)->wait({0})->closeIdea()",
                                  "startGuide(Attack,{0})",
                                  "startGuide(Idea,0)",
                                  "startGuide(Roll,{0})",
                                  "startGuide(SkillUI)",
                                  "startGuide(XueYin)",
                                  "cameraMoveToTarget(400,{0})->wait({0})->cameraFollowMC()",
                                  "cameraMove(3,1,0.3,{0},0.5)",
                                  "cameraRotate(10,0.3,{0},0.5)",
                                  "cameraScale(0.8,0.3,{0},0.3)",
                                  "cameraLock({0})",
                                  "hideObj(true,MC)->wait({0})->recoverAllHideObj()",
                                  "hideObj(true,1)->wait({0})->recoverAllHideObj()",
                                  "objMoveTo(MC,401,false,{0})",
                                  "objSpecialMoveTo(MC,400,false,{0},run)",
                                  "objMoveTo(1,400,false,{0})",
                                  "createMonsterList(1)->wait({0})->removeMonster(1)",
                                  "slowMotion(0.3,{0})",
                                  "sceneBlackEffect(true,{0},0.2,0.2)",
                                  "playComic(Comic_Lights,play)->wait({0})->waitFor(isAnimationEnd(Comic_Lights))"};

/// What comes together, and what is before the player then. A step is a key, another place, her death,
/// or lines: of a cut scene, of a quest, of one that runs them all at once, or of a plain script.
struct Meeting {
  std::vector<std::string_view> steps;
  // Compared word for word with WhatIsBefore, so the pages stand in the order in which that method
  // asks for them and not in that of their opening.
  std::string_view before;
};
// Each step is followed by 1.7 seconds, and 0.5 more pass before the look. In the first meeting
// that is 3.9 seconds: the second scene, of 0.2 seconds, ended long ago, but the first, of 6, must
// still hold her. A lock that forgot how many had asked for it would let her go here.
const Meeting Meetings[] = {
    {{"scene: wait(6)->closeDialog()", "scene: wait(0.2)->closeDialog()"}, "held"},
    {{"C", "scene: wait(3)->closeDialog()", "Escape"}, "held"},
    {{"Escape", "scene: wait(3)->closeDialog()", "Escape"}, "held"},
    {{"quest: wait(60)->closeDialog()", "at once: lockMC(true)->wait(60)->lockMC(false)", "place"}, "free"},
    {{"lockMC(true)->lockUI(true)->sendMCtoTarget(0,true,90,1,true)->wait(1)->lockUI(false)->lockMC(false)"}, "free"},
    {{"createMonsterList(2)->wait(0.3)->setBossHPActive(true)->wait(60)->closeDialog()", "place"}, "free"},
    {{"lockMC(true)", "lockUI(true)", "death"}, "free"},
    {{"startGuide(SkillUI)", "startGuide(Roll,0.2)"}, "held SkillUIGuidePage"},
    {{"startGuide(XueYin)", "startGuide(Roll,0.2)"}, "held XueYinGuidePage"},
    {{"startGuide(SkillUI)", "startGuide(XueYin)"}, "held XueYinGuidePage"},
    {{"startGuide(XueYin)", "startGuide(SkillUI)"}, "held SkillUIGuidePage"},
    {{"showReadText(a,b)->startGuide(Attack,0)"}, "held ReadLiterature NewGuidePage"},
    {{"showReadText(a,b)->startGuide(Attack,0)", "Return"}, "held ReadLiterature"},
    {{"startGuide(Attack,0)->showReadText(a,b)", "Escape"}, "held NewGuidePage"},
    {{"openIdea(7)", "Return"}, "held ReadLiterature"},
    {{"openIdea(9)->wait(60)->closeIdea()", "Return", "Return"}, "held ReadLiterature NewIdeaPage"},
    {{"dialogPaoWait(a,MC)->closeDialogPao()", "C", "Return", "Escape"}, "free bubble"},
    {{"dialogPaoWait(a,MC)->closeDialogPao()", "Escape", "Return", "Escape"}, "free bubble"},
    {{"createMonsterList(1)", "hideObj(true,1)->wait(60)->recoverAllHideObj()"}, "free"}};

// The random test makes one of these from a number below 5, so the values must run from 0 to 4
// without a gap, and that bound must grow with them.
enum class Cut { Not, Place, Clear, Death, Title };
ENUM_NAMES(Cut, Not, Place, Clear, Death, Title)

class GivenBack : public PlayerTest {
 protected:
  void SetUp() override {
    // Has to be written before the play begins, so that the game starts with these ideas.
    game.Write("Config/IdeaForm.xml", Ideas);
    BeginInPlay(Objects);
    Scripts().RunScript("autoSave()");  // where she comes back from a death
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static ScriptMgr& Scripts() { return ScriptMgr::Instance(); }

  static void Start(const std::string& lines, bool isCutScene = false) {
    const auto list = Scripts().CreateScriptList(nullptr);
    list->AddText(lines);
    // Set before Start, so that the list is a cut scene from its first line on.
    list->IsCutScene = isCutScene;
    list->Start();
  }

  // Tries a step as a key first, then as one of the two words, then as lines with or without a
  // kind before the colon. A word that is also the name of a key would thus be taken for the key.
  void Take(std::string_view step) {
    Key key{};
    if (FromText(step, key)) return Press({key});
    if (step == "place") return CutShort(Cut::Place);
    if (step == "death") return CutShort(Cut::Death);
    const size_t colon = step.find(": ");
    // For "quest: wait(60)->closeDialog()" the colon is at 5, so the kind is "quest" and the lines
    // start at 7. Without a colon, npos + 2 wraps round to 1; the lines are then wrong but unused,
    // since the whole step is started instead. A step must therefore have at least one character.
    const std::string kind(colon == step.npos ? "" : step.substr(0, colon)), lines(step.substr(step.find(": ") + 2));
    if (kind.empty()) return Start(std::string(step));
    if (kind == "scene") return Start(lines, true);
    // Both kinds are lists of a mission. A quest goes through its lines in sequence, the other
    // kind starts them together, and the two switches are set accordingly.
    const auto list = Scripts().CreateMissionScriptList(lines, {1, 0}, kind == "at once");
    list->SetSequence(kind == "quest");
    list->Start();
  }

  static std::string WhatIsBefore() {
    std::string text = She().IsLock() ? "held" : "free";
    for (const UIPage page : {UIPage::SettingPage, UIPage::MenuPage, UIPage::ReadLiterature, UIPage::SkillUIGuidePage,
                              UIPage::XueYinGuidePage, UIPage::NewGuidePage, UIPage::NewIdeaPage})
      if (Shown(page)) text += " " + ToText(page);
    // Counts only a bubble that waits for a key; one that passes by itself asks nothing of the
    // player.
    for (const auto& [speaker, bubble] : Scripts().m_DialogPaoList)
      if (bubble && bubble->IsOnScreen() && bubble->Waits()) text += " bubble";
    return text;
  }

  // Only sets the end going. Death and the load of a place go on over the next frames, so whoever
  // needs them finished must wait, as GoOn does.
  void CutShort(Cut cut) {
    if (cut == Cut::Place) LevelMgr::Instance().Load(90, 1, 0, UIPage::MainPage);
    if (cut == Cut::Clear) Scripts().RunScript("clearAllScript()");
    if (cut == Cut::Death) She().Property()->setCurHP(0);
    if (cut == Cut::Title) Scripts().RunScript("backToTitle()");
  }

  // --- what a player does who wants to go on

  /// She answers him, and nothing is under way any more.
  static bool IsHis() {
    // The guides for SkillUI and XueYin aren't in this list, but they hold her, as the meetings
    // show, so the question about the lock covers them. HasArrived comes before the questions to
    // her, which are therefore not asked while a place is still loading.
    for (const UIPage page : {UIPage::Dialog, UIPage::CaptionPage, UIPage::NewGuidePage, UIPage::MenuPage,
                              UIPage::SettingPage, UIPage::NewIdeaPage, UIPage::ReadLiterature})
      if (Shown(page)) return false;
    return LevelMgr::Instance().HasArrived() && !She().IsLock() && !She().ActionStateSystem().IsDying() &&
           !Scripts().IsAhead("");
  }

  /// Reads, answers and leaves what is before him, until she is his again.
  void GoOn() {
    // Gives up after 100 rounds without a word, so the caller has to ask IsHis again.
    for (int press = 0; press < 100 && !IsHis(); ++press) {
      // After the way to the title there is no play to go back to, so a level is loaded from
      // there, and the title's page is closed by hand.
      if (GameStateMgr::Instance().IsIn(EGameState_LogIn)) {
        LevelMgr::Instance().Load(90, 1, 0, UIPage::BeginPage);
        game.Frames(2);
        UIManager::Instance().Close(UIPage::BeginPage);
      }
      // No key helps while a place loads or she dies. Each such round lets 10 × 0.05 = 0.5 seconds
      // pass and uses up one of the 100.
      if (!LevelMgr::Instance().HasArrived() || She().ActionStateSystem().IsDying()) {
        game.Frames(10, 0.05f);
        continue;
      }
      try {
        Bot(game).Frame();  // through scenes, ideas and guides
      } catch (const Bot::Stuck&) {
      }
      // In these three pages Return and Escape take turns, Return in even rounds and Escape in odd
      // ones, so that a page which hears only one of them is still left. Elsewhere it is always
      // Return.
      const bool leaves = Shown(UIPage::ReadLiterature) || Shown(UIPage::MenuPage) || Shown(UIPage::SettingPage);
      // Asked once more, since the bot's frame may have been enough and a further key would then
      // go to the running game.
      if (!IsHis()) Press({leaves && press % 2 ? Key::Escape : Key::Return});
    }
  }

  // Names the monsters whose tree or animation stands still, for the message of a failure; an
  // empty text means that there are none. Those that are dead or not yet ready stand still by
  // right and are passed over.
  static std::string WhoIsFrozen() {
    std::string text;
    for (const Monster* monster : ActorObjectMgr::Instance().Get<Monster>()) {
      if (!monster->IsReady() || monster->CurActionState() == EActionState::dead) continue;
      if (monster->AI()->IsRunning() && monster->Animation()->Skeleton()->m_TimeScale > 0) continue;
      text += fmt::format("one in the state {} and the tree {}. ", ToText(monster->CurActionState()),
                          monster->AI()->TreeName());
    }
    return text;
  }

  /// Everything is as if nothing had been.
  void ExpectAllGivenBack() {
    GoOn();
    EXPECT_TRUE(IsHis()) << WhatIsBefore();
    game.Run(2);
    for (int frames = 0; frames < 60 && !WhoIsFrozen().empty(); ++frames) game.Frames(1);  // a blow may just have hit
    EXPECT_EQ(WhoIsFrozen(), "");
    // Only now, since the look at who is frozen could not have found monster 1 any more.
    Scripts().RunScript("removeMonster(1)");
    game.Run(0.5f);

    const auto& hud = Page<MainPage>(UIPage::MainPage);
    EXPECT_FALSE(hud.QuestShow() || Scripts().LockUI || Widget("MainPage/Skip").Active());
    EXPECT_TRUE(Widget("MainPage/Container/PlayerInfo").Active());
    // This bar is put away by being moved far down and not by being switched off, so its position
    // tells whether it is gone.
    EXPECT_LT(Widget("MainPage/Container/bossInfo").AnchoredPosition().y, -1000) << "the bar of a boss is left";
    EXPECT_TRUE(PlayGoesOn());
    EXPECT_EQ(Widget("MainPage/Container/PlayerInfo").Get<CanvasGroup>().Alpha(), 1);

    const Object& view = CameraMgr::Instance().AutoCamera()->Self();
    EXPECT_EQ(view.Rotation(), 0);
    // The camera follows her only this far from the middle. With her at 25 it is expected at 20.4,
    // give or take 3; with her at 5, around 5.
    constexpr float FromTheMiddle = 20.4f;  // the view stays within the place
    EXPECT_NEAR(view.Position().x, std::clamp(She().Postion().x, -FromTheMiddle, FromTheMiddle), 3);
    EXPECT_NEAR(CameraMgr::Instance().CurScale(), 1, 0.01);
  }
};

}

TEST_F(GivenBack, WhateverTakesItAndHoweverThatEnds) {
  for (const char* taker : Takers)
    for (const Cut cut : {Cut::Not, Cut::Place, Cut::Clear}) {
      // The 2 goes into the lines as their seconds, so a wait(2) still has 1.3 to go when the cut
      // comes after 0.7. With Cut::Not the lines come to their own end while GoOn plays.
      const std::string lines = Fill(taker, {"2"});
      SCOPED_TRACE(fmt::format("{}, cut short by {}", lines, ToText(cut)));
      Start(lines);
      game.Run(0.7f);
      CutShort(cut);
      ExpectAllGivenBack();
      if (HasFailure()) return;
    }
}

TEST_F(GivenBack, EachOfSeveralHoldsHerAndOnePageHearsAKey) {
  for (const auto& [steps, before] : Meetings) {
    SCOPED_TRACE(testing::PrintToString(steps));
    for (const std::string_view step : steps) {
      Take(step);
      game.Run(1.7f);
    }
    while (She().ActionStateSystem().IsDying() || !LevelMgr::Instance().HasArrived()) game.Frames(1);
    game.Run(0.5f);
    EXPECT_EQ(WhatIsBefore(), before);
    // Several meetings wait for 60 seconds; clearing them ends that, and nothing of theirs may
    // stay behind.
    Scripts().RunScript("clearAllScript()");
    ExpectAllGivenBack();
    if (HasFailure()) return;
  }
}

TEST_F(GivenBack, AllOfItAtOnceAndInAnyOrder) {
  constexpr Key Keys[] = {Key::J, Key::K, Key::I, Key::Space, Key::Return, Key::Escape, Key::C, Key::N, Key::A, Key::D};
  const int first = Asked("SEED", 1);
  for (int seed = first; seed < first + Seeds(10) && !HasFailure(); ++seed) {
    // The text is what brings this round back alone: SEED sets the first round and SEEDS=1 makes
    // it the only one.
    const Watchdog watchdog(fmt::format("SEED={} SEEDS=1", seed));
    // Each choice of the round is drawn from here, in order. One more draw anywhere changes what
    // all later ones give, and an old seed then tells another story.
    Chance chance{uint64_t(seed)};
    std::string story;
    for (size_t lists = 1 + chance.Below(3); lists > 0; --lists) {
      std::string lines;
      // One to three takers joined by arrows, with none after the last, since steps has come down
      // to 1 there.
      for (size_t steps = 1 + chance.Below(3); steps > 0; --steps)
        lines += Fill(chance.Pick(Takers), {ToText(chance.Between(0, 2))}) + (steps > 1 ? "->" : "");
      const bool isCutScene = chance.OneIn(3);
      story += fmt::format("{}{}\n", isCutScene ? "scene: " : "", lines);
      Start(lines, isCutScene);
      for (size_t presses = chance.Below(4); presses > 0; --presses) {
        const Key key = chance.Pick(Keys);
        story += fmt::format("{}, ", ToText(key));
        Press({key}, chance.Between(0.02f, 0.4f));
      }
    }
    // Up to 89 frames, so that the cut may fall at the very start of the lines or well into them.
    game.Frames(int(chance.Below(90)));
    const auto cut = Cut(chance.Below(5));
    // Set only here because the story isn't complete before; it lists the lists, the keys and the
    // cut in the order in which they came.
    SCOPED_TRACE(fmt::format("{}{}, cut short by {}", story, watchdog.Again(), ToText(cut)));
    CutShort(cut);
    ExpectAllGivenBack();
  }
}
