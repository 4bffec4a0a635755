/*
 * Exercises the framework without a running fight: singletons and their driver, component hooks,
 * state machines, the object registry, events, resource loading and small helpers. Little classes
 * write a word into a shared trace whenever they are called, and the tests compare that trace with
 * the expected order. Trace() empties the list as it returns it, so every comparison covers what
 * has happened since the last one. Words left unread would show up in the next test, as the list
 * is global. Messages are checked through the engine's log.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/scene/Classes.h"
#include "game/core/EventStateMachine.h"
#include "game/core/GameEventMgr.h"
#include "game/core/MessageManager.h"
#include "game/core/MonoBehaviourEx.h"
#include "game/core/ObjectManager.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> s_Trace;
// std::exchange hands over the old list and leaves an empty one, so no test needs to clear it
// separately.
std::vector<std::string> Trace() { return std::exchange(s_Trace, {}); }

}

// --- singletons and the driver

namespace {

// The number makes each worker a class, and so a singleton, of its own. Number 2 refuses to start
// and number 3 throws; 1 and 4 are the ones that become ready.
template <int N>
class Worker : public GameMgrBase<Worker<N>> {
 public:
  bool Init() override {
    s_Trace.push_back(fmt::format("init {}", N));
    if (N == 3) throw std::runtime_error("broken");
    return N != 2;
  }
  void Update() override {
    // Noted before the throw, so an update that fails still appears in the trace.
    s_Trace.push_back(fmt::format("update {}", N));
    if (m_Fails) throw std::runtime_error("tired");
  }
  void CleanUp() override { s_Trace.push_back(fmt::format("clean up {}", N)); }
  bool m_Fails = false;
};

class WorkDriver : public BaseManagerDriver<WorkDriver, IGameMgr> {
 public:
  using BaseManagerDriver::RegManager;
  // Uses &= and not &&, so a worker that fails doesn't keep the later ones from being tried. The
  // using line above is needed because this overload without parameters would otherwise hide the
  // base's.
  bool RegManager() override {
    bool all = RegManager(&Worker<1>::Instance());
    all &= RegManager(&Worker<2>::Instance());
    all &= RegManager(&Worker<3>::Instance());
    all &= RegManager(&Worker<4>::Instance());
    return all;
  }
};

}

TEST(Driver, KeepsWhoIsReadyInOrderAndOnlyOnce) {
  TestEngine engine;
  auto& driver = WorkDriver::Instance();
  // False because two of the four failed, though all were tried. The exception of number 3 ends in
  // the log and not in the caller.
  EXPECT_FALSE(driver.Init());
  EXPECT_THAT(Trace(), ElementsAre("init 1", "init 2", "init 3", "init 4"));
  EXPECT_TRUE(engine.Logged("broken"));

  // Null is refused without a message. A manager that is already registered is refused with one
  // and is not initialised again, as the empty trace shows.
  EXPECT_FALSE(driver.RegManager(nullptr));
  EXPECT_THAT(engine.m_Log, IsEmpty());
  EXPECT_FALSE(driver.RegManager(&Worker<1>::Instance()));
  EXPECT_TRUE(engine.Logged("Worker<1>"));
  EXPECT_THAT(Trace(), IsEmpty());

  driver.Update();
  EXPECT_THAT(Trace(), ElementsAre("update 1", "update 4"));
  Worker<1>::Instance().m_Fails = true;
  // Unlike Init, Update lets the exception through, so worker 4 is not reached in this round.
  // CleanUp still visits both, in the order of registration.
  EXPECT_THROW(driver.Update(), std::runtime_error);
  driver.CleanUp();
  EXPECT_THAT(Trace(), ElementsAre("update 1", "clean up 1", "clean up 4"));
}

TEST(Driver, EveryEngineBeginsWithFreshSingletons) {
  TestEngine engine;
  Worker<1>::Instance().m_Fails = true;
  // A restart replaces the singleton, so the flag is back at its default. DestroyInstance does the
  // same for one class, and the next Instance() builds a new object.
  engine.Restart();
  EXPECT_FALSE(Worker<1>::Instance().m_Fails);
  Worker<1>::Instance().m_Fails = true;
  Worker<1>::DestroyInstance();
  EXPECT_FALSE(Worker<1>::Instance().m_Fails);
}

// --- scene components

namespace {

// Records each hook it hears; m_Ready decides what CheckIsInit answers.
class Lamp : public MonoBehaviourEx {
 public:
  bool CheckIsInit() override { return m_Ready; }
  void DoAwake() override { s_Trace.push_back("awake"); }
  void DoStart() override { s_Trace.push_back("start"); }
  void DoEnable() override { s_Trace.push_back("enable"); }
  void DoUpdate() override { s_Trace.push_back("update"); }
  void DoDisable() override { s_Trace.push_back("disable"); }
  void DoDestroy() override { s_Trace.push_back("destroy"); }
  bool m_Ready = true;
};
COMPONENT(Lamp);

}

TEST(SceneComponent, HearsItsHooksFromItsStartOnWhenItWasReadyThen) {
  TestEngine engine;
  Object* object = Object::Create("lamp");
  object->Add<Lamp>();
  // Switching off and on before the first frame leaves no trace. Start and the first enable come
  // with that frame; from then on enable and disable are heard at once, and destroying an active
  // object disables it first.
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_THAT(Trace(), ElementsAre("awake"));
  engine.Frames(1);
  EXPECT_THAT(Trace(), ElementsAre("start", "enable", "update"));
  object->SetActive(false);
  object->SetActive(true);
  object->Destroy();
  EXPECT_THAT(Trace(), ElementsAre("disable", "enable", "disable", "destroy"));

  Object* dark = Object::Create("dark");
  auto* lamp = dark->Add<Lamp>();
  // Readiness is asked at the start and not again. Becoming ready a frame later brings no update,
  // and not even disable or destroy is heard.
  lamp->m_Ready = false;
  engine.Frames(1);
  lamp->m_Ready = true;
  engine.Frames(1);
  dark->Destroy();
  EXPECT_THAT(Trace(), ElementsAre("awake", "start"));
}

// --- state machines

namespace {

enum class EMood { calm, angry, tired };
ENUM_NAMES(EMood, calm, angry, tired)

class Mood : public BaseFSMState<EMood> {
 public:
  // toOwn lets a state be entered again from itself before it has finished.
  explicit Mood(EMood id, bool toOwn = false) : m_ID(id) { m_CanBreakToOwn = toOwn; }
  EMood StateID() const override { return m_ID; }
  void Begin() override {
    BaseFSMState::Begin();
    s_Trace.push_back("begin " + Name());
  }
  void Excute() override {
    BaseFSMState::Excute();
    s_Trace.push_back(Name());
  }
  void End() override {
    BaseFSMState::End();
    s_Trace.push_back("end " + Name());
  }
  // Expects an int as user data; any_cast throws on any other type or on none.
  void Refresh() override {
    BaseFSMState::Refresh();
    s_Trace.push_back("refresh " + std::to_string(std::any_cast<int>(UserData())));
  }

 private:
  EMood m_ID;
};

class Moods : public BaseFSMSystem<Mood, EMood> {
 public:
  int MaxStoreHistoryState() const override { return 2; }
  // Leaves out tired, so there is one state that a change can't find.
  void InitStateMap() override {
    RegState(std::make_shared<Mood>(EMood::calm));
    RegState(std::make_shared<Mood>(EMood::angry, true));
  }
  std::vector<std::string> History() const {
    std::vector<std::string> names;
    for (const auto& state : HistoryStates()) names.push_back(state->Name());
    return names;
  }
};

}

TEST(StateMachine, ChangesAtOnceAndIsHeldUpByTheCurrentState) {
  Moods moods;
  EXPECT_TRUE(moods.Init(nullptr, EMood::calm, false));
  // Refused because calm is not finished and may not break into itself; tired is refused because
  // it isn't registered. Angry may follow angry, and is ended and begun anew.
  EXPECT_FALSE(moods.ChangeState(EMood::calm));
  EXPECT_FALSE(moods.ChangeState(EMood::tired));
  EXPECT_TRUE(moods.ChangeState(EMood::angry));
  EXPECT_TRUE(moods.ChangeState(EMood::angry));
  EXPECT_THAT(Trace(), ElementsAre("begin calm", "end calm", "begin angry", "end angry", "begin angry"));
  moods.ChangeState(EMood::calm);
  // A finished state may be followed by itself, which is how calm enters the history here.
  moods.CurState()->SetFinished(true);
  EXPECT_TRUE(moods.ChangeState(EMood::calm));
  // The states left so far were calm, angry, angry and calm; with room for two, the last two
  // remain, oldest first.
  EXPECT_THAT(moods.History(), ElementsAre("angry", "calm"));

  // Going back takes the newest entry, calm, out of the history and does not store the state it
  // leaves.
  EXPECT_TRUE(moods.ChangePreState());
  EXPECT_THAT(moods.History(), ElementsAre("angry"));
  moods.ChangeState(EMood::angry);
  EXPECT_THAT(moods.History(), ElementsAre("angry", "calm"));

  Trace();
  // User data cause one refresh, in the next update, before the state runs. The second update has
  // none.
  moods.CurState()->SetUserData(7);
  moods.Update();
  moods.Update();
  EXPECT_THAT(Trace(), ElementsAre("refresh 7", "angry", "angry"));
}

TEST(StateMachine, DefersAChangeToTheNextUpdate) {
  Moods moods;
  // With true as the last argument a change waits for Update, the very first one included, so
  // there is no current state until then. That update both begins the state and runs it.
  moods.Init(nullptr, EMood::calm, true);
  EXPECT_EQ(moods.CurState(), nullptr);
  moods.Update();
  EXPECT_THAT(Trace(), ElementsAre("begin calm", "calm"));

  // Of several requests before an update one is kept. Angry with its priority of 1 displaces calm,
  // and calm can't displace it in turn, so the update goes straight from calm to angry.
  moods.GetState(EMood::angry)->Priority = 1;
  moods.CurState()->SetFinished(true);
  EXPECT_TRUE(moods.ChangeState(EMood::calm));
  EXPECT_TRUE(moods.ChangeState(EMood::angry));
  EXPECT_FALSE(moods.ChangeState(EMood::calm));
  EXPECT_THAT(Trace(), IsEmpty());
  moods.Update();
  EXPECT_THAT(Trace(), ElementsAre("end calm", "begin angry", "angry"));
}

namespace {

enum class ENews { rest, insult, noise };
ENUM_NAMES(ENews, rest, insult, noise)

class Reaction : public BaseEventFSMState<EMood, ENews> {
 public:
  explicit Reaction(EMood id) : m_ID(id) {}
  EMood StateID() const override { return m_ID; }

 private:
  EMood m_ID;
};

// Events lead from state to state here. Noise is left out of the event map so that an unknown
// event can be sent.
class Reactions : public BaseEventFSMSystem<Reaction, EMood, ENews> {
 public:
  int MaxStoreHistoryState() const override { return 5; }
  void InitEventMap() override {
    RegEvent(ENews::rest);
    RegEvent(ENews::insult);
  }
  void InitStateMap() override {
    for (const EMood id : {EMood::calm, EMood::angry, EMood::tired}) RegState(std::make_shared<Reaction>(id));
    GetState(EMood::calm)->AddTrans(EMood::angry, {ENews::insult});
  }
  EMood Mood() const { return CurState()->StateID(); }
};

}

TEST(StateMachine, EventsLeadToOtherStates) {
  TestEngine engine;
  Reactions reactions;
  reactions.Init(nullptr, EMood::calm, false);
  reactions.AnyStateTo().AddTrans(EMood::calm, {ENews::rest});
  // Rest already leads to calm from any state, so that part is logged and the first target stays.
  // Insult is new and leads to tired.
  reactions.AnyStateTo().AddTrans(EMood::tired, {ENews::rest, ENews::insult});
  EXPECT_TRUE(engine.Logged("lead to calm already"));

  reactions.SetEventActive(ENews::rest, true);
  EXPECT_EQ(reactions.Mood(), EMood::calm);
  reactions.SetEventActive(ENews::insult, true);
  EXPECT_EQ(reactions.Mood(), EMood::angry) << "the current state's own way comes first";
  // Angry has no way of its own for rest, so the one that holds for any state is taken.
  reactions.SetEventActive(ENews::rest, true);
  EXPECT_EQ(reactions.Mood(), EMood::calm);
  reactions.SetEventActive(ENews::noise, true);
  EXPECT_TRUE(engine.Logged("not find the eventID=noise"));
}

// --- the registry

namespace {

struct Thing : Tracked {
  // Lets the unique_ptr to Thing below delete a Stone or a Feather properly.
  virtual ~Thing() = default;
};
struct Stone : Thing {};
struct Feather : Thing {};

class Things : public BaseObjectManager<Things, Thing, int> {
 public:
  // Counts every object made, so a test can tell a new one from one that was found.
  Thing* CreateByParam(int, const std::type_info& type) override {
    ++m_Made;
    if (type == typeid(Stone)) return m_Owned.emplace_back(new Stone).get();
    return m_Owned.emplace_back(new Feather).get();
  }
  void CreateByParamAsny(int parm, const std::type_info& type, AynCreateCallBack callBack) override {
    // Stores the work until the test calls m_Later, which stands for a load that ends some frames
    // on. The type may be held by reference because type_info objects last as long as the program.
    m_Later = [=, this, &type] { callBack(CreateByParam(parm, type)); };
  }
  // Takes the key out of the dictionary alone; m_Owned keeps the object alive.
  void Destroy(int64_t key) override { m_ObjDic.Remove(key); }

  int m_Made = 0;
  std::function<void()> m_Later;
  std::vector<std::unique_ptr<Thing>> m_Owned;
};

}

TEST(Registry, KeepsOneObjectToAKey) {
  TestEngine engine;
  auto& things = Things::Instance();
  auto* stone = things.Create<Stone>(1, 0);
  // The same key and type give back the first object with a message. Another type under that key
  // gives null, and in neither case is anything made.
  EXPECT_EQ(things.Create<Stone>(1, 0), stone);
  EXPECT_TRUE(engine.Logged("Things::create=> same key = 1"));
  EXPECT_EQ(things.Create<Feather>(1, 0), nullptr);
  EXPECT_EQ(things.m_Made, 1);

  engine.m_Log.clear();
  // A key that holds another type answers null silently, while an unknown key is logged.
  EXPECT_EQ(things.Get<Feather>(1), nullptr);
  EXPECT_THAT(engine.m_Log, IsEmpty());
  EXPECT_EQ(things.Get<Thing>(2), nullptr);
  EXPECT_TRUE(engine.Logged("Things ::Get=> not find key = 2"));

  std::vector<Thing*> heard;
  const Things::AynCreateCallBack hear(&things, [&](Thing* thing) { heard.push_back(thing); });
  // An object that exists already is handed over during the call. A new one is heard of only once
  // its creation has run, and by then it can be found under its key.
  things.CreateAsny<Stone>(1, 0, hear);
  EXPECT_THAT(heard, ElementsAre(stone));
  things.CreateAsny<Feather>(2, 0, hear);
  EXPECT_EQ(heard.size(), 1u);
  things.m_Later();
  EXPECT_THAT(heard, ElementsAre(stone, things.Get<Feather>(2)));
  EXPECT_EQ(things.Get<Thing>().size(), 2u);

  things.CleanUp();
  // The old stone still lives in m_Owned, so the new one can't have the same address by chance.
  EXPECT_NE(things.Create<Stone>(1, 0), stone);
}

// --- events and messages

namespace {

struct Listener {
  void A() { s_Trace.push_back("A"); }
  // Takes itself off the list while the event is being sent, which must neither skip nor repeat
  // another handler.
  void B() {
    s_Trace.push_back("B");
    GameEventMgr::Instance().UnRegEvent(GameEvent::sceneLoadEnd, this, &Listener::B);
  }
  void Bleeds(const MsgParam& param) { s_Trace.push_back(std::get<bool>(param.at(0)) ? "bleeds" : "is well"); }
};

}

// A is registered, then B, then A again, which moves A to the end without doubling it. The first
// sending gives B and A, the second only A, because B has left. An event without handlers is
// harmless.
TEST(Events, ReachEachHandlerOnceInTheOrderOfTheLastRegistration) {
  TestEngine engine;
  Listener listener;
  auto& events = GameEventMgr::Instance();
  events.SendEvent(GameEvent::sceneLoadEnd);
  events.RegEvent(GameEvent::sceneLoadEnd, &listener, &Listener::A);
  events.RegEvent(GameEvent::sceneLoadEnd, &listener, &Listener::B);
  events.RegEvent(GameEvent::sceneLoadEnd, &listener, &Listener::A);
  events.SendEvent(GameEvent::sceneLoadBegin);
  events.SendEvent(GameEvent::sceneLoadEnd);
  events.SendEvent(GameEvent::sceneLoadEnd);
  EXPECT_THAT(Trace(), ElementsAre("B", "A", "A"));

  auto& messages = MessageManager::Instance();
  messages.RegMsg("Bleed", &listener, &Listener::Bleeds);
  messages.SendMsg("Bleed", {true});
  // Message names are case-sensitive, so this one reaches nobody.
  messages.SendMsg("bleed", {true});
  messages.UnRegMsg("Bleed", &listener, &Listener::Bleeds);
  messages.SendMsg("Bleed", {false});
  EXPECT_THAT(Trace(), ElementsAre("bleeds"));
}

// --- resources

namespace {

struct Asker {
  using Text = std::shared_ptr<TextAsset>;
  void First(Text) { s_Trace.push_back("first"); }
  void Second(Text text) { s_Trace.push_back(text ? text->text : "none"); }
  // Asks for the same resource again while its own request is being answered.
  void Again(Text) {
    s_Trace.push_back("again");
    ResourceMgr::Instance().LoadAsyn<TextAsset>("Note", {this, &Asker::Second});
  }
  void Fails(Text) { throw std::runtime_error("broken callback"); }
};

}

TEST(Resources, FallBackToTheTemplateAndSayWhenBothAreMissing) {
  TestEngine engine;
  engine.Write("Config/Note.txt", "note");
  const auto& resources = ResourceMgr::Instance();
  // The first name isn't there, so the second is loaded from the same Config folder.
  EXPECT_EQ(resources.Load<TextAsset>(ResourceType::Config, "None", "Note")->text, "note");
  // A single name that isn't found gives null without a message; only when a fallback was named
  // and is absent too does the log say so, with both names.
  EXPECT_EQ(resources.Load<TextAsset>("None"), nullptr);
  EXPECT_THAT(engine.m_Log, IsEmpty());
  EXPECT_EQ(resources.Load<TextAsset>("None", "Nothing"), nullptr);
  EXPECT_TRUE(engine.Logged("ResourceMgr::Load(None,\nNothing)"));
}

TEST(Resources, ArriveInALaterFrameAtWhoAskedLast) {
  TestEngine engine;
  engine.Write("Note.txt", "note");
  Asker asker;
  auto& resources = ResourceMgr::Instance();
  // The order matters: the engine's frame finishes the loading and Update then hands out the
  // results.
  auto frame = [&] {
    engine.Frames(1);
    resources.Update();
    return Trace();
  };
  resources.LoadAsyn<TextAsset>("Note", {&asker, &Asker::First});
  // Replaces the first asker for Note, who hears nothing. A resource that doesn't exist is still
  // answered, with null.
  resources.LoadAsyn<TextAsset>("Note", {&asker, &Asker::Second});
  resources.LoadAsyn<TextAsset>("None", {&asker, &Asker::Second});
  // No frame has passed yet, so there must be nothing to hand out.
  resources.Update();
  EXPECT_THAT(Trace(), IsEmpty());
  EXPECT_THAT(frame(), ElementsAre("note", "none"));

  resources.LoadAsyn<TextAsset>("None", {&asker, &Asker::Fails});
  resources.LoadAsyn<TextAsset>("Note", {&asker, &Asker::Again});
  EXPECT_THAT(frame(), ElementsAre("again")) << "one that fails stops no other";
  EXPECT_THAT(frame(), ElementsAre("note")) << "asked for from inside its own callback";
  // The request whose callback threw has been taken off the count as well.
  EXPECT_EQ(resources.AsyRequestCount(), 0u);
}

// --- small tools

TEST(Tools, NamesAndNumbers) {
  // Both kinds of slash part a path, and only the last suffix is cut off.
  EXPECT_EQ(UtilFile::GetFileNameByPath("Actor\\Boss/Tree.one.xml", false), "Tree.one");
  EXPECT_EQ(UtilFile::GetFileNameByPath("Actor\\Boss/Tree.one.xml", true), "Tree.one.xml");
  EXPECT_EQ(UtilFile::GetFileNameByPath("Tree", false), "Tree");
  EXPECT_EQ(UtilFile::GetFileNameSuffix("Tree.one.xml"), ".xml");
  EXPECT_EQ(UtilFile::GetFileNameSuffix("Tree"), "");
  // With the limits the wrong way round the lower one wins: 5 is below 10 and becomes 10.
  EXPECT_EQ(ToolMath::clamp(5, 10, 0), 10);
  EXPECT_EQ(ToolMath::clamp(-3, 0, 10), 0);
  // A set of one has a single possible answer, which makes a random pick testable.
  EXPECT_EQ(ToolMath::ranSet(std::set{4}), 4);

  EXPECT_EQ(ToolBox::GetEnumByValue<EMood>("angry"), EMood::angry);
  // The spelling must match exactly, capitals and spaces included, and a number is not taken for a
  // name. Everything else gives calm, the first value.
  for (const char* other : {"Angry", "angry ", "1", ""}) EXPECT_EQ(ToolBox::GetEnumByValue<EMood>(other), EMood::calm);
}
