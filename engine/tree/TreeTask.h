#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/tree/Shared.h"

class BehaviorTree;
class Object;
class TreeRun;

enum class TreeStatus { Failure, Success, Running };

/// A leaf of a behaviour tree: something that a fighter does. Its class registers itself in its .cpp, and its fields
/// are what trees can set:
///
///   class Wait : public TreeTask {
///    public:
///     void OnStart() override { m_End = Time::Now() + waitTime; }
///     TreeStatus OnTick() override { return Time::Now() > m_End ? TreeStatus::Success : TreeStatus::Running; }
///     void Fields(auto& f) { f("waitTime", waitTime); }
///     Shared<float> waitTime = 1;
///    private:
///     double m_End = 0;
///   };
///   TREE_TASK(Wait);
///
/// An error ends the hook in which it comes up, and the task fails. What shall go on after the task is a coroutine
/// whose first parameter is its Tree(), and a static one, since the task may end before it: SkillCD::CoolDown(Tree(),
/// value).
class TreeTask {
 public:
  virtual ~TreeTask() = default;

  /// Once, right before the tree first starts.
  virtual void OnWake() {}
  /// Each time the tree comes to it, right before the first tick.
  virtual void OnStart() {}
  /// Once a frame until it succeeds or fails.
  virtual TreeStatus OnTick() { return TreeStatus::Success; }
  /// When it has succeeded or failed, or was broken off.
  virtual void OnEnd() {}
  /// While its tree stands still, it keeps its place.
  virtual void OnPause() {}
  virtual void OnResume() {}

  Object& Self() const;
  BehaviorTree& Tree() const;
  /// The name to show: its label in the file, or its class.
  const std::string& Label() const { return m_Label; }

  void Fields(auto&) {}

 private:
  friend class TreeBranch;
  friend class TreeBuilder;
  friend class TreeRun;
  friend class OnEvent;

  TreeStatus Step();  // goes on with it, from its start when it isn't active
  void End();         // if it is active
  void Tick() { m_Status = OnTick(); }
  bool Call(void (TreeTask::*hook)());  // false when it breaks

  TreeRun* m_Run = nullptr;
  std::string m_Label;
  TreeStatus m_Status = TreeStatus::Failure;
  bool m_Active = false;
  bool m_HasStart = true, m_HasEnd = true;  // its class overrides these hooks
};

/// A leaf that answers a question at once. At the front of a Sequence with abort= it is asked again in every frame.
class TreeCondition : public TreeTask {
 public:
  virtual bool Holds() = 0;
  TreeStatus OnTick() final { return Holds() ? TreeStatus::Success : TreeStatus::Failure; }
};

#define TREE_TASK(Type) [[maybe_unused]] static const bool treeTask_##Type = TreeTaskClass::Register<Type>(#Type)

/// What files know a class of tasks by.
struct TreeTaskClass {
  std::unique_ptr<TreeTask> (*make)();
  void (*read)(TreeTask&, FieldReader&);
  bool hasStart, hasEnd;  // whether it overrides these hooks: most questions have none, and a crowd asks many

  template <class T>
  static TreeTaskClass Of() {
    return {[]() -> std::unique_ptr<TreeTask> { return std::make_unique<T>(); },
            [](TreeTask& task, FieldReader& reader) { reader.Read(static_cast<T&>(task)); },
            !std::is_same_v<decltype(&T::OnStart), decltype(&TreeTask::OnStart)>,
            !std::is_same_v<decltype(&T::OnEnd), decltype(&TreeTask::OnEnd)>};
  }
  template <class T>
  static bool Register(const char* name) {
    if (!All().emplace(name, Of<T>()).second) throw std::logic_error(std::string("two tree tasks are called ") + name);
    return true;
  }
  static std::map<std::string, TreeTaskClass, std::less<>>& All();
};

/// A field that is another task of the same tree, as a plain pointer: "#path" is the one with id="path".
void ReadTaskLink(FieldReader& reader, std::string_view text, const std::function<bool(TreeTask*)>& take);

template <class T>
requires std::is_base_of_v<TreeTask, T>
void ReadLink(FieldReader& reader, std::string_view text, T*& field) {
  ReadTaskLink(reader, text, [&field](TreeTask* task) { return (field = dynamic_cast<T*>(task)) != nullptr; });
}
