#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/presentation/CameraMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/bars/HPSilder.h"
#include "game/ui/hud/NameKey.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/SceneBlackPage.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "tests/support/EveryPage.h"

// What lies over the play, and takes no keys.

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

class Hud : public PlayerTest {
 protected:
  Hud() { BeginInPlay(); }

  static MainPage& Display() { return Page<MainPage>(UIPage::MainPage); }
  static bool Shows(const std::string& path) { return Widget("MainPage/" + path).ActiveInTree(); }
  static float PanelAlpha() { return Widget("MainPage/Container/PlayerInfo").Get<CanvasGroup>().Alpha(); }
  static void Send(const char* message, MsgParam::value_type value) {
    MessageManager::Instance().SendMsg(message, {value});
  }

  /// The names of the digits' pictures.
  static std::string Clock() {
    std::string names;
    for (const Image* digit : Widget("MainPage/Incense/timeCount").GetAllBelow<Image>())
      names += digit->GetPicture()->name + " ";
    return names;
  }
  /// Once it has come to rest: the long bar, each pip, and on which pip the marker lies.
  std::vector<float> BossBarAfter(float percent) {
    Display().SetBossHP(percent);
    game.Run(1.5f);
    const Object& boss = Widget("MainPage/Container/bossInfo");
    std::vector<float> shown;
    const auto bars = boss.GetAllBelow<HPSilder>();
    for (const HPSilder* bar : bars) shown.push_back(bar->Front->Self().Size().x / bar->m_Front.Width);
    const Object& marker = boss.Child("prompt");  // the row begins at −333
    shown.push_back((marker.LocalPosition().x + 333) / marker.Size().x - 0.5f);
    return shown;
  }
  static auto Near(std::vector<float> values) { return Pointwise(FloatNear(0.01f), values); }
};

}

TEST_F(Hud, OnlyABlowFlashesAtTheEdges) {
  MyPlayer& she = *MyPlayer::Instance();
  const auto flashes = [] { return Widget("MainPage/Hurt").Get<Image>().Color().a > 0; };
  const float before = she.Property()->getCurHP();
  she.Buff()->addBuff(BuffID::MCBleed);
  for (int frame = 0; frame < 300; ++frame) {
    game.Frames(1);
    ASSERT_FALSE(flashes());
  }
  EXPECT_LT(she.Property()->getCurHP(), before);
  she.BeHit(1, false);
  game.Frames(3);
  EXPECT_TRUE(flashes());
}

TEST_F(Hud, LowHPAndBleedingWarnEachByItsOwnRule) {
  const auto warnings = [] { return std::pair(Shows("Dying"), Shows("Bleed")); };
  Send("HPChange", 0.3f);
  EXPECT_EQ(warnings(), std::pair(false, false));
  Send("HPChange", 0.29f);
  Send("Bleed", true);
  EXPECT_EQ(warnings(), std::pair(true, true));
  Display().LockDyingEff(true);
  Send("HPChange", 0.2f);
  EXPECT_EQ(warnings(), std::pair(false, true));
  Send("Bleed", false);
  EXPECT_EQ(warnings(), std::pair(false, false));
  Send("HPChange", 0.1f);
  EXPECT_EQ(warnings(), std::pair(true, false));

  // They rest in scenes, and come back without another wound.
  MyPlayer::Instance()->Property()->setCurHPPercent(0.1f);
  for (const bool scene : {true, false}) {
    for (const char* lock : {"lockUI", "lockMC"}) ScriptMgr::Instance().RunScript(fmt::format("{}({})", lock, scene));
    if (scene) Send("HPChange", 0.1f);
    game.Frames(2);
    EXPECT_EQ(warnings(), std::pair(!scene, false));
  }

  // What it has missed while the menu was open shows afterwards.
  Press({Key::C});
  MyPlayer::Instance()->Property()->setCurHPPercent(0.5f);
  Press({Key::Escape});
  game.Run(1);
  EXPECT_EQ(warnings(), std::pair(false, false));
  EXPECT_NEAR(Widget("MainPage/Container/PlayerInfo/HP").Get<HPSilder>().m_Front.CurPercent, 0.5, 0.01);
}

TEST_F(Hud, PotionsAreCountedHereAndOnTheirButton) {
  auto& package = PackageMgr::Instance();
  package.ReduceAmount(ItemID::Potion, package.Count(ItemID::Potion));
  Display().InitProp();
  EXPECT_EQ(Says("MainPage/Container/PlayerInfo/potionNum"), "0");
  EXPECT_LT(Widget("MainPage/Container/PlayerInfo/potion").Get<Image>().Color().a, 0.5);
  package.AddItem(ItemID::Potion, 2, false);
  EXPECT_EQ(Says("MainPage/Container/PlayerInfo/potionNum"), "2");
  EXPECT_EQ(Says("MobileInputView/ShowPanel/Function/Btn_U/num"), "2");
}

TEST_F(Hud, ABossLosesAndRegainsItsSegments) {
  Display().InitBossHP(3);
  EXPECT_THAT(BossBarAfter(0.9f), Near({0.7f, 1, 1, 1, 0}));
  EXPECT_THAT(BossBarAfter(0.6f), Near({0.8f, 0, 1, 1, 1}));
  EXPECT_THAT(BossBarAfter(0.9f), Near({0.7f, 1, 1, 1, 0}));
  Display().SetBossHP(0.6f);
  game.Frames(3);
  EXPECT_THAT(BossBarAfter(0.5f), Near({0.5f, 0, 1, 1, 1})) << "a hit before the bar has been filled again";
  EXPECT_THAT(BossBarAfter(1), Near({1, 1, 1, 1, 0}));
  EXPECT_THAT(BossBarAfter(0.9f), Near({0.7f, 1, 1, 1, 0}));

  // A comic hides the page for a moment.
  Display().SetBossHP(0.6f);
  game.Frames(3);
  for (const bool shown : {false, true}) {
    UIManager::Instance().CloseAllUI(shown);
    game.Frames(5);
  }
  EXPECT_THAT(BossBarAfter(0.5f), Near({0.5f, 0, 1, 1, 1}));
  Display().SetBossHP(0.9f);

  // The next boss comes while a pip is running out.
  Display().SetBossHP(0.6f);
  game.Frames(3);
  Display().CloseBossHP();
  Display().InitBossHP(4);
  EXPECT_THAT(BossBarAfter(0.75f), Near({1, 0, 1, 1, 1, 1})) << "one that is empty would say that the boss has fallen";
  EXPECT_THAT(BossBarAfter(0.7f), Near({0.8f, 0, 1, 1, 1, 1}));
}

TEST_F(Hud, TheClockGoesRedAndTheIncenseBurnsDown) {
  const std::pair<float, const char*> times[] = {{3725.9f, "0 1 colon 0 2 colon 0 5 "},
                                                 {75, "0 1 colon 1 5 "},
                                                 {16, "0 0 colon 1 6 "},
                                                 {9.5f, "red_0 red_0 red_colon red_0 red_9 "},
                                                 {0.4f, ""}};
  for (const auto& [time, digits] : times) {
    Display().TimeCountShow(time, "Countdown_Gate");
    EXPECT_EQ(Clock(), digits);
    EXPECT_FALSE(Shows("Incense/Fill")) << "a clock that counts up has no incense";
  }
  for (const auto& [passed, digits] :
       {std::pair(12.0f, "0 0 colon 1 2 "), {16, "red_0 red_0 red_colon red_1 red_6 "}}) {
    Display().TimeCountShow(passed, "Quest_Bet_Clock", 20 - passed);
    EXPECT_EQ(Clock(), digits) << "one that counts up goes red as the time runs out";
  }
  Display().SmokeCountDown(30, 120);
  const Object& stick = Widget("MainPage/Incense/Fill");
  EXPECT_EQ(stick.Get<Image>().FillAmount(), 0.25f);
  EXPECT_NEAR(PlaceOf("MainPage/Incense/head").x, stick.Position().x + stick.Size().x / 4, 0.1);
}

TEST_F(Hud, HerPanelComesBackAfterEveryKindOfScene) {
  const auto bars = [] { return Widget("MainPage/QuestScene/top").Scale().y; };
  Display().QuestScene(true);
  game.Run(1.2f);
  EXPECT_EQ(bars(), 1);
  Display().ShowDialog(true);
  Display().ShowDialog(false);
  game.Run(1);
  EXPECT_EQ(PanelAlpha(), 0) << "not while the bars show";
  EXPECT_FALSE(Display().CanOpenCorESC());
  Display().QuestScene(false);
  game.Run(1.2f);
  EXPECT_THAT((std::vector{bars(), PanelAlpha()}), ElementsAre(0, 1));

  Display().QuestScene(true);
  game.Frames(5);
  Display().QuestScene(false);
  game.Run(2);
  EXPECT_THAT((std::vector{bars(), PanelAlpha()}), ElementsAre(0, 1)) << "a scene that is skipped at once";

  Display().QuestScene(true);
  Send("HPChange", 0.1f);
  game.Run(1.2f);
  ScriptMgr::Instance().RunScript("backToTitle()");
  ASSERT_TRUE(game.RunTo(EGameState_LogIn));
  game.Run(1);
  EXPECT_FALSE(Display().QuestShow() || Widget("MainPage/Dying").Active()) << "nothing is left for the next game";
}

TEST_F(Hud, HerPanelComesBackThoughItHasNotGoneYet) {
  for (const int frames : {1, 6, 20, 60}) {
    ScriptMgr::Instance().RunScript("fadeMCUI(true)");
    game.Frames(frames);
    ScriptMgr::Instance().RunScript("fadeMCUI(false)");
    game.Run(1);
    EXPECT_EQ(PanelAlpha(), 1) << "after " << frames << " frames";
  }
}

TEST_F(Hud, HerPanelComesBackThoughTheMenuOpensOnItsWay) {
  for (const auto story : {&MainPage::ShowDialog, &MainPage::QuestScene}) {
    (Display().*story)(true);
    game.Run(1.2f);
    (Display().*story)(false);
    Press({Key::C});
    ASSERT_TRUE(Shown(UIPage::MenuPage));
    game.Run(1);
    Press({Key::Escape});
    game.Run(1);
    EXPECT_EQ(PanelAlpha(), 1);
  }
}

TEST_F(Hud, IdeasDoNotOpenOverWhatBeginsJustAfterTheirKey) {
  ScriptMgr::Instance().RunScript("wakeUPIdea(true,1)");
  game.Run(0.5f);
  for (const bool isLesson : {false, true}) {
    SCOPED_TRACE(isLesson);
    Input::Press(Key::N);
    game.Frames(1);
    Input::Release(Key::N);
    game.Frames(1);
    isLesson ? void(ScriptMgr::Instance().RunScript("startGuide(SkillUI)")) : Display().QuestScene(true);
    game.Run(1);
    EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
    isLesson ? Press({Key::C, Key::E, Key::Escape}) : Display().QuestScene(false);
    game.Run(0.5f);
    Press({Key::N});
    EXPECT_TRUE(Shown(UIPage::NewIdeaPage));
    Press({Key::N});
    game.Run(0.5f);
  }
}

TEST_F(Hud, IdeasThatAreAskedForInAJumpComeWhenSheStands) {
  ScriptMgr::Instance().RunScript("wakeUPIdea(true,1)");
  game.Run(0.5f);
  Press({Key::Space}, 0.1f);
  Press({Key::N}, 0.1f);
  EXPECT_FALSE(Shown(UIPage::NewIdeaPage));
  game.Run(1.2f);
  EXPECT_TRUE(Shown(UIPage::NewIdeaPage));
}

TEST_F(Hud, AllThatItCanShowFitsAtOnce) {
  TakeUp(Hand::Touch);
  for (const auto language : {LocalSymbolData::Language::Chinese, LocalSymbolData::Language::English}) {
    UIManager::Instance().SetLanguage(language);
    MyPlayer::Instance()->Property()->setCurHPPercent(0.25f);
    Send("Bleed", language == LocalSymbolData::Language::Chinese);
    Display().InitBossHP(4);
    Display().SetBossHpActive(true);
    for (const float percent : {0.9f, 0.65f}) BossBarAfter(percent);
    Display().TimeCountShow(language == LocalSymbolData::Language::Chinese ? 12 : 87, "Countdown_Gate");
    Display().SmokeCountDown(12, 20);
    Display().FadeLevelTitle(true, "Chapter_1");
    Display().SaveEffectBegin();
    game.Run(1);
    EXPECT_TRUE(Shows("FilePrompt"));
    LookAt(*this, "Hud" + ToText(language));
    game.Run(1.5f);
    EXPECT_FALSE(Shows("FilePrompt"));
  }
}

TEST_F(Hud, LetsBeSeenWhoeverIsBehindItAndStarsAndKeys) {
  Monster& foe = *Ref(Monster::CreateMonsterTemp(9001, BaseDataMananger::Instance().GetCharacterData("QJSwordman"),
                                                 {6, 0.1f, 0}, false));
  game.Frames(2);
  foe.AI()->destoryBT();
  EnemyMgr::Instance().appendObj(foe);
  for (Collider* body : foe.Self().GetAllBelow<Collider>()) body->SetEnabled(false);  // only his star is left
  Object& sign = *Object::Create("Sign");
  sign.SetPosition({-6, 1, 0});
  sign.Add<Sprite>();
  sign.Add<KeyPrompt>();
  Display().InitBossHP(3);

  const std::pair<const char*, std::function<Vector3()>> sights[] = {
      {"she", [] { return MyPlayer::Instance()->Postion() + Vector3(0, 1, 0); }},
      {"a key", [&] { return sign.Position(); }},
      {"a star", [&] { return Vector3(foe.Self().GetBelow<SkeletonSlot>().WorldBounds().Center(), 0); }}};
  for (const char* part :
       {"Container/PlayerInfo/HP", "Container/PlayerInfo/potionNum", "Container/bossInfo", "FilePrompt"})
    for (const auto& [what, place] : sights) {
      Object& widget = Widget(std::string("MainPage/") + part);
      foe.SetPostion({6, 1, 0});
      foe.AttackByName("W1_attack_1_1", false);
      game.Frames(12);
      for (int frame = 0; frame < 6; ++frame) {
        widget.SetPosition(Vector3(Camera::Main()->WorldToPixels(place()), 0));
        game.Frames(1);
      }
      EXPECT_LT(widget.Get<CanvasGroup>().Alpha(), 0.5f) << what << " behind " << part;
      widget.SetPosition({900, 900, 0});
      game.Run(0.5f);
      EXPECT_EQ(widget.Get<CanvasGroup>().Alpha(), 1) << part;
    }
}

TEST_F(Hud, ACutIsCoveredAndTheCoverClosesItself) {
  auto& page = *UIManager::Instance().Open<SceneBlackPage>(UIPage::SceneBlackPage, true);
  page.InitDetial(true, 1, 0.5f, 0.5f);
  std::vector<float> alphas;
  for (const float seconds : {0.25f, 0.5f, 1.0f}) {
    game.Run(seconds);
    alphas.push_back(page.Self().Get<Image>().Color().a);
  }
  EXPECT_THAT(alphas, Near({0.5f, 1, 0.5f}));
  game.Run(0.3f);
  EXPECT_FALSE(Shown(UIPage::SceneBlackPage));

  ScriptMgr::Instance().RunScript("sceneBlackEffect(false,0,0,0)");
  int flashes = 0;
  for (int frame = 0; frame < 5; ++frame) {
    game.Frames(1);
    if (!Shown(UIPage::SceneBlackPage)) continue;
    const Color color = Widget("SceneBlackPage").Get<Image>().Color();
    flashes += color.r == 1 && color.a == 1;
  }
  EXPECT_EQ(flashes, 1) << "one without any time is seen, too";
}

TEST_F(Hud, ANameGoesWithItsActorForItsTime) {
  const auto card = [](int64_t actor) {
    const Ref<Object> object =
        Assets::Load<Template>("UI/Page/Item/NameKey")->Instantiate(UIManager::Instance().AttachPoint());
    object->Add<NameKey>()->InitDetial("Place_1_1", 2, actor);
    return object;
  };
  EXPECT_FALSE(card(12345));
  const Ref<Object> hers = card(0);
  Press({Key::D}, 0.5f);
  const Object& she = MyPlayer::Instance()->Self();
  EXPECT_NEAR(hers->Position().x, Camera::Main()->WorldToPixels(she.Position()).x, 5);
  Display().QuestScene(true);
  Display().ShowSkipPanel(true);
  game.Run(1.1f);
  Shot("NameCard");
  game.Run(0.2f);
  EXPECT_FALSE(hers);
}

TEST_F(Hud, TheCamerasFollowTheWindowAndKeepTheirZoom) {
  CameraMgr::Instance().SetCameraScale(1.5f, 0.1f);
  game.Run(0.5f);
  ASSERT_TRUE(Window::Open({.title = "test", .size = {64, 48}}));
  game.Frames(1);
  Window::Close();
  EXPECT_NEAR(Camera::Main()->m_Size, 7.2 + 2.7, 0.01);
  CameraMgr::Instance().RecoverScale();
  game.Run(0.5f);
  EXPECT_NEAR(Camera::Main()->m_Size, 5.4, 0.01);
}
