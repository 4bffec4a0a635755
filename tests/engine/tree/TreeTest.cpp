/*
 * Checks the behaviour tree itself with small trees written as text. Act and Ask write what
 * happens to them into s_Trace, and a deed put into s_Deeds lets a chosen Act call into its own
 * tree from within a tick. Mind writes the file, loads it and gives the tree to a fighter; a test
 * then steps the engine with Frame or After and compares the trace since the last look. A tree
 * starts with the first frame after Restart, not in the call itself. Later tests cover variables,
 * failing hooks and the errors of broken files.
 */
#include <gmock/gmock.h>

#include <map>

#include "engine/scene/Classes.h"
#include "engine/scene/Task.h"
#include "engine/scene/files/Assets.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeAsset.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

std::string s_Trace;
/// What a task does in its next tick, by its name.
std::map<std::string, std::function<void(BehaviorTree&)>> s_Deeds;

/// Writes down each of its hooks: "a:start".
class Act : public TreeTask {
 public:
  void OnWake() override { Say("wake"); }
  void OnStart() override {
    Say("start");
    // The same task object serves later runs, so the count begins anew here; OnWake is not
    // repeated on a restart.
    m_Ticks = 0;
  }
  TreeStatus OnTick() override {
    Say("tick");
    // Taken out of the map before it runs, so a deed happens once. Otherwise a deed that restarts
    // the tree would do so again in each new run. The extracted node also keeps the function alive
    // during the call.
    if (const auto deed = s_Deeds.extract(is)) deed.mapped()(Tree());
    // With ticks at 2, the first tick counts to 1 and is Running, the second counts to 2 and ends
    // the task.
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
  // Bound to a variable that its tree does not declare, such as $G, it reads as false until a test
  // sets it.
  Shared<bool> value;
};
TREE_TASK(Ask);

// Goes through a real file and Assets, so reading the text is covered too. The result is null when
// the text is broken, and the reason is then in the engine's log.
std::shared_ptr<TreeAsset> Load(TestEngine& engine, const std::string& name, const std::string& text) {
  engine.Write("BehaviorTree/" + name + ".xml", text);
  return Assets::Load<TreeAsset>("BehaviorTree/" + name);
}

/// A fighter with this tree; everything begins with its first frame.
struct Mind {
  explicit Mind(const std::string& inside) {
    s_Trace.clear();
    s_Deeds.clear();
    fighter = Object::Create("Fighter");
    tree = fighter->Add<BehaviorTree>();
    tree->SetTree(Load(engine, "Test", "<tree>" + inside + "</tree>"), "Test");
    tree->Restart();
  }

  std::string Trace() { return std::exchange(s_Trace, {}); }
  std::string Frame() {
    engine.Frames(1);
    return Trace();
  }
  /// What comes of a call: at once, then in the frame after it.
  std::string After(const std::function<void(BehaviorTree&)>& call) {
    call(*tree);
    const std::string atOnce = Trace();
    return atOnce + "|" + Frame();
  }

  // Declared first, so it exists before the constructor creates the fighter, and it outlives the
  // two references.
  TestEngine engine;
  Ref<Object> fighter;
  Ref<BehaviorTree> tree;
};

constexpr auto Enable = [](BehaviorTree& tree) { tree.Enable(); };
constexpr auto Restart = [](BehaviorTree& tree) { tree.Restart(); };
// Disable(true) keeps the running tasks for a later Enable. Disable(false) ends them, and Enable
// then begins at the root.
constexpr auto Pause = [](BehaviorTree& tree) { tree.Disable(true); };
constexpr auto Stop = [](BehaviorTree& tree) { tree.Disable(false); };
constexpr auto Hide = [](BehaviorTree& tree) { tree.Self().SetActive(false); };
constexpr auto Show = [](BehaviorTree& tree) { tree.Self().SetActive(true); };

}

// A pass runs on through finished tasks and stops at the first that is still running, so c with
// its two ticks spreads the sequence over two frames. The tasks wake once, all of them before the
// first start.
TEST(Tree, OnePassAFrame) {
  Mind mind(R"(<Sequence><Act is="a"/><Act is="b"/><Act is="c" ticks="2" label="long"/><Act is="d"/></Sequence>)");
  mind.tree->m_RestartWhenComplete = true;
  EXPECT_EQ(mind.Trace(), "");
  EXPECT_EQ(mind.Frame(),
            "a:wake b:wake c:wake d:wake "
            "a:start a:tick a:end b:start b:tick b:end c:start c:tick");
  EXPECT_THAT(mind.tree->ActiveTasks(), ElementsAre("Sequence", "long"));
  EXPECT_EQ(mind.Frame(), "c:tick c:end d:start d:tick d:end");
  EXPECT_EQ(mind.Frame(), "a:start a:tick a:end b:start b:tick b:end c:start c:tick");
  // Turned off in the middle of a run: that run is still finished, but no other follows until
  // Enable.
  mind.tree->m_RestartWhenComplete = false;
  EXPECT_EQ(mind.Frame(), "c:tick c:end d:start d:tick d:end");
  EXPECT_EQ(mind.Frame(), "");
  EXPECT_EQ(mind.After(Enable), "|a:start a:tick a:end b:start b:tick b:end c:start c:tick");
}

TEST(Tree, Nodes) {
  // A finished tree stays quiet here, hence the empty frames. By default a Parallel succeeds once
  // all its tasks have, and one failure fails it and ends the rest. With until='any' the first
  // success is enough and also ends the rest.
  const struct {
    const char* tree;
    std::vector<const char*> frames;
  } cases[] = {
      {"<Sequence><Act is='a' fails='true'/><Act is='b'/></Sequence>", {"a:start a:tick a:end", ""}},
      {"<Selector><Act is='a' fails='true' ticks='2'/><Act is='b'/><Act is='c'/></Selector>",
       {"a:start a:tick", "a:tick a:end b:start b:tick b:end", ""}},
      {"<Sequence><Inverter><Act is='a' fails='true'/></Inverter><Act is='b'/></Sequence>",
       {"a:start a:tick a:end b:start b:tick b:end"}},
      {"<Sequence><Repeater><Act is='a'/></Repeater><Act is='b'/></Sequence>",
       {"a:start a:tick a:end", "a:start a:tick a:end", "a:start a:tick a:end"}},
      {"<Sequence><UntilSuccess><Ask label='q' value='$Yes'/></UntilSuccess><Act is='a'/></Sequence>",
       {"q?", "q?", "q?"}},
      {"<Sequence><Parallel><Act is='a'/><Act is='b' ticks='2'/></Parallel><Act is='c'/></Sequence>",
       {"a:start a:tick a:end b:start b:tick", "b:tick b:end c:start c:tick c:end"}},
      {"<Selector><Parallel><Act is='a' ticks='9'/><Act is='b' ticks='2' fails='true'/></Parallel><Act "
       "is='c'/></Selector>",
       {"a:start a:tick b:start b:tick", "a:tick b:tick b:end a:end c:start c:tick c:end"}},
      {"<Sequence><Parallel until='any'><Act is='a' ticks='9'/><Act is='b' ticks='2'/></Parallel><Act "
       "is='c'/></Sequence>",
       {"a:start a:tick b:start b:tick", "a:tick b:tick b:end a:end c:start c:tick c:end"}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.tree);
    Mind mind(test.tree);
    for (size_t i = 0; i < test.frames.size(); ++i) {
      const std::string trace = mind.Frame();
      // The first frame begins with the wakes, which are cut off: in "a:wake b:wake a:start" the
      // last ":wake" is at 8, and 8 + 6 = 14 is where a:start begins. If nothing follows the
      // wakes, that position lies past the end and substr would throw, so it is limited to the
      // size.
      EXPECT_EQ(i ? trace : trace.substr(std::min(trace.size(), trace.rfind(":wake") + 6)), test.frames[i]);
    }
  }
}

TEST(Tree, RandomSelectorTriesAllInANewOrderEachTime) {
  Mind mind(
      "<RandomSelector><Act is='a' fails='true'/><Act is='b' fails='true'/><Act is='c' "
      "fails='true'/></RandomSelector>");
  mind.tree->m_RestartWhenComplete = true;
  mind.Frame();
  std::set<std::string> orders;
  // Three tasks have 3! = 6 orders. If these are equally likely, 60 draws miss one of them about
  // once in ten thousand runs.
  for (int i = 0; i < 60; ++i) orders.insert(mind.Frame());
  EXPECT_EQ(orders.size(), 6);
  // The length is the same for each order, and a skipped task would make it shorter.
  EXPECT_THAT(orders,
              testing::Each(testing::SizeIs(strlen("a:start a:tick a:end b:start b:tick b:end c:start c:tick c:end"))));
}

// With 'lower' the guards are asked again while a later branch runs, with 'self' while their own
// branch runs, and with 'both' in either case. A guard that has just broken off the other branch
// is not asked a second time when its own starts in the same frame. In the first case G is turned
// off again in the last step without effect, because 'lower' no longer asks once a is running.
TEST(Tree, GuardsAreAskedEachFrame) {
  struct Step {
    const char* turned;  // this variable, before the frame
    const char* trace;
  };
  const struct {
    const char* tree;
    std::vector<Step> steps;
  } cases[] = {
      {"<Selector><Sequence abort='lower'><Ask label='g' value='$G'/><Act is='a' ticks='2'/></Sequence>"
       "<Act is='b' ticks='9'/></Selector>",
       {{"", "g? b:start b:tick"}, {"", "g? b:tick"}, {"G", "g? b:end a:start a:tick"}, {"G", "a:tick a:end"}}},
      {"<Selector><Sequence abort='self'><Ask label='g' value='$G'/><Act is='a' ticks='9'/></Sequence>"
       "<Act is='b' ticks='9'/></Selector>",
       {{"G", "g? a:start a:tick"}, {"", "g? a:tick"}, {"G", "g? a:end b:start b:tick"}, {"G", "b:tick"}}},
      {"<Selector><Sequence abort='both'><Ask label='g' value='$G'/><Act is='a' ticks='9'/></Sequence>"
       "<Act is='b' ticks='9'/></Selector>",
       {{"", "g? b:start b:tick"},
        {"G", "g? b:end a:start a:tick"},
        {"", "g? a:tick"},
        {"G", "g? a:end b:start b:tick"}}},
      // Inverted ones count, and what stands behind the first task does not.
      {"<Selector><Sequence abort='lower'><Inverter><Ask label='g' value='$G'/></Inverter><Ask label='h' value='$H'/>"
       "<Act is='a'/><Ask label='i' value='$I'/><Act is='c'/></Sequence><Act is='b' ticks='9'/></Selector>",
       {{"", "g? h? b:start b:tick"},
        {"G", "g? b:tick"},
        {"H", "g? b:tick"},
        {"G", "g? h? b:end a:start a:tick a:end i? b:start b:tick"}}},
      // The outer branch first, and it breaks off all below the other one.
      {"<Selector><Sequence abort='lower'><Ask label='g' value='$G'/><Act is='a'/></Sequence>"
       "<Repeater><Selector><Sequence abort='lower'><Ask label='h' value='$H'/><Act is='b'/></Sequence>"
       "<Parallel><Act is='c' ticks='9'/><Act is='d' ticks='9'/></Parallel></Selector></Repeater></Selector>",
       {{"", "g? h? c:start c:tick d:start d:tick"},
        {"", "g? h? c:tick d:tick"},
        {"G", "g? c:end d:end a:start a:tick a:end"}}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.tree);
    Mind mind(test.tree);
    bool first = true;
    for (const auto& [turned, expected] : test.steps) {
      // A name flips its variable, so G given twice turns it on and then off again. An empty name
      // changes nothing.
      if (*turned) mind.tree->Set(turned, !mind.tree->Get<bool>(turned));
      const std::string trace = mind.Frame();
      EXPECT_EQ(std::exchange(first, false) ? trace.substr(trace.rfind(":wake") + 6) : trace, expected);
    }
  }
}

// Task a has ended after the first frame, so only b and c, which are still running, are paused,
// resumed or ended.
TEST(Tree, StandsStillAndGoesOn) {
  Mind mind("<Sequence><Act is='a'/><Parallel><Act is='b' ticks='9'/><Act is='c' ticks='9'/></Parallel></Sequence>");
  const std::string start = "a:start a:tick a:end b:start b:tick c:start c:tick";
  const std::string ends = "b:end c:end";
  mind.Frame();
  EXPECT_EQ(mind.After(Enable), "|b:tick c:tick");
  EXPECT_EQ(mind.After(Pause), "b:pause c:pause|");
  EXPECT_EQ(mind.After(Pause), "|");
  EXPECT_EQ(mind.After(Enable), "b:resume c:resume|b:tick c:tick");
  EXPECT_EQ(mind.After(Restart), ends + "|" + start);
  EXPECT_EQ(mind.After(Stop), ends + "|");
  EXPECT_EQ(mind.After(Enable), "|" + start);
  // A kept state is dropped by a stop, and a start that is due waits as long as it must.
  EXPECT_EQ(mind.After(Pause), "b:pause c:pause|");
  EXPECT_EQ(mind.After(Restart), ends + "|" + start);
  EXPECT_EQ(mind.After([](auto& tree) { Restart(tree), Pause(tree); }), ends + "|");
  EXPECT_EQ(mind.After(Enable), "|" + start);

  // Hiding the object works as a stop, and as a pause once m_PauseWhenDisabled is set.
  EXPECT_EQ(mind.After(Hide), ends + "|");
  EXPECT_EQ(mind.After(Show), "|" + start);
  mind.tree->m_PauseWhenDisabled = true;
  EXPECT_EQ(mind.After(Hide), "b:pause c:pause|");
  EXPECT_EQ(mind.After(Show), "b:resume c:resume|b:tick c:tick");
  EXPECT_EQ(mind.After(Pause), "b:pause c:pause|");
  // Showing the object again does not lift a pause that was asked for by Disable; that takes
  // Enable.
  EXPECT_EQ(mind.After([](auto& tree) { Hide(tree), Show(tree); }), "|");
  EXPECT_EQ(mind.After([](auto& tree) { tree.Self().Destroy(); }), ends + "|");
}

// Whatever a deed in the table does, the Act it came from still ends in that frame and b does not
// start in it. The first trace is therefore the same for all the cases, and they differ from the
// second frame on.
TEST(Tree, TasksMayStopAndReplaceTheirOwnTree) {
  const std::string whole = "a:start a:tick a:end b:start b:tick b:end";
  const struct {
    const char* what;
    std::function<void(BehaviorTree&)> deed;
    std::string nextFrame;
    // What a later Enable brings: the rest of a paused run, a new run if the last was stopped or
    // has finished, or nothing once the tree is dropped.
    std::string enabled;
  } cases[] = {
      {"pause", Pause, "", "b:start b:tick b:end"},
      {"stop", Stop, "", whole},
      {"restart", Restart, whole, whole},
      {"pause and go on", [](auto& tree) { Pause(tree), Enable(tree); }, "b:start b:tick b:end", whole},
      {"drop", [](auto& tree) { tree.DropTree(); }, "", ""},
      {"replace",
       [](auto& tree) {
         tree.SetTree(Assets::Load<TreeAsset>("BehaviorTree/Other"), "Other");
         tree.Set("Noted", true);
         tree.Restart();
       },
       "o:wake noted? o:start o:tick o:end", "noted? o:start o:tick o:end"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    Mind mind("<Sequence><Act is='a'/><Act is='b'/></Sequence>");
    Load(mind.engine, "Other", "<tree><Sequence><Ask label='noted' value='$Noted'/><Act is='o'/></Sequence></tree>");
    s_Deeds["a"] = test.deed;
    EXPECT_EQ(mind.Frame(), "a:wake b:wake a:start a:tick a:end");
    EXPECT_EQ(mind.Frame(), test.nextFrame);
    EXPECT_EQ(mind.After(Enable), "|" + test.enabled);
  }

  Mind mind("<Sequence><Act is='a'/><Act is='b'/></Sequence>");
  // Unlike the cases above, this one leaves no a:end: the trace stops at the tick that destroyed
  // the fighter.
  s_Deeds["a"] = [](BehaviorTree& tree) { tree.Self().Destroy(); };
  EXPECT_EQ(mind.Frame(), "a:wake b:wake a:start a:tick");
  EXPECT_EQ(mind.Frame(), "");
}

TEST(Tree, EventsWaitUntilTheyAreTaken) {
  // The Repeater makes one pass a frame, and a pass takes one event. Fall stands first in the
  // Selector, so both falls are taken before the jump that was sent between them.
  Mind mind(
      "<Repeater><Selector><Sequence><OnEvent event='Fall' value1='$Place'/><Act is='fall'/></Sequence>"
      "<Sequence><OnEvent event='Jump' maxAge='0.5'/><Act is='jump'/></Sequence></Selector></Repeater>");
  mind.Frame();
  const std::string fall = "fall:start fall:tick fall:end", jump = "jump:start jump:tick jump:end";

  // Two stones fall in one frame; two jumps are one.
  mind.tree->SendEvent("Fall", Vector2(1, 2));
  mind.tree->SendEvent("Jump");
  mind.tree->SendEvent("Fall", Vector2(3, 4));
  mind.tree->SendEvent("Jump");
  EXPECT_EQ(mind.Frame(), fall);
  EXPECT_EQ(mind.tree->Get<Vector2>("Place"), Vector2(1, 2));
  EXPECT_EQ(mind.Frame(), fall);
  EXPECT_EQ(mind.tree->Get<Vector2>("Place"), Vector2(3, 4));
  EXPECT_EQ(mind.Frame(), jump);
  EXPECT_EQ(mind.Frame(), "");

  // A pause keeps them, but they grow stale; a restart forgets them.
  mind.tree->SendEvent("Fall", Vector2(5, 6));
  mind.tree->SendEvent("Jump");
  mind.tree->Disable(true);
  // 0.6 seconds is more than the maxAge of 0.5 given for Jump. Fall names no such limit and is
  // still taken afterwards.
  mind.engine.Run(0.6f);
  EXPECT_EQ(mind.After(Enable), "|" + fall);
  EXPECT_EQ(mind.Frame(), "");
  mind.tree->SendEvent("Jump");
  EXPECT_EQ(mind.After(Restart), "|");

  // A value of another kind is reported, and the tree goes on.
  mind.tree->SendEvent("Fall", "here");
  mind.tree->SendEvent("Jump");
  // The OnEvent with the wrong value fails its sequence, so the Selector reaches Jump within the
  // same frame.
  EXPECT_EQ(mind.Frame(), jump);
  EXPECT_TRUE(mind.engine.Logged("Fighter:BehaviorTree OnEvent: the variable Place is of another kind"));
}

namespace {

enum class Mood { calm, angry };
ENUM_NAMES(Mood, calm, angry)
TREE_VARIABLE(mood, Mood);

// Has a field for each way a file can fill one: a variable of the tree ($), a global (@), another
// task (#) and a nested list.
class Feel : public TreeTask {
 public:
  void OnStart() override {
    // Reads and writes through the field, so with calls bound to $Calls the tree's variable goes
    // from 5 to 6.
    calls = calls + 1;
    // A reference that is unset or whose object was destroyed reads as none, so whom has to be
    // checked before use.
    if (mood == Mood::angry && whom) whom->SetName("scared");
    // The first Feel sets Last to 40 before the second one starts, whose own OnStart then makes it
    // 41.
    if (other) other->calls = 40;
    CalmDown(Tree(), mood);
  }
  void Fields(auto& f) {
    f("mood", mood);
    f("whom", whom);
    f("calls", calls);
    f("other", other);
    f("places", places);
  }

  Shared<Mood> mood = Mood::angry;
  Shared<Ref<Object>> whom;
  Shared<int> calls = 0;
  Feel* other = nullptr;
  std::vector<Vector2> places;

 private:
  // Takes the Shared by value. The copy still stands for the same variable, so the coroutine can
  // write to it after the task that began it is over.
  static Task CalmDown(BehaviorTree&, Shared<Mood> whose) {
    co_await Seconds(0.1);
    whose = Mood::calm;
  }
};
TREE_TASK(Feel);

}

TEST(Tree, SharedFieldsAreVariables) {
  TestEngine engine;
  Object* cat = Object::Create("cat");
  BehaviorTree::SetGlobal("Cat", cat);
  const auto asset = Load(engine, "Cat", R"(<tree>
    <var name="Mood" type="mood" value="angry"/>
    <var name="Calls" type="int" value="5"/>
    <Sequence><Feel mood="$Mood" whom="@Cat" calls="$Calls" other="#last"><places><item>1,2</item></places></Feel>
      <Feel id="last" calls="$Last"/></Sequence>
  </tree>)");
  auto* first = Object::Create("first")->Add<BehaviorTree>();
  auto* second = Object::Create("second")->Add<BehaviorTree>();
  first->SetTree(asset, "Cat");
  second->SetTree(asset, "Cat");
  EXPECT_EQ(first->Get<int>("Calls"), 5);
  first->Restart();
  engine.Frames(1);
  EXPECT_EQ(cat->Name(), "scared");
  EXPECT_EQ(first->Get<int>("Calls"), 6);
  EXPECT_EQ(first->Get<int>("Last"), 41);
  // Both trees were given the same asset, but the values belong to each tree, so the run of the
  // first leaves this one at 5.
  EXPECT_EQ(second->Get<int>("Calls"), 5);

  // What a task began goes on after it; a reference to the destroyed reads as none.
  engine.Run(0.2f);
  EXPECT_EQ(first->Get<Mood>("Mood"), Mood::calm);
  cat->Destroy();
  EXPECT_FALSE(BehaviorTree::GetGlobal<Ref<Object>>("Cat"));

  // Values outlive a restart unless they shall not. What only code has set stays.
  first->Set("Speed", 2.5);
  first->Restart();
  engine.Frames(1);
  EXPECT_EQ(first->Get<int>("Calls"), 7);
  first->m_ResetOnRestart = true;
  first->Restart();
  engine.Frames(1);
  // The reset returns Calls to the declared 5 before the run adds one; without it, 7 would have
  // become 8.
  EXPECT_EQ(first->Get<int>("Calls"), 6);
  EXPECT_EQ(first->Get<float>("Speed"), 2.5f);
  // The value is not converted to a whole number: asking for another kind throws.
  EXPECT_THROW(first->Get<int>("Speed"), std::runtime_error);
  first->DropTree();
  // Without a tree the value is not kept. Set passes without a report, and Get gives zero.
  first->Set("Speed", 1.0f);
  EXPECT_EQ(first->Get<float>("Speed"), 0);
  EXPECT_THAT(engine.m_Log, testing::IsEmpty());
}

// An exception in a tick counts as a failure: OnEnd still runs, and the Selector moves on to b in
// the same frame. The log names the object, its component and the task.
TEST(Tree, AFailingHookFailsItsTaskAlone) {
  Mind mind("<Selector><Act is='a'/><Act is='b'/></Selector>");
  s_Deeds["a"] = [](BehaviorTree&) { throw std::runtime_error("no sword"); };
  EXPECT_EQ(mind.Frame(), "a:wake b:wake a:start a:tick a:end b:start b:tick b:end");
  EXPECT_TRUE(mind.engine.Logged("Fighter:BehaviorTree Act: no sword"));
}

TEST(Tree, BrokenFilesAreNamedWithTheirLine) {
  TestEngine engine;
  const std::pair<const char*, const char*> cases[] = {
      {"<Act/>", "Bad.xml:1: no tree"},
      {"<tree/>", "Bad.xml:1: a tree has one root"},
      {"<tree><Act/>\n<Act/></tree>", "Bad.xml:2: a tree has one root"},
      {"<tree>\n<Dance/></tree>", "Bad.xml:2: there is no task Dance"},
      {"<tree>\n<Act speed='1'/></tree>", "Bad.xml:2: Act has no field speed"},
      {"<tree>\n<Act ticks='many'/></tree>", "Bad.xml:2: ticks: \"many\" is no whole number"},
      {"<tree>\n<Feel mood='sad'/></tree>", "Bad.xml:2: \"sad\" is no "},
      {"<tree>\n<Feel whom='cat'/></tree>", "Bad.xml:2: only a variable can stand here"},
      {"<tree>\n<var name='A' type='thing'/><Act/></tree>", "Bad.xml:2: there is no kind of variable thing"},
      {"<tree>\n<var name='A' type='int' value='x'/><Act/></tree>", "Bad.xml:2: value: \"x\" is no whole number"},
      {"<tree><var name='A' type='int'/>\n<var name='A' type='int'/><Act/></tree>",
       "Bad.xml:2: two variables are called A"},
      {"<tree><var name='A' type='int'/>\n<Feel mood='$A'/></tree>", "Bad.xml:2: the variable A is of another kind"},
      {"<tree>\n<Feel other='#x'/></tree>", "Bad.xml:2: #x is no task that fits"},
      {"<tree><Sequence><Act id='x'/>\n<Feel other='#x'/></Sequence></tree>", "Bad.xml:2: #x is no task that fits"},
      {"<tree><Sequence><Act id='x'/>\n<Act id='x'/></Sequence></tree>", "Bad.xml:2: two tasks have the id x"},
      {"<tree>\n<Sequence/></tree>", "Bad.xml:2: Sequence needs something below it"},
      {"<tree>\n<Inverter><Act/><Act/></Inverter></tree>", "Bad.xml:2: Inverter needs one task below it"},
      {"<tree>\n<Sequence abort='never'><Ask/></Sequence></tree>", "Bad.xml:2: abort: \"never\" is no name known here"},
      {"<tree>\n<Sequence abort='self'><Act/></Sequence></tree>", "Bad.xml:2: abort needs conditions at the front"},
      {"<tree>\n<Sequence abort='both'><Ask/></Sequence></tree>", "Bad.xml:2: only below a Selector"},
      {"<tree>\n<OnEvent event='a' value1='b'/></tree>", "Bad.xml:2: \"b\" is no variable"},
  };
  for (const auto& [text, error] : cases) {
    // The cases all write the same Bad.xml, so the engine is restarted before each of them.
    engine.Restart();
    EXPECT_FALSE(Load(engine, "Bad", text)) << text;
    EXPECT_TRUE(engine.Logged(error)) << text;
  }
}
