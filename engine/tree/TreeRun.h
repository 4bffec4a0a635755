#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/tree/TreeTask.h"

/// One copy of a tree at work in its component: its tasks, its variables, the events that nobody has taken yet, and
/// where it stands. The component's own business.
///
/// Its tasks may ask anything of their own tree. What is asked inside a hook ends the pass through the tree and is
/// carried out then.
class TreeRun : public std::enable_shared_from_this<TreeRun> {
 public:
  explicit TreeRun(BehaviorTree* tree);

  void Tick();
  /// Starts it with the next tick, or lets it go on where it was paused.
  void Enable();
  void Pause();
  void Stop();
  bool Paused() const { return m_Paused; }
  std::vector<std::string> ActiveTasks() const;

  using Values = std::vector<std::shared_ptr<TreeValue>>;
  void Send(std::string_view event, Values values);
  /// Takes the oldest pending event of this name that is not too old; no age means any. False when there is none.
  bool Take(std::string_view event, float maxAge, Values& values);

  TreeVariables m_Variables;

 private:
  friend class TreeTask;
  friend class TreeBuilder;

  struct Event {
    std::string name;
    double time;
    Values values;
  };

  void Prepare();
  void Settle();

  Ref<BehaviorTree> m_Tree;
  std::unique_ptr<TreeTask> m_Root;
  std::vector<TreeTask*> m_Tasks;                                              // in the order of the file
  std::vector<std::pair<std::string, std::shared_ptr<TreeValue>>> m_Declared;  // variables as the file has them
  std::vector<Event> m_Events;

  bool m_Woken = false;
  bool m_Starting = false;  // with the next tick
  bool m_Paused = false;
  bool m_Inside = false;    // a hook may be running
  bool m_PassOver = false;  // nothing more starts or ticks in this frame
  bool m_Stopping = false;  // once no hook is running
  bool m_PauseTold = false;
};
