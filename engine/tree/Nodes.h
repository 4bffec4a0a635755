#pragma once
#include <vector>

#include "engine/tree/TreeTask.h"

/// A node of a tree with others below it. They keep their place from frame to frame.
class TreeBranch : public TreeTask {
 public:
  void OnEnd() override;
  void OnPause() override;
  void OnResume() override;

 protected:
  friend class TreeBuilder;
  /// When all below it is read; what cannot be is refused.
  virtual void Complete(const FieldReader& reader);

  size_t Count() const { return m_Children.size(); }
  TreeStatus Step(size_t child) { return m_Children[child]->Step(); }
  void End(size_t child) { m_Children[child]->End(); }

  std::vector<std::unique_ptr<TreeTask>> m_Children;
};

enum class TreeAbort { none, lower, self, both };
ENUM_NAMES(TreeAbort, none, lower, self, both)

/// One after the other, until one fails.
///
/// With abort=, the conditions at its front (also below an Inverter) are its guards, asked again in every frame:
///   self    while it runs; it fails as soon as one of them no longer holds
///   lower   while a later branch of the same Selector runs; when all hold, that one is broken off, and this one goes
///           on behind them. Only here a guard may be used up by its answer, as an event is.
///   both
class Sequence : public TreeBranch {
 public:
  void OnStart() override;
  TreeStatus OnTick() override;
  void Fields(auto& f) { f("abort", m_Abort); }

  bool CutsIn() const { return m_Abort == TreeAbort::lower || m_Abort == TreeAbort::both; }
  /// Whether the guards hold; Running when one of them has ended the pass.
  TreeStatus AskGuards();
  bool m_GuardsHeld = false;  // it starts behind them

 protected:
  void Complete(const FieldReader& reader) override;

 private:
  TreeAbort m_Abort = TreeAbort::none;
  size_t m_Guards = 0;
  size_t m_Current = 0;
  bool m_Fresh = false;  // its guards have just been asked
};

/// One after the other, until one succeeds.
class Selector : public TreeBranch {
 public:
  void OnStart() override;
  TreeStatus OnTick() override;

 protected:
  void Complete(const FieldReader& reader) override;

 private:
  std::vector<Sequence*> m_CuttingIn;  // for each child itself, or none
  size_t m_Current = 0;
  bool m_Fresh = false;
};

/// The same in a new order each time.
class RandomSelector : public TreeBranch {
 public:
  void OnStart() override;
  TreeStatus OnTick() override;

 protected:
  void Complete(const FieldReader& reader) override;

 private:
  std::vector<size_t> m_Order;
  size_t m_Current = 0;
};

enum class TreeUntil { all, any };
ENUM_NAMES(TreeUntil, all, any)

/// All at once. Until all have succeeded: it fails with the first that fails. Until any has ended: it ends as that one
/// did. What still runs then is broken off.
class Parallel : public TreeBranch {
 public:
  void OnStart() override;
  TreeStatus OnTick() override;
  void Fields(auto& f) { f("until", m_Until); }

 protected:
  void Complete(const FieldReader& reader) override;

 private:
  TreeUntil m_Until = TreeUntil::all;
  std::vector<bool> m_Succeeded;
};

/// A node with one other below it.
class TreeDecorator : public TreeBranch {
 public:
  const TreeTask* Child() const { return m_Children.front().get(); }

 protected:
  void Complete(const FieldReader& reader) override;
};

class Inverter : public TreeDecorator {
 public:
  TreeStatus OnTick() override;
};

/// Again and again, once a frame at the most, for ever.
class Repeater : public TreeDecorator {
 public:
  TreeStatus OnTick() override;
};

/// Again and again, once a frame at the most, until it succeeds.
class UntilSuccess : public TreeDecorator {
 public:
  TreeStatus OnTick() override;
};
