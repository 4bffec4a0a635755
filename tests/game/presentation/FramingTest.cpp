/*
 * Checks what the camera shows during fights and with touch controls: figures whole in the
 * picture, no jerks, no view far beyond the ends of a place, and feet above the buttons. One
 * fixture sets up fights with idle foes in a bare place, the other plays with touch controls in
 * small windows of different shapes. After the figures are placed, the game runs for a while so
 * that the view can settle, and then places in the world are turned into shares of the picture or
 * into pixels.
 */
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/Battlefield.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Onlooker.h"

// What the picture must have in it.

namespace {

class FightInThePicture : public Battlefield {
 protected:
  /// All of a figure, with room for its bar.
  static bool InPicture(const Character& who) {
    const Vector2 feet(who.Postion());
    const Bounds view{{0, 0}, {1, 1}};
    const auto sees = [&](Vector2 place) { return view.Contains(Camera::Main()->WorldToView(Vector3(place, 0))); };
    // Two opposite corners are enough while the view is not tilted: 0.8 to the left at the feet,
    // and 0.8 to the right at a height of 2.6.
    return sees(feet - Vector2(0.8f, 0)) && sees(feet + Vector2(0.8f, 2.6f));
  }
  // Standing there is not enough: the foe must be in the list of enemies, and the fight must be
  // on, for the tests of the view to concern him.
  Monster& Foe(int id, Vector2 place) {
    Monster& foe = SpawnThinking(id, place, "<Idle/>");
    Enemies().appendObj(foe);
    Enemies().SetInFight(true);
    return foe;
  }
};

using Fingers = PlayerTest;
constexpr float ButtonsEnd = 403;  // of the canvas, as they are drawn

}

TEST_F(FightInThePicture, EverybodyIsInThePictureAlsoAtTheEndsOfAPlace) {
  int id = 0;
  for (const auto& [hers, his] : {std::pair(0.0f, 11.0f), {0, -21}, {-39.5f, -22}, {39.5f, 20}, {30, 39.8f}}) {
    Begin();
    Put({hers, 0});
    const Monster& foe = Foe(++id, {his, 0});
    m_Game.Run(3);
    EXPECT_TRUE(InPicture(She()) && InPicture(foe)) << hers << " and " << his;
    // With no enemies left, the view must shrink back to its usual size.
    Enemies().clear();
    m_Game.Run(3);
    EXPECT_NEAR(Camera::Main()->m_Size, 5.4f, 0.001f);
  }
}

/// She runs away from one whom the view holds on to, is thrown, and falls from high up.
TEST_F(FightInThePicture, SheIsAlwaysWholeInItAndTheViewNeverJerks) {
  // She starts at "at", and either runs with a key held or is thrown with "thrown" as her
  // velocity. In the last case there is neither, and she falls from a height of 10.
  struct {
    Vector2 at, foe, thrown;
    Key runs;
  } const cases[] = {{{0, 0}, {12, 0}, {0, 0}, Key::A},    {{0, 0}, {-12, 0}, {0, 0}, Key::D},
                     {{-30, 0}, {-16, 0}, {0, 0}, Key::A}, {{0, 0}, {12, 0}, {-16, 14}, Key::None},
                     {{0, 0}, {3, 0}, {4, 30}, Key::None}, {{0, 10}, {3, 0}, {0, 0}, Key::None}};
  for (const Vector2 screen : {Onlooker::Usual, Onlooker::WidePhone, Onlooker::OldTablet})
    for (const auto& [at, foe, thrown, runs] : cases) {
      Begin();
      Onlooker onlooker(screen);
      Put(at);
      Foe(1, foe).AttackByName("W1_idle_1", true);
      // Before a run the view gets time to settle on both. A throw or a fall is watched almost
      // from its beginning, or it would be over.
      m_Game.Run(runs == Key::None ? 0.1f : 1.5f);
      if (thrown != Vector2(0)) She().Self().Get<Body>().SetVelocity(thrown);
      if (runs != Key::None) Input::Press(runs);
      const auto view = [] { return Vector2(Camera::Main()->Self().Position()); };
      Vector2 place = view(), speed(0);
      for (int frame = 0; frame < 120; ++frame) {
        m_Game.Frames(1);
        onlooker.Watch();
        // The exchange stores the new place and hands back the old one, so this is the way of the
        // view in this frame.
        const Vector2 now = view() - std::exchange(place, view());
        if (frame > 0) {
          // Compares the ways of two frames: 0.10 and then 0.13 differ by 0.03, which passes in a
          // run. Throws and falls may change the speed by up to 0.15. The first frame has nothing
          // to be compared with.
          EXPECT_LT(glm::distance(now, speed), runs == Key::None ? 0.15f : 0.04f) << frame;
        }
        speed = now;
      }
      if (runs != Key::None) Input::Release(runs);
      EXPECT_THAT(onlooker.Faults(), testing::IsEmpty()) << at.x << "," << at.y << " " << ToText(runs);
    }
}

TEST_F(FightInThePicture, TheViewGoesBackToItsPlaceWhenSheStops) {
  constexpr float End = -40, HerReach = 1;
  Begin();
  Put({End + 6, 0});
  m_Game.Run(1.5f);
  Input::Press(Key::A);
  for (int frames = 0; frames < 120 && She().Postion().x > End + 0.6f; ++frames) m_Game.Frames(1);
  Input::Release(Key::A);
  m_Game.Run(1.5f);
  // The view ends where the place does, or 1 to the left of her if that is further. If she stands
  // at -39.4, its left side belongs at -40.4.
  EXPECT_NEAR(Camera::Main()->WorldBounds(0).min.x, std::min(End, She().Postion().x - HerReach), 0.1f);
}

/// Places are drawn a little beyond their ends, and no further. He stands far below her.
TEST_F(FightInThePicture, NoWideFightShowsWhereThePlaceEnds) {
  constexpr float End = 40, Drawn = 4;
  const Onlooker onlooker(Onlooker::WidePhone);
  for (const float side : {-1.0f, 1.0f}) {
    Begin(std::string(Plain) +
          R"(<object name="Ledges" layer="Floor" position="0,8"><EdgeCollider points="-40,0 -34,0"/>
      <EdgeCollider points="34,0 40,0"/></object>)");
    // She stands on a ledge 1 from the end, the foe on the ground 9 further in, so the view must
    // be both high and wide.
    Put({side * (End - 1), 8.1f});
    Monster& foe = Foe(1, {side * (End - 10), 0});
    // The attack is begun again every 0.3 seconds, to keep him attacking for the whole 3 seconds.
    for (int turn = 0; turn < 10; ++turn) {
      foe.AttackByName("W1_idle_1", true);
      m_Game.Run(0.3f);
    }
    const Bounds view = Camera::Main()->WorldBounds(0);
    // Makes sure that the view has really become wide; a narrow one would keep the limit below
    // without effort.
    EXPECT_GT(view.Size().x, 28);
    EXPECT_LT(side > 0 ? view.max.x : -view.min.x, End + Drawn);
  }
}

TEST_F(FightInThePicture, WhoIsTooFarAwayDoesNotDrawTheViewFromHer) {
  Begin();
  const Monster &near = Foe(1, {-9, 0}), &far = Foe(2, {33, 0});
  m_Game.Run(3);
  EXPECT_TRUE(InPicture(She()) && InPicture(near));
  EXPECT_FALSE(InPicture(far));
}

TEST_F(FightInThePicture, WhoOnlyComesNearDoesNotDrawTheViewFromHerFight) {
  Begin();
  Foe(1, {-2, 0});
  Foe(2, {17, 0});
  m_Game.Run(3);
  // She is at 0 with a foe at -2. If the view went over to the one at 17, she would be pushed to
  // its left side.
  EXPECT_GT(Camera::Main()->WorldToView(She().Postion()).x, 0.2f);
}

TEST_F(Fingers, LieNeitherOnHerNorOnThoseWhoShootFromAWall) {
  // The wall reaches from x 2 to 20 at a height of 5.2, and the archer stands in the middle of it.
  BeginInPlay(R"(<object name="Wall" layer="Floor" position="20,5.2"><EdgeCollider points="-18,0 0,0"/></object>)");
  TakeUp(Hand::Touch);
  const Ref<Monster> archer = Monster::CreateMonsterTemp(
      1, BaseDataMananger::Instance().GetCharacterData("QJCrossbowMan"), {11, 5.3f, 0}, false);
  game.Frames(2);
  EnemyMgr::Instance().PauseAI();
  EnemyMgr::Instance().appendObj(*archer);
  EnemyMgr::Instance().SetInFight(true);
  const auto height = [](Vector3 place) { return Camera::Main()->WorldToView(place).y; };
  // Small windows with the shapes 16:9, 20:9 and 4:3.
  for (const Vector2 screen : {Vector2(96, 54), {120, 54}, {72, 54}}) {
    ASSERT_TRUE(Window::Open({.title = "test", .size = screen}));
    game.Run(3);
    // ScaleOn turns units of the canvas into pixels, and dividing by the height makes them a share
    // of the picture, as WorldToView gives it.
    EXPECT_GE(height(MyPlayer::Instance()->Postion()), ButtonsEnd * Canvas::ScaleOn(screen) / screen.y) << screen.x;
    EXPECT_LE(height(archer->Postion() + Vector3(0, 2, 0)), 1) << screen.x;
    Window::Close();
  }
}

TEST_F(Fingers, SoIsTheRoadBelowHerLedge) {
  BeginInPlay(R"(<object name="Ledge" layer="Floor" position="0,2"><EdgeCollider points="-2,0 2,0"/></object>)");
  ASSERT_TRUE(Window::Open({.title = "test", .size = {96, 54}}));
  MyPlayer::Instance()->SetPostion({0, 2.1f, 0});
  TakeUp(Hand::Touch);
  game.Run(3);
  const auto height = [](Vector3 place) { return Camera::Main()->WorldToPixels(place).y; };
  // The ground beside the ledge must be at least 21 of the 54 pixels up, though she stands 2 above
  // it.
  EXPECT_GE(height({6, 0, 0}), 0.39f * 54);
  auto& buttons = CheckKeyboardInput::Instance();
  for (int frame = 0; frame < 90; ++frame) {
    // Two presses of ten frames each, at 10 and at 30. Her upper body must stay below the top of
    // the window all the while.
    if (frame == 10 || frame == 30) buttons.MobileKeyDownTrigger(Action::Jump);
    if (frame == 20 || frame == 40) buttons.MobileKeyUpTrigger(Action::Jump);
    game.Frames(1);
    EXPECT_LT(height(MyPlayer::Instance()->Postion() + Vector3(0, 1.5f, 0)), 54) << "she leaves the picture";
  }
  Window::Close();
}

TEST_F(FightInThePicture, WhoAttacksIsSeenBeforeWhoStandsNearer) {
  Begin();
  // The two are 25 apart. The nearer one is preferred until the archer attacks.
  Foe(1, {-11, 0});
  Monster& archer = Foe(2, {14, 0});
  m_Game.Run(3);
  EXPECT_FALSE(InPicture(archer));
  archer.AttackByName("W1_idle_1", true);
  m_Game.Run(1.5f);
  EXPECT_TRUE(InPicture(She()) && InPicture(archer));
}

TEST_F(FightInThePicture, WhoStandsBehindHerIsSeenWhileAnotherAttacksFromFar) {
  Begin();
  const Monster& behind = Foe(1, {4, 0});
  Monster& far = Foe(2, {-19, 0});
  far.AttackByName("W1_idle_1", true);
  m_Game.Run(3);
  EXPECT_TRUE(InPicture(She()) && InPicture(behind) && InPicture(far));
}

TEST_F(FightInThePicture, AFallIsSeenToItsEnd) {
  Begin();
  Monster& foe = Foe(1, {12, 0});
  m_Game.Run(3);
  foe.ActionStateSystem().Die(ActionStateFSMSystem::Death::AtOnce);
  // The dead foe leaves the list at once, so the view must keep him in sight by other means until
  // he is switched off.
  EXPECT_EQ(Enemies().getAmount(), 0);
  int frames = 0;
  for (; foe.Self().Active(); ++frames) {
    m_Game.Frames(1);
    // He may be switched off within this very frame, and then he need not be seen any more.
    ASSERT_TRUE(!foe.Self().Active() || InPicture(foe)) << frames;
  }
  // Guards against a loop that ended before there was a fall to watch.
  EXPECT_GT(frames, 30);
  m_Game.Run(3);
  EXPECT_NEAR(Camera::Main()->m_Size, 5.4f, 0.001f);
}

TEST_F(Fingers, TheFloorIsAboveTheThumbsOnEveryScreen) {
  BeginInPlay();
  const auto feet = [] { return Camera::Main()->WorldToPixels(MyPlayer::Instance()->Postion()).y; };
  for (const Vector2 screen : {Vector2(96, 54), {120, 54}, {72, 54}}) {
    ASSERT_TRUE(Window::Open({.title = "test", .size = screen}));
    TakeUp(Hand::Touch);
    game.Run(3);
    float top = 0;
    for (const char* part : {"ShowPanel/Function", "ShowPanel/View/DirectionView2"})
      for (const Object* button : Widget(std::string("MobileInputView/") + part).Children())
        top = std::max(top, button->ToWorld(Vector3(button->LocalBounds().Center(), 0)).y +
                                button->Size().y / 2 * Canvas::ScaleOn(screen));
    // Shows that the buttons were found and laid out; with a top of 0 the next check would mean
    // little.
    EXPECT_GT(top, 0.2f * screen.y);
    EXPECT_GE(feet(), top) << screen.x;
    EXPECT_LT(feet(), 0.5f * screen.y);
    const float raised = feet();
    TakeUp(Hand::Keys);
    game.Run(3);
    EXPECT_LE(feet(), raised + 0.1f) << "keys need no room";
    Window::Close();
  }
}
