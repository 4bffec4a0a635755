/*
 * Plays the game through its input and reads the result back from its pages. Do turns an action
 * into a key, a pad control or a tap, depending on m_Hand, and these go through Press, Tap and
 * Point into Input or Pads while frames run. Widget resolves the paths that tapping and reading
 * share. BeginAtTitle or BeginInPlay comes first, then TakeUp when the hand isn't the keys, and
 * PlayGoesOn checks at the end that the world still answers.
 */
#include "tests/support/PlayerTest.h"

#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <regex>

#include "engine/input/Input.h"
#include "engine/ui/Text.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/GameTimeMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

using Kind = PointerEvent::Kind;

// Seconds that run after a key, a control or a tap, so that its effect can be seen before the next
// step.
constexpr float Moment = 0.25f;

constexpr char EmptyScene[] = R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)";
// Fill puts the test's objects at {0}, beside SceneRoot. The floor runs from x -30 to 30 at height
// 0, and the edge closes both sides and the top.
constexpr char EmptyPlace[] = R"(<object name="Part_1">
  <object name="BornPoint" position="0,0.1"/>
  <object name="Sky" scale="9000,3000"><Sprite picture="white" color="#353867" order="-9"/></object>
  <object name="Ground" position="0,-5" scale="9000,1000"><Sprite picture="white" color="#1A1B38" order="-8"/></object>
  <object name="SceneRoot"><object name="Collider">
    <object name="Edge"><EdgeCollider points="-30,-3 -30,12 30,12 30,-3"/></object>
    <object name="Floor" layer="Floor"><EdgeCollider points="-30,0 30,0"/></object>
  </object></object>
  {0}
</object>)";

}

// --- where he begins

void PlayerTest::BeginAtTitle() {
  game.Restart(EGameState_CG);
  ASSERT_TRUE(game.RunTo(EGameState_LogIn));
  game.Run(Moment);
}

// The Run state alone isn't enough to begin: she may still be locked or the HUD absent. The loop
// waits until both are settled, for at most 600 frames, and a last second lets things come to
// rest.
void PlayerTest::BeginInPlay(std::string_view objects) {
  game.Write("Scenes/90.xml", EmptyScene);
  game.Write("ScenePart/90/Part_1.xml", Fill(EmptyPlace, {std::string(objects)}));
  game.Restart(EGameState_CG, {"--level=90"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  for (int frames = 0; frames < 600 && (MyPlayer::Instance()->IsLock() || !Shown(UIPage::MainPage)); ++frames)
    game.Frames(1);
  game.Run(1);
}

// Setting m_Hand only steers Do; the game itself has to notice the hand by a real event. The
// finger touches the middle of the screen's last row, one pixel inside the edge: y 1079 on a
// screen 1080 high.
void PlayerTest::TakeUp(Hand hand) {
  m_Hand = hand;
  if (hand == Hand::Pad) Pads::Connect({"pad"});
  if (hand == Hand::Keys) Press({Key::Z});
  if (hand == Hand::Touch)
    for (const Kind kind : {Kind::Down, Kind::Up}) Point(kind, {Window::Size().x / 2, Window::Size().y - 1});
  game.Frames(1);
}

// --- what he does

void PlayerTest::Do(Action action, std::string_view widget) {
  // A finger has no key for an action, so without a widget nothing happens and no time passes.
  if (m_Hand == Hand::Touch) return widget.empty() ? void() : Tap(widget);
  // The flag picks the pad's binding or the keyboard's. std::get then demands the matching type
  // and throws if the table holds the other one.
  const auto key = BaseDataMananger::Instance().InputMapData().GetKeyByFunType(action, m_Hand == Hand::Pad);
  m_Hand == Hand::Pad ? Press({std::get<PadControl>(key)}) : Press({std::get<Key>(key)});
}

// The keys are struck one after another, not as a chord: each is released and given its moment
// before the next goes down.
void PlayerTest::Press(std::initializer_list<Key> keys, float seconds) {
  for (const Key key : keys) {
    Input::Press(key);
    game.Run(seconds);
    Input::Release(key);
    game.Run(Moment);
  }
}

void PlayerTest::Press(std::initializer_list<PadControl> controls, float seconds) {
  for (const PadControl control : controls) {
    // A direction of the stick is its axis at one end.
    using enum PadControl;
    // LeftStickLeft becomes LeftStickX at -1 and LeftStickUp becomes LeftStickY at 1, while a
    // button stays itself at 1. Setting the same control to 0 afterwards lets it go.
    const PadControl moved = control == LeftStickLeft || control == LeftStickRight ? LeftStickX
                             : control == LeftStickDown || control == LeftStickUp  ? LeftStickY
                                                                                   : control;
    Pads::Set(moved, control == LeftStickLeft || control == LeftStickDown ? -1 : 1);
    game.Run(seconds);
    Pads::Set(moved, 0);
    game.Run(Moment);
  }
}

void PlayerTest::Tap(std::string_view widget) {
  // The place is worked out once, so down and up hit the same pixel even if the first event moves
  // the widget.
  const Vector2 place = PlaceOf(widget);
  for (const Kind kind : {Kind::Down, Kind::Up}) Point(kind, place);
  game.Run(Moment);
}

// The frame after each event keeps a down and its up from falling into the same frame.
void PlayerTest::Point(Kind kind, Vector2 pixel, int finger) {
  Input::Point({.kind = kind, .pointer = finger, .position = pixel});
  game.Frames(1);
}

// --- what he sees

Object& PlayerTest::Widget(std::string_view path) {
  // For "MenuPage/topPanel/backButton" the part before the first slash selects the page, and
  // "topPanel/backButton" is looked up below it. A path without a slash yields the page's own
  // object.
  const size_t slash = path.find('/');
  UIPage id = UIPage::None;
  FromText(path.substr(0, slash), id);
  const auto* page = UIManager::Instance().GetUIPage<UIPageBase>(id);
  if (!page) throw std::runtime_error(fmt::format("the page of {} isn't there", path));
  return slash == path.npos ? page->Self() : page->Self().Child(path.substr(slash + 1));
}

// Takes the middle of the bounds, not the object's origin, which may lie elsewhere. Tap uses the
// result directly as a pixel.
Vector2 PlayerTest::PlaceOf(std::string_view widget) {
  const Object& object = Widget(widget);
  return Vector2(object.ToWorld(Vector3(object.LocalBounds().Center(), 0)));
}

std::string PlayerTest::Says(std::string_view widget) { return Widget(widget).Get<Text>().GetText(); }

std::vector<std::string> PlayerTest::BadTexts() {
  // Tags are removed before the test. A key is a single word with an underscore or a capital right
  // after a small letter: "Menu_Title" and "menuTitle" match, "Menu" and "Menu title" don't.
  static const std::regex tags("<[^>]*>"), likeAKey("^[A-Za-z0-9_]*(_|[a-z][A-Z])[A-Za-z0-9_]*$");
  std::vector<std::string> bad;
  for (const Text* text : UIManager::Instance().AttachPoint()->GetAllBelow<Text>()) {
    const std::string words = std::regex_replace(text->GetText(), tags, "");
    if (words.empty()) continue;
    const Bounds place = text->Self().LocalBounds();
    // One unit of overhang is tolerated on each side checked. In a place from -50 to 50, text from
    // -51 to 51 still fits, and 52 doesn't.
    const bool fits = text->PreferredSize().y <= place.Size().y + 1 && text->PlaceOf(0).x >= place.min.x - 1 &&
                      text->PlaceOf(text->CharacterCount()).x <= place.max.x + 1;
    if (!fits || std::regex_match(words, likeAKey)) bad.push_back(text->Self().Path() + ": " + words);
  }
  return bad;
}

testing::AssertionResult PlayerTest::PlayGoesOn() {
  game.Run(1);
  MyPlayer& she = *MyPlayer::Instance();
  // Shown is asked first, because Page needs the page to be there.
  if (!Shown(UIPage::MainPage) || !Page<UIPageBase>(UIPage::MainPage).Hears(Action::ESC))
    return testing::AssertionFailure() << "there is no HUD, or it is deaf";
  if (Shown(UIPage::MenuPage) || Shown(UIPage::SettingPage)) return testing::AssertionFailure() << "a menu is open";
  if (ScriptMgr::Instance().Pause() || GameTimeMgr::Instance().TimePause)
    return testing::AssertionFailure() << "the world stands still";
  if (she.CurActionState() != EActionState::stand)
    return testing::AssertionFailure() << "left alone, she is in the state " << ToText(she.CurActionState());
  // The states are checked before the jump, which would change them. By key or pad she has about
  // 0.3 seconds, the press and its moment, to rise half a unit. The 1.5 seconds afterwards leave
  // time for the jump to end.
  const float ground = she.Postion().y;
  Do(Action::Jump, "MobileInputView/ShowPanel/Function/Btn_Space");
  if (she.Postion().y < ground + 0.5f) return testing::AssertionFailure() << "she doesn't jump";
  game.Run(1.5f);
  return testing::AssertionSuccess();
}

/// The window is open only for the picture, since drawing is slow.
void PlayerTest::Shot(const std::string& name, Vector2 screen) {
  const char* folder = std::getenv("HEROINE_SHOTS");
  if (!folder) return;
  ASSERT_TRUE(Window::Open({.title = name, .size = screen, .offscreen = true}));
  game.Frames(2);
  const int width = int(screen.x), height = int(screen.y);
  std::vector<uint8_t> pixels(size_t(width * height) * 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // Every fourth byte is alpha. Drawing may leave it below 255, which would make the picture
  // see-through.
  for (size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
  std::filesystem::create_directories(folder);
  // OpenGL delivers the bottom row first, while a PNG begins with the top one.
  stbi_flip_vertically_on_write(true);
  stbi_write_png(fmt::format("{}/{}.png", folder, name).c_str(), width, height, 4, pixels.data(), 0);
  Window::Close();
  game.Frames(1);
}
