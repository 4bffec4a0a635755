/*
 * Gathers SDL's events into what is held, pressed, pointed at and typed in one frame. InputSystem
 * polls in Phase::Events and hands each event on; pointers and text collect in the s_Coming lists,
 * which NextFrame swaps into view, while keys go through s_Keys. In Phase::Keys the keys that went
 * down are passed to World. Press, Point and Type feed the same stores as the real devices, so
 * both kinds of input take one path.
 */
#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <iterator>

#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "engine/input/Presses.h"
#include "engine/scene/Engine.h"
#include "engine/scene/World.h"
#include "engine/window/Window.h"

namespace {

/// From SDL_SCANCODE_A on.
constexpr auto Places = [] {
  using enum Key;
  // An entry's index is its scancode less SDL_SCANCODE_A, so none may be left out or moved. None
  // fills a gap and reads as Other in KeyAt; Backslash stands twice because two scancodes lead to
  // it.
  return std::to_array({
      // clang-format off
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9, Alpha0,
    Return, Escape, Backspace, Tab, Space, Minus, Equals, LeftBracket, RightBracket, Backslash, Backslash,
    Semicolon, Quote, BackQuote, Comma, Period, Slash, CapsLock,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Print, ScrollLock, Pause, Insert, Home, PageUp, Delete, End, PageDown, RightArrow, LeftArrow, DownArrow, UpArrow,
    Numlock, KeypadDivide, KeypadMultiply, KeypadMinus, KeypadPlus, KeypadEnter,
    Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9, Keypad0, KeypadPeriod,
    Less, Menu, None, KeypadEquals
      // clang-format on
  });
}();
/// From SDL_SCANCODE_LCTRL on.
constexpr auto Modifiers = [] {
  using enum Key;
  return std::to_array(
      {LeftControl, LeftShift, LeftAlt, LeftCommand, RightControl, RightShift, RightAlt, RightCommand});
}();

constexpr SDL_FingerID NoFinger = -1;

Presses<Key> s_Keys;
std::vector<PointerEvent> s_Pointers, s_ComingPointers;
std::string s_Typed, s_ComingTyped;
bool s_Typing = false;
int s_Layout = 0;
std::vector<SDL_FingerID> s_Fingers;  // by their number − 1

/// The smallest free number for a new finger, the same one until it is lifted.
int NumberOf(SDL_FingerID finger) {
  // A lifted finger leaves NoFinger in its slot, so the others keep their numbers. With 1 and 2
  // down and 1 lifted, the next finger gets 1. The list grows only when no slot is free.
  auto place = std::find(s_Fingers.begin(), s_Fingers.end(), finger);
  if (place == s_Fingers.end()) place = std::find(s_Fingers.begin(), s_Fingers.end(), NoFinger);
  if (place == s_Fingers.end()) place = s_Fingers.insert(place, finger);
  *place = finger;
  return int(place - s_Fingers.begin()) + 1;
}

/// On the picture, from a part of the whole window.
Vector2 FromTopLeft(Vector2 part) {
  // The part counts from the top, the result from the lower edge of the picture, which is centred
  // in the window. With a whole of 1000×800 and a picture of 1000×600 the margin is (0, 100), and
  // (0.5, 0.25) becomes (500, 500).
  const Vector2 whole = Window::WholeSize(), margin = glm::floor((whole - Window::Size()) / 2.0f);
  return Vector2(part.x, 1 - part.y) * whole - margin;
}

Vector2 MousePlace(int x, int y) {
  // The mouse is reported in window units, which need not be pixels; a part of the window size
  // fits either. The 1s keep the division defined if SDL sets no size.
  int width = 1, height = 1;
  SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
  return FromTopLeft({float(x) / float(width), float(y) / float(height)});
}

Key KeyAt(SDL_Scancode place) {
  const int key = place - SDL_SCANCODE_A, modifier = place - SDL_SCANCODE_LCTRL;
  if (modifier >= 0 && modifier < int(std::size(Modifiers))) return Modifiers[modifier];
  return key >= 0 && key < int(std::size(Places)) && Places[key] != Key::None ? Places[key] : Key::Other;
}

bool Writes(Key key) { return int(key) > ' ' && int(key) < int(Key::Delete); }

}

bool Input::Held(Key key) { return s_Keys.Held(key); }
bool Input::WentDown(Key key) { return s_Keys.WentDown(key); }
bool Input::WentUp(Key key) { return s_Keys.WentUp(key); }
bool Input::AnyWentDown() {
  const auto down = [](const PointerEvent& event) { return event.kind == PointerEvent::Kind::Down; };
  return !s_Keys.Down().empty() || Pads::AnyWentDown() || std::any_of(s_Pointers.begin(), s_Pointers.end(), down);
}

std::string Input::Label(Key key) {
  if (!Writes(key)) return "";
  // Letters and digits also stand on a keyboard that writes another alphabet, or needs Shift for digits.
  if (std::isalnum(int(key)) && SDL_GetScancodeFromKey(int(key)) == SDL_SCANCODE_UNKNOWN) return "";
  // Goes from the key's place to what the current layout writes there; in the place of Q a French
  // keyboard has A.
  const auto place = std::ranges::find(Places, key) - Places.begin();
  return SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + place)));
}

// The reverse of Label: the sign is looked up in the current layout, and its place gives the key.
// Q on a French keyboard gives Key::A; a sign that is found nowhere stays itself.
Key Input::KeyOfSign(Key sign) {
  const Key own = Writes(sign) ? KeyAt(SDL_GetScancodeFromKey(int(sign))) : sign;
  return own == Key::Other ? sign : own;
}

int Input::Layout() { return s_Layout; }

const std::vector<PointerEvent>& Input::Pointers() { return s_Pointers; }
const std::string& Input::Typed() { return s_Typed; }
bool Input::Typing() { return s_Typing; }

void Input::SetTyping(bool on) {
  s_Typing = on;
  on ? SDL_StartTextInput() : SDL_StopTextInput();
}

// None is kept out because CallKeys uses it to say that no key went down.
void Input::Press(Key key) {
  if (key != Key::None) s_Keys.Set(key, 1);
}
void Input::Release(Key key) { s_Keys.Set(key, 0); }
void Input::Point(const PointerEvent& event) { s_ComingPointers.push_back(event); }
void Input::Type(std::string_view text) { s_ComingTyped += text; }

void Input::Reset() {
  s_Keys = {};
  s_Fingers.clear();
  s_ComingPointers.clear();
  s_ComingTyped.clear();
  s_Typing = false;
  // Swaps the emptied lists into view, so that nothing from before can still be read.
  NextFrame();
}

void Input::NextFrame() {
  s_Keys.NextFrame();
  s_Pointers.swap(s_ComingPointers);
  s_ComingPointers.clear();
  s_Typed.swap(s_ComingTyped);
  s_ComingTyped.clear();
}

void Input::Hear(const SDL_Event& event) {
  using enum PointerEvent::Kind;
  switch (event.type) {
    case SDL_KEYDOWN:
      if (!event.key.repeat) Press(KeyAt(event.key.keysym.scancode));
      return;
    case SDL_KEYUP:
      return Release(KeyAt(event.key.keysym.scancode));
    case SDL_KEYMAPCHANGED:
      ++s_Layout;
      return;
    case SDL_TEXTINPUT:
      return Type(event.text.text);

    case SDL_MOUSEMOTION:
      return Point({Move, 0, MousePlace(event.motion.x, event.motion.y)});
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      return Point({event.button.state == SDL_PRESSED ? Down : Up, 0, MousePlace(event.button.x, event.button.y)});
    case SDL_MOUSEWHEEL:
      return Point(
          {Wheel, 0, MousePlace(event.wheel.mouseX, event.wheel.mouseY), {event.wheel.preciseX, event.wheel.preciseY}});

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const int number = NumberOf(event.tfinger.fingerId);
      Point({event.type == SDL_FINGERDOWN     ? Down
             : event.type == SDL_FINGERMOTION ? Move
                                              : Up,
             number, FromTopLeft({event.tfinger.x, event.tfinger.y})});
      // The slot is freed only after the Up event has been given its number.
      if (event.type == SDL_FINGERUP) s_Fingers[size_t(number) - 1] = NoFinger;
      return;
    }
  }
}

void Input::CallKeys() {
  for (const Key key : s_Keys.Down()) World::CallKey(key);
  if (s_Keys.Down().empty()) World::CallKey(Key::None);
}

/// Hears what the window and the devices have to say.
class InputSystem : public System {
 public:
  InputSystem() {
    Input::Reset();
    Pads::Reset();
  }

 private:
  void Run(Phase phase) override {
    if (phase == Phase::Keys) return Input::CallKeys();
    // Window hears an event before Input, which asks it for its sizes. Once the window is closed,
    // polling stops and the remaining events stay queued.
    for (SDL_Event event; Window::IsOpen() && SDL_PollEvent(&event);) {
      Window::Hear(event);
      Input::Hear(event);
      Pads::Hear(event);
    }
    // Comes after the loop, so that what was just polled already counts in this frame.
    Input::NextFrame();
    Pads::NextFrame();
  }
};

static const bool inputRegistered = System::Register<InputSystem>(Phase::Events, Phase::Keys);
