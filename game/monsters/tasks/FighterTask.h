#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "engine/scene/Time.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeTask.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"
#include "game/monsters/Monster.h"

// What the trees of fighters are made of, beside the nodes in engine/tree/Nodes.h. In brackets the fields that matter;
// all of them stand with the task, in the file that is named. Those of the bosses are in bosses/.
//
// Questions (ConditionTasks.cpp)
//   IsInFight, HasToken, IsGrounded        a fight is on; it is its turn to attack; it stands
//   WithinSight (range, Distance)          the heroine is within SightRange, AttackRange, GuardRange or CustomRange
//   WithinSightY (distance)                and no more than this higher or lower
//   IsFaceToTarget, TargetFaceToMe (target)
//   CheckState, MCState (m_curState)       what it does, and what she does
//   MonsterCounter (m_curState, type)      time to answer a move of hers
//   HPState (m_sign, HP), HPNumChange      a part of its HP is left; a segment is gone
//   CheckBoolValue, CompareNum, IsDead     variables of the tree
//   HasWall (Distance)                     ahead (AttackTasks.cpp)
//   HasMonster_ml, GetMonster…_ml, MonsterCount_ml, HasMonsterAttack_ml     its comrades (MonsterList.cpp)
//
// Attacks and guards (AttackTasks.cpp)
//   Attack, AttackByName (name, isLoop)    its first attack, or any clip
//   Aiming (attackName)                    writes the clip that fits to a variable
//   SetChargeDir, CheckChargePos           the beginning and the end of a charge
//   Defence (DefTime), Roll (_time), BackAway (maxTime)
//
// Ways (MoveTasks.cpp)
//   PathFinder, Jump                       by the shortest way, with ladders and leaps (PathFinder.cpp)
//   MoveNormal (monsterDis)                as one of a crowd (MoveNormal.cpp); MoveNormalState asks how it fares
//   MoveTowards, SpecilAniMoveTo           straight to a place, as scripts order it; StopIdle, RecoverLastBT end that
//   TP, FlyToTarget                        in no time, or through the air
//
// Shows (ShowTasks.cpp)
//   IntoFight, SpecialIntoFight (name)     its entrance; before that it is unseen and can't be hurt
//   PlayAni (AniName, name)                one of the usual clips, or "custom" and any
//   SneerOrIdle, Hide, FaceToTarget, ChangeFace, FaceToCenter
//
// Settings (SettingTasks.cpp)
//   Wait (waitTime), SkillCD (value, _CD)  the tree waits; a flag is false for a while
//   ChangeBool, SetFloatValue, SkillRecord variables
//   AddBuff, AddHP, SetArmor, SetSpeed, ChangeProperty, ChangeState, ChangeMonster, FreezePostion
//   Idle, Log, LockMC

using SharedCharacter = Shared<Ref<Character>>;
using SharedTransform = Shared<Ref<Object>>;
using SharedAnimationName = Shared<ActionStatePlayAni::EPlayAniState>;

/// How a number is held against another one, or against two that it must lie strictly between.
enum class ECompare { LessThan, GreaterThan, Equal, Between };
ENUM_NAMES(ECompare, LessThan, GreaterThan, Equal, Between)

template <class T>
bool Compare(T value, ECompare how, T other, T min, T max) {
  return how == ECompare::LessThan      ? value < other
         : how == ECompare::GreaterThan ? value > other
         : how == ECompare::Equal       ? value == other
                                        : min < value && value < max;
}

inline TreeStatus DoneIf(bool done) { return done ? TreeStatus::Success : TreeStatus::Running; }
inline float Side(bool right) { return right ? 1.0f : -1.0f; }

/// Passes in the monster's own time, which stands still behind a menu.
inline Task OwnSeconds(BehaviorTree& tree, float seconds) {
  for (float left = seconds; left > 0;) {
    co_await NextFrame();
    const auto* monster = tree.Self().TryGet<Monster>();
    if (!monster || !monster->IsHeld()) left -= Time::Delta();
  }
}

/// What the tasks of the game know of the fighter whose tree they are in.
template <class Base>
class OfFighter : public Base {
 protected:
  Character& Me() const {
    if (!_character) _character = &this->Self().template Get<Character>();
    return *_character;
  }
  static MyPlayer& Heroine() { return *Ref(MyPlayer::Instance()); }

  Vector2 Here() const { return Me().Postion(); }
  ActionPhysics2DEX& Motion() const { return *Me().ActionPhysicsEx(); }
  bool Grounded() const { return Motion()._IsGrounded; }

  bool In(EActionState state) const { return Me().CurActionState() == state; }
  /// A state stays finished from its end until it begins again.
  bool Finished(EActionState state) const { return Me().ActionStateSystem().GetState(state)->ISFinished(); }
  void MarkUnfinished(EActionState state) const { Me().ActionStateSystem().GetState(state)->SetFinished(false); }

  /// Stops, unless it is showing something, and jeers.
  void Taunt() const {
    if (!In(EActionState::playAni)) Me().MoveOver();
    Me().PlayAni(int(ActionStatePlayAni::EPlayAniState::sneer));
  }

 private:
  mutable Ref<Character> _character;
};

using FighterTask = OfFighter<TreeTask>;
using FighterCondition = OfFighter<TreeCondition>;

/// A task that leads the fighter into a state and lasts as long as that. It asks in every tick until the state takes it
/// in, and then no more. Broken off, it lets the state go on.
template <EActionState State>
class StateTask : public FighterTask {
 public:
  void OnStart() override { _first = true; }
  TreeStatus OnTick() override {
    if (_first && !In(State)) Enter();
    if (_first && In(State)) {
      _first = false;
      Entered();
    }
    return DoneIf(!_first && Finished(State));
  }

 protected:
  virtual void Enter() = 0;
  virtual void Entered() {}

  bool _first = false;
};
