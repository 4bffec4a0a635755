/*
 * Plays the game through its on-screen controls: fingers go down, move and lift at pixel places,
 * frames are run, and then her state and position, the widgets or the presses that came out are
 * checked. A test that uses the controls calls TakeUp(Hand::Touch) before its first touch, since
 * they are hidden while keys or a pad are in use. Listen gathers presses and releases into the one
 * string m_Heard, so a single comparison covers their order and any repeats. A finger is known by
 * its number from down to up, which lets two of them act at once.
 */
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/combat/BehindMenu.h"
#include "game/input/touch/MobileInputDirectionView.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/progression/items/PackageMgr.h"
#include "game/ui/prompts/KeyPictures.h"
#include "tests/support/EveryPage.h"

namespace {

using Kind = PointerEvent::Kind;
using testing::ElementsAre;

class Touch : public PlayerTest {
 protected:
  // Differs from the finger that Point uses by default, so that both can be down at the same time.
  static constexpr int LeftThumb = 2;

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static std::string Button(const std::string& name) { return "MobileInputView/ShowPanel/Function/Btn_" + name; }
  static Vector2 Stick() { return PlaceOf("MobileInputView/JoystickCanvas/StaticJoystick"); }

  /// Notes the directions as they go down and up, as "+D" and "-D".
  void Listen() {
    m_Listener = CheckKeyboardInput::Instance().AddInputListener(nullptr);
    m_Listener->setLActive(true);
    Note<Action::Up, 'W'>(), Note<Action::Left, 'A'>(), Note<Action::Down, 'S'>(), Note<Action::Right, 'D'>();
  }
  template <Action action, char letter>
  void Note() {
    // Sign and letter are template arguments, which gives each of the eight pairs a member
    // function of its own that takes nothing, as Handler<> wants.
    m_Listener->AddDelegate(action, InputListener::TriggerType::Down, -1, Handler<>(this, &Touch::Heard<'+', letter>));
    m_Listener->AddDelegate(action, InputListener::TriggerType::Up, -1, Handler<>(this, &Touch::Heard<'-', letter>));
  }
  template <char sign, char letter>
  void Heard() {
    // Both characters go in with one append: a finger that slides from left to right and off the
    // pad reads "+A-A+D-D".
    m_Heard += {sign, letter};
  }

  std::shared_ptr<InputListener> m_Listener;
  std::string m_Heard;
};

}

TEST_F(Touch, FingersAloneDoAllThatSheCan) {
  BeginInPlay(R"xml(<object name="NewInteractFactory"><NewInteractFactory/>
    <object name="Bundle" template="Things/Bundle"><PackageBoxInteractObject ID="260" Script="getItem(60001,1)"/></object>
  </object>)xml");
  TakeUp(Hand::Touch);
  auto& package = PackageMgr::Instance();
  const int potions = package.Count(ItemID::Potion);
  Tap(Button("H"));
  game.Run(2);
  EXPECT_EQ(package.Count(ItemID::Potion), potions + 1);
  // At full health the check for more than half would hold even if the button did nothing.
  She().Property()->setCurHPPercent(0.5f);
  Tap(Button("U"));
  game.Run(2);
  EXPECT_GT(She().Property()->getCurHPPercent(), 0.5);

  // A weapon button draws its weapon and strikes in one: she must have left stand, with the right
  // weapon in hand, as soon as Tap returns. The two seconds let one blow end before the next
  // button.
  for (const auto& [button, weapon] :
       {std::pair("K", WeaponType::GreatSword), {"L", WeaponType::LongBow}, {"J", WeaponType::DualBlade}}) {
    Tap(Button(button));
    EXPECT_NE(She().CurActionState(), EActionState::stand);
    EXPECT_EQ(WeaponMgr::Instance().CurWeapon(), weapon);
    game.Run(2);
  }

  // One thumb runs while the other jumps and rolls.
  const Vector3 start = She().Postion();
  // This is about 17 degrees above level, which still counts as running left. The thumb stays down
  // through the jump and the roll.
  Point(Kind::Down, Stick() + Vector2(-100, 30), LeftThumb);
  Tap(Button("Space"));
  EXPECT_LT(She().Postion().x, start.x - 0.5);
  EXPECT_GT(She().Postion().y, start.y + 0.5);
  game.Run(1);
  Point(Kind::Down, PlaceOf(Button("I")));
  game.Frames(3);
  EXPECT_THAT(ToText(She().CurActionState()), testing::ContainsRegex("[rR]oll"));
  // The finger slides off the button before it lifts, so the release comes far from the press and
  // must still end it.
  Point(Kind::Move, {960, 900});
  Point(Kind::Up, {960, 900});
  Point(Kind::Up, Stick(), LeftThumb);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Touch, ABubbleCanBeTappedWhereItIsSeen) {
  BeginInPlay(R"xml(<object name="NewInteractFactory"><NewInteractFactory/>
    <object name="Bundle" template="Things/Bundle"><PackageBoxInteractObject ID="260" Script="getItem(60001,1)"/></object>
  </object>)xml");
  TakeUp(Hand::Touch);
  const int potions = PackageMgr::Instance().Count(ItemID::Potion);
  LookAt(*this, "Bubble");
  // Takes the same kind of find as the first test does with Btn_H, but by the Spot that is shown
  // for it.
  Tap("MobileInputView/ShowPanel/Spots/Spot");
  game.Run(2);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), potions + 1);
  EXPECT_TRUE(Widget("MobileInputView/ShowPanel/Spots").Children().empty());
}

TEST_F(Touch, AButtonOverWhatMattersLetsItBeSeen) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  const auto alpha = [](const char* button) { return Widget(Button(button)).Get<CanvasGroup>().Alpha(); };
  Object* thing = Object::Create("thing");
  thing->m_Layer = Layers::Number("InteractiveEvent");
  // Turning the button's screen place into a world place puts the box right behind J as the camera
  // sees it. Space has nothing put behind it and shows that the other buttons don't fade along.
  thing->SetPosition(Vector3(Camera::Main()->PixelsToWorld(PlaceOf(Button("J"))), 0));
  thing->Add<BoxCollider>()->SetTrigger(true);
  game.Run(0.5f);
  EXPECT_LT(alpha("J"), 0.5f);
  EXPECT_EQ(alpha("Space"), 1);
  thing->Destroy();
  game.Run(0.5f);
  EXPECT_EQ(alpha("J"), 1);
}

TEST_F(Touch, HerHealthOverAFigureOnHighLetsItBeSeen) {
  constexpr auto HP = "MainPage/Container/PlayerInfo/HP";
  // Hand::Touch isn't taken up here, as her health bar has to fade without it too.
  BeginInPlay();
  Object* figure = Object::Create("figure");
  figure->m_Layer = Layers::Number("Monster");
  figure->SetPosition(Vector3(Camera::Main()->PixelsToWorld(PlaceOf(HP)), 0));
  figure->Add<BoxCollider>()->SetTrigger(true);
  game.Run(0.5f);
  EXPECT_LT(Widget(HP).Get<CanvasGroup>().Alpha(), 0.5f);
  figure->Destroy();
  game.Run(0.5f);
  EXPECT_EQ(Widget(HP).Get<CanvasGroup>().Alpha(), 1);
}

/// What was flying at her before the pause flies on at once.
TEST_F(Touch, AfterAPauseItAnswersInTheSameMomentAsTheWorld) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  Tap("MobileInputView/ShowPanel/Btn_ESC");
  game.Run(1);
  // Both places are looked up while the menu is still open, so that no lookup falls between its
  // closing and the roll.
  const Vector2 back = PlaceOf("SettingPage/backBtn"), roll = PlaceOf(Button("I"));
  for (const Kind kind : {Kind::Down, Kind::Up}) Point(kind, back);
  // The limit of 60 frames makes a menu that never closes fail the check below instead of hanging
  // the test.
  for (int frame = 0; BehindMenu() && frame < 60; ++frame) game.Frames(1);
  game.Frames(1);
  // Down and up arrive with no frame between them. So short a press must still count, and she must
  // be rolling one frame later.
  Point(Kind::Down, roll);
  Point(Kind::Up, roll);
  game.Frames(1);
  EXPECT_EQ(She().CurActionState(), EActionState::PlayerRoll);
}

TEST_F(Touch, HintsShowWhereToPushInTheModeThatIsSet) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  // The setting takes three values: 0 for the four buttons, 1 and 2 for sticks, which share a
  // picture. The second check sees to it that the name also leads to a sprite.
  for (const auto& [mode, picture] : {std::pair(0, "DPadDown_Xbox"), {1, "StickDown"}, {2, "StickDown"}}) {
    AudioMananger::Instance().IsStaticJoystick = mode;
    EXPECT_EQ(KeyPictures::NameOf(Action::Down), picture);
    EXPECT_TRUE(UIManager::Instance().UIKeySpriteArrayCash()->GetByName(picture));
  }
}

TEST_F(Touch, TheSticksFavourRunningAndPressEachDirectionOnce) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  Listen();
  for (const char* mode : {"Dynamic", "Static"}) {
    Tap("MobileInputView/ShowPanel/Btn_ESC");
    Tap("SettingPage/table/Voice/Button");
    Tap(fmt::format("SettingPage/Voice/MUTE/JoystickToggle/{}", mode));
    Tap("SettingPage/backBtn");
    game.Run(0.6f);
    // The dynamic stick is centred where the thumb lands, so an open spot will do. The static one
    // has to be touched where it stands.
    const Vector2 centre = mode == std::string("Static") ? Stick() : Vector2(400, 300);
    Point(Kind::Down, centre);
    // 45 and 20 are one press of D, since a slanting push counts as running. 85, 79 and 85 are one
    // press of W. -175 gives A, and 120 keeps it, though that is nearer to up than to left. -90
    // gives S.
    for (const float degrees : {45, 20, 85, 79, 85, -175, 120, -90}) {
      Point(Kind::Move, centre + 100.0f * Vector2(std::cos(Radians(degrees)), std::sin(Radians(degrees))));
      // It lands to the right of the centre, so a stick that listened to it would add a D to the
      // record.
      for (const Kind kind : {Kind::Down, Kind::Up}) Point(kind, centre + Vector2(90, 0), LeftThumb);  // a stray one
    }
    Point(Kind::Move, centre);
    // The exchange empties the record for the next mode. S was let go by the return to the centre,
    // so lifting the thumb afterwards must add nothing.
    EXPECT_EQ(std::exchange(m_Heard, ""), "+D-D+W-W+A-A+S-S") << mode;
    LookAt(*this, mode);
    Point(Kind::Up, centre);
    EXPECT_EQ(m_Heard, "");
  }
}

TEST_F(Touch, AThumbThatRestsInTheMiddleOfTheStickPressesNothing) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  Listen();
  const Vector2 centre = Stick();
  Point(Kind::Down, centre + Vector2(2, -9));
  // The farthest of these lie 25 pixels from the centre, down and to the right, and even they
  // press nothing.
  for (const Vector2 rest : {Vector2(8, 3), {-12, -7}, {0, -25}, {25, 0}}) Point(Kind::Move, centre + rest);
  EXPECT_EQ(m_Heard, "");
  // 35 presses D. Dropping to 28 and rising to 34 must not press it again, so a thumb that
  // trembles near the border gives one press. By 15 it is let go, before the finger lifts.
  for (const float x : {35, 28, 34, 27, 15}) Point(Kind::Move, centre + Vector2(x, 0));
  EXPECT_EQ(m_Heard, "+D-D");
  Point(Kind::Up, centre);
}

TEST_F(Touch, AFingerSlidesOverTheFourButtonsAndTheMouseDoesNot) {
  BeginInPlay();
  AudioMananger::Instance().IsStaticJoystick = 0;
  // Control is taken and given back after the mode is set, so that the four buttons are up before
  // their places are asked for.
  for (const bool val : {false, true}) She().HandleControler(val);
  game.Run(0.6f);
  TakeUp(Hand::Touch);
  Listen();
  const auto pad = [](const char* name) {
    return PlaceOf(fmt::format("MobileInputView/ShowPanel/View/DirectionView2/Btn_{}", name));
  };
  // Pointer 0 is the mouse. It passes over Up without a press, and no W may be heard from it.
  Point(Kind::Move, pad("Up"), 0);
  Point(Kind::Down, pad("Left"));
  Point(Kind::Move, pad("Right"));
  const auto lit = [](const char* name) {
    return Widget(fmt::format("MobileInputView/ShowPanel/View/DirectionView2/Btn_{}/Light", name)).Active();
  };
  EXPECT_TRUE(lit("Right") && !lit("Left"));
  // Leaving the pad lets go of D although the finger is still down.
  Point(Kind::Move, {960, 900});
  EXPECT_EQ(m_Heard, "+A-A+D-D");
  LookAt(*this, "FourButtons");
}

TEST_F(Touch, ItIsThereOnlyWhileFingersAreInUse) {
  BeginInPlay();
  const auto there = [] {
    const bool seen = Widget("MobileInputView/ShowPanel").Get<CanvasGroup>().Alpha() > 0;
    // What can't be seen must not catch a touch either, so being visible and being hit have to
    // agree.
    EXPECT_EQ(Canvas::At(PlaceOf(Button("J"))) != nullptr, seen);
    return seen;
  };
  EXPECT_FALSE(there());
  for (const Hand other : {Hand::Keys, Hand::Pad}) {
    TakeUp(Hand::Touch);
    EXPECT_TRUE(there());
    TakeUp(other);
    EXPECT_FALSE(there());
  }
}

TEST_F(Touch, AThumbThatRestsOnTheStickRunsOnWhenSheIsGivenBack) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  Point(Kind::Down, Stick() + Vector2(100, 0), LeftThumb);
  game.Run(0.3f);
  She().HandleControler(false);
  game.Run(0.5f);
  // The half second before this lets her come to a stop, as the next check wants exactly the same
  // place.
  const float x = She().Postion().x;
  game.Run(0.5f);
  EXPECT_EQ(She().Postion().x, x);
  She().HandleControler(true);
  game.Run(1.5f);
  EXPECT_GT(She().Postion().x, x + 1);

  She().HandleControler(false);
  game.Frames(3);
  // The release must not be lost while control is away, or she would run on by herself once it is
  // back.
  Point(Kind::Up, Stick(), LeftThumb);  // lifted where no stick can be seen
  She().HandleControler(true);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Touch, AThumbThatIsThereBeforeTheStickRunsAsSoonAsThatIsBack) {
  BeginInPlay();
  TakeUp(Hand::Touch);
  for (const int mode : {0, 1, 2}) {
    SCOPED_TRACE(mode);
    AudioMananger::Instance().IsStaticJoystick = mode;
    She().HandleControler(false);
    game.Run(0.5f);
    She().HandleControler(true);
    game.Run(0.2f);
    // On the four buttons the touch alone is a direction. A stick needs the thumb to move off its
    // centre as well, hence the Move below.
    const Vector2 right = mode == 0 ? PlaceOf("MobileInputView/ShowPanel/View/DirectionView2/Btn_Right") : Stick();
    Point(Kind::Down, right, LeftThumb);
    if (mode != 0) Point(Kind::Move, right + Vector2(100, 0), LeftThumb);
    const float x = She().Postion().x;
    game.Run(0.9f);
    EXPECT_GT(She().Postion().x, x + 1);
    Point(Kind::Up, right, LeftThumb);
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(Touch, NoKeyStaysHeldWhenTheControlsGo) {
  BeginInPlay();
  // Two ways to lose the controls with fingers still down: the game loses focus, or a key is
  // pressed on the keyboard.
  const std::function<void()> interruptions[] = {[] { World::CallFocus(false); }, [this] { Press({Key::Z}); }};
  for (const auto& interrupt : interruptions) {
    TakeUp(Hand::Touch);
    Point(Kind::Down, Stick() + Vector2(100, 0), LeftThumb);
    Point(Kind::Down, PlaceOf(Button("K")), 3);
    game.Run(0.3f);
    interrupt();
    game.Run(2);
    TakeUp(Hand::Touch);
    EXPECT_TRUE(PlayGoesOn()) << "though both fingers still lie there";
    // Lifted only now, so that the next interruption starts with no finger down.
    for (const int finger : {LeftThumb, 3}) Point(Kind::Up, Stick(), finger);
  }
}

TEST_F(Touch, ADragPadHoldsOneDirectionAtATime) {
  using Direction = MobileInputDirectionView::Direction;
  Object& object = *Object::Create("Pad", UIManager::Instance().AttachPoint());
  auto& pad = *object.Add<MobileInputDirectionView>();
  game.Frames(1);
  std::vector<std::string> calls;
  // Left and Down get no handler, so moving there is heard only as the release of what was held.
  for (const Direction dir : {Direction::Right, Direction::Up})
    pad.RegisterDirection(dir, {this, [&calls, dir](bool down) { calls.push_back((down ? "+" : "-") + ToText(dir)); }});
  // (40, 0) presses Right and (90, 80) keeps it. By (80, 80) it is let go, and the tie goes to Up.
  // (-90, 0) releases Up and (0, 60) presses it again.
  for (const Vector2 offset : {Vector2(40, 0), {90, 80}, {300, 0}, {80, 80}, {-90, 0}, {0, 60}})
    pad.OnDrag({.position = Vector2(object.Position()) + offset});
  // Hiding the pad has to release what it still holds, which is the last "-Up".
  object.SetActive(false);
  EXPECT_THAT(calls, ElementsAre("+Right", "-Right", "+Up", "-Up", "+Up", "-Up"));
}
