/*
 * Turns SDL's controller and joystick events into values of PadControl, held in s_Presses.
 * Pads::Hear translates a device's numbers into controls and passes them to the free Hear, which
 * decides whether that device may speak and then calls Pads::Set; played controls call Set
 * directly. Devices are opened and closed as SDL reports them coming and going, and Reset picks up
 * those that are already there.
 */
#include "engine/input/Pads.h"

#include <SDL.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <utility>

#include "engine/input/Presses.h"

namespace {

using enum PadControl;

// In the order of SDL's buttons and axes.
constexpr PadControl Buttons[] = {Action1,
                                  Action2,
                                  Action3,
                                  Action4,
                                  Select,
                                  System,
                                  Start,
                                  LeftStickButton,
                                  RightStickButton,
                                  LeftBumper,
                                  RightBumper,
                                  DPadUp,
                                  DPadDown,
                                  DPadLeft,
                                  DPadRight,
                                  Share,
                                  None,
                                  None,
                                  None,
                                  None,
                                  TouchPadButton};
constexpr PadControl Axes[] = {LeftStickX, LeftStickY, RightStickX, RightStickY, LeftTrigger, RightTrigger};
constexpr PadControl RawButtons[] = {Button0, Button1, Button2, Button3, Button4,
                                     Button5, Button6, Button7, Button8, Button9};
constexpr PadControl RawAxes[] = {Analog0, Analog1, Analog2};

struct Stick {
  PadControl axis, negative, positive;
};
constexpr Stick Sticks[] = {{LeftStickX, LeftStickLeft, LeftStickRight},
                            {LeftStickY, LeftStickDown, LeftStickUp},
                            {RightStickX, RightStickLeft, RightStickRight},
                            {RightStickY, RightStickDown, RightStickUp}};

Presses<PadControl> s_Presses;
SDL_JoystickID s_Used = -1;  // the last one
std::map<PadControl, float> s_Reported;
// The names given to Connect, kept apart so that FindPads can build the whole list anew.
std::vector<std::string> s_Played;
std::vector<std::string> s_Names;

bool IsRaw(const std::string& name) { return name.find("BETOP") != name.npos; }

void FindPads() {
  s_Names = s_Played;
  for (int i = 0; i < SDL_NumJoysticks(); ++i) {
    const char* name = SDL_JoystickNameForIndex(i);
    s_Names.push_back(name ? name : "");
    // A device that is open already is only named; SDL counts openings, and Lose closes just once.
    if (SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(i))) continue;
    // A raw pad is opened as a plain joystick even if SDL has a mapping for it, so its events take
    // the raw branches in Pads::Hear.
    if (IsRaw(s_Names.back()))
      SDL_JoystickOpen(i);
    else if (SDL_IsGameController(i))
      SDL_GameControllerOpen(i);
  }
}

void Lose(SDL_JoystickID id) {
  // An open controller also has an open joystick under the same id, so the controller must be
  // looked for first.
  if (SDL_GameController* pad = SDL_GameControllerFromInstanceID(id))
    SDL_GameControllerClose(pad);
  else if (SDL_Joystick* joystick = SDL_JoystickFromInstanceID(id))
    SDL_JoystickClose(joystick);
}

template <size_t Count>
PadControl Find(const PadControl (&list)[Count], int index) {
  // The tables are indexed by SDL's number. None stands for gaps and for numbers beyond the end,
  // and Hear drops it.
  return index < int(Count) ? list[index] : None;
}

// Another device takes over only with a value above the threshold, so slight drift of a stick or
// the release of a button doesn't do it; what the former one held is let go first. The exchange
// stores the new value and gives the old: −0.8 followed by 0.9 makes −0.72, and a 0 goes in
// between. A first report finds 0 and adds nothing.
void Hear(SDL_JoystickID id, PadControl control, float value) {
  if (control == None) return;
  if (id != s_Used) {
    if (std::abs(value) <= s_Presses.Threshold) return;
    s_Used = id;
    s_Presses.ReleaseAll();
  }
  // a stick that is flicked across between two reports has been through its middle all the same
  if (std::exchange(s_Reported[control], value) * value < 0) Pads::Set(control, 0);
  Pads::Set(control, value);
}

// The lowest value, −32768, divided by 32767 lies just below −1 and is raised to it.
float Part(Sint16 value) { return std::max(float(value) / SDL_JOYSTICK_AXIS_MAX, -1.0f); }

/// Triggers of a raw pad may rest at one end of their way.
float PartFromRest(const SDL_JoyAxisEvent& event) {
  Sint16 rest = 0;
  SDL_JoystickGetAxisInitialState(SDL_JoystickFromInstanceID(event.which), event.axis, &rest);
  // With a rest of −32768 the way is 2 long, so the middle gives 0.5 and the far end 1. With a
  // rest of 0 the part stays as it is.
  return (Part(event.value) - Part(rest)) / (1 + std::abs(Part(rest)));
}

}

const std::vector<std::string>& Pads::Names() { return s_Names; }
bool Pads::Held(PadControl control) { return s_Presses.Held(control); }
bool Pads::WentDown(PadControl control) { return s_Presses.WentDown(control); }
bool Pads::WentUp(PadControl control) { return s_Presses.WentUp(control); }
bool Pads::AnyWentDown() { return !s_Presses.Down().empty(); }
float Pads::Value(PadControl control) { return s_Presses.Value(control); }

void Pads::Set(PadControl control, float value) {
  s_Presses.Set(control, value);
  // A stick also drives its two directions: −0.6 on LeftStickX sets LeftStickLeft to 0.6 and
  // LeftStickRight to 0.
  for (const auto& stick : Sticks) {
    if (stick.axis != control) continue;
    s_Presses.Set(stick.negative, std::max(-value, 0.0f));
    s_Presses.Set(stick.positive, std::max(value, 0.0f));
  }
}

void Pads::Connect(std::vector<std::string> names) {
  s_Played = std::move(names);
  FindPads();
}

void Pads::Reset() {
  s_Presses = {};
  s_Used = -1;
  s_Reported.clear();
  Connect({});
}

void Pads::NextFrame() { s_Presses.NextFrame(); }

void Pads::Hear(const SDL_Event& event) {
  // A pad with a mapping also speaks as a plain joystick.
  const auto raw = [](SDL_JoystickID id) { return !SDL_GameControllerFromInstanceID(id); };
  switch (event.type) {
    case SDL_JOYDEVICEREMOVED:
      // On removal SDL gives an instance id here, on arrival an index, so only this case uses it.
      Lose(event.jdevice.which);
      [[fallthrough]];
    case SDL_JOYDEVICEADDED:
      return FindPads();
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      return ::Hear(event.cbutton.which, Find(Buttons, event.cbutton.button), event.cbutton.state);
    case SDL_CONTROLLERAXISMOTION: {
      const PadControl control = Find(Axes, event.caxis.axis);
      // SDL counts down as positive, the controls count up.
      const bool upright = control == LeftStickY || control == RightStickY;
      return ::Hear(event.caxis.which, control, upright ? -Part(event.caxis.value) : Part(event.caxis.value));
    }
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
      if (raw(event.jbutton.which))
        ::Hear(event.jbutton.which, Find(RawButtons, event.jbutton.button), event.jbutton.state);
      return;
    case SDL_JOYAXISMOTION:
      if (raw(event.jaxis.which)) ::Hear(event.jaxis.which, Find(RawAxes, event.jaxis.axis), PartFromRest(event.jaxis));
      return;
    case SDL_JOYHATMOTION: {
      if (!raw(event.jhat.which)) return;
      // Each side is 0 or 1, so opposite sides cancel out. Up and right together give 1 and 1, and
      // a released hat reports 0 for both axes.
      const auto side = [&](int bit) { return (event.jhat.value & bit) != 0; };
      ::Hear(event.jhat.which, Analog5, float(side(SDL_HAT_RIGHT) - side(SDL_HAT_LEFT)));
      ::Hear(event.jhat.which, Analog6, float(side(SDL_HAT_UP) - side(SDL_HAT_DOWN)));
      return;
    }
  }
}
