#pragma once
#include <coroutine>
#include <memory>
#include <type_traits>

#include "engine/scene/Component.h"

/// A method that goes on over many frames:
///
///   Task Door::Open() {
///     for (float t = 0; t < 1; t += Time::Delta()) { SetAngle(90 * t); co_await NextFrame(); }
///     co_await Seconds(3);
///     co_await Close();
///   }
///
/// The call itself runs it up to its first wait; after that it goes on once a frame at the most. It belongs to the
/// component whose method it is (for a function: its first parameter), and any other one to the main component. It ends
/// with that object's deactivation; on an inactive object nothing starts. Its parameters are values.
class Task {
 public:
  struct State;
  struct promise_type;

  Task() = default;
  bool Running() const;
  /// Ends it where it waits. From inside itself: it goes on to its next wait and ends there.
  void Stop() const;

 private:
  friend struct promise_type;
  friend class Tasks;
  explicit Task(std::shared_ptr<State> state) : m_State(std::move(state)) {}
  std::shared_ptr<State> m_State;
};

/// What a task can wait for. Another task is waited for by name: co_await Close();
struct NextFrame {};
struct NextFixedStep {};  // the end of the next fixed step
struct Seconds {          // of game time; it goes on in the first frame after them
  explicit Seconds(double time) : seconds(time) {}
  double seconds;
};

/// The tasks and delayed calls of a running engine.
class Tasks {
 public:
  /// Where the tasks of managers and free functions live.
  static void SetMain(Component* component);

 private:
  friend class Task;
  friend class Component;
  friend class Object;
  friend class World;
  friend class Engine;
  friend struct Task::promise_type;
  friend struct Task::State;

  static std::shared_ptr<Task::State> Begin(Component* owner, std::coroutine_handle<> frame);
  static void Leave(Task::State& state);  // its component
  static void Run();                      // once a frame
  static void RunFixedStep();             // after each physics step
  static void Resume(const std::shared_ptr<Task::State>& state);
  static void StopAll(const Component& owner);
  static void FreeEnded();  // those that were stopped while they ran
  static void Reset();

  static void RunDelayed();
  static void Forget(const Component& owner);
};

struct Task::State {
  enum class Wait { Frame, Time, FixedStep, Task };

  std::coroutine_handle<> frame;
  Component* owner = nullptr;
  Wait wait = Wait::Frame;
  double due = 0;
  int64_t since = 0;  // the frame in which the wait began
  std::shared_ptr<State> other;
  bool inside = true;  // a stretch of it is running
  bool stopped = false;
  bool done = false;

  void Suspend();
  void Stop();
  void End();
};

struct Task::promise_type {
  promise_type() : promise_type(Main{}) {}
  template <class First, class... Rest>
  explicit promise_type(First& first, Rest&...) {
    using Type = std::remove_cvref_t<First>;
    if constexpr (std::is_base_of_v<Component, Type>)
      Begin(const_cast<Type*>(&first));
    else if constexpr (requires {
                         first.Get();
                         requires std::is_base_of_v<Component, std::remove_pointer_t<decltype(first.Get())>>;
                       })
      Begin(first.Get());
    else
      Begin(nullptr);
  }

  Task get_return_object() { return Task(m_State); }
  auto initial_suspend() noexcept {
    struct Start {
      bool refused;
      bool await_ready() const noexcept { return !refused; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const noexcept {}
    };
    return Start{m_State->stopped};
  }
  std::suspend_never final_suspend() noexcept {
    m_State->End();
    return {};
  }
  void return_void() {}
  void unhandled_exception() noexcept;

  struct Wait {
    State* state;
    bool ready = false;
    bool await_ready() const { return ready; }
    void await_suspend(std::coroutine_handle<>) const { state->Suspend(); }
    void await_resume() const {}
  };
  Wait await_transform(NextFrame) { return On(State::Wait::Frame); }
  Wait await_transform(NextFixedStep) { return On(State::Wait::FixedStep); }
  Wait await_transform(Seconds time);
  Wait await_transform(const Task& task) {
    m_State->other = task.m_State;
    return {On(State::Wait::Task).state, !task.Running()};
  }

 private:
  struct Main {};
  explicit promise_type(Main) { Begin(nullptr); }
  void Begin(Component* owner);
  Wait On(State::Wait wait) {
    m_State->wait = wait;
    return {m_State.get()};
  }

  std::shared_ptr<State> m_State;
};
