#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

class Object;
struct ClassInfo;
enum class Key : int;

/// The moments of a frame at which a component can be called.
enum Hook : unsigned { HookFixedStep = 1, HookFrame = 2, HookLate = 4, HookKey = 8 };

/// What an object can do. Its class registers itself in its .cpp by one line: COMPONENT(Gate); (see Classes.h).
/// Hooks that a class overrides are public.
class Component : public Tracked {
 public:
  virtual ~Component() = default;

  /// Once, inside the call that first makes the object active in a scene.
  virtual void OnWake() {}
  /// Each time it becomes switched on: itself and its object. The first time right after OnWake.
  virtual void OnEnable() {}
  /// Once, in the first start pass in which it is switched on; always before the three below.
  virtual void OnStart() {}
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  virtual void OnLate() {}
  /// Once for each key press of the frame, and once with the none key when there was no press.
  virtual void OnKey(Key) {}
  virtual void OnDisable() {}
  /// Inside the call that destroys it, while references to it still hold.
  virtual void OnDestroy() {}
  /// The window won or lost the focus; the game ends. These reach every component that is switched on.
  virtual void OnFocus(bool) {}
  virtual void OnQuit() {}

  ::Object& Self() const { return *m_Object; }
  const ClassInfo& Class() const { return *m_Class; }
  /// Class and object, for the log.
  std::string Name() const;

  bool Enabled() const { return m_Enabled; }
  void SetEnabled(bool enabled);
  /// Enabled, and its object is active with all its parents.
  bool IsOn() const { return m_On; }

  /// Calls one of its methods after this many seconds of game time, never in the same frame. It comes even when the
  /// object is inactive by then, and only the object's end prevents it.
  template <class T>
  void Delay(float seconds, void (T::*method)()) {
    AddDelayed(seconds, Handler<>(static_cast<T*>(this), method));
  }
  /// Takes back all such calls of the method that have not come yet.
  template <class T>
  void CancelDelay(void (T::*method)()) {
    RemoveDelayed(Handler<>(static_cast<T*>(this), method));
  }
  template <class T>
  bool IsDelayed(void (T::*method)()) const {
    return HasDelayed(Handler<>(const_cast<T*>(static_cast<const T*>(this)), method));
  }

  /// Ends all tasks of this component. One that is running goes on to its next wait.
  void StopTasks();

  void Fields(auto&) {}
  /// What is wrong with its fields as a file has them; such a file is refused. Nothing when all is well.
  virtual std::string Flaw() const { return {}; }

  /// Which of the frame's hooks a class overrides. A base class that passes hooks on under names of its own hides this
  /// with a version that looks at those.
  template <class T>
  static constexpr unsigned HooksOf() {
    return Differ(&T::OnFixedStep, &Component::OnFixedStep) * HookFixedStep |
           Differ(&T::OnFrame, &Component::OnFrame) * HookFrame | Differ(&T::OnLate, &Component::OnLate) * HookLate |
           Differ(&T::OnKey, &Component::OnKey) * HookKey;
  }

 protected:
  template <class A, class B>
  static constexpr unsigned Differ(A, B) {
    return !std::is_same_v<A, B>;
  }

 private:
  friend class Object;
  friend class World;
  friend class Tasks;

  void AddDelayed(float seconds, Handler<> call);
  void RemoveDelayed(const Handler<>& call);
  bool HasDelayed(const Handler<>& call) const;
  void Refresh();  // brings the hooks in line with the flags
  void End();      // its last hook, once
  void Call(void (Component::*hook)());
  bool Ending() const;  // it or its object
  bool ComesBefore(const Component& other) const;

  ::Object* m_Object = nullptr;
  const ClassInfo* m_Class = nullptr;
  uint32_t m_Number = 0;  // in order of creation
  int m_Tasks = 0;
  bool m_Enabled = true;
  bool m_On = false;
  bool m_Woken = false;
  bool m_Starting = false;
  bool m_Started = false;
  bool m_Destroyed = false;
  bool m_Ended = false;
};
