#pragma once
#include <array>
#include <memory>
#include <memory_resource>
#include <vector>

#include "game/core/Manager.h"
#include "game/input/InputListener.h"

class Object;

/// Keys, pads and touches, as the listeners hear them. Each key that is down, or was just now, has a record that knows
/// since when, and which kinds of calls it has had.
class CheckKeyboardInput : public GameMgrBase<CheckKeyboardInput> {
 public:
  enum class HandleType { PC, XBOX, GamePad };  // what the player used last
  enum class DeviesType { PC, XBOX, XBOXONE, PS, BeTop, Other };

  bool Init() override;
  void Update() override;
  void OnKey(Key key) override;
  void OnFocus(bool focus) override;
  void CleanUp() override;

  /// A new listener, switched off, for a page, a component or nobody.
  std::shared_ptr<InputListener> AddInputListener(const Object* owner);
  void RemoveListener(const std::shared_ptr<InputListener>& li);

  /// Buttons on the screen, each of which stands for an action.
  void MobileKeyDownTrigger(InputMapData::EEventFunctionType action);
  void MobileKeyUpTrigger(InputMapData::EEventFunctionType action);

  /// Forgets what is held, without a word, or as if all of it were let go.
  void CleanKey() { m_CurDownKey.clear(); }
  void ClearCash();

  /// All presses of this frame have been heard, and nothing has moved yet.
  Event<> Heard;
  /// A key of this action is down, on any device, whoever has heard of it.
  bool IsHeld(InputMapData::EEventFunctionType action) const;

  /// Who has been given the keys by a press of this frame hears it as well, where it means one of these.
  void PassOn(const std::vector<InputMapData::EEventFunctionType>& actions);

  /// The player had pressed so many things before then, whatever they are, and has gone on without such a pause.
  bool KeepsPressingSince(double time, double pause = ShortPause, int presses = 1) const;

  /// Who is here takes the next key instead of everybody else.
  Event<const InputMapData::KeyValue&> AnyKeyDownCallback;

  HandleType CurHandleType() const { return m_CurHandleType; }
  /// The kind of pad that is connected.
  DeviesType CurDeviesType() const { return m_CurDeviesType; }

  /// What the player has taken up last. A pad is taken up by plugging it in; the mouse belongs to the keys.
  enum class Hand { Keys, Pad, Touch };
  Hand InHand() const { return m_InHand; }
  /// The kind of pad while one is in hand, else PC.
  DeviesType DeviesInHand() const { return m_InHand == Hand::Pad ? m_CurDeviesType : DeviesType::PC; }
  /// Another device is in hand, or keys have been bound anew.
  Event<> PromptsChanged;

  /// Pads that can shake aren't asked to.
  void ShakingHandle(int, float, float, float, float) {}
  void ShakingKeep(int, float, float, float) {}
  void RemoveJoystickShake() {}

 private:
  static constexpr double ShortPause = 0.45;  // after the last press; the next one has another reason
  using Action = InputMapData::EEventFunctionType;
  using KeyValue = InputMapData::KeyValue;
  using TriggerType = InputListener::TriggerType;

  struct KeyData {
    explicit KeyData(KeyValue key, PadControl raw = PadControl::None) : Key(key), Raw(raw) {}
    KeyValue Key;
    PadControl Raw;  // the button itself, of a pad that has its own names for them
    float Time = 0;  // since the press
    bool IsOfPage = false;
    std::array<bool, size_t(TriggerType::Max)> Done{};
    bool IsDone(TriggerType kind) const { return Done[size_t(kind)]; }
    void SetDone(TriggerType kind) { Done[size_t(kind)] = true; }
    bool IsReleased() const { return IsDone(TriggerType::Up); }
  };
  using Record = std::shared_ptr<KeyData>;

  void Press(const KeyValue& key, PadControl raw = PadControl::None);
  void Hold(const KeyValue& key, PadControl raw = PadControl::None);
  void Release(KeyData& data);
  Record Add(const KeyValue& key, PadControl raw = PadControl::None);
  Record Find(const KeyValue& key) const;

  static bool IsReached(const InputListener& listener, int front);
  int Front() const;
  bool Offer(const InputMapData::Actions& actions, KeyData& data, TriggerType kind);
  bool OfferOnce(KeyData& data, TriggerType kind);
  void Tick(KeyData& data);
  void DropDone();

  void TakeUp(Hand hand);
  void CheckDevices();
  void ListeningGamepad();
  void ListeningAxes();
  bool IsHeld(PadControl control) const;

  std::vector<std::shared_ptr<InputListener>> m_CurListeners;
  std::vector<std::shared_ptr<InputListener>> m_Hearing;  // of the offers under way, which may lie in each other
  std::pmr::unsynchronized_pool_resource m_Records;       // so that a press asks for no memory
  std::vector<Record> m_CurDownKey;                       // in the order of their presses
  std::vector<Action> m_Touched;                          // whose buttons on the screen are held
  std::array<double, 64> m_Pressed{};                     // when anything was, the last first
  HandleType m_CurHandleType = HandleType::PC;
  DeviesType m_CurDeviesType = DeviesType::PC;
  Hand m_InHand = Hand::Keys;
  bool m_LeansSideways = true;  // the left stick; between two directions it means the stronger one, and this in doubt
};
ENUM_NAMES(CheckKeyboardInput::DeviesType, PC, XBOX, XBOXONE, PS, BeTop, Other)
ENUM_NAMES(CheckKeyboardInput::Hand, Keys, Pad, Touch)
