/*
 * Names the picture for an action and draws those that no array holds. NameOf goes from the bound
 * key and the device in hand to a name such as winJ or Action1_Xbox; GetByName looks in the
 * arrays, then among the pictures made before, and at last has Make read the name and letter a cap
 * or copy a touch button. What was made is kept until the keyboard layout changes, when OnFrame
 * drops it and tells those who show prompts.
 */
#include "game/ui/prompts/KeyPictures.h"

#include <glm/geometric.hpp>
#include <span>

#include "engine/input/Input.h"
#include "engine/render/text/Font.h"
#include "engine/scene/Classes.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(KeyPictures);

namespace {

using Action = InputMapData::EEventFunctionType;
using Device = CheckKeyboardInput::DeviesType;

// In pixels. A cap of the usual size leaves room for the ring around a key that must be held.
constexpr int Side = 84;
constexpr float CapHeight = 44, WidestCap = 74, CapMargin = 7;
constexpr float KeyCorner = 9, ShoulderCorner = 14;
constexpr float LetterSize = 31, WordSize = 23;
constexpr float TouchSide = 64;
constexpr Vector3 Paper{0xF6, 0xE3, 0xC0}, Ink{0x1A, 0x1B, 0x38};

struct Label {
  std::string_view key, text;
};
// What is written on those whose names are too long, or no names at all.
constexpr Label KeyLabels[] = {{"Return", "Enter"},      {"Escape", "Esc"},        {"Quote", "'"},
                               {"Comma", ","},           {"Minus", "-"},           {"Period", "."},
                               {"Slash", "/"},           {"Semicolon", ";"},       {"Less", "<"},
                               {"Equals", "="},          {"LeftBracket", "["},     {"Backslash", "\\"},
                               {"RightBracket", "]"},    {"BackQuote", "`"},       {"LeftArrow", "←"},
                               {"RightArrow", "→"},      {"UpArrow", "↑"},         {"DownArrow", "↓"},
                               {"KeypadPeriod", "Num."}, {"KeypadDivide", "Num/"}, {"KeypadMultiply", "Num*"},
                               {"KeypadMinus", "Num-"},  {"KeypadPlus", "Num+"},   {"KeypadEquals", "Num="},
                               {"LeftControl", "Ctrl"},  {"KeypadEnter", "Enter"}, {"LeftShift", "Shift"},
                               {"LeftAlt", "Alt"},       {"RightAlt", "Alt"}};
constexpr Label XboxLabels[] = {{"Action1", "A"},      {"Action2", "B"},       {"Action3", "X"},
                                {"Action4", "Y"},      {"LeftBumper", "LB"},   {"RightBumper", "RB"},
                                {"LeftTrigger", "LT"}, {"RightTrigger", "RT"}, {"TouchPadButton", "Pad"}};
constexpr Label PSLabels[] = {{"Action1", "×"},      {"Action2", "○"},       {"Action3", "□"},
                              {"Action4", "△"},      {"LeftBumper", "L1"},   {"RightBumper", "R1"},
                              {"LeftTrigger", "L2"}, {"RightTrigger", "R2"}, {"TouchPadButton", "Pad"}};
constexpr Label StickLabels[] = {
    {"LeftStickButton", "L3"}, {"RightStickButton", "R3"}, {"LeftStickUp", "L↑"},  {"LeftStickDown", "L↓"},
    {"LeftStickLeft", "L←"},   {"LeftStickRight", "L→"},   {"RightStickUp", "R↑"}, {"RightStickDown", "R↓"},
    {"RightStickLeft", "R←"},  {"RightStickRight", "R→"},  {"DPadUp", "↑"},        {"DPadDown", "↓"},
    {"DPadLeft", "←"},         {"DPadRight", "→"}};

// A key without a label comes back as it is, so the result may point into the caller's own string
// and mustn't outlive it.
std::string_view Lookup(std::span<const Label> labels, std::string_view key) {
  const auto found = std::ranges::find(labels, key, &Label::key);
  return found == labels.end() ? key : found->text;
}

/// How much of each pixel the label covers, in the middle of the picture. Its letters are made bold.
std::vector<float> Letter(const std::u32string& label, float size, float width) {
  std::vector<float> ink(Side * Side);
  float x = (Side - width) / 2;
  // 42 - 0.35 * 31 gives 31.15, so letters of size 31 stand on row 31.
  const int base = int(Side / 2.0f - 0.35f * size);
  for (const char32_t letter : label) {
    const Font::Shape shape = Font::ShapeOf(letter, int(size));
    for (int row = 0; row < shape.height; ++row)
      for (int column = 0; column < shape.width; ++column)
        for (const int bold : {0, 1}) {
          const int at = std::clamp(base + shape.bottom + row, 0, Side - 1) * Side +
                         std::clamp(int(x) + shape.left + column + bold, 0, Side - 1);
          // The second copy lies one column further, so sums can pass 1; Cap limits them when it
          // mixes the colours.
          ink[size_t(at)] += shape.cover[size_t(row * shape.width + column)] / 255.0f;
        }
    x += Font::Advance(letter) * size;
  }
  return ink;
}

std::shared_ptr<Picture> Cap(std::string_view text, float corner) {
  std::u32string label;
  while (!text.empty()) label += NextCharacter(text);
  float advance = 0;
  for (const char32_t letter : label) advance += Font::Advance(letter);
  // Advances are for size 1, so the size at which a label fills the widest cap follows by
  // division. A word with an advance of 3 gets 60 / 3 = 20 instead of 23, and its cap is 20 * 3 +
  // 14 = 74 wide; a single narrow letter keeps 31, and its cap the least width of 44.
  const float size = std::min(label.size() > 1 ? WordSize : LetterSize, (WidestCap - 2 * CapMargin) / advance);
  const Vector2 half = Vector2(std::max(CapHeight, advance * size + 2 * CapMargin), CapHeight) / 2.0f;
  const std::vector<float> ink = Letter(label, size, advance * size);

  std::vector<uint8_t> rgba;
  for (int at = 0; at < Side * Side; ++at) {
    const Vector2 place = Vector2(at % Side, at / Side) + 0.5f - Side / 2.0f;
    // The distance from the rounded edge, below 0 inside. On a straight side of a cap 44 high, a
    // pixel centre 21.5 from the middle gives -0.5 and is full, one at 22.5 gives 0.5 and is
    // clear; pixels that a corner cuts get a part of the alpha.
    const float outside = glm::length(glm::max(glm::abs(place) - half + corner, 0.0f)) - corner;
    const float alpha = std::clamp(0.5f - outside, 0.0f, 1.0f);
    // The colour is multiplied by alpha here, so the texture holds premultiplied pixels.
    const Vector3 color = glm::mix(Paper, Ink, std::min(ink[size_t(at)], 1.0f)) * alpha;
    rgba.insert(rgba.end(), {uint8_t(color.x), uint8_t(color.y), uint8_t(color.z), uint8_t(255 * alpha)});
  }
  auto picture = std::make_shared<Picture>();
  picture->size = {Side, Side};
  picture->texture = std::make_shared<Texture>(Side, Side);
  picture->texture->Write(0, 0, Side, Side, rgba.data());
  return picture;
}

std::shared_ptr<Picture> KeyCap(std::string_view name) {
  Key key = Key::None;
  return FromText(name, key) && key != Key::None ? Cap(KeyPictures::LabelOf(key), KeyCorner) : nullptr;
}

std::shared_ptr<Picture> PadButton(std::string_view name, std::span<const Label> labels) {
  if (PadControl control = PadControl::None; !FromText(name, control) || control == PadControl::None) return nullptr;
  const bool shoulder = name.ends_with("Bumper") || name.ends_with("Trigger");
  // The pad's own table comes first and leaves a name that it lacks for the shared one: Action1
  // becomes A and stays so, DPadUp becomes an arrow. Half the height as corner makes a square cap
  // round.
  return Cap(Lookup(StickLabels, Lookup(labels, name)), shoulder ? ShoulderCorner : CapHeight / 2);
}

/// The button's own picture, as small as a key. What has no button is done by a tap.
std::shared_ptr<Picture> TouchButton(std::string_view action) {
  auto button = Assets::Load<Picture>(fmt::format("UI/Touch/{}", action));
  if (!button) button = Assets::Load<Picture>("UI/Touch/Tap");
  if (!button) return nullptr;
  // A copy, as the loaded picture may be shared and its size must stay.
  auto picture = std::make_shared<Picture>(*button);
  picture->size = {TouchSide, TouchSide};
  return picture;
}

std::shared_ptr<Picture> Make(std::string_view name) {
  if (name.starts_with("win")) return KeyCap(name.substr(3));
  // Up to the last underscore, so LeftBumper_PS4 gives LeftBumper; a name without one stays whole.
  const std::string_view control = name.substr(0, name.rfind('_'));
  if (name.ends_with("_Xbox")) return PadButton(control, XboxLabels);
  if (name.ends_with("_PS4")) return PadButton(control, PSLabels);
  if (name.ends_with("_Touch")) return TouchButton(control);
  return nullptr;
}

// Rests on the enum's order: the directions must lie together from Up to Right2.
bool IsDirection(Action action) { return action >= Action::Up && action <= Action::Right2; }
bool IsSteering(Action action) {
  return IsDirection(action) || action == Action::UIMove || action == Action::NewLeftRight ||
         action == Action::NewDownRight;
}

/// A stick that is pushed there, or the button on the screen that points there.
std::string Steering(Action action, bool byButtons) {
  // Make can't draw this name, nor one such as StickUp, so their pictures have to be among the
  // Arrays.
  if (!IsDirection(action)) return "Rocker";
  // Directions repeat in fours, so the sixth, at offset 5, becomes the second.
  const auto way = Action(int(Action::Up) + (int(action) - int(Action::Up)) % 4);
  return byButtons ? fmt::format("DPad{}_Xbox", ToText(way)) : "Stick" + ToText(way);
}

}

std::shared_ptr<Picture> KeyPictures::GetByName(std::string_view name) const {
  if (auto drawn = SpriteArrayCash::GetByName(name)) return drawn;
  if (const auto made = m_Made.find(name); made != m_Made.end()) return made->second;
  const auto picture = Make(name);
  if (picture) picture->name = name;
  // A failure is kept as null too, so an unknown name isn't tried again at the next call.
  return m_Made[std::string(name)] = picture;
}

/// The player's keyboard may get another layout while he plays.
void KeyPictures::OnFrame() {
  if (std::exchange(m_Layout, Input::Layout()) == Input::Layout()) return;
  // Before the call, since a prompt that hears it asks for its picture anew at once.
  m_Made.clear();
  CheckKeyboardInput::Instance().PromptsChanged();
}

std::string KeyPictures::LabelOf(Key key) {
  if (std::string own = Input::Label(key); !own.empty()) return own;
  const std::string name = ToText(key), label(Lookup(KeyLabels, name));
  // What the table leaves is shortened: Alpha7 to 7, Keypad4 to Num4.
  if (label.starts_with("Alpha")) return label.substr(label.size() - 1);
  return label.starts_with("Keypad") ? fmt::format("Num{}", label.back()) : label;
}

std::string KeyPictures::NameOf(Action action) {
  // On a pad CWAfter would be heard as Interaction, so the menu's next tab lies on Tab.
  if (action == Action::CWAfter) action = Action::Tab;
  const auto& input = CheckKeyboardInput::Instance();
  if (input.InHand() == CheckKeyboardInput::Hand::Touch)
    return IsSteering(action) ? Steering(action, AudioMananger::Instance().IsStaticJoystick == 0)
                              : ToText(action) + "_Touch";

  const auto* names = BaseDataMananger::Instance().InputMapData().MapKeyUIStr().Find(action);
  // An action without an entry gets empty names, which on a pad sends the steering ones on to
  // Steering.
  const InputMapData::SKeyUIStr keys = names ? *names : InputMapData::SKeyUIStr();
  if (const Device pad = input.DeviesInHand(); pad != Device::PC) {
    if (IsSteering(action) && keys.gamePad.empty()) return Steering(action, false);
    return keys.gamePad + (pad == Device::PS || pad == Device::Other ? "_PS4" : "_Xbox");
  }
  if (action == Action::UIMove) return "winArrow";
  if (action == Action::NewDownRight || action == Action::NewLeftRight) return "win" + ToText(action);
  if (keys.pc == "RightControl") return "winLeftControl";
  if (keys.pc == "RightAlt") return "winLeftAlt";
  return "win" + keys.pc;
}
