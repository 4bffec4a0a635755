/*
 * Ties a component to its TreeRun. Trees ticks the runs of those components that are on; the
 * methods of BehaviorTree start, pause, stop or replace a run. s_All holds plain pointers, entered
 * in OnWake and taken out by the destructor.
 */
#include "engine/tree/BehaviorTree.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/tree/TreeAsset.h"

COMPONENT(BehaviorTree);

/// Ticks all trees, in the order in which they came into being.
class Trees : public System {
 public:
  void Run(Phase) override {
    // Counted beforehand, so a tree that wakes during the pass has its first tick in the next one.
    const size_t count = s_All.size();
    for (size_t i = 0; i < count; ++i) {
      // Held by a copy, since a task may set another tree within Tick.
      const auto run = s_All[i]->IsOn() ? s_All[i]->m_Run : nullptr;
      if (run) run->Tick();
    }
  }

  static inline std::vector<BehaviorTree*> s_All;
};

static const bool behaviorTreeRegistered = System::Register<Trees>(Phase::Trees);

void BehaviorTree::OnWake() { Trees::s_All.push_back(this); }
BehaviorTree::~BehaviorTree() { std::erase(Trees::s_All, this); }

void BehaviorTree::SetTree(const std::shared_ptr<TreeAsset>& tree, std::string_view name) {
  DropTree();
  m_TreeName = name;
  if (tree) m_Run = tree->Copy(this);
}

void BehaviorTree::DropTree() {
  const auto old = m_Run;
  if (old) old->Stop();
  m_Run = nullptr;
}

void BehaviorTree::Enable() {
  SetEnabled(true);
  if (m_Run) m_Run->Enable();
}

void BehaviorTree::Disable(bool keep) {
  // Comes before SetEnabled, so that OnDisable finds a paused run and leaves it paused.
  if (m_Run) keep ? m_Run->Pause() : m_Run->Stop();
  SetEnabled(false);
}

void BehaviorTree::Restart() {
  if (m_Run) m_Run->Stop();
  Enable();
}

void BehaviorTree::OnEnable() {
  if (m_Run && (m_StartWhenEnabled || m_Run->Paused())) m_Run->Enable();
}

void BehaviorTree::OnDisable() {
  if (m_Run && !m_Run->Paused()) m_PauseWhenDisabled ? m_Run->Pause() : m_Run->Stop();
}

void BehaviorTree::OnDestroy() {
  if (m_Run) m_Run->Stop();
}

std::vector<std::string> BehaviorTree::ActiveTasks() const {
  return m_Run ? m_Run->ActiveTasks() : std::vector<std::string>();
}
