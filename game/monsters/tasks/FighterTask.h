#pragma once
#include "engine/scene/Object.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeTask.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"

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
