/*
 * Drives keyboard, pointer and pad input from two sides: direct calls to Input and Pads, and SDL
 * events or virtual joysticks that go through a real window. In both cases the input waits until
 * engine.Frames runs, and the tests then read the state of that frame or the notes of a Listener
 * component. InputTest builds the engine and the listener; WindowInputTest adds the window and
 * clears what was heard while it opened. Heard() empties the notes as it hands them over, so a
 * comparison covers what came since the last one.
 */
#include "engine/input/Input.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "engine/scene/Classes.h"
#include "engine/window/Window.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Writes down what it hears.
class Listener : public Component {
 public:
  void OnKey(Key key) override { m_Heard.push_back(ToText(key)); }
  void OnFocus(bool focus) override { m_Heard.push_back(focus ? "focus" : "no focus"); }
  std::vector<std::string> m_Heard;
};
COMPONENT(Listener);

struct InputTest : testing::Test {
  TestEngine engine;
  // Members are built in this order, so the engine exists before the object is created in it.
  Listener* listener = Object::Create("listener")->Add<Listener>();
  InputTest() { engine.Frames(1); }

  std::vector<std::string> Heard() { return std::exchange(listener->m_Heard, {}); }
};

/// With a window, and so with the events of a real keyboard, mouse and pad.
struct WindowInputTest : InputTest {
  WindowInputTest() {
    // Without this hint SDL holds back joystick events while the window lacks the focus, which a
    // test window may not get.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    EXPECT_TRUE(Window::Open({.title = "test", .size = {400, 200}}));
    engine.Frames(1);
    Heard();
  }
  // Runs before the members of InputTest are destroyed, so the window closes while the engine
  // still exists.
  ~WindowInputTest() { Window::Close(); }

  static void Push(SDL_Event event) { SDL_PushEvent(&event); }
  static void PushKey(SDL_Scancode place, int character, bool down, bool repeat = false) {
    SDL_Event event{};
    event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.repeat = repeat;
    event.key.keysym = {place, character, 0, 0};
    Push(event);
  }
};

}

TEST_F(InputTest, PressReachesOnKeyInTheNextFrame) {
  Input::Press(Key::J);
  Input::Press(Key::LeftShift);
  EXPECT_FALSE(Input::Held(Key::J));
  engine.Frames(3);
  // A frame with no press is heard as None: the first frame brings both keys in the order they
  // were pressed, the other two one None each.
  EXPECT_THAT(Heard(), ElementsAre("J", "LeftShift", "None", "None"));
}

TEST_F(InputTest, PressesAreSortedIntoFrames) {
  // What happens to J in one frame, and for it and the next two: went down, went up, held afterwards.
  const struct {
    const char* name;
    std::string_view changes;  // d: down, u: up
    std::vector<std::string_view> frames;
  } cases[] = {
      {"press", "d", {"d h", "h", "h"}},          {"tap", "du", {"du", "", ""}},
      {"two taps", "dudu", {"du", "du", ""}},     {"second press waits", "dud", {"du", "d h", "h"}},
      {"pressed twice", "dd", {"d h", "h", "h"}}, {"release without a press", "u", {"", "", ""}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    // "press" ends with J held; the restart keeps that out of the next case.
    engine.Restart();
    // All changes are made before the first frame. A frame takes at most one press and one release
    // of a key, so "dud" gives "du", then "d h", then "h"; a press of a held key and a release of
    // a free one are dropped.
    for (const char change : test.changes) change == 'd' ? Input::Press(Key::J) : Input::Release(Key::J);
    for (const auto expected : test.frames) {
      engine.Frames(1);
      std::string seen;
      if (Input::WentDown(Key::J)) seen += "d";
      if (Input::WentUp(Key::J)) seen += "u";
      if (Input::Held(Key::J)) seen += seen.empty() ? "h" : " h";
      EXPECT_EQ(seen, expected);
      EXPECT_EQ(Input::AnyWentDown(), Input::WentDown(Key::J));
    }
  }
}

TEST_F(InputTest, NamesAndNumbersOfKeysStandFast) {
  // Both name and number are pinned, so renaming or renumbering one of these keys fails here.
  // Letters have the ASCII code of their small form: A is 97. Case matters in names, hence the
  // refusal of "leftshift".
  const std::pair<const char*, int> keys[] = {
      {"None", 0}, {"Escape", 27}, {"Space", 32}, {"A", 97},  {"D", 100}, {"H", 104}, {"I", 105},          {"J", 106},
      {"K", 107},  {"L", 108},     {"S", 115},    {"U", 117}, {"W", 119}, {"Z", 122}, {"LeftControl", 306}};
  for (const auto& [name, number] : keys) {
    Key key{};
    EXPECT_TRUE(FromText(name, key)) << name;
    EXPECT_EQ(int(key), number) << name;
  }
  Key key{};
  EXPECT_FALSE(FromText("leftshift", key));
}

TEST_F(InputTest, PadsPlayStickDirectionsAndTriggersLikeButtons) {
  Pads::Connect({"A pad"});
  EXPECT_THAT(Pads::Names(), ElementsAre("A pad"));
  Pads::Set(PadControl::LeftStickX, -0.8f);
  // The trigger is not pressed at 0.2 and is at 0.4, so its threshold lies between them. For the
  // stick, 0.8 counts as a direction and 0.3 does not.
  Pads::Set(PadControl::RightTrigger, 0.2f);
  engine.Frames(1);
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::LeftStickX), -0.8f);
  EXPECT_TRUE(Pads::WentDown(PadControl::LeftStickLeft));
  EXPECT_FALSE(Pads::WentDown(PadControl::LeftStickRight));
  EXPECT_FALSE(Pads::WentDown(PadControl::RightTrigger));

  Pads::Set(PadControl::LeftStickX, 0.3f);
  Pads::Set(PadControl::RightTrigger, 0.4f);
  engine.Frames(1);
  EXPECT_TRUE(Pads::WentUp(PadControl::LeftStickLeft));
  EXPECT_FALSE(Pads::WentDown(PadControl::LeftStickRight));
  EXPECT_TRUE(Pads::WentDown(PadControl::RightTrigger));
}

TEST_F(WindowInputTest, KeysCountByTheirPlacesAndRepeatsAreDropped) {
  PushKey(SDL_SCANCODE_Q, 'a', true);  // a French keyboard
  // The repeat flag makes this one vanish: Q is heard once below.
  PushKey(SDL_SCANCODE_Q, 'a', true, true);
  PushKey(SDL_SCANCODE_1, '&', true);
  PushKey(SDL_SCANCODE_W, 0x446, true);     // a Russian one
  PushKey(SDL_SCANCODE_MINUS, 0xDF, true);  // a German one
  PushKey(SDL_SCANCODE_NONUSBACKSLASH, '<', true);
  PushKey(SDL_SCANCODE_RCTRL, SDLK_RCTRL, true);
  PushKey(SDL_SCANCODE_KP_ENTER, SDLK_KP_ENTER, true);
  PushKey(SDL_SCANCODE_F13, SDLK_F13, true);
  engine.Frames(2);
  EXPECT_THAT(Heard(),
              ElementsAre("Q", "Alpha1", "W", "Minus", "Less", "RightControl", "KeypadEnter", "Other", "None"));
  PushKey(SDL_SCANCODE_Q, 'a', false);
  engine.Frames(1);
  EXPECT_TRUE(Input::WentUp(Key::Q));
}

TEST_F(WindowInputTest, LosingTheFocusIsHeardOnce) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  Push(event);
  Push(event);
  engine.Frames(1);
  EXPECT_FALSE(Engine::HasFocus());
  event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
  Push(event);
  engine.Frames(1);
  EXPECT_THAT(Heard(), ElementsAre("no focus", "None", "focus", "None"));
  EXPECT_FALSE(Engine::Quitting());

  event.type = SDL_QUIT;
  Push(event);
  engine.Frames(1);
  EXPECT_TRUE(Engine::Quitting());
}

TEST_F(WindowInputTest, PointersStandInPixelsFromTheLowerLeftCorner) {
  SDL_Event mouse{};
  mouse.type = SDL_MOUSEBUTTONDOWN;
  mouse.button.button = SDL_BUTTON_LEFT;
  mouse.button.state = SDL_PRESSED;
  mouse.button.x = 100;
  // SDL counts y from the top: 200 - 50 = 150.
  mouse.button.y = 50;
  Push(mouse);
  auto finger = [](Uint32 type, SDL_FingerID id) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = id;
    // Fingers come as fractions of the window: 0.5 * 400 = 200 across, and 200 - 0.25 * 200 = 150
    // up.
    event.tfinger.x = 0.5f;
    event.tfinger.y = 0.25f;
    Push(event);
  };
  finger(SDL_FINGERDOWN, 77);
  finger(SDL_FINGERDOWN, 78);
  finger(SDL_FINGERUP, 77);
  finger(SDL_FINGERMOTION, 78);
  // Pointer 0 is the mouse and fingers take the lowest free number from 1: 77 gets 1, 78 gets 2,
  // and once 77 is lifted, 79 gets 1 again. The middle number below is the kind: 0 down, 1 moved,
  // 2 up.
  finger(SDL_FINGERDOWN, 79);
  engine.Frames(1);
  EXPECT_TRUE(Input::AnyWentDown());
  std::vector<std::string> seen;
  for (const auto& event : Input::Pointers())
    seen.push_back(fmt::format("{} {} {},{}", event.pointer, int(event.kind), event.position.x, event.position.y));
  EXPECT_THAT(seen,
              ElementsAre("0 0 100,150", "1 0 200,150", "2 0 200,150", "1 2 200,150", "2 1 200,150", "1 0 200,150"));
  engine.Frames(1);
  EXPECT_THAT(Input::Pointers(), IsEmpty());
}

TEST_F(WindowInputTest, PadsComeAndGo) {
  const int pad = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                            SDL_CONTROLLER_BUTTON_MAX, 0);
  ASSERT_GE(pad, 0) << SDL_GetError();
  engine.Frames(2);
  ASSERT_EQ(Pads::Names().size(), 1);
  // SDL finds only opened joysticks this way, so the result also proves that the engine opened the
  // pad.
  SDL_Joystick* joystick = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(pad));
  ASSERT_TRUE(joystick);
  SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_A, 1);
  // SDL's y axis grows downwards; -32768 is full up, which Pads turns into +1.
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTY, -32768);
  engine.Frames(1);
  EXPECT_TRUE(Pads::WentDown(PadControl::Action1));
  EXPECT_TRUE(Pads::WentDown(PadControl::LeftStickUp));
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::LeftStickY), 1);
  EXPECT_FALSE(Pads::WentDown(PadControl::Button0)) << "one press is one control";

  // A jump from full up to full down spends one frame at 0 before it reaches -1.
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTY, 32767);
  engine.Frames(1);
  EXPECT_EQ(Pads::Value(PadControl::LeftStickY), 0) << "a flick goes through the middle";
  engine.Frames(1);
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::LeftStickY), -1);

  SDL_JoystickDetachVirtual(pad);
  engine.Frames(2);
  EXPECT_THAT(Pads::Names(), IsEmpty());
  EXPECT_EQ(Pads::Value(PadControl::Action1), 0) << "a pad that is gone holds nothing";
}

TEST_F(WindowInputTest, PadsOfTheMakeBetopAreReadRaw) {
  SDL_VirtualJoystickDesc description{};
  description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
  description.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  description.naxes = 3;
  description.nbuttons = 10;
  description.nhats = 1;
  description.name = "BETOP CONTROLLER";
  const int pad = SDL_JoystickAttachVirtualEx(&description);
  ASSERT_GE(pad, 0) << SDL_GetError();
  engine.Frames(2);
  EXPECT_THAT(Pads::Names(), ElementsAre("BETOP CONTROLLER"));
  SDL_Joystick* joystick = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(pad));
  ASSERT_TRUE(joystick);
  SDL_JoystickSetVirtualButton(joystick, 0, 1);
  SDL_JoystickSetVirtualAxis(joystick, 1, 32767);
  // The hat arrives as two axes: left is -1 on Analog5, up is +1 on Analog6. Axis 1 keeps SDL's
  // sign, so down is +1, the reverse of LeftStickY.
  SDL_JoystickSetVirtualHat(joystick, 0, SDL_HAT_LEFTUP);
  engine.Frames(1);
  EXPECT_TRUE(Pads::WentDown(PadControl::Button0));
  EXPECT_FALSE(Pads::WentDown(PadControl::Action1));
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::Analog1), 1) << "down is positive here";
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::Analog5), -1);
  EXPECT_FLOAT_EQ(Pads::Value(PadControl::Analog6), 1);
  SDL_JoystickDetachVirtual(pad);
}
