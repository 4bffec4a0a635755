/*
 * Runs a behaviour tree written as XML and compares the order in which its hooks are called with a
 * line of text. Act and Ask add to s_Trace when they are called; Mind writes the tree to a file,
 * loads it onto a fighter and starts it; Frame runs one frame and takes away what was traced. The
 * tasks are made from the XML, so they share the trace and the deeds with the test through
 * globals.
 */
#include <gmock/gmock.h>

#include <map>

#include "engine/scene/Assets.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeAsset.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::string s_Trace;
/// What a task does to the world in its tick, by its name.
std::map<std::string, std::function<void(BehaviorTree&)>> s_Deeds;

/// Writes down each of its hooks: "a:start".
class Act : public TreeTask {
 public:
  void OnWake() override { Say("wake"); }
  void OnStart() override {
    Say("start");
    m_Ticks = 0;
  }
  TreeStatus OnTick() override {
    Say("tick");
    // Asks contains first, for [] would put in an empty function, and calling that throws.
    if (s_Deeds.contains(is)) s_Deeds[is](Tree());
    // With ticks="2" the first tick answers Running and the second gives the result. OnStart sets
    // the count back for the next run.
    if (++m_Ticks < ticks) return TreeStatus::Running;
    return fails ? TreeStatus::Failure : TreeStatus::Success;
  }
  void OnEnd() override { Say("end"); }
  void OnPause() override { Say("pause"); }
  void OnResume() override { Say("resume"); }
  void Fields(auto& f) {
    f("is", is);
    f("ticks", ticks);
    f("fails", fails);
  }

 private:
  void Say(const char* what) { s_Trace += (s_Trace.empty() ? "" : " ") + is + ":" + what; }

  std::string is;
  int ticks = 1;
  bool fails = false;
  int m_Ticks = 0;
};
TREE_TASK(Act);

class Ask : public TreeCondition {
 public:
  bool Holds() override {
    s_Trace += (s_Trace.empty() ? "" : " ") + Label() + "?";
    return value;
  }
  void Fields(auto& f) { f("value", value); }

 private:
  Shared<bool> value;
};
TREE_TASK(Ask);

/// A fighter with this tree; everything begins with its first frame.
struct Mind {
  explicit Mind(const std::string& inside) {
    // The globals outlive a test, so what an earlier one left has to go.
    s_Trace.clear();
    s_Deeds.clear();
    engine.Write("BehaviorTree/Test.xml", "<tree>" + inside + "</tree>");
    tree = Object::Create("Fighter")->Add<BehaviorTree>();
    tree->SetTree(Assets::Load<TreeAsset>("BehaviorTree/Test"), "Test");
    tree->Restart();
  }
  ~Mind() { s_Deeds.clear(); }

  std::string Trace() { return std::exchange(s_Trace, {}); }
  std::string Frame() {
    engine.Frames(1);
    return Trace();
  }

  TestEngine engine;
  BehaviorTree* tree;
};

}

TEST(Tree, OnePassAFrame) {
  Mind mind(R"(<Sequence><Act is="a"/><Act is="b"/><Act is="c" ticks="2"/><Act is="d"/></Sequence>)");
  mind.tree->m_RestartWhenComplete = true;
  // Restart calls no hook itself; even waking waits for the first frame.
  EXPECT_EQ(mind.Trace(), "");
  // All tasks wake before the first one starts. The sequence then goes on within the frame until c
  // answers Running.
  EXPECT_EQ(mind.Frame(),
            "a:wake b:wake c:wake d:wake "
            "a:start a:tick a:end b:start b:tick b:end c:start c:tick");
  EXPECT_THAT(mind.tree->ActiveTasks(), ElementsAre("Sequence", "Act"));
  // The tree completes here but begins again only in the next frame, and without a second wake.
  EXPECT_EQ(mind.Frame(), "c:tick c:end d:start d:tick d:end");
  EXPECT_EQ(mind.Frame(), "a:start a:tick a:end b:start b:tick b:end c:start c:tick");
  // Set while c is still running, it counts when the tree completes.
  mind.tree->m_RestartWhenComplete = false;
  EXPECT_EQ(mind.Frame(), "c:tick c:end d:start d:tick d:end");
  EXPECT_EQ(mind.Frame(), "");
}
