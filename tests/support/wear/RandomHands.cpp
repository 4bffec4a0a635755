/*
 * Plays the game with random input: each frame it lets go of what is due, may begin to steer,
 * makes a random number of presses, and then runs the game for one frame. Keys, pad and pointer go
 * through Hold or PutDown, which send the event and note in a map when it ends; LetGo sends the
 * matching release from the same maps. Side reads these maps to tell which way she is steered. The
 * draws come from one Chance, so their order is part of what makes a run repeatable.
 */
#include "tests/support/wear/RandomHands.h"

#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/input/touch/TouchKey.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"

namespace {

using Kind = PointerEvent::Kind;

constexpr float PressesPerSecond = 7, TurnsPerSecond = 1.5f;
constexpr size_t WayOutIsOneIn = 120;  // of the presses in the play, and one in twenty on a page
constexpr float FirmLean = 0.5f;
constexpr int Thumb = 1;                 // which steers
constexpr Vector2 Stick{0.155f, 0.25f};  // as a part of the screen

// With no player there is nobody to steer, so that counts as a page too.
bool IsOnAPage() { return !MyPlayer::Instance() || MyPlayer::Instance()->IsLock(); }

bool GoalIsRight() {
  // Only the first enemy in the list is compared; without an enemy, its monster or the player the
  // answer is right.
  const auto& enemies = EnemyMgr::Instance().Enemies();
  if (enemies.empty() || !enemies.front().monster || !MyPlayer::Instance()) return true;
  return enemies.front().monster->Postion().x > MyPlayer::Instance()->Postion().x;
}

template <class T>
void AddPlacesOf(std::vector<Vector2>& places, bool withWaysOut) {
  // With no canvas nothing is added, and Touch then picks a place anywhere.
  const Object* canvas = UIManager::Instance().AttachPoint();
  for (const T* control : canvas ? canvas->GetAllBelow<T>() : std::vector<T*>()) {
    const Object& widget = control->Self();
    const bool leadsOut =
        widget.Name() == "Btn_ESC" || widget.Name() == "Btn_Ctrl" || widget.Name() == "propertyButton";
    if (withWaysOut || !leadsOut) places.emplace_back(widget.ToWorld(Vector3(widget.LocalBounds().Center(), 0)));
  }
}

}

// The ends of holds are counted from m_Now, which starts at 0 in each call, so the maps must be
// empty by the end: a key due at 5.2 in one call would otherwise stay down far into the next.
void RandomHands::Play(Hand hand, float seconds, float frame) {
  m_Hand = hand;
  if (hand == Hand::Pad && Pads::Names().empty()) Pads::Connect({"pad"});
  for (m_Now = 0; m_Now < seconds; m_Now += frame) {
    // This comes before the new presses, so that even the shortest press lasts for a frame: with
    // frames of 0.02, one made at 1.00 for 0.001 is released at 1.02.
    LetGo(m_Now);
    if (m_Chance.Between(0, 1) < TurnsPerSecond * frame && !IsOnAPage()) Steer();
    // Gaps from 0 to 1 are added up until they reach the bound. With a frame of 0.02 it is 0.14: a
    // first draw of 0.3 presses nothing, while 0.05 and then 0.06 press twice.
    for (float due = m_Chance.Between(0, 1); due < PressesPerSecond * frame; due += m_Chance.Between(0, 1)) {
      const Hand now = m_Chance.OneIn(50) ? Hand(m_Chance.Below(3)) : hand;
      now == Hand::Keys ? PressKey() : now == Hand::Pad ? PressPad() : Touch();
    }
    m_Game.Frames(1, frame);
    if (m_Watch) m_Watch();
  }
  // No end is later than the greatest float, so everything is released, and one more frame lets
  // the game take that in.
  LetGo(std::numeric_limits<float>::max());
  m_Game.Frames(1, frame);
}

// Releases nothing itself, so the hands are still only if nothing was held before, as Play leaves
// it.
void RandomHands::Rest(float seconds, float frame) {
  for (; seconds > 0; seconds -= frame) {
    m_Game.Frames(1, frame);
    if (m_Watch) m_Watch();
  }
}

/// They may have bound the keys anew, and chosen another stick.
std::optional<int> RandomHands::Side() const {
  // Two things held at once may contradict each other, so only a single one can give a side. No
  // value means that nothing can be said, which is not the same as 0.
  const size_t held = m_Keys.size() + m_Controls.size() + m_Fingers.size();
  if (held != 1) return held == 0 ? std::optional(0) : std::nullopt;
  const auto& map = BaseDataMananger::Instance().InputMapData();
  for (const auto& [action, side] : {std::pair(PlayerTest::Action::Left, -1), {PlayerTest::Action::Right, 1}}) {
    const auto means = [&](const auto& key) { return std::ranges::count(map.GetEventFunctionByKey(key), action) > 0; };
    if (!m_Keys.empty() && means(m_Keys.begin()->first)) return side;
    const PadControl lean = side > 0 ? PadControl::LeftStickRight : PadControl::LeftStickLeft;
    // A stick held at 0.3 gives no side, since it doesn't lean beyond 0.5.
    if (!m_Controls.empty() && means(lean) && Pads::Value(lean) > FirmLean) return side;
  }
  // A lone finger ends here as well, even the thumb that steers.
  return {};
}

float RandomHands::AWhile() { return m_Chance.Between(0, m_Chance.OneIn(8) ? 2.5f : 0.15f); }

void RandomHands::Steer() {
  // The inequality turns the goal round one time in four, so that she also goes away from it.
  const bool right = GoalIsRight() != m_Chance.OneIn(4);
  const float seconds = m_Chance.Between(0.1f, 1.5f), way = right ? 1 : -1;
  if (m_Hand == Hand::Keys) return Hold(right ? Key::D : Key::A, seconds);
  if (m_Hand == Hand::Pad) return Hold(PadControl::LeftStickX, way, seconds);
  // On a screen of 1920 by 1080 the thumb goes down at about (298, 270). If it is down already,
  // PutDown leaves it alone and the drag goes on from its last place; either way Drag finds its
  // entry.
  PutDown(Thumb, Stick * Window::Size(), seconds);
  Drag(Thumb, {way * 150, m_Chance.OneIn(3) ? m_Chance.Between(-400, 400) : 0});
}

void RandomHands::PressKey() {
  using enum Key;
  // Repeats are weights: J stands here 4 times among 23, G once.
  static constexpr Key InPlay[] = {J, J, J, J, K, K, L, L, Space, Space, Space, I, I, H, H, U, W, S, S, A, D, O, G};
  static constexpr Key OnPages[] = {J, J, Return, Return, K, H,       I,         U,         Space,      W,        A,
                                    S, D, Q,      E,      E, UpArrow, DownArrow, LeftArrow, RightArrow, DownArrow};
  static constexpr Key WaysOut[] = {Escape, C, C, N, LeftControl};
  if (m_Chance.OneIn(30)) return Touch();  // with the mouse
  const bool leaves = m_Chance.OneIn(IsOnAPage() ? 20 : WayOutIsOneIn);
  const Key key = leaves ? m_Chance.Pick(WaysOut) : IsOnAPage() ? m_Chance.Pick(OnPages) : m_Chance.Pick(InPlay);
  Hold(key, AWhile());
}

void RandomHands::PressPad() {
  using enum PadControl;
  static constexpr PadControl Buttons[] = {
      Action1,  Action1,     Action1,     Action2,    Action3,     Action3,     Action3,      Action4,
      Action4,  RightBumper, RightBumper, LeftBumper, LeftTrigger, LeftTrigger, DPadUp,       DPadDown,
      DPadDown, DPadLeft,    DPadRight,   LeftStickY, LeftStickY,  LeftStickX,  RightTrigger, RightStickY};
  static constexpr PadControl WaysOut[] = {Start, Select, Select, RightStickButton};
  const PadControl control =
      m_Chance.OneIn(IsOnAPage() ? 20 : WayOutIsOneIn) ? m_Chance.Pick(WaysOut) : m_Chance.Pick(Buttons);
  // These take a value on either side of zero; the others, triggers included, are pressed fully.
  const bool isAxis = control == LeftStickX || control == LeftStickY || control == RightStickY;
  const float value = isAxis ? m_Chance.Between(-1, 1) : 1;
  Hold(control, value, AWhile());
}

/// Mostly on a control, whether something lies over it or not.
void RandomHands::Touch() {
  std::vector<Vector2> places;
  const bool withWaysOut = m_Chance.OneIn(20);
  AddPlacesOf<Button>(places, withWaysOut);
  AddPlacesOf<Toggle>(places, withWaysOut);
  AddPlacesOf<TouchKey>(places, withWaysOut);
  // The braces draw x before y; as arguments of a function call they would have no fixed order.
  const auto anywhere = [this] { return Window::Size() * Vector2{m_Chance.Between(0, 1), m_Chance.Between(0, 1)}; };
  // The mouse is 0 and the other fingers are 2 to 4, so a touch doesn't disturb the thumb, which
  // is 1.
  const int finger = m_Hand == Hand::Keys ? 0 : Thumb + 1 + int(m_Chance.Below(3));
  const Vector2 place = places.empty() || m_Chance.OneIn(5) ? anywhere() : m_Chance.Pick(places);
  PutDown(finger, place, AWhile());
  if (m_Chance.OneIn(6)) Drag(finger, (anywhere() - place) / 3.0f);
  if (finger == 0)
    Input::Point({.kind = Kind::Wheel, .pointer = 0, .position = place, .wheel = {0, m_Chance.Between(-3, 3)}});
}

void RandomHands::Hold(Key key, float seconds) {
  // A key that is already down keeps its first end and sends no second press, so each press has
  // one release.
  if (m_Keys.try_emplace(key, m_Now + seconds).second) Input::Press(key);
}

void RandomHands::Hold(PadControl control, float value, float seconds) {
  // Unlike a key, a control that is already held takes the new value and the new end, even an
  // earlier one.
  m_Controls[control] = m_Now + seconds;
  Pads::Set(control, value);
}

void RandomHands::PutDown(int finger, Vector2 place, float seconds) {
  if (m_Fingers.try_emplace(finger, Finger{place, m_Now + seconds}).second)
    Input::Point({.kind = Kind::Down, .pointer = finger, .position = place});
}

void RandomHands::Drag(int finger, Vector2 way) {
  Vector2& place = m_Fingers.at(finger).place;
  // The place is kept because LetGo lifts the finger where it was last. The finger must be down
  // before a drag, or at() throws.
  place = glm::clamp(place + way, Vector2(0), Window::Size());
  Input::Point({.kind = Kind::Move, .pointer = finger, .position = place});
}

void RandomHands::LetGo(float due) {
  std::erase_if(m_Keys, [due](const auto& held) {
    if (held.second <= due) Input::Release(held.first);
    return held.second <= due;
  });
  std::erase_if(m_Controls, [due](const auto& held) {
    if (held.second <= due) Pads::Set(held.first, 0);
    return held.second <= due;
  });
  std::erase_if(m_Fingers, [due](const auto& held) {
    if (held.second.until <= due)
      Input::Point({.kind = Kind::Up, .pointer = held.first, .position = held.second.place});
    return held.second.until <= due;
  });
}
