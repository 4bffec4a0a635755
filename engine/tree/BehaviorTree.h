#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tree/TreeRun.h"

class TreeAsset;

/// The mind of an object: a tree of tasks (TreeTask.h) from a file (TreeAsset.h). It passes through its tree once a
/// frame: the task that is at work ticks, and when one ends, the next begins in the same pass.
///
/// Everything here may also be called by the tree's own tasks; the pass ends with such a call.
class BehaviorTree final : public Component {
 public:
  bool m_StartWhenEnabled = true;
  bool m_RestartWhenComplete = false;
  bool m_PauseWhenDisabled = false;  // otherwise it stops
  bool m_ResetOnRestart = false;     // variables go back to what the file says

  /// Takes a copy of its own of this tree, and stops the one before. Variables are there at once; tasks wake and start
  /// with the tick after the next Enable or Restart.
  void SetTree(const std::shared_ptr<TreeAsset>& tree, std::string_view name);
  /// Stops; from here on there are no variables, and events go nowhere.
  void DropTree();
  const std::string& TreeName() const { return m_TreeName; }

  /// A stopped tree starts at its root, a paused one goes on, and a running one just runs.
  void Enable();
  /// Stops, or pauses when everything is to be kept.
  void Disable(bool keep);
  void Restart();

  /// An event waits until an OnEvent takes it. One without values is there once however often it is sent; those with
  /// values queue.
  template <class... T>
  void SendEvent(std::string_view event, const T&... values) {
    if (m_Run) m_Run->Send(event, {std::make_shared<TreeValueOf<TreeKind<T>>>(values)...});
  }

  /// A variable; what its kind begins with when there is none.
  template <class T>
  T Get(std::string_view variable) const {
    return Value<T>(m_Run ? &m_Run->m_Variables : nullptr, variable);
  }
  template <class T>
  void Set(std::string_view variable, const T& value) {
    if (m_Run) m_Run->m_Variables.Set<TreeKind<T>>(variable, value);
  }
  /// The variables that all trees share.
  template <class T>
  static T GetGlobal(std::string_view variable) {
    return Value<T>(&TreeVariables::Global(), variable);
  }
  template <class T>
  static void SetGlobal(std::string_view variable, const T& value) {
    TreeVariables::Global().Set<TreeKind<T>>(variable, value);
  }

  /// The names of all tasks that have started and not ended.
  std::vector<std::string> ActiveTasks() const;

  ~BehaviorTree() override;
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  friend class Trees;

  template <class T>
  static T Value(const TreeVariables* variables, std::string_view name) {
    const T* value = variables ? variables->Find<T>(name) : nullptr;
    return value ? *value : T();
  }

  std::string m_TreeName;
  std::shared_ptr<TreeRun> m_Run;  // a task that sets another tree still stands in the old one
};
