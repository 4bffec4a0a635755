#pragma once
#include <functional>
#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/Object.h"
#include "engine/tween/Ease.h"

/// Changes over time, one after the other: moves, turns, colours, waits, calls.
///
///   Tween().Move(camera, place, 0.5f, Ease::OutQuart).Then(this, &Rig::Arrived);
///   Tween().Wait(2).Then(this, &Page::Close);
///   m_Glow = Tween().To(sprite, &Sprite::m_Color, white, 0.3f).BackAndForth();
///
/// It begins with the frame's next round of tweens. Each step starts from the value that it finds then, and any number
/// of tweens may work on one target. When a target is gone, a tween that comes to it ends without a word.
class Tween {
 public:
  // --- steps
  Tween& Move(Object* object, Vector3 to, float seconds, const Easing& easing = {});  // in the world
  Tween& MoveLocal(Object* object, Vector3 to, float seconds, const Easing& easing = {});
  Tween& MoveAnchored(Object* widget, Vector2 to, float seconds, const Easing& easing = {});
  Tween& Turn(Object* object, float degrees, float seconds, const Easing& easing = {});  // in the world, the short way
  Tween& TurnLocal(Object* object, Vector3 degrees, float seconds, const Easing& easing = {});  // 720 is two turns
  Tween& Scale(Object* object, Vector3 to, float seconds, const Easing& easing = {});

  /// Any number, vector or colour, as a field: To(sprite, &Sprite::m_Color, white, 1)
  template <class T, class Base, class Value>
  Tween& To(T* target, Value Base::*field, std::type_identity_t<Value> to, float seconds, const Easing& easing = {}) {
    auto set = [field](T& object, const Value& value) { object.*field = value; };
    return To(target, field, set, to, seconds, easing);
  }
  /// The same by two calls: To(light, &Light::Strength, &Light::SetStrength, 0, 1)
  template <class T, class Get, class Set>
  Tween& To(T* target, Get get, Set set, std::decay_t<std::invoke_result_t<Get, T&>> to, float seconds,
            const Easing& easing = {}) {
    using Value = decltype(to);
    return Add(std::make_unique<ChangeOf<T, Value, Get, Set>>(target, get, set, to), seconds, easing);
  }

  Tween& Wait(float seconds) { return Add(nullptr, seconds, {}); }
  /// Calls the owner's method, or a function in its name, when all before is done.
  template <class T, class F>
  Tween& Then(T* owner, F call) {
    return Add(Callback<>(owner, std::move(call)));
  }

  // --- the step before
  static constexpr int ForEver = -1;
  Tween& Repeat(int times = ForEver);
  /// There and back again; each way counts.
  Tween& BackAndForth(int times = ForEver);

  /// Runs by the real clock and not by the game's, which slows down and stands still.
  Tween& RealTime();

  // --- while it runs
  bool Playing() const;
  /// Leaves everything as it stands; nothing more is called.
  void Stop();

  /// Stops all tweens that have a step for this object or component.
  static void StopAll(const void* target);
  /// The same, and puts back what their running steps have changed.
  static void Rewind(const void* target);

 private:
  friend class Tweens;

  /// What a step changes.
  struct Change {
    explicit Change(Owner owner) : target(std::move(owner)) {}
    virtual ~Change() = default;
    virtual void Begin() = 0;          // remembers where it starts
    virtual void Set(float part) = 0;  // 0: as at the start, 1: as it shall be
    virtual std::string Name() const = 0;
    Owner target;
  };
  template <class T, class Value, class Getter, class Setter>
  struct ChangeOf : Change {
    ChangeOf(T* changed, Getter getter, Setter setter, Value end)
        : Change(Owner(changed)), object(changed), get(std::move(getter)), set(std::move(setter)), from(end), to(end) {}
    void Begin() override { from = std::invoke(get, *object); }
    void Set(float part) override { std::invoke(set, *object, part == 1 ? to : Value(from + (to - from) * part)); }
    std::string Name() const override {
      if constexpr (requires { object->Name(); })
        return std::string(object->Name());
      else
        return std::string(TypeName<T>());
    }
    T* object;
    Getter get;
    Setter set;
    Value from, to;
  };
  struct Step;
  struct Chain;

  Chain& Open();
  Tween& Add(std::unique_ptr<Change> change, float seconds, const Easing& easing);
  Tween& Add(Callback<> call);

  std::shared_ptr<Chain> m_Chain;
};
