/*
 * Small casts of classes act out the framework's messages, a state machine, a manager under its
 * driver, and an object manager. For the first three a static Test() sets the parts up and then
 * sends, fires or calls. The receivers, the managers and the driver are singletons and outlive
 * that call, while the state machine is handed to the caller. What the handlers and the driven
 * manager heard can be read in the log.
 */
#include "game/devtools/SelfTests.h"

#include "engine/scene/Classes.h"
#include "game/core/MessageManager.h"
#include "game/core/SingletonMaking.h"

SINGLETON(GameCore::TestCode::TestObjMgr);

namespace GameCore::TestCode {

COMPONENT(TestGameCore);

// Being [[noreturn]], it can stand as the whole body of TestObjMgr::Init(), which would otherwise
// have to return a bool.
[[noreturn]] static void NotImplemented() { throw std::logic_error("not implemented"); }

// --- messages

class ClassRegMsg : public Tracked {
 public:
  void RegMsg() {
    for (const auto handler :
         {&ClassRegMsg::OnTest01, &ClassRegMsg::OnTest01, &ClassRegMsg::OnTest02, &ClassRegMsg::OnTest02})
      MessageManager::Instance().RegMsg("MyTestReg", this, handler);
  }

 private:
  static std::string Listed(const MsgParam& parmam) {
    std::string text;
    // std::get throws on a value that isn't an int. {1, 2, 3} becomes "1,2,3,", with the last
    // comma left on.
    for (const auto& number : parmam) text += ToText(std::get<int>(number)) + ",";
    return text;
  }
  void OnTest01(const MsgParam& parmam) { Log::Info("OnTest01---{}", Listed(parmam)); }
  void OnTest02(const MsgParam& parmam) { Log::Info("OnTest02---{}", Listed(parmam)); }
};

struct ClassSendMsg {
  static void SendMsg() {
    MessageManager::Instance().SendMsg("MyTestReg", {1, 2, 3});
    MessageManager::Instance().SendMsg("MyTestReg", {11, 22, 33, 44});
  }
};

void UnitTest_MessageManager::Test() {
  // They go on listening for as long as the game runs.
  auto& receivers = Singleton<std::deque<ClassRegMsg>>::Instance();
  // A deque doesn't move its elements when it grows at the end, so the address that RegMsg() gave
  // to the manager stays good. A second Test() adds one more receiver.
  receivers.emplace_back().RegMsg();
  ClassSendMsg::SendMsg();
}

// --- a state machine

using enum UnitTest_BaseEventFSM::ETestState;
using enum UnitTest_BaseEventFSM::ETestEvent;

template <UnitTest_BaseEventFSM::ETestState Id>
class IdleState : public UnitTest_BaseEventFSM::TestState {
 public:
  UnitTest_BaseEventFSM::ETestState StateID() const override { return Id; }
  void Begin() override {}
  void Excute() override {}
  void End() override {}
};
using TestState1 = IdleState<e_state_1>;
using TestState2 = IdleState<e_state_2>;
using TestState3 = IdleState<e_state_3>;

void UnitTest_BaseEventFSM::TestFSMSystem::InitEventMap() {
  for (const ETestEvent event : {e_event_1, e_event_2, e_event_3}) RegEvent(event);
}

void UnitTest_BaseEventFSM::TestFSMSystem::InitStateMap() {
  RegState(std::make_shared<TestState1>());
  RegState(std::make_shared<TestState2>());
  RegState(std::make_shared<TestState3>());
  // The states have to be registered before they are looked up here. The third has no way out in
  // this map; Test() adds one.
  GetState(e_state_1)->AddTrans(e_state_2, {e_event_2});
  GetState(e_state_2)->AddTrans(e_state_3, {e_event_3});
}

std::unique_ptr<UnitTest_BaseEventFSM::TestFSMSystem> UnitTest_BaseEventFSM::Test() {
  auto machine = std::make_unique<TestFSMSystem>();
  machine->Init(nullptr, e_state_1, false);
  // Event 1 leads to the first state from whichever is current, so events 2, 3 and 1, in this
  // order, give states 2, 3 and 1.
  machine->AnyStateTo().AddTrans(e_state_1, {e_event_1});
  for (const ETestEvent event : {e_event_2, e_event_3, e_event_1}) machine->SetEventActive(event, true);
  return machine;
}

// --- managers

class ITestLogic : public ILogic {
 public:
  virtual void Test1() = 0;
};

class TestMgr : public BaseManager<TestMgr, ITestLogic> {
 public:
  void Test() override { Log::Info("TestMgr::Test()"); }
  bool Init() override {
    Log::Info("TestMgr::Init()");
    return true;
  }
  void Reset() override { NotImplemented(); }
  void Update() override { Log::Info("TestMgr::Update()"); }
  void CleanUp() override { Log::Info("TestMgr::CleanUp()"); }
  void Test1() override { Log::Info("{}==> Test1()", ClassName(typeid(*this))); }
};

class TestMgrDriver : public BaseManagerDriver<TestMgrDriver, ITestLogic> {
 public:
  void Test1() { Each(&ITestLogic::Test1); }

 protected:
  // The base has to be named, because this override hides its overload that takes a manager.
  bool RegManager() override { return BaseManagerDriver::RegManager(&TestMgr::Instance()); }
};

void UnitTest_Manager::Test() {
  Log::Info("TestManagerCode::Test()");
  TestMgrDriver::Instance().Init();
  TestMgrDriver::Instance().Test1();
}

// --- objects

bool TestObjMgr::Init() { NotImplemented(); }
void TestObjMgr::Reset() { NotImplemented(); }
void TestObjMgr::CleanUp() { NotImplemented(); }
void TestObjMgr::Update() { NotImplemented(); }
void TestObjMgr::Destroy(int64_t) { NotImplemented(); }

// The object stays in m_Made, and its address holds while others are added; the caller doesn't own
// it.
MyObj* TestObjMgr::CreateByParam(std::any, const std::type_info&) { return &m_Made.emplace_back(); }

void TestObjMgr::CreateByParamAsny(std::any, const std::type_info&, AynCreateCallBack callBack) {
  // The callback runs before this returns; without one no object is made.
  if (callBack) callBack(&m_Made.emplace_back());
}

}
