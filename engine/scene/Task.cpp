/*
 * Runs coroutines and delayed calls on the engine's clock. A task's promise registers its state
 * through Begin, each wait notes what it waits for, and Run or RunFixedStep resumes it when that
 * has come. The list, the Task handles and the promise share the state, while the coroutine frame
 * is destroyed just once: by Stop, by FreeEnded or by reaching its end.
 */
#include "engine/scene/Task.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

namespace {

struct Delayed {
  Component* owner;
  Handler<> call;
  double due;
  int64_t since;
};

struct TaskLists {
  Ref<Component> main;
  std::vector<std::shared_ptr<Task::State>> tasks;
  std::vector<std::coroutine_handle<>> ended;  // frames that could not go while they were running
  std::vector<Delayed> delayed;
};
TaskLists s_Tasks;

/// Sums of frame times end just beside the whole numbers that the game reckons with.
constexpr double Tolerance = 1e-5;

}

void Tasks::FreeEnded() {
  while (!s_Tasks.ended.empty()) {
    const auto frame = s_Tasks.ended.back();
    // Taken off the list first, because destroying a frame runs destructors that may end further
    // tasks.
    s_Tasks.ended.pop_back();
    frame.destroy();
  }
}

void Tasks::SetMain(Component* component) { s_Tasks.main = component; }

void Tasks::Reset() {
  while (!s_Tasks.tasks.empty()) {
    const auto task = s_Tasks.tasks.back();
    s_Tasks.tasks.pop_back();
    task->Stop();
  }
  FreeEnded();
  s_Tasks = {};
}

bool Task::Running() const { return m_State && !m_State->done && !m_State->stopped; }
void Task::Stop() const {
  if (const auto state = m_State) state->Stop();
}

void Task::promise_type::Begin(Component* owner) {
  m_State = Tasks::Begin(owner, std::coroutine_handle<promise_type>::from_promise(*this));
}

std::shared_ptr<Task::State> Tasks::Begin(Component* owner, std::coroutine_handle<> frame) {
  if (!owner) owner = s_Tasks.main.Get();
  auto state = std::make_shared<Task::State>();
  state->frame = frame;
  state->owner = owner;
  if (owner && owner->Self().ActiveInTree() && !owner->Ending()) {
    ++owner->m_Tasks;
    s_Tasks.tasks.push_back(state);
  } else {
    // A refused task is marked as stopped, so its first suspension holds it before its body, and
    // the queued frame is freed later.
    if (!owner) Log::Warning("a task was started while there is no main component");
    state->owner = nullptr;
    state->stopped = true;
    s_Tasks.ended.push_back(frame);
  }
  return state;
}

void Task::promise_type::unhandled_exception() noexcept {
  // A task stopped from inside has lost its owner already and is reported as plain "task".
  ReportError(m_State->owner ? m_State->owner->Name() : "task");
}

auto Task::promise_type::await_transform(Seconds time) -> Wait {
  m_State->due = Time::Now() + time.seconds - Tolerance;
  return On(State::Wait::Time);
}

// Clearing the owner makes a second call harmless, so the owner's count drops once per task.
void Tasks::Leave(Task::State& state) {
  if (state.owner) --state.owner->m_Tasks;
  state.owner = nullptr;
}

void Task::State::Suspend() {
  since = Time::Frame();
  inside = false;
  // Stop couldn't destroy the frame while it was running, so it is queued now that it rests.
  if (stopped) s_Tasks.ended.push_back(frame);
}

void Task::State::Stop() {
  if (done || stopped) return;
  stopped = true;
  Tasks::Leave(*this);
  if (!inside) frame.destroy();
}

void Task::State::End() {
  done = true;
  Tasks::Leave(*this);
}

void Tasks::Resume(const std::shared_ptr<Task::State>& state) {
  state->inside = true;
  state->other = nullptr;
  state->frame.resume();
  FreeEnded();
}

void Tasks::Run() {
  FreeEnded();
  const size_t count = s_Tasks.tasks.size();  // those begun meanwhile have had their stretch
  // Resumed tasks may start others or clear the list, hence the index, the second bound and the
  // shared pointer held by value.
  for (size_t i = 0; i < count && i < s_Tasks.tasks.size(); ++i) {
    const auto task = s_Tasks.tasks[i];
    // A wait that began in this frame isn't over before the next, which keeps a task to one
    // stretch a frame here.
    if (task->done || task->stopped || task->inside || task->since >= Time::Frame()) continue;
    using Wait = Task::State::Wait;
    // The other task is never null here, since waiting for an empty Task is ready at once and
    // doesn't suspend.
    const bool due = task->wait == Wait::Frame || (task->wait == Wait::Time && Time::Now() >= task->due) ||
                     (task->wait == Wait::Task && (task->other->done || task->other->stopped));
    if (due) Resume(task);
  }
  std::erase_if(s_Tasks.tasks, [](const auto& task) { return task->done || task->stopped; });
}

void Tasks::RunFixedStep() {
  // No frame check here: with several physics steps in one frame, a task may go on after each.
  // Ended tasks stay listed until Run removes them.
  const size_t count = s_Tasks.tasks.size();
  for (size_t i = 0; i < count && i < s_Tasks.tasks.size(); ++i) {
    const auto task = s_Tasks.tasks[i];
    if (!task->done && !task->stopped && !task->inside && task->wait == Task::State::Wait::FixedStep) Resume(task);
  }
}

void Tasks::StopAll(const Component& owner) {
  // Each Stop lowers the owner's count, so the search ends with its last task.
  for (size_t i = 0; i < s_Tasks.tasks.size() && owner.m_Tasks > 0; ++i) {
    const auto task = s_Tasks.tasks[i];
    if (task->owner == &owner) task->Stop();
  }
}

void Component::StopTasks() { Tasks::StopAll(*this); }

void Component::AddDelayed(float seconds, Handler<> call) {
  if (Ending()) return;
  s_Tasks.delayed.push_back({this, call, Time::Now() + seconds - Tolerance, Time::Frame()});
}
void Component::RemoveDelayed(const Handler<>& call) {
  std::erase_if(s_Tasks.delayed, [&](const Delayed& delayed) { return delayed.call == call; });
}
bool Component::HasDelayed(const Handler<>& call) const {
  return std::any_of(s_Tasks.delayed.begin(), s_Tasks.delayed.end(),
                     [&](const Delayed& delayed) { return delayed.call == call; });
}

void Tasks::Forget(const Component& owner) {
  std::erase_if(s_Tasks.delayed, [&](const Delayed& delayed) { return delayed.owner == &owner; });
}

// Runs the due calls by due time, and equal ones in the order they were added. Calls added during
// this frame wait for a later one, so a call that renews itself can't keep the loop going.
void Tasks::RunDelayed() {
  for (;;) {
    auto next = s_Tasks.delayed.end();
    for (auto it = s_Tasks.delayed.begin(); it != s_Tasks.delayed.end(); ++it)
      if (it->due <= Time::Now() && it->since < Time::Frame() && (next == s_Tasks.delayed.end() || it->due < next->due))
        next = it;
    if (next == s_Tasks.delayed.end()) return;
    const Delayed delayed = *next;
    // Erased before it runs, as the call may itself change the list.
    s_Tasks.delayed.erase(next);
    try {
      delayed.call();
    } catch (...) {
      ReportError(delayed.owner->Name());
    }
  }
}
