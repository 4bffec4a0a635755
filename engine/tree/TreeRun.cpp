/*
 * Steps a behaviour tree and carries out what is asked of it meanwhile. Tick goes from the root
 * through Step, which runs a task's hooks and turns an exception into a failure. Pause, Stop and
 * Enable set flags; Settle acts on them, at once when no hook is running, otherwise when the
 * running pass or hook is done. Events wait in a list between Send and Take.
 */
#include "engine/tree/TreeRun.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Time.h"
#include "engine/tree/BehaviorTree.h"

// --- tasks

std::map<std::string, TreeTaskClass, std::less<>>& TreeTaskClass::All() {
  // Built on first use, since tasks register themselves while other static objects are still being
  // set up.
  static std::map<std::string, TreeTaskClass, std::less<>> all;
  return all;
}

BehaviorTree& TreeTask::Tree() const { return *m_Run->m_Tree; }
Object& TreeTask::Self() const { return Tree().Self(); }

/// False when the hook breaks. Steps use this and not Call, whose pointer to a method costs a crowd's trees dearly.
template <class F>
static bool Attempt(const Ref<BehaviorTree>& tree, const std::string& task, F hook) {
  if (!tree) return true;  // a hook has destroyed the owner
  try {
    hook();
    return true;
  } catch (...) {
    // Tested again, because the hook may have destroyed the owner before it threw.
    ReportError((tree ? tree->Name() : "destroyed tree") + " " + task);
    return false;
  }
}

bool TreeTask::Call(void (TreeTask::*hook)()) {
  return Attempt(m_Run->m_Tree, m_Label, [&] { (this->*hook)(); });
}

TreeStatus TreeTask::Step() {
  if (m_Run->m_PassOver) return TreeStatus::Running;
  // Set beforehand, so that a task whose OnStart or OnTick throws counts as failed.
  m_Status = TreeStatus::Failure;
  // Active is set before OnStart runs, so a task whose start breaks still gets its OnEnd.
  if (std::exchange(m_Active, true) || !m_HasStart || Attempt(m_Run->m_Tree, m_Label, [this] { OnStart(); })) {
    // OnStart may have paused or stopped the tree. The task stays active without a tick, and
    // Settle can then reach it.
    if (m_Run->m_PassOver) return TreeStatus::Running;
    Attempt(m_Run->m_Tree, m_Label, [this] { Tick(); });
  }
  if (m_Status != TreeStatus::Running) End();
  return m_Status;
}

void TreeTask::End() {
  if (std::exchange(m_Active, false) && m_HasEnd) Attempt(m_Run->m_Tree, m_Label, [this] { OnEnd(); });
}

// --- the tree

TreeRun::TreeRun(BehaviorTree* tree) : m_Tree(tree) {}

void TreeRun::Tick() {
  if (m_Paused || !(m_Starting || m_Root->m_Active)) return;
  m_Inside = true;
  m_PassOver = false;
  if (m_Starting) Prepare();
  // If an OnWake pauses the tree, m_Starting stays set and the start is made up for later.
  if (!m_PassOver) {
    m_Starting = false;
    // A restart waits for the next tick, so a tree that completes at once can't loop within a
    // frame.
    if (m_Root->Step() != TreeStatus::Running && !m_Stopping && m_Tree) m_Starting = m_Tree->m_RestartWhenComplete;
  }
  m_Inside = false;
  Settle();
}

void TreeRun::Prepare() {
  if (!std::exchange(m_Woken, true)) {
    for (TreeTask* task : m_Tasks) task->Call(&TreeTask::OnWake);
  } else if (m_Tree->m_ResetOnRestart) {
    for (const auto& [name, value] : m_Declared) m_Variables.Set(name, value);
  }
}

void TreeRun::Enable() {
  m_Paused = false;
  // After Stop and Enable in the same hook the root is still active, yet it must begin anew once
  // it has ended.
  if (m_Stopping || !m_Root->m_Active) m_Starting = true;
  Settle();
}

void TreeRun::Pause() {
  m_Paused = m_PassOver = true;
  Settle();
}

void TreeRun::Stop() {
  m_Stopping = m_PassOver = true;
  m_Starting = m_Paused = false;
  m_Events.clear();
  Settle();
}

/// Carries out what was asked for, unless a hook is running.
void TreeRun::Settle() {
  if (m_Inside || (!m_Stopping && m_PauseTold == m_Paused)) return;
  const auto held = shared_from_this();  // a hook may drop this tree
  m_Inside = true;
  // A loop, since the hooks called here may ask for something again, such as an OnPause that calls
  // Enable.
  while (m_Stopping || m_PauseTold != m_Paused) {
    // Stopping goes first: a paused tree that is stopped ends its root, and no OnResume follows
    // because the root is no longer active.
    if (std::exchange(m_Stopping, false)) {
      m_Root->End();
    } else {
      m_PauseTold = m_Paused;
      if (m_Root->m_Active) m_Root->Call(m_Paused ? &TreeTask::OnPause : &TreeTask::OnResume);
    }
  }
  m_Inside = false;
}

std::vector<std::string> TreeRun::ActiveTasks() const {
  std::vector<std::string> names;
  for (const TreeTask* task : m_Tasks)
    if (task->m_Active) names.push_back(task->Label());
  return names;
}

// --- events

void TreeRun::Send(std::string_view event, Values values) {
  // A repeated event without values only renews the time of the pending one, in its old place.
  // Events with values queue up one by one.
  const auto same = [&](const Event& other) { return other.name == event && other.values.empty(); };
  const auto found = values.empty() ? std::find_if(m_Events.begin(), m_Events.end(), same) : m_Events.end();
  if (found != m_Events.end())
    found->time = Time::Now();
  else
    m_Events.push_back({std::string(event), Time::Now(), std::move(values)});
}

bool TreeRun::Take(std::string_view event, float maxAge, Values& values) {
  // Removed for good, even for a later call that allows more age. With maxAge 2, an event sent at
  // 10 is dropped at 12.5.
  std::erase_if(m_Events, [&](const Event& other) {
    return other.name == event && maxAge > 0 && Time::Now() - other.time > maxAge;
  });
  const auto found = std::find_if(m_Events.begin(), m_Events.end(), [&](const Event& e) { return e.name == event; });
  if (found == m_Events.end()) return false;
  values = std::move(found->values);
  m_Events.erase(found);
  return true;
}
