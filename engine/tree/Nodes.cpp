/*
 * Runs the inner nodes of a behavior tree and the condition that waits for events. A tick steps
 * the children and answers Success, Failure or Running; nodes that take children in turn keep
 * m_Current, so the next tick goes on at the child that was running. OnStart resets such state,
 * and Complete checks and prepares a node once its children are there. Sequence and Selector share
 * the work of aborting through AskGuards and m_GuardsHeld.
 */
#include "engine/tree/Nodes.h"

#include <numeric>

#include "engine/base/Random.h"
#include "engine/tree/TreeRun.h"

TREE_TASK(Sequence);
TREE_TASK(Selector);
TREE_TASK(RandomSelector);
TREE_TASK(Parallel);
TREE_TASK(Inverter);
TREE_TASK(Repeater);
TREE_TASK(UntilSuccess);

void TreeBranch::OnEnd() {
  for (const auto& child : m_Children) child->End();
}
void TreeBranch::OnPause() {
  for (const auto& child : m_Children)
    if (child->m_Active) child->Call(&TreeTask::OnPause);
}
void TreeBranch::OnResume() {
  for (const auto& child : m_Children)
    if (child->m_Active) child->Call(&TreeTask::OnResume);
}

void TreeBranch::Complete(const FieldReader& reader) {
  if (m_Children.empty()) reader.Fail(Label() + " needs something below it");
}
void TreeDecorator::Complete(const FieldReader& reader) {
  if (m_Children.size() != 1) reader.Fail(Label() + " needs one task below it");
}

// --- Sequence

void Sequence::Complete(const FieldReader& reader) {
  TreeBranch::Complete(reader);
  if (m_Abort == TreeAbort::none) return;
  // Looks through nested Inverters. The guards are the unbroken run at the front: condition,
  // inverted condition, other task, condition makes 2.
  auto asks = [](const TreeTask* task) {
    while (const auto* inverter = dynamic_cast<const Inverter*>(task)) task = inverter->Child();
    return dynamic_cast<const TreeCondition*>(task) != nullptr;
  };
  while (m_Guards < Count() && asks(m_Children[m_Guards].get())) ++m_Guards;
  if (m_Guards == 0) reader.Fail("abort needs conditions at the front");
}

void Sequence::OnStart() {
  // The flag counts for one start; the one after begins at the first guard again.
  m_Current = std::exchange(m_GuardsHeld, false) ? m_Guards : 0;
  m_Fresh = true;
}

TreeStatus Sequence::AskGuards() {
  for (size_t i = 0; i < m_Guards; ++i)
    if (const auto status = Step(i); status != TreeStatus::Success) return status;
  return TreeStatus::Success;
}

TreeStatus Sequence::OnTick() {
  const bool watched = m_Abort == TreeAbort::self || m_Abort == TreeAbort::both;
  // The first tick skips this, as the guards are then still ahead or were just asked by the
  // Selector. While m_Current is itself a guard, the loop below asks it. The exchange stands first
  // so that the flag is cleared whatever the rest says.
  if (!std::exchange(m_Fresh, false) && watched && m_Current >= m_Guards && AskGuards() == TreeStatus::Failure)
    return TreeStatus::Failure;
  for (; m_Current < Count(); ++m_Current)
    if (const auto status = Step(m_Current); status != TreeStatus::Success) return status;
  return TreeStatus::Success;
}

// --- Selector

void Selector::Complete(const FieldReader& reader) {
  TreeBranch::Complete(reader);
  for (const auto& child : m_Children) {
    auto* sequence = dynamic_cast<Sequence*>(child.get());
    // One entry for each child, null where it can't cut in, so that one index fits both lists.
    m_CuttingIn.push_back(sequence && sequence->CutsIn() ? sequence : nullptr);
  }
}

void Selector::OnStart() {
  m_Current = 0;
  m_Fresh = true;
  for (Sequence* branch : m_CuttingIn)
    if (branch) branch->m_GuardsHeld = false;  // it was to cut in when the whole tree was stopped
}

TreeStatus Selector::OnTick() {
  // Branches before the running one may cut in, and the first whose guards hold wins: with 2
  // running, 0 is asked before 1.
  if (!std::exchange(m_Fresh, false))
    for (size_t i = 0; i < m_Current; ++i) {
      if (!m_CuttingIn[i] || m_CuttingIn[i]->AskGuards() != TreeStatus::Success) continue;
      // Must come while m_Current still names the branch that is broken off.
      End(m_Current);
      // The loop below starts this branch in the same pass, behind its guards. Asked once more, an
      // event they had taken would be gone.
      m_CuttingIn[i]->m_GuardsHeld = true;
      m_Current = i;
      break;
    }
  for (; m_Current < Count(); ++m_Current)
    if (const auto status = Step(m_Current); status != TreeStatus::Failure) return status;
  return TreeStatus::Failure;
}

void RandomSelector::Complete(const FieldReader& reader) {
  TreeBranch::Complete(reader);
  m_Order.resize(Count());
  std::iota(m_Order.begin(), m_Order.end(), 0);
}

void RandomSelector::OnStart() {
  m_Current = 0;
  // Shuffles from the back by swapping, so each child stays in the order once.
  for (size_t i = Count(); i > 1; --i) std::swap(m_Order[i - 1], m_Order[size_t(Random::Int(0, int(i)))]);
}

TreeStatus RandomSelector::OnTick() {
  for (; m_Current < Count(); ++m_Current)
    if (const auto status = Step(m_Order[m_Current]); status != TreeStatus::Failure) return status;
  return TreeStatus::Failure;
}

// --- Parallel

void Parallel::Complete(const FieldReader& reader) {
  TreeBranch::Complete(reader);
  m_Succeeded.resize(Count());
}

void Parallel::OnStart() { m_Succeeded.assign(Count(), false); }

TreeStatus Parallel::OnTick() {
  for (size_t i = 0; i < Count(); ++i) {
    // A child that has succeeded waits for the others; another Step would begin it again. With the
    // first done and the second running, the next tick steps just the second.
    if (m_Succeeded[i]) continue;
    const auto status = Step(i);
    if (status == TreeStatus::Failure || (status == TreeStatus::Success && m_Until == TreeUntil::any)) return status;
    m_Succeeded[i] = status == TreeStatus::Success;
  }
  const bool all = std::find(m_Succeeded.begin(), m_Succeeded.end(), false) == m_Succeeded.end();
  return all ? TreeStatus::Success : TreeStatus::Running;
}

// --- decorators

TreeStatus Inverter::OnTick() {
  const auto status = Step(0);
  if (status == TreeStatus::Running) return status;
  return status == TreeStatus::Success ? TreeStatus::Failure : TreeStatus::Success;
}

TreeStatus Repeater::OnTick() {
  // The result is dropped, so a child that has ended, either way, begins again with the next tick.
  Step(0);
  return TreeStatus::Running;
}

// A failure is answered with Running, which leaves the next try to the next tick.
TreeStatus UntilSuccess::OnTick() { return Step(0) == TreeStatus::Success ? TreeStatus::Success : TreeStatus::Running; }

// --- events

/// Succeeds when an event of this name is pending, takes it and writes its values to the variables.
class OnEvent : public TreeCondition {
 public:
  bool Holds() override {
    TreeRun::Values values;
    // Taking uses the event up: a second ask needs another event.
    if (!m_Run->Take(event, maxAge, values)) return false;
    const Variable* const variables[] = {&value1, &value2, &value3};
    // Values and fields pair up by place: an event with two values fills value1 and value2 and
    // leaves value3's variable as it was. Values beyond the third are dropped.
    for (size_t i = 0; i < std::min(values.size(), std::size(variables)); ++i)
      if (variables[i]->owner) variables[i]->owner->Set(variables[i]->name, values[i]);
    return true;
  }
  void Fields(auto& f) {
    f("event", event);
    f("value1", value1);
    f("value2", value2);
    f("value3", value3);
    f("maxAge", maxAge);
  }

 private:
  /// Of whatever kind the event brings.
  struct Variable {
    TreeVariables* owner = nullptr;
    std::string name;
  };
  friend void ReadLink(FieldReader& reader, std::string_view text, Variable& variable) {
    variable.owner = TreeVariables::Named(text);
    if (!variable.owner) reader.Fail("\"" + std::string(text) + "\" is no variable");
    // Named has cut off the sign by now. The name is kept rather than the variable itself, since
    // the kind is known only when an event brings a value.
    variable.name = text;
  }

  std::string event;
  Variable value1, value2, value3;
  float maxAge = 0;  // seconds; 0: it never goes stale
};
TREE_TASK(OnEvent);
