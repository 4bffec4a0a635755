#pragma once
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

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

  /// A key as the settings keep it.
  struct SaveKeyData {
    EEventFunctionType FunctionType = EEventFunctionType::Attack;
    std::string Key;
    void Fields(auto& f) {
      f("FunctionType", FunctionType);
      f("Key", Key);
    }
  };

  void SetBaseData(const std::string&) override { NotBuilt(); }

  std::vector<SaveKeyData> GetPCKeyList() const { return {}; }
  std::vector<SaveKeyData> GetGamePadList() const { return {}; }
  void LoadPCKey(const std::vector<SaveKeyData>&) { NotBuilt(); }
  void LoadGamepadKey(const std::vector<SaveKeyData>&) { NotBuilt(); }
  void CleanUp() {}
};
ENUM_NAMES(InputMapData::EEventFunctionType, Attack, SpeacilAttack, BowAttack, Jump, OK, Enter, Cancel, Parry, Roll,
           PropUse, PropUp, PropDown, Up, Down, Left, Right, Up2, Down2, Left2, Right2, Property, Property2, Property3,
           Weapon, Systerm, Systerm2, Systerm3, BoldBigSkill, BoldBigSkillActive, SwitchWorld, Physics, ESC, Reborn,
           TestKey1, TestKey2, TestKey3, Stele, WeaponColor, Shop, Lierature, Search, Drag, QTE, Interaction, RollLeft,
           RollRight, MapChange, Combo1, Combo2, MoveLeft, MoveRight, MoveOverLeft, MoveOverRight, CWBefore, CWAfter,
           Tab, SwingLeft, SwingRight, SwingUp, SwingDown, Sit, HeadUp, ClimpingUp, ClimpingDown, JumpDown, JumpDown2,
           Idea, Idea2, AnyKey, UIMove, Max, NewLeftRight, NewDownRight)
