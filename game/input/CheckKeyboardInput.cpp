/*
 * Turns keys, touch controls and pads into actions and offers them to the listeners that are
 * switched on and not covered by a page. A press that nobody captures becomes a record in
 * m_CurDownKey: Hold offers its Down, Tick ages it and offers the kinds that depend on time,
 * Release offers Click, Up and TimeUp. Done marks the kinds that a record is through with, and
 * DropDone removes it when none is open, so it can outlive its key to await a second press.
 * Listeners may change these lists during a call, hence the copies and shared pointers.
 */
#include "game/input/CheckKeyboardInput.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "engine/base/Scratch.h"
#include "engine/input/Input.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "game/core/GameEventMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"

SINGLETON(CheckKeyboardInput);

namespace {

constexpr float ClickTime = 0.2f;        // a press as short as this is a click
constexpr float SecondPressTime = 0.5f;  // a release later than this ends the wait for a second one
constexpr float FirmPush = 0.8f;         // no stick drifts this far

// So much of how far it leans up or down, and a stick means sideways; once it does, it keeps to that a little longer.
constexpr float Sideways = 0.5f, StaysSideways = 0.45f;

constexpr PadControl Buttons[] = {PadControl::LeftStickButton,
                                  PadControl::RightStickButton,
                                  PadControl::DPadUp,
                                  PadControl::DPadDown,
                                  PadControl::DPadLeft,
                                  PadControl::DPadRight,
                                  PadControl::Action1,
                                  PadControl::Action2,
                                  PadControl::Action3,
                                  PadControl::Action4,
                                  PadControl::LeftTrigger,
                                  PadControl::RightTrigger,
                                  PadControl::LeftBumper,
                                  PadControl::RightBumper,
                                  PadControl::Select,
                                  PadControl::System,
                                  PadControl::Share,
                                  PadControl::TouchPadButton,
                                  PadControl::Back,
                                  PadControl::Start,
                                  PadControl::Menu,
                                  PadControl::View};

// The number under which a pad may report a button, and the control it stands for. The record goes
// by the control and keeps the number as Raw, to watch for its release.
constexpr std::pair<PadControl, PadControl> RawButtons[] = {{PadControl::Button0, PadControl::Action1},
                                                            {PadControl::Button1, PadControl::Action2},
                                                            {PadControl::Button2, PadControl::Action3},
                                                            {PadControl::Button3, PadControl::Action4},
                                                            {PadControl::Button4, PadControl::LeftBumper},
                                                            {PadControl::Button5, PadControl::RightBumper},
                                                            {PadControl::Button6, PadControl::Back},
                                                            {PadControl::Button7, PadControl::Start},
                                                            {PadControl::Button8, PadControl::LeftStickButton},
                                                            {PadControl::Button9, PadControl::RightStickButton}};

// An axis and what its two sides mean. A value of -0.6 is LeftStickDown on LeftStickY, but
// LeftStickUp on Analog1.
struct Axis {
  PadControl axis, negative, positive;
};
constexpr Axis StandardAxes[] = {{PadControl::LeftStickX, PadControl::LeftStickLeft, PadControl::LeftStickRight},
                                 {PadControl::LeftStickY, PadControl::LeftStickDown, PadControl::LeftStickUp},
                                 {PadControl::RightStickX, PadControl::RightStickLeft, PadControl::RightStickRight},
                                 {PadControl::RightStickY, PadControl::RightStickDown, PadControl::RightStickUp}};
// Both triggers share Analog2, the right one on its negative side, so only one of them can be
// meant at a time.
constexpr Axis RawAxes[] = {{PadControl::Analog0, PadControl::LeftStickLeft, PadControl::LeftStickRight},
                            {PadControl::Analog1, PadControl::LeftStickUp, PadControl::LeftStickDown},
                            {PadControl::Analog5, PadControl::DPadLeft, PadControl::DPadRight},
                            {PadControl::Analog6, PadControl::DPadDown, PadControl::DPadUp},
                            {PadControl::Analog2, PadControl::RightTrigger, PadControl::LeftTrigger}};

std::span<const Axis> AxesOf(CheckKeyboardInput::DeviesType pad) {
  if (pad == CheckKeyboardInput::DeviesType::BeTop) return RawAxes;
  return StandardAxes;
}

/// The direction that this axis means now, if any.
PadControl Meant(const Axis& axis, bool sideways) {
  // Only one axis of the left stick means anything at a time: while it leans sideways LeftStickY
  // gives None, otherwise LeftStickX does. Other axes pass this test either way, the raw ones
  // among them.
  const bool isOther = axis.axis == (sideways ? PadControl::LeftStickY : PadControl::LeftStickX);
  if (isOther || !Pads::Held(axis.axis)) return PadControl::None;
  return Pads::Value(axis.axis) > 0 ? axis.positive : axis.negative;
}

/// The world lies on none, and is in front of all: what happens there has its own say on who hears keys.
int LayerOf(const Object& object) {
  // Climbs to the ancestor that lies right on the canvas and takes its index there: a button deep
  // inside the child with index 3 is on layer 3. Whoever meets no canvas on the way up gets the
  // largest int.
  const Object* canvas = UIManager::Instance().AttachPoint();
  const Object* layer = &object;
  while (layer->Parent() && layer->Parent() != canvas) layer = layer->Parent();
  return canvas && layer->Parent() == canvas ? layer->Index() : std::numeric_limits<int>::max();
}

bool LiesOnPage(const InputListener& listener) {
  return listener.Owner() && LayerOf(*listener.Owner()) != std::numeric_limits<int>::max();
}

const InputMapData& Map() { return BaseDataMananger::Instance().InputMapData(); }

/// Whether a page takes this press for itself, by a key that pages have of their own. What shows while she is played,
/// such as words that go by themselves, takes none.
bool IsTakenByPage(const InputMapData::Actions& actions, std::span<const std::shared_ptr<InputListener>> hearing) {
  // One hearing listener whose owner stands outside the canvas settles it: nothing is taken.
  // Listeners without an owner count for neither side.
  const auto isHers = [](const auto& listener) { return listener->Owner() && !LiesOnPage(*listener); };
  const auto takes = [&](const auto& listener) {
    return LiesOnPage(*listener) && std::ranges::any_of(actions, [&](auto action) {
             return InputMapData::IsOfPages(action) && listener->Hears(action);
           });
  };
  return std::ranges::none_of(hearing, isHers) && std::ranges::any_of(hearing, takes);
}

}

bool CheckKeyboardInput::Init() {
  GameEventMgr::Instance().RegEvent(GameEvent::sceneLoadBegin, this, &CheckKeyboardInput::CleanKey);
  return true;
}

void CheckKeyboardInput::CleanUp() {
  m_CurListeners.clear();
  m_Touched.clear();
  CleanKey();
}

std::shared_ptr<InputListener> CheckKeyboardInput::AddInputListener(const Object* owner) {
  return m_CurListeners.emplace_back(std::make_shared<InputListener>(owner));
}

void CheckKeyboardInput::RemoveListener(const std::shared_ptr<InputListener>& li) {
  // An Offer that is under way may still hold the listener in m_Hearing, so it is switched off
  // besides leaving the list.
  if (li) li->setLActive(false);
  std::erase(m_CurListeners, li);
}

// --- what a key's record offers to the listeners

/// What lies behind a page that wants the keys for itself is deaf, and so is what doesn't show.
bool CheckKeyboardInput::IsReached(const InputListener& listener, int front) {
  const Object* owner = listener.Owner();
  // A listener without an owner can't be covered. With a covering page on layer 4, layer 2 is
  // deaf, while 4, 5 and the world, which counts as the largest int, still hear.
  return !owner || (owner->ActiveInTree() && (front == 0 || LayerOf(*owner) >= front));
}

/// The layer of the canvas on which the foremost of such pages lies; 0 without one.
int CheckKeyboardInput::Front() const {
  int front = 0;
  for (const auto& listener : m_CurListeners)
    if (const Object* owner = listener->Owner(); owner && listener->m_CoversOthers && owner->ActiveInTree())
      front = std::max(front, LayerOf(*owner));
  return front;
}

bool CheckKeyboardInput::Offer(const InputMapData::Actions& actions, KeyData& data, TriggerType kind) {
  // Who is switched on by this very call doesn't hear it: the key that opens a page must not close it too.
  const size_t first = m_Hearing.size();
  const int front = Front();
  for (const auto& listener : m_CurListeners)
    if (listener->LActive() && IsReached(*listener, front)) m_Hearing.push_back(listener);
  // m_Hearing works as a stack: an Offer made from within a call puts its hearers behind this end
  // and cuts them off again. The vector may move in memory meanwhile, so the loop goes by index.
  const size_t end = m_Hearing.size();

  // What a page takes does nothing else on pages, whatever the player has put on that key.
  if (kind == TriggerType::Down) data.IsOfPage = IsTakenByPage(actions, std::span(m_Hearing).subspan(first));

  bool heard = false;
  // TriggerKey stands before the ||, so a listener that has heard doesn't keep the next ones from
  // being asked.
  auto offer = [&](Action action, bool toPages) {
    for (size_t i = first; i < end; ++i)
      if (toPages || !LiesOnPage(*m_Hearing[i])) heard = m_Hearing[i]->TriggerKey(action, kind, data.Time) || heard;
  };
  // IsOfPage is settled by the Down and holds for the later kinds of the same press, so the Up of
  // a key that a page took reaches pages only as an action of theirs. Listeners off the pages are
  // offered every action.
  for (const Action action : actions) offer(action, !data.IsOfPage || InputMapData::IsOfPages(action));
  offer(Action::AnyKey, true);
  m_Hearing.resize(first);
  return heard;
}

// Leaves it to the caller to mark the kind as done, since some are to be offered again. False
// means that it was done already, that the key has no action, or that nobody heard.
bool CheckKeyboardInput::OfferOnce(KeyData& data, TriggerType kind) {
  if (data.IsDone(kind)) return false;
  const auto actions = Map().GetEventFunctionByKey(data.Key);
  return !actions.empty() && Offer(actions, data, kind);
}

void CheckKeyboardInput::DropDone() {
  std::erase_if(m_CurDownKey, [](const Record& record) {
    return std::all_of(record->Done.begin(), record->Done.end(), [](bool done) { return done; });
  });
}

// May find a record whose key is already up, so whoever means a held key must ask IsReleased as
// well. The pointer is a share of its own and keeps the record alive when a call removes it from
// the list.
CheckKeyboardInput::Record CheckKeyboardInput::Find(const KeyValue& key) const {
  for (const Record& record : m_CurDownKey)
    if (record->Key == key) return record;
  return nullptr;
}

bool CheckKeyboardInput::IsHeld(InputMapData::EEventFunctionType action) const {
  if (!AnyKeyDownCallback.Empty()) return false;  // whoever waits for any key has them all
  const Key key = std::get<Key>(Map().GetKeyByFunType(action, false));
  const auto onPad = [this](InputMapData::EEventFunctionType bound) {
    return IsHeld(std::get<PadControl>(Map().GetKeyByFunType(bound, true)));
  };
  const Record press = Find(key);
  const bool isOfPage = press && press->IsOfPage;  // who confirms by it doesn't walk off with it
  return (Input::Held(key) && !Input::Typing() && !isOfPage) || std::ranges::count(m_Touched, action) > 0 ||
         onPad(action) ||
         (action == InputMapData::EEventFunctionType::Interaction && onPad(InputMapData::EEventFunctionType::CWAfter));
}

bool CheckKeyboardInput::IsHeld(PadControl control) const {
  // A direction that the current pad has on an axis is answered by that axis alone. DPadLeft is a
  // side of Analog5 on a BeTop pad and a button on the others.
  for (const Axis& axis : AxesOf(m_CurDeviesType))
    if (control == axis.negative || control == axis.positive) return Meant(axis, m_LeansSideways) == control;
  return Pads::Held(control) || std::ranges::any_of(RawButtons, [control](const auto& button) {
           return button.second == control && Pads::Held(button.first);
         });
}

// Records take their memory from m_Records, so no share of one may outlive it.
CheckKeyboardInput::Record CheckKeyboardInput::Add(const KeyValue& key, PadControl raw) {
  return m_CurDownKey.emplace_back(
      std::allocate_shared<KeyData>(std::pmr::polymorphic_allocator<>(&m_Records), key, raw));
}

void CheckKeyboardInput::Press(const KeyValue& key, PadControl raw) {
  if (std::holds_alternative<PadControl>(key)) TakeUp(Hand::Pad);
  // Whoever waits for any key takes the press away here. No record is made, so the listeners don't
  // hear of its release either.
  if (!AnyKeyDownCallback.Empty()) return AnyKeyDownCallback(key);
  const HandleType used = std::holds_alternative<PadControl>(key) ? HandleType::GamePad : HandleType::PC;
  // Going from the pad to keys or touch, or back, first releases all that is held, so that no
  // action stays down on the device that was left.
  if (m_CurHandleType != used) {
    ClearCash();
    m_CurHandleType = used;
  }
  Hold(key, raw);
}

void CheckKeyboardInput::Hold(const KeyValue& key, PadControl raw) {
  Record record = Find(key);
  if (record) {  // a second press
    // The record is still there from the press before. If someone hears DownUpAndDown, this press
    // gives no Down as well; otherwise the record is filled afresh in place, and whoever shares it
    // sees the new press.
    if (OfferOnce(*record, TriggerType::DownUpAndDown)) {
      record->SetDone(TriggerType::DownUpAndDown);
      return DropDone();
    }
    *record = KeyData(key, raw);
  } else {
    record = Add(key, raw);
  }
  const auto held = [this](const KeyValue& other) {
    const Record found = Find(other);
    return found && !found->IsReleased();
  };
  // A combination with other held keys goes before what the key means alone. Released records may
  // still be in the list, so held leaves them out.
  auto actions = Map().GetEventFunctionByKeyCombo(key, held);
  if (actions.empty()) actions = Map().GetEventFunctionByKey(key);
  record->SetDone(TriggerType::Down);
  Offer(actions, *record, TriggerType::Down);
}

// Offers the Down of the newest presses once more, for those of the given actions that their key
// stands for. Listeners switched on since the first offer can hear it this way, but those that
// were on before are offered it again too.
void CheckKeyboardInput::PassOn(const std::vector<Action>& actions) {
  for (const Record& record : Scratch<Record>(m_CurDownKey)) {
    // A press that has been through one Tick has a Time of one Delta; anything older is no longer
    // new.
    if (record->IsReleased() || record->Time > Time::Delta()) continue;
    InputMapData::Actions meant;
    for (const Action action : Map().GetEventFunctionByKey(record->Key))
      if (std::ranges::count(actions, action) > 0) meant.Add(action);
    if (!meant.empty()) Offer(meant, *record, TriggerType::Down);
  }
}

void CheckKeyboardInput::Release(KeyData& data) {
  // These three only make sense while the key is down.
  for (const auto kind : {TriggerType::DelayDown, TriggerType::Keeping, TriggerType::TimeAuto}) data.SetDone(kind);
  if (data.Time > ClickTime) data.SetDone(TriggerType::Click);
  const auto actions = Map().GetEventFunctionByKey(data.Key);
  for (const auto kind : {TriggerType::Click, TriggerType::Up, TriggerType::TimeUp}) {
    if (data.IsDone(kind)) continue;
    data.SetDone(kind);  // first: a call may let go of the key again
    if (!actions.empty()) Offer(actions, data, kind);
  }
  if (data.Time <= SecondPressTime) return;
  data.SetDone(TriggerType::DownUpAndDown);
  data.SetDone(TriggerType::DownUpNoDown);
}

// Runs on after the release while the record waits, so Time counts from the press and is not how
// long the key was held.
void CheckKeyboardInput::Tick(KeyData& data) {
  data.Time += Time::Delta();
  const bool bound = !Map().GetEventFunctionByKey(data.Key).empty();
  // DelayDown is offered each frame until someone hears it, Keeping each frame until the release,
  // whoever hears it. For a key without an action both are closed here, as nobody could.
  if (OfferOnce(data, TriggerType::DelayDown) || !bound) data.SetDone(TriggerType::DelayDown);
  OfferOnce(data, TriggerType::Keeping);
  if (!bound) data.SetDone(TriggerType::Keeping);
  for (const auto kind : {TriggerType::TimeAuto, TriggerType::DownUpNoDown})
    if (OfferOnce(data, kind)) data.SetDone(kind);
}

void CheckKeyboardInput::ClearCash() {
  // The list is empty before the first listener is called: it finds nothing held any more, and a
  // press that it makes itself goes into the new list and stays.
  for (const Record& record : std::exchange(m_CurDownKey, {})) Release(*record);
}

// --- a frame

void CheckKeyboardInput::Update() {
  // The kind of pad comes first, as it decides which axes are read. Presses come before the ticks,
  // so a pad's new press is already aged by this frame.
  CheckDevices();
  ListeningGamepad();
  // A listener called from one Tick may clear the list; records that are gone from it are not
  // ticked any more.
  for (const Record& record : Scratch<Record>(m_CurDownKey))
    if (std::find(m_CurDownKey.begin(), m_CurDownKey.end(), record) != m_CurDownKey.end()) Tick(*record);
  DropDone();
  Guard("steering", Heard);
  if (!Input::AnyWentDown()) return;
  // The newest press stands in front and the oldest falls out at the back; KeepsPressingSince
  // relies on that order.
  std::shift_right(m_Pressed.begin(), m_Pressed.end(), 1);
  m_Pressed.front() = Time::RealNow();
}

// Walks back from now through the stored presses: each gap must be shorter than pause, and as many
// as presses must lie before time. With now 10.0, presses at 9.8, 9.5 and 9.1, time 9.6 and pause
// 0.5, two are found at 9.1; a pause of 0.35 ends the walk there with false.
bool CheckKeyboardInput::KeepsPressingSince(double time, double pause, int presses) const {
  double next = Time::RealNow();
  for (const double pressed : m_Pressed) {
    if (next - pressed >= pause) return false;
    if (pressed < time && --presses == 0) return true;
    next = pressed;
  }
  return false;
}

void CheckKeyboardInput::OnKey(Key key) {
  for (const PointerEvent& event : Input::Pointers())
    if (event.kind == PointerEvent::Kind::Down) TakeUp(event.pointer == 0 ? Hand::Keys : Hand::Touch);
  if (key != Key::None && !Input::Typing()) {
    TakeUp(Hand::Keys);
    Press(key);
  }
  // Releases are looked for among the records, whatever key this call brings and even while text
  // is typed. Otherwise a key that was down before the typing began would stay held.
  for (const Record& record : Scratch<Record>(m_CurDownKey))
    if (const Key* code = std::get_if<Key>(&record->Key); code && Input::WentUp(*code)) Release(*record);
  DropDone();
}

void CheckKeyboardInput::MobileKeyDownTrigger(InputMapData::EEventFunctionType action) {
  // The action itself serves as the record's key. It enters m_Touched before Press and leaves it
  // before Release, so listeners called from either find the list up to date.
  m_Touched.push_back(action);
  Press(action);
}

void CheckKeyboardInput::MobileKeyUpTrigger(InputMapData::EEventFunctionType action) {
  std::erase(m_Touched, action);
  if (const Record record = Find(action)) Release(*record);
  DropDone();
}

void CheckKeyboardInput::OnFocus(bool focus) {
  // All that is held ends with the focus, and listeners are offered the Up as if it had been let
  // go.
  if (!focus) ClearCash();
}

void CheckKeyboardInput::TakeUp(Hand hand) {
  // The new hand is set before the call, so a listener that asks for it gets the new one. The same
  // hand again calls nobody.
  if (std::exchange(m_InHand, hand) != hand) Guard("prompts", PromptsChanged);
}

// --- pads

void CheckKeyboardInput::CheckDevices() {
  DeviesType kind = DeviesType::PC;
  // One BETOP among the names decides, wherever it stands; otherwise one name that isn't empty
  // makes it XBOX, and none leaves PC.
  for (const std::string& name : Pads::Names()) {
    if (name.find("BETOP") != name.npos) {
      kind = DeviesType::BeTop;
      break;
    }
    if (!name.empty()) kind = DeviesType::XBOX;
  }
  if (std::exchange(m_CurDeviesType, kind) == kind) return;
  // A pad that appears is taken up at once. When the last one goes, only a player who had it in
  // hand is moved to the keys; one who plays by touch stays there.
  if (kind != DeviesType::PC || m_InHand == Hand::Pad) TakeUp(kind == DeviesType::PC ? Hand::Keys : Hand::Pad);
  // a pad of another kind has other axes: it can't let go of what the last one held
  for (const Record& record : Scratch<Record>(m_CurDownKey))
    if (std::holds_alternative<PadControl>(record->Key)) Release(*record);
  DropDone();
}

void CheckKeyboardInput::ListeningGamepad() {
  // whoever waits for any key gets one, and the rest of the frame is void
  const bool captured = !AnyKeyDownCallback.Empty();
  for (const PadControl button : Buttons) {
    if (!Pads::WentDown(button)) continue;
    Press(button);
    // Goes by captured, not by the callback, which may be gone after its call; the next button
    // would then reach the listeners.
    if (captured) return;
  }
  for (const auto& [raw, button] : RawButtons) {
    if (!Pads::WentDown(raw)) continue;
    Press(button, raw);
    if (captured) return;
  }
  for (const Record& record : Scratch<Record>(m_CurDownKey)) {
    const PadControl* control = std::get_if<PadControl>(&record->Key);
    if (!control) continue;
    const bool isButton = std::find(std::begin(Buttons), std::end(Buttons), *control) != std::end(Buttons);
    // A press that came by its number is watched by that number. Directions that aren't among
    // Buttons are left to ListeningAxes.
    if (Pads::WentUp(record->Raw != PadControl::None ? record->Raw : *control) && isButton) Release(*record);
  }
  ListeningAxes();
  DropDone();
}

void CheckKeyboardInput::ListeningAxes() {
  const bool captured = !AnyKeyDownCallback.Empty();
  const float x = std::abs(Pads::Value(PadControl::LeftStickX)), y = std::abs(Pads::Value(PadControl::LeftStickY));
  // With y at 0.7, x must reach 0.35 to turn the stick sideways, but then only falls out of it
  // below 0.315. Without that gap a stick held near the border would jump between two directions.
  m_LeansSideways = x >= y * (m_LeansSideways ? StaysSideways : Sideways);
  for (const Axis& axis : AxesOf(m_CurDeviesType)) {
    // An axis at rest releases both its directions in every frame. This does no more than the
    // first time until the Time of a waiting record passes SecondPressTime; then its wait for a
    // second press is closed as well.
    if (!Pads::Held(axis.axis)) {
      for (const PadControl direction : {axis.negative, axis.positive})
        if (const Record record = Find(direction)) Release(*record);
      continue;
    }
    if (std::abs(Pads::Value(axis.axis)) > FirmPush) TakeUp(Hand::Pad);
    const PadControl direction = Meant(axis, m_LeansSideways);
    if (direction == PadControl::None) continue;
    const Record record = Find(direction);
    // Still held from an earlier frame; a second Hold would count as a second press.
    if (record && !record->IsReleased()) continue;
    // The callback gets the direction and no record is made; the remaining axes are left for the
    // next frame.
    if (captured) return AnyKeyDownCallback(direction);
    // flicked from one side to the other, it has left the first
    if (const Record other = Find(direction == axis.positive ? axis.negative : axis.positive);
        other && !other->IsReleased())
      Release(*other);
    Hold(direction);  // a stick may drift, so it doesn't count as the device in use
  }
}
