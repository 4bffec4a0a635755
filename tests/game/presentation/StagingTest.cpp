/*
 * Tests what script lines do to the picture and the actors in it: comics, titles, screen effects,
 * HUD parts, fades and story clips. The tests feed lines to the script runner, let frames or
 * seconds go by and then look at the objects and pages, so the run lengths are part of what is
 * expected. The Staging fixture starts in play, and most of its comic tests end by proving that
 * pages, camera, her skeleton and the keys are back. The cut-short suites break a show off half
 * way and look for leftovers. The StagedActors tests follow hiding and clips on single actors.
 */
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/effects/ScreenEffect.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/looks/GhostTrail.h"
#include "game/core/MessageManager.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/screen/ColorFades.h"
#include "game/presentation/staging/Vanishing.h"
#include "game/ui/hud/NameKey.h"
#include "game/ui/pages/MainPage.h"
#include "tests/game/presentation/StageTest.h"
#include "tests/support/Battlefield.h"

namespace {

// A fade is read from the skeleton's own material, because the object itself stays active while it
// turns transparent.
float Opacity(const Actor& who) { return who.Animation()->Skeleton()->OwnMaterial().Get<float>("_TextureAlpha"); }
bool HasShadow(const Actor& who) { return who.Self().Child("Shadow(Clone)").Active(); }

class Staging : public StageTest {
 protected:
  void SetUp() override { BeginInPlay(); }

  static bool PagesShow() { return UIManager::Instance().AttachPoint()->Active(); }
  static bool ComicShows() { return CameraMgr::Instance().UISpineRoot()->TryChild("Comic_Lights"); }
  // Has to be the last step of a test: its Escape opens a page, so the play it has just checked
  // doesn't go on afterwards.
  void ExpectPlayAgain() {
    EXPECT_FALSE(ComicShows());
    EXPECT_TRUE(PagesShow());
    EXPECT_TRUE(Lens().Active());
    EXPECT_TRUE(She().Animation()->Skeleton()->IsOn());
    EXPECT_TRUE(PlayGoesOn());
    Do(Action::ESC);
    EXPECT_TRUE(Shown(UIPage::SettingPage) || Shown(UIPage::MenuPage)) << "the HUD hears its keys";
  }
};

using StagedActors = Battlefield;

// The point 430 stands at x = 4, which is where the story skeleton is later expected to hang.
constexpr char PointAhead[] = R"(<object name="TriggerRoot"><TriggerRoot/>
  <object name="Point" position="4,0"><ScenePoint ID="430"/></object></object>)";

}

// --- comics

TEST_F(Staging, AComicHasTheScreenToItselfAndGivesItBack) {
  // The tips page at the end is a marker: it can only show once the wait for the comic has let go.
  Scene("playComic(Comic_Lights,play)->waitFor(isAnimationEnd(Comic))->showSceneTips(Wrong,Chapter_1,1)");
  game.Run(6);
  EXPECT_FALSE(PagesShow());
  EXPECT_FALSE(Lens().Active());
  EXPECT_TRUE(She().IsLock());
  Shot("comic");
  // The script has no skip(true), so Escape must neither end the comic nor let the script reach
  // the tips page.
  Press({Key::Escape});
  EXPECT_TRUE(ComicShows()) << "it stands in no part that may be skipped";
  EXPECT_FALSE(Shown(UIPage::ShowTipsPage));
  game.Run(3);
  EXPECT_TRUE(Shown(UIPage::ShowTipsPage));
  game.Run(2);
  ExpectPlayAgain();
}

TEST_F(Staging, AComicAndATitleKeepTheirPlacesOnAnyScreenAndUnderAnyZoom) {
  const Object& root = *CameraMgr::Instance().UISpineRoot();
  Script("playComic(Comic_Lights,play)");
  root.Child("UI_LevelTitle").SetActive(true);
  // The sizes are 16:9, 4:3 and about 20:9, the last one with two zooms. The expected places are
  // the same in each pass, so neither the shape of the screen nor the camera's zoom may move the
  // comic or the title.
  for (const auto& [screen, zoom] :
       {std::pair(Vector2(160, 90), 0.7f), {{120, 90}, 1}, {{200, 90}, 1}, {{200, 90}, 1.5f}}) {
    // Each pass opens its own window and closes it at the end. The script and three frames come in
    // between, so that the places are measured after the new size and zoom have taken effect.
    Window::Open({.title = "test", .size = screen, .offscreen = true});
    Script(fmt::format("cameraScale({},0.01)", zoom));
    game.Frames(3);
    // From the middle of the screen, in the pixels of a page.
    const auto expectAt = [&, size = screen](Vector3 world, Vector2 expected) {
      // Dividing by the canvas scale turns screen pixels into page pixels, so one set of numbers
      // serves all sizes, with a tolerance of one page pixel.
      const Vector2 seen = (Camera::Main()->WorldToPixels(world) - size / 2.0f) / Canvas::ScaleOn(size);
      EXPECT_LT(glm::distance(seen, expected), 1) << size.x << " wide: " << seen.x << ", " << seen.y;
    };
    const Object& page = root.Child("Comic_Lights").GetBelow<Skeleton>().Self();
    expectAt(page.Position(), {-960, -540});
    // One unit is 100 page pixels: 19.2 by 10.8 units from the corner at (-960, -540) lead to
    // (960, 540), the opposite corner of a 1920 by 1080 page.
    expectAt(page.ToWorld({19.2f, 10.8f, 0}), {960, 540});
    expectAt(root.Child("UI_LevelTitle").ToWorld({6, 0, 0}), {372, 455});
    Window::Close();
  }
}

TEST_F(Staging, ASkipEndsEveryComicThatWasReached) {
  // Without a skip the wait(20) would hold the scene far longer than the 2.6 seconds this test
  // runs, so play can only be back because the skip jumped to skip(false), past both comics.
  Scene("skip(true)->playComic(Comic_Lights,play)->playComic(Comic_Lights,play)->wait(20)->skip(false)");
  // The presses come at 0.4 and 1.1 seconds. The check before the second one proves that the first
  // was ignored, and the second has to end both comics.
  for (const float seconds : {0.4f, 0.7f}) {
    game.Run(seconds);
    ASSERT_TRUE(ComicShows()) << "a press in its first moment was meant for what came before";
    Do(Action::Cancel);
  }
  game.Run(1.5f);
  ExpectPlayAgain();
}

TEST_F(Staging, AFingerSkipsAComicOnlyByItsButton) {
  Scene("skip(true)->playComic(Comic_Lights,play)->wait(20)->skip(false)");
  // A tap is a press and a release at one place. The second that follows gives a skip the time to
  // take effect, so the checks after a tap can look at once.
  const auto tap = [this](Vector2 place) {
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Point(kind, place);
    game.Run(1);
  };
  game.Run(1.5f);
  tap({100, 100});
  ASSERT_TRUE(ComicShows()) << "he taps along";
  // The prompt's icon is looked up only now, since its place on the screen decides what counts as
  // the button.
  tap(Vector2(Object::Find("ComicSkip(Clone)")->Child("Skip/Icon").Position()));
  EXPECT_FALSE(ComicShows());
  EXPECT_TRUE(PagesShow());
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Staging, AComicSaysHowToSkipItIfItCanBe) {
  // Both passes play the same comic, and only the argument of skip(), 0.8 seconds in, differs. The
  // prompt may appear in the second pass alone.
  for (const bool skips : {false, true}) {
    Scene(fmt::format("playComic(Comic_Lights,play)->wait(0.8)->skip({})->waitFor(isAnimationEnd(Comic))->skip(false)",
                      skips));
    const Object* prompt = nullptr;
    // Looks for the prompt after each frame and stops at the first sight of it. When no skip is
    // allowed, all 120 frames go by and the pointer stays null.
    for (int frame = 0; frame < 120 && !prompt; ++frame, game.Frames(1)) prompt = Object::Find("ComicSkip(Clone)");
    ASSERT_EQ(prompt != nullptr, skips);
    Shot("ComicSkip");
    if (prompt) {
      const Vector2 place(prompt->Child("Skip/Icon").Position());
      for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Point(kind, place, 0);
    }
    // A skipped comic has to be gone after 1.5 seconds. The other one gets 8 more seconds to play
    // to its end, because the next pass starts its own comic.
    game.Run(skips ? 1.5f : 8);
    EXPECT_FALSE(ComicShows() || Object::Find("ComicSkip(Clone)"));
  }
  ExpectPlayAgain();
}

TEST_F(Staging, NoSceneWaitsForAQuestionThatCantBeAnswered) {
  // Each wait asks something that has no answer here. The tips page is the last step, so seeing it
  // after 0.3 seconds proves that none of the four waits held the script up.
  Scene(
      "waitFor(isQuestInState(97,finished))->waitFor(enemyRemain(some))->waitFor(isSmallTalkFinish())->"
      "waitFor(nothing)->showSceneTips(Wrong,Chapter_1,1)");
  game.Run(0.3f);
  EXPECT_TRUE(Shown(UIPage::ShowTipsPage));
  using testing::HasSubstr;
  // Takes the errors out and leaves the list empty, so that these expected ones don't stay behind
  // in the game's record.
  EXPECT_THAT(std::exchange(game.m_Errors, {}),
              testing::ElementsAre(HasSubstr("no quest 97"), HasSubstr("(some)"), HasSubstr("no whole number")));
}

TEST_F(Staging, AComicInACutSceneLeavesHerToTheScene) {
  // The list is built by hand because it must be marked as a cut scene before it starts.
  const auto scene = ScriptMgr::Instance().CreateScriptList(nullptr);
  scene->AddText("playComic(Comic_Lights,play)->wait(11)->fadeMCUI(false)");
  scene->IsCutScene = true;
  scene->Start();
  // After 10 seconds the comic is over but the wait(11) is not, so she must still be locked: the
  // end of the comic may not free her while the scene goes on. Two seconds later the scene has
  // ended too.
  game.Run(10);
  EXPECT_FALSE(ComicShows());
  EXPECT_TRUE(She().IsLock());
  game.Run(2);
  ExpectPlayAgain();
}

TEST_F(Staging, NoScriptWaitsForWhatIsNotThere) {
  // Pairs a line that names a missing comic, clip or title with the name a later wait would ask
  // about. That question has to be answered with "ended", or a script would wait for good.
  for (const auto& [line, name] : {std::pair("playComic(Nothing,play)", "Nothing"),
                                   {"playComic(Comic_Lights,nothing)", "Comic_Lights"},
                                   {"playSpine(MC,nothing)", "MC"},
                                   {"playSpine(Nothing,nothing,MC)", "MC"},
                                   {"showSceneTitle(nothing,Chapter_1)", "Title"}}) {
    Script(line);
    game.Frames(3);
    EXPECT_TRUE(Script(fmt::format("isAnimationEnd({})", name))) << line;
    // The first letter is left out so that the text matches both "Nothing" and "nothing".
    EXPECT_TRUE(game.Logged("othing")) << line;
  }
  game.m_Errors.clear();
  EXPECT_FALSE(Script("playSpine(77,idle)"));
  EXPECT_TRUE(Script("hideObj(true,77)"));
  ExpectPlayAgain();
}

// --- cut short

class StagingCutShort : public StageTest, public testing::WithParamInterface<const char*> {};
// The other two values are script lines that are run as they stand. "death" is no script line, and
// the test turns it into zero life instead.
INSTANTIATE_TEST_SUITE_P(By, StagingCutShort, testing::Values("death", "initScene(1,1,true)", "backToTitle()"));

TEST_P(StagingCutShort, TheNextPictureIsAnOrdinaryOne) {
  BeginIn("1,3");
  // Piles up a hidden heroine, the screen effects and a comic before the cut, so that a single one
  // that isn't undone shows up in the checks below.
  for (const char* line :
       {"hideObj(true,MC)", "grayscale(0,99)", "exposure(0,0,99,0,1)", "contrast(0,1,0,99,0)", "invert(0,99)",
        "motionBlur(0,true)", "stunBlur(0,0,0,1,0,0,0)", "directionBlur(0,0,0,0,1,1,0,99,0)",
        "darkCorner(1,1,1,1,0,99,0)", "playComic(Comic_Lights,play)"})
    Script(line);
  ScriptMgr::Instance().RunScript("setGhostEffect(0,true)", &She());
  game.Frames(10);
  const std::string_view how = GetParam();
  // The cast to void gives both arms of the conditional the same type, as the result of Script
  // isn't wanted here.
  how == "death" ? She().Property()->setCurHP(0) : void(Script(how));
  game.Run(1.5f);

  EXPECT_TRUE(UIManager::Instance().AttachPoint()->Active());
  EXPECT_FALSE(Object::Find("Comic_Lights"));
  EXPECT_TRUE(Lens().Active());
  for (const auto* effect : Lens().GetAll<ScreenEffect>())  // the curves grade the place, or drain it at her death
    EXPECT_TRUE(!effect->IsOn() || dynamic_cast<const CurvesEffect*>(effect)) << effect->Name();
  // The component may be missing altogether, which is as good as being off.
  if (const auto* invert = Lens().TryGet<MyInvert>()) {
    EXPECT_FALSE(invert->IsOn());
  }
  EXPECT_EQ(Opacity(She()), 1);
  EXPECT_TRUE(HasShadow(She()));
  EXPECT_FALSE(She().Self().GetBelow<GhostTrail>().m_On);
  // Back at the title there is no play to show her in, so her skeleton has to be off there and on
  // after the other two cuts.
  EXPECT_EQ(She().Animation()->Skeleton()->IsOn(), how != "backToTitle()");
  // Death leaves her in the same place, where the rain goes on. The other two cuts leave that
  // place, and its rain has to go with it.
  EXPECT_EQ(Object::Find("Rain") != nullptr, how == "death");
}

// --- across the screen

TEST_F(Staging, TitleAndWarningComeAndGo) {
  // The title is full after 2 seconds and gone after 5. Its object stays below the root and is
  // only switched off, while the one of the warning is removed.
  const auto& words = Widget("MainPage/LevelTitle").Get<CanvasGroup>();
  const Object& root = *CameraMgr::Instance().UISpineRoot();
  Script("showSceneTitle(in,Chapter_1)");
  game.Run(2);
  EXPECT_GT(words.Alpha(), 0.95f);
  Shot("title");
  game.Run(3);
  EXPECT_LT(words.Alpha(), 0.05f);
  EXPECT_FALSE(root.Child("UI_LevelTitle").Active());

  Script("enemyWarning()");
  game.Run(0.6f);
  EXPECT_GT(Camera::Main()->WorldToView(root.Child("BattleIn").GetBelow<Skeleton>().Self().Position()).y, 0.7f);
  Shot("ambush");
  game.Run(1);
  EXPECT_FALSE(root.TryChild("BattleIn"));
}

class TitleCutShort : public StageTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(By, TitleCutShort,
                         testing::Values("initScene(2,2,true)", "backToTitle()", "playComic(Comic_Lights,play)"));

TEST_P(TitleCutShort, ItsWordsDoNotStay) {
  BeginIn("1,3");
  Script("showSceneTitle(in,Chapter_1)");
  game.Run(2);
  Script(GetParam());
  // The 20 seconds have to cover the whole comic and the title's second showing after it.
  game.Run(20);  // after a comic it is seen once more
  const auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage);
  ASSERT_TRUE(hud);
  const Object& words = hud->Self().Child("LevelTitle");
  // The words may be hidden in either way: by an inactive object above them or by an alpha of 0.
  EXPECT_TRUE(!words.ActiveInTree() || words.Get<CanvasGroup>().Alpha() == 0);
}

TEST_F(Staging, PagesAndSceneryObey) {
  Script("showNameCard(Chapter_1,0,1)");
  Script("sceneBlackEffect(true,0.5,0.1,0.1)");
  EXPECT_TRUE(UIManager::Instance().AttachPoint()->TryGetBelow<NameKey>());
  EXPECT_TRUE(Shown(UIPage::SceneBlackPage));

  Object& door = Place(R"(<object name="Door"><Sprite picture="white"/></object>)",
                       &LevelMgr::Instance().CurPartObj()->Child("SceneRoot"));
  door.SetName("Door");
  Script("fadeSceneSprite(Door,0.3)");
  // 0.65 is half way from 1 to 0.3, so the fade takes about 24 frames. After 26 it must stand at
  // exactly 0.3, without overshooting.
  game.Frames(12);
  EXPECT_NEAR(door.Get<Sprite>().m_Color.a, 0.65f, 0.03f);
  game.Frames(14);
  EXPECT_EQ(door.Get<Sprite>().m_Color.a, 0.3f);
  // Once switched off, the door stays off: the second call, with true, is expected to change
  // nothing.
  Script("sceneObjEnable(Door,false)");
  Script("sceneObjEnable(Door,true)");
  EXPECT_FALSE(door.Active());
}

TEST_F(Staging, TheHudObeys) {
  const Object &dying = Widget("MainPage/Dying"), &bar = Widget("MainPage/Container/bossInfo");
  // The unlocked pass comes first and turns the effect on, so the locked pass proves that it goes
  // off again and doesn't merely fail to start.
  for (const bool locked : {false, true}) {
    EXPECT_FALSE(Script(fmt::format("lockDyingEff({})", locked)));
    MessageManager::Instance().SendMsg("HPChange", {0.01f});
    EXPECT_EQ(dying.Active(), !locked);
  }
  for (const bool shown : {true, false}) {
    EXPECT_TRUE(Script(fmt::format("setBossHPActive({})", shown)));
    // A hidden bar may stay active but stands outside the page, which reaches 960 to each side and
    // 540 up and down from its middle.
    EXPECT_EQ(std::abs(bar.AnchoredPosition().y) < 540 && std::abs(bar.AnchoredPosition().x) < 960, shown);
    ScriptMgr::Instance().RunScript(fmt::format("showShadow({})", shown), &She());
    EXPECT_EQ(HasShadow(She()), shown);
  }
  Script("showEndTips(SceneTips,Chapter_1,1)");
  EXPECT_TRUE(Widget("ShowTipsPage/SpecialWords").Active());
}

// --- actors

TEST_F(StagedActors, SheFadesAwayAndComesBack) {
  Begin();
  Script("hideObj(true,MC)");
  // The shadow goes at once, while she herself takes about 24 frames: half transparent after 12,
  // fully after 28.
  EXPECT_FALSE(HasShadow(She()));
  m_Game.Frames(12);
  EXPECT_NEAR(Opacity(She()), 0.5f, 0.1f);
  m_Game.Frames(16);
  EXPECT_EQ(Opacity(She()), 0);
  Script("hideObj(false,MC)");
  m_Game.Frames(28);
  EXPECT_EQ(Opacity(She()), 1);
  EXPECT_TRUE(HasShadow(She()));
  // Coming back also has to strike her from the list of hidden objects, or a later
  // recoverAllHideObj() would treat her as still hidden.
  EXPECT_TRUE(ScriptMgr::Instance().m_HideObjList.empty());
}

TEST_F(StagedActors, AHiddenMonsterStandsStillAndGoesOnAsItWas) {
  Begin();
  Monster& monster = Spawn(12, {20, 0});
  auto& body = monster.Self().Get<Body>();
  // The speed is set before the hiding, so that the test can see it put aside while the monster
  // stands at x = 20 and given back unchanged afterwards.
  body.SetVelocity({3, 0});
  Script("hideObj(true,12)");
  m_Game.Frames(30);
  EXPECT_FALSE(monster.AI()->IsRunning());
  EXPECT_NEAR(monster.Postion().x, 20, 0.01f);
  EXPECT_EQ(Opacity(monster), 0);
  // The AI and the speed are back at once; only the opacity needs its frames to return.
  Script("recoverAllHideObj()");
  EXPECT_TRUE(monster.AI()->IsRunning());
  EXPECT_EQ(body.Velocity().x, 3);
  m_Game.Frames(30);
  EXPECT_EQ(Opacity(monster), 1);

  Script("yinShen(12,false)");
  EXPECT_FALSE(monster.Animation()->Skeleton()->IsOn());
  // "this" stands for the monster passed along with the line. The fade has to undo the
  // switched-off skeleton as well, and do so without waiting for a frame.
  Script("fadeObject(this,true)", &monster);
  EXPECT_TRUE(monster.Animation()->Skeleton()->IsOn() && HasShadow(monster));
  Script("showUIIcon(survey,12)");
  EXPECT_TRUE(monster.Self().TryChild("survey(Clone)"));
}

TEST_F(StagedActors, TheNextOneToUseAnActorsObjectIsNotWaitedFor) {
  Begin();
  Spawn(12, {20, 0});
  // Each line leaves something unfinished on the monster: a clip, a loop or a hiding. Its object
  // may serve the next monster, which must not inherit any of it.
  for (const char* line : {"playSpine(12,W1_sneer_1)", "playSpineByLoop(12,W1_idle_1)", "hideObj(true,12)"}) {
    Script(line);
    m_Game.Frames(2);
    Script("removeMonster(12)");
    const Monster& next = Spawn(12, {20, 0});
    EXPECT_TRUE(Script("isAnimationEnd(QJSwordman)")) << line;
    Script("recoverAllHideObj()");
    m_Game.Frames(2);
    EXPECT_FALSE(next.Self().TryGet<Vanishing>());
  }
}

TEST_F(StagedActors, AClipThatIsShownInTheMiddleOfABlowLeavesHerFree) {
  Begin();
  // Each key starts an action that is still going on after 5 frames, which the assertion makes
  // sure of. The clip then breaks it off, and closing the clip must leave her standing in the
  // normal state.
  for (const Key key : {Key::J, Key::I, Key::Space}) {
    Put({0, 0});
    Input::Press(key);
    m_Game.Frames(5);
    Input::Release(key);
    ASSERT_NE(She().CurActionState(), EActionState::stand);
    Script("playSpineByLoop(MC,walk)");
    m_Game.Run(2);
    Script("closeSpineByID(MC)");
    EXPECT_EQ(She().CurActionState(), EActionState::stand) << ToText(key);
    EXPECT_EQ(She().ActorParm()._state, ActorState::Normal) << ToText(key);
  }
  // The opposite case: a clip shown on a dying monster may not stop its death, or it would stay in
  // the level.
  Monster& dying = Spawn(12, {20, 0});
  Script("killCharacter(12)");
  Script("playSpineByLoop(12,W1_idle_1)");
  m_Game.Run(6);
  EXPECT_FALSE(dying.Active()) << "its fall has to come to its end";
}

TEST_F(StagedActors, AStorySkeletonHangsOnAPointUntilItIsClosed) {
  Begin(Plain, PointAhead);
  Script("playSpine(Story_Leaving,Story_Leaving,430)");
  // Asked before a single frame has passed. If a clip that isn't loaded yet counted as ended, a
  // script waiting for it would run on at once.
  EXPECT_FALSE(Script("isAnimationEnd(Leaving)")) << "also while it is being loaded";
  // The clip is still playing at 7 seconds and over at 8.5.
  m_Game.Run(7);
  EXPECT_FALSE(Script("isAnimationEnd(Leaving)"));
  m_Game.Run(1.5f);
  EXPECT_TRUE(Script("isAnimationEnd(Leaving)"));
  // A Ref becomes empty when its object is destroyed, which is what the last check relies on; a
  // plain pointer would dangle.
  const Ref<Object> story = Object::Find("Story_Leaving");
  EXPECT_EQ(story->GetBelow<Skeleton>().Self().Position().x, 4);
  Script("closeSpineByName(Story_Leaving)");
  EXPECT_FALSE(story);
}

TEST_F(StagedActors, HerOwnClipsEndOrAreClosed) {
  Begin();
  Skeleton& usual = *She().Animation()->Skeleton();
  // Gives her a second skeleton that knows the story clip. It takes the usual one's place while
  // the clip plays, and the two change back by themselves at its end.
  auto* story = Object::Create("Story_MC", &She().Self(), false)->Add<Skeleton>();
  story->SetData(Assets::Load<SkeletonData>("Spine/Story_Leaving"));
  Script("playSpine(MC,Story_Leaving)");
  m_Game.Run(3.5f);
  EXPECT_TRUE(story->IsOn() && !usual.IsOn());
  EXPECT_FALSE(Script("isAnimationEnd(MC)"));
  m_Game.Run(1);
  EXPECT_TRUE(usual.IsOn() && !story->IsOn());
  EXPECT_TRUE(Script("isAnimationEnd(MC)"));

  // A loop has no end of its own, so it counts as running until it is closed.
  Script("playSpineByLoop(MC,walk)");
  m_Game.Run(3);
  EXPECT_FALSE(Script("isAnimationEnd(MC)"));
  Script("closeSpineByID(MC)");
  EXPECT_TRUE(Script("isAnimationEnd(MC)"));
  EXPECT_EQ(usual.m_TimeScale, 0);
}
