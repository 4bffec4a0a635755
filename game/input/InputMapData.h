#pragma once
#include <array>
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "game/core/BaseData.h"

/// Which key does what.
class InputMapData : public BaseData {
 public:
  /// What the player can do, whatever key it lies on.
  enum class EEventFunctionType {
    Attack,
    SpeacilAttack,
    BowAttack,
    Jump,
    OK,
    Enter,
    Cancel,
    Parry,
    Roll,
    PropUse,
    PropUp,
    PropDown,
    Up,
    Down,
    Left,
    Right,
    Up2,
    Down2,
    Left2,
    Right2,
    Property,
    Property2,
    Property3,
    Weapon,
    Systerm,
    Systerm2,
    Systerm3,
    BoldBigSkill,
    BoldBigSkillActive,
    SwitchWorld,
    Physics,
    ESC,
    Reborn,
    TestKey1,
    TestKey2,
    TestKey3,
    Stele,
    WeaponColor,
    Shop,
    Lierature,
    Search,
    Drag,
    QTE,
    Interaction,
    RollLeft,
    RollRight,
    MapChange,
    Combo1,
    Combo2,
    MoveLeft,
    MoveRight,
    MoveOverLeft,
    MoveOverRight,
    CWBefore,
    CWAfter,
    Tab,
    SwingLeft,
    SwingRight,
    SwingUp,
    SwingDown,
    Sit,
    HeadUp,
    ClimpingUp,
    ClimpingDown,
    JumpDown,
    JumpDown2,
    Idea,
    Idea2,
    AnyKey,
    UIMove,
    Max,
    NewLeftRight,
    NewDownRight
  };

  /// Pages have keys of their own for these. All others are heard in the play, where no two of them share a key.
  static bool IsOfPages(EEventFunctionType action);

  /// A key of the keyboard, a control of a pad, or a button on the screen, which stands for its action whatever keys
  /// that lies on.
  using KeyValue = std::variant<Key, PadControl, EEventFunctionType>;

  /// A key as the settings keep it.
  struct SaveKeyData {
    std::string FunctionType;  // by name, so that one which is unknown costs nothing but itself
    std::string Key;
    void Fields(auto& f) {
      f("FunctionType", FunctionType);
      f("Key", Key);
    }
  };

  /// What prompts call an action's keys.
  struct SKeyUIStr {
    std::string pc, gamePad;
  };

  /// The table "Controller".
  void SetBaseData(const std::string& text) override;

  /// Some actions. Each held key asks for its own in every frame, so they need no memory but this.
  class Actions {
   public:
    void Add(EEventFunctionType action) { m_Items.at(m_Count++) = action; }
    bool empty() const { return m_Count == 0; }
    auto begin() const { return m_Items.begin(); }
    auto end() const { return m_Items.begin() + m_Count; }

   private:
    std::array<EEventFunctionType, size_t(EEventFunctionType::NewDownRight) + 1> m_Items{};  // room for all
    size_t m_Count = 0;
  };

  using Held = std::function<bool(const KeyValue&)>;
  /// What a key stands for; when other keys are held with it, what they mean together.
  Actions GetEventFunctionByKey(const KeyValue& key) const;
  Actions GetEventFunctionByKeyCombo(const KeyValue& key, const Held& held) const;
  /// The none key or control when it has no single key.
  KeyValue GetKeyByFunType(EEventFunctionType type, bool isGamepad) const;
  const OrderedMap<EEventFunctionType, SKeyUIStr>& MapKeyUIStr() const { return m_MapKeyUIStr; }

  /// Another single key for an action that has one, in the set that the key belongs to.
  void ChangeControlKey(EEventFunctionType funType, const KeyValue& newkey);
  /// The same, and whatever else lay there in the play gets the old key.
  void SwapControlKey(EEventFunctionType funType, const KeyValue& newkey);
  void ResetPCKey();
  void ResetGamePadKey();

  std::vector<SaveKeyData> GetPCKeyList() const { return List(m_Windows); }
  std::vector<SaveKeyData> GetGamePadList() const { return List(m_GamePad); }
  void LoadPCKey(const std::vector<SaveKeyData>& list);
  /// The same of a list that names keys by the signs on the player's own keyboard, and not by their places.
  void LoadPCSigns(std::vector<SaveKeyData> list);
  void LoadGamepadKey(const std::vector<SaveKeyData>& list);
  void CleanUp();

 private:
  /// The bindings of one kind of device.
  template <class K>
  struct Bindings {
    struct Combo {
      K Key;
      std::vector<K> PreKey;  // held already
    };
    OrderedMap<EEventFunctionType, K> single, original;
    OrderedMap<EEventFunctionType, Combo> combos;
  };
  template <class K>
  static std::vector<SaveKeyData> List(const Bindings<K>& bindings) {
    std::vector<SaveKeyData> list;
    for (const auto& [action, key] : bindings.single) list.push_back({ToText(action), ToText(key)});
    return list;
  }
  template <class K>
  void Read(Bindings<K>& bindings, EEventFunctionType action, const std::string& cell);
  template <class K>
  void Load(Bindings<K>& bindings, const std::vector<SaveKeyData>& list, std::string SKeyUIStr::*name);
  template <class K>
  void Reset(Bindings<K>& bindings, std::string SKeyUIStr::*name);

  Bindings<Key> m_Windows;
  Bindings<PadControl> m_GamePad;
  OrderedMap<EEventFunctionType, SKeyUIStr> m_MapKeyUIStr, m_MapKeyUIOriginalStr;
};
ENUM_NAMES(InputMapData::EEventFunctionType, Attack, SpeacilAttack, BowAttack, Jump, OK, Enter, Cancel, Parry, Roll,
           PropUse, PropUp, PropDown, Up, Down, Left, Right, Up2, Down2, Left2, Right2, Property, Property2, Property3,
           Weapon, Systerm, Systerm2, Systerm3, BoldBigSkill, BoldBigSkillActive, SwitchWorld, Physics, ESC, Reborn,
           TestKey1, TestKey2, TestKey3, Stele, WeaponColor, Shop, Lierature, Search, Drag, QTE, Interaction, RollLeft,
           RollRight, MapChange, Combo1, Combo2, MoveLeft, MoveRight, MoveOverLeft, MoveOverRight, CWBefore, CWAfter,
           Tab, SwingLeft, SwingRight, SwingUp, SwingDown, Sit, HeadUp, ClimpingUp, ClimpingDown, JumpDown, JumpDown2,
           Idea, Idea2, AnyKey, UIMove, Max, NewLeftRight, NewDownRight)
