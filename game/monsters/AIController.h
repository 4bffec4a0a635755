#pragma once
#include <string>

#include "engine/tree/BehaviorTree.h"
#include "game/core/Holds.h"

class Character;

/// A fighter's mind as the rest of the game sees it: one behaviour tree out of "BehaviorTree", which can be stopped,
/// told things and exchanged for another.
///
/// A monster's tree finds the variables "SightRange", "AttackRangeX", "AttackRangeY", "GuardRange", "IntoFightName",
/// "IdleName", "SummonCD" and "DefTime" filled in, and the heroine in the global "MC" (her object) and "MyPlayer".
class AIController {
 public:
  static constexpr const char* TempletBtName = "MonsterNormal";  // stands in for a tree that doesn't load

  explicit AIController(std::string name) : _btName(std::move(name)) {}

  /// Loads the tree, unless it has it, and starts it. The heroine's ends once it is through; a monster's begins again.
  void Init(Character& owner);

  // --- running
  void restartAI();
  /// Stands still, and goes on later where it was or from its root.
  void pauseAI(bool keepState);
  void resumeAI();
  /// Stands still as long as anybody holds it. What it is told to do meanwhile it does from then on.
  void Hold(bool val, const ::Owner& who);
  bool IsHeld() const { return !m_Held.Free(); }
  bool IsRunning() const { return _behaviorTree && _behaviorTree->Enabled(); }
  bool isTaskRunning(std::string_view taskName) const;

  // --- telling
  template <class... T>
  void sendEvent(std::string_view name, const T&... values) {
    if (_behaviorTree) _behaviorTree->SendEvent(name, values...);
  }
  template <class T>
  void setVariable(std::string_view name, const T& value) {
    if (_behaviorTree) _behaviorTree->Set(name, value);
  }
  template <class T>
  T getVariable(std::string_view name) const {
    return _behaviorTree ? _behaviorTree->Get<T>(name) : T();
  }
  template <class T>
  static void setGlobalVariable(std::string_view name, const T& value) {
    BehaviorTree::SetGlobal(name, value);
  }
  template <class T>
  static T getGlobalVariable(std::string_view name) {
    return BehaviorTree::GetGlobal<T>(name);
  }

  // --- another tree for a while
  /// Remembers the tree to come back to. One that only leads somewhere is never that.
  void recordLastBT();
  void destoryBT();
  /// Starts this tree in place of the one before.
  void rebulidAI(const std::string& file, bool isLoop, bool isStart, bool pauseWhenDisabled, bool resetValuesOnRestart);
  const std::string& TreeName() const { return _behaviorTree->TreeName(); }

  // set before Init
  Ref<Character> Target;
  int _monsterID = 0;  // its row in the table

  std::string _lastBTName;
  bool _lastBTIsLoop = false;

 private:
  void initBT(bool isLoop, bool isStart, bool pauseWhenDisabled, bool resetValuesOnRestart);
  void InitVariable(int id);

  std::string _btName;
  Ref<Character> Owner;
  Ref<BehaviorTree> _behaviorTree;
  Holds m_Held;
  bool m_GoesOn = false;  // once nobody holds it
};
